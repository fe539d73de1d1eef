import { holdSession } from '@/platform';
import type { Store } from '@/store';
import { wasRefused } from './engines';

/** A request that would do harm if it were carried out twice. */
interface Write<T, F, K> {
  /** What it does and to what, such as "charge 12": one at a time, wherever on the screen it begins. */
  subject: string;
  /**
   * What is there already, for `find` to tell the new one from. It is as before the first attempt that may have been
   * carried out: by the next one, the application may have heard of the result in another way.
   */
  known?(): K;
  send(): Promise<T>;
  /** Asks the service for the result. Answers nothing, or false, when it isn't there; rejects when that can't be told. */
  find(known: K): Promise<F | false | null | undefined>;
  /**
   * A result that another person has brought about counts, too, as when both sides cancel a visit at once. So the service
   * is asked for it after a refusal as well.
   */
  isShared?: boolean;
}

/** The attempts that run, and those whose outcome isn't known, by subject. */
const makeAttempts = () => new Map<string, { settled: Promise<boolean>; known: unknown }>();

/**
 * Sends the request so that it is done once and its caller hears what is true. Where its answer is missing, the service
 * is asked for the result. The next attempt waits for the one before it, and looks first whether that one has done it.
 * `isUnderWay` of the selectors tells the screens of one that runs.
 */
export async function writeOnce<T, F, K = unknown>(
  store: Store | undefined,
  write: Write<T, F, K>,
): Promise<T | F> {
  const { subject, send, isShared } = write;
  if (!store) return send();
  const { signIn, actions, dispatch } = store;
  const own = signIn.own(makeAttempts);
  const earlier = own.get(subject);
  let isUnclear = earlier !== undefined;
  const known = (earlier ? earlier.known : write.known?.()) as K;
  const find = () => write.find(known);

  const run = async (): Promise<T | F> => {
    await earlier?.settled;
    // Rejects when that can't be told: sent now, it might be done twice.
    const done = isUnclear && (await find());
    if (done) return done;
    try {
      return await send();
    } catch (failure) {
      isUnclear ||= !wasRefused(failure);
      const found = (isUnclear || isShared) && (await find().catch(() => undefined));
      if (!found) throw failure;
      return found;
    }
  };

  dispatch(actions.updateUIUnderWay(subject, true));
  const attempt = run();
  void holdSession(attempt);
  const settled = attempt.then(
    () => false,
    () => isUnclear,
  );
  own.set(subject, { settled, known });
  const mayBeDone = await settled;
  if (own.get(subject)?.settled === settled) {
    if (!mayBeDone) own.delete(subject);
    if (!signIn.hasEnded) dispatch(actions.updateUIUnderWay(subject, false));
  }
  return attempt;
}
