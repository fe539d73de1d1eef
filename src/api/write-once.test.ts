/*
 * Checks that a write whose answer got lost isn't carried out twice. The tests hand `writeOnce` a
 * `send` and a `find` that play the service, and look at what the caller hears and how often each
 * was called. Attempts that belong together share a store and a subject, through which a later one
 * knows of a lost one before it. The last tests cover presses at the same moment, the browser's
 * question on leaving, and a sign-out during a write.
 */
import { describe, expect, it, vi } from 'vitest';
import { clearPendingUnloadTasks, runPendingUnloadTasks } from '@/platform';
import { DataStore } from '@/store';
import { createResolvable, sleep } from '@/utils';
import { APIError } from './engines';
import { writeOnce } from './write-once';

/**
 * The status doubles as the message, by which the outcomes below tell failures apart. The cast
 * spares the rest of a real response.
 */
const failureWith = (status: number) =>
  new APIError(String(status), {
    response: { status },
    errors: undefined,
    error_codes: undefined,
  } as unknown as ConstructorParameters<typeof APIError>[1]);
/**
 * A gateway timeout leaves open whether the service has done the work.
 */
const LOST = failureWith(504);
/**
 * A definite no, after which there is normally nothing to look up.
 */
const REFUSED = failureWith(422);

/** Each attempt: what the service makes of the request, and what it says when asked for the result. */
type Attempt = [sent: string | APIError, found?: string | APIError];

async function attempt(store: DataStore, [sent, found]: Attempt, isShared = false) {
  // Plays one side of the service: an APIError is thrown, anything else is returned, undefined
  // meaning that nothing was found.
  const answer = (value: string | APIError | undefined) => async () => {
    if (value instanceof APIError) throw value;
    return value;
  };
  const send = vi.fn(answer(sent) as () => Promise<string>);
  const find = vi.fn(answer(found));
  const outcome = await writeOnce(store, { subject: 'charge 1', send, find, isShared }).catch(
    (failure: APIError) => failure.message,
  );
  // The mocks are new for each attempt, so the counts don't add up over a case.
  return [outcome, send.mock.calls.length, find.mock.calls.length];
}

describe('a write, by its attempts: what its caller hears, how often it was sent, how often looked up', () => {
  // After a lost write that wasn't found, the next attempt looks first and sends only if there is
  // still nothing: "paid", 1, 1. If the look-up now finds it, "twice" never goes out: "paid", 0,
  // 1. When the look-up fails as well, the outcome stays unknown, so the next attempt isn't sent
  // either and hears 504 again.
  it.each<[string, Attempt[], unknown[][]]>([
    ['answered', [['paid']], [['paid', 1, 0]]],
    [
      'refused',
      [[REFUSED, 'paid'], ['paid']],
      [
        ['422', 1, 0],
        ['paid', 1, 0],
      ],
    ],
    [
      'lost, and done',
      [[LOST, 'paid'], ['paid']],
      [
        ['paid', 1, 1],
        ['paid', 1, 0],
      ],
    ],
    [
      'lost, and not done',
      [[LOST], ['paid']],
      [
        ['504', 1, 1],
        ['paid', 1, 1],
      ],
    ],
    [
      'lost, and done by the next attempt',
      [[LOST], ['twice', 'paid']],
      [
        ['504', 1, 1],
        ['paid', 0, 1],
      ],
    ],
    [
      'lost with the connection',
      [
        [LOST, LOST],
        ['twice', LOST],
      ],
      [
        ['504', 1, 1],
        ['504', 0, 1],
      ],
    ],
  ])('%s', async (_name, attempts, outcomes) => {
    // One store for all attempts of a case, as it has to remember the lost one.
    const store = new DataStore();
    const found = [];
    for (const one of attempts) found.push(await attempt(store, one));
    expect(found).toEqual(outcomes);
  });

  it('refused, since it is done: that is enough where it doesn’t matter who has done it', async () => {
    // Without `isShared` the same refusal is passed on as 422 with no look-up, as in the table
    // above.
    expect(await attempt(new DataStore(), [REFUSED, 'gone'], true)).toEqual(['gone', 1, 1]);
  });
});

it('is found by the next attempt also when the application has heard of the result since', async () => {
  const store = new DataStore();
  const children = ['Noah'];
  // A copy, so it lags behind when `send` adds a child.
  let heard = [...children];
  let isReached = false;
  // Does the work and then loses the answer.
  const send = async () => {
    children.push('Ada');
    throw LOST;
  };
  // The result is recognized as the child that wasn't known before the write.
  const find = async (known: string[]) => {
    if (!isReached) throw LOST;
    return children.find((name) => !known.includes(name));
  };
  const press = () => writeOnce(store, { subject: 'children', known: () => heard, send, find });
  await expect(press()).rejects.toBe(LOST);
  // The application's list now has Ada too. Compared with this newer list nothing would look new
  // and a second Ada would be sent, so the list from the first press must still count.
  [heard, isReached] = [[...children], true];
  expect([await press(), children]).toEqual(['Ada', ['Noah', 'Ada']]);
});

it('goes out once, however often it is pressed, and the screens know while it is under way', async () => {
  const store = new DataStore();
  const isUnderWay = () => store.selectors.isUnderWay(store.getState(), 'charge 1');
  // What other tests never finish.
  clearPendingUnloadTasks();
  // `dispatchEvent` returns false when a listener has cancelled the event, which is how a page
  // makes the browser ask.
  const browserAsks = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  let isPaid = false;
  let pay = () => {};
  const send = vi.fn(
    () =>
      new Promise<string>((resolve) => {
        pay = () => {
          // Set before the answer arrives, so the second press finds the payment when it looks.
          isPaid = true;
          resolve('paid');
        };
      }),
  );
  const press = () => writeOnce(store, { subject: 'charge 1', send, find: async () => isPaid && 'found' });
  const answers = [press(), press()];
  // `send` isn't called at once, and until then `pay` does nothing.
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  expect([isUnderWay(), browserAsks()]).toEqual([true, true]);
  pay();
  // The first press hears the service's answer, the second what the look-up found.
  expect(await Promise.all(answers)).toEqual(['paid', 'found']);
  expect(send).toHaveBeenCalledTimes(1);
  expect([isUnderWay(), browserAsks()]).toEqual([false, false]);
});

it.each([
  ['done', undefined, true],
  ['refused', REFUSED, false],
])('keeps a sign-out waiting, which hears that it was %s', async (_name, failure, isDone) => {
  clearPendingUnloadTasks();
  const answer = createResolvable<void>();
  const send = () =>
    answer.then(() => {
      if (failure) throw failure;
    });
  const write = { subject: 'charge 1', send, find: async () => undefined };
  // Not awaited, as it must still be running below. The catch keeps the refused case from failing
  // the run as an unhandled rejection.
  writeOnce(new DataStore(), write).catch(() => {});
  const onLeft = vi.fn();
  const leaving = runPendingUnloadTasks().then(onLeft);
  // Leaves a sign-out that doesn't wait enough time to show itself.
  await sleep(10);
  expect(onLeft).not.toHaveBeenCalled();
  answer.resolve();
  await leaving;
  // The sign-out goes on after a refusal too, but hears false.
  expect(onLeft).toHaveBeenCalledWith(isDone);
});
