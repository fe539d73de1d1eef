import { holdSession } from '@/platform';
import type { Store } from '@/store';
import { getOrMake } from '@/utils';
import { wasRefused } from './engines';

/** A request that must not be carried out twice. One that only sets a value says `isRepeatable` in its route instead. */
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
   * Whoever has done it, it is done: what was to be removed is gone, the patient has the appointment. Then the service
   * is also asked after a refusal. Without this a refused request counts for nothing, even if a result like it is there.
   */
  isShared?: boolean;
}

/** The attempts that run, and those whose outcome isn't known, by subject. */
const attempts = new WeakMap<object, Map<string, { settled: Promise<boolean>; known: unknown }>>();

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
  const own = getOrMake(attempts, store, () => new Map());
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

  const { actions, dispatch } = store;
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
    dispatch(actions.updateUIUnderWay(subject, false));
  }
  return attempt;
}
