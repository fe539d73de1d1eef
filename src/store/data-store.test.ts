/*
 * Exercises `DataStore` on a fake clock: when subscribers are told, what the record of actions
 * keeps and what an operation receives. Nothing is told until a test moves the clock, so each one
 * dispatches, advances the time and then looks. The numbers follow the store's constants: 5 ms of
 * quiet before a notification, 50 ms as the longest silence and 100 recorded actions.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DataStore, type StoreAction } from '.';

beforeEach(() => {
  vi.useFakeTimers({ now: 1000 });
});
afterEach(() => {
  vi.useRealTimers();
  // Gives `console.error` back after the test that silences it.
  vi.restoreAllMocks();
});

test('tells changes that follow each other once, and only then settles their promise', async () => {
  const store = new DataStore();
  const before = store.getState();
  const told = vi.fn();
  store.subscribe(told);

  const first = store.dispatch(store.actions.updateSessionSrc('a'));
  // The second change at 1 ms restarts the 5 ms delay, moving the notification from 5 to 6. At 5
  // nobody has been told yet; one more millisecond does it.
  vi.advanceTimersByTime(1);
  const second = store.multiDispatchUpdate({ data: { session: { currentUserID: 3 } } });
  expect(second).toBe(first);
  expect(store.finalizeDispatch()).toBe(first);
  vi.advanceTimersByTime(4);
  expect(told).not.toHaveBeenCalled();

  // Attached before the timer fires, so the count is checked at the moment the promise settles.
  const settled = first.then(() => expect(told).toHaveBeenCalledTimes(1));
  vi.advanceTimersByTime(1);
  await settled;
  // One call covers both changes: the previous state is the one from before the first.
  expect(told).toHaveBeenCalledExactlyOnceWith(store.getState(), before, store);
  expect(store.finalizeDispatch()).toBeNull();
  // This tree leaves no notification due, so there is no promise to wait for.
  expect(store.multiDispatchUpdate({ data: { sso_providers: [] } } as object)).toBeNull();
});

test('a stream of changes reaches the screen all the same', () => {
  const store = new DataStore();
  const told = vi.fn();
  store.subscribe(told);
  // A change every 3 ms keeps restarting the 5 ms delay. The change at 48 sets the timer to 53,
  // and the one at 51 leaves it alone because 50 ms have passed. The next round starts at 54,
  // which makes notifications at 53, 107, 161, 215 and 269: five for 100 changes.
  for (let time = 0; time < 300; time += 3) {
    store.dispatch(store.actions.updateSessionSrc(String(time)));
    vi.advanceTimersByTime(3);
  }
  expect(told.mock.calls.length).toBeGreaterThanOrEqual(5);
  expect(told.mock.calls.length).toBeLessThan(10);
});

test('a subscriber that throws, or takes another away, changes nothing for the others', async () => {
  const store = new DataStore();
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const last = vi.fn();
  // `leave` is declared further down, which works because subscribers don't run before the clock
  // moves. It removes `last` in the middle of a round, but the store walks a copy of the list, so
  // `last` is still called in that round and missing from the next.
  store.subscribe(() => {
    leave();
    throw new Error('broken');
  });
  const leave = store.subscribe(last);

  const done = store.dispatch(store.actions.resetUI());
  vi.advanceTimersByTime(5);
  await done;
  expect(last).toHaveBeenCalledTimes(1);
  expect(error).toHaveBeenCalledTimes(1);

  store.dispatch(store.actions.resetUI());
  vi.advanceTimersByTime(5);
  expect(last).toHaveBeenCalledTimes(1);
});

test('a frozen store changes in silence', async () => {
  const store = new DataStore();
  const told = vi.fn();
  store.subscribe(told);
  store.freeze();
  const silent = store.dispatch(store.actions.updateSessionSrc('a'));
  vi.advanceTimersByTime(5);
  await silent;
  // Silent passes still move the previous state forward. The first notification after `unfreeze`
  // therefore compares with this state and not with the initial one.
  const atLastSilentPass = store.getState();
  store.unfreeze();
  vi.advanceTimersByTime(100);
  expect(told).not.toHaveBeenCalled();

  store.dispatch(store.actions.updateSessionSrc('b'));
  vi.advanceTimersByTime(5);
  expect(told).toHaveBeenCalledExactlyOnceWith(store.getState(), atLastSilentPass, store);
});

test('recorded actions, replayed from JSON, give an equal state', () => {
  // Debug mode keeps every action; a record cut to the latest 100 couldn't rebuild the state.
  const store = new DataStore({ debug: true });
  const samples = [
    { id: 5, name: 'n', channel: 'c', identity: 9, op: 'join' },
    [{ id: 6 }],
    'text',
    0,
    undefined,
  ];
  const creators = Object.values(store.actions) as ((value?: unknown) => StoreAction)[];
  // Each creator gets each sample, fitting or not, so that odd payloads are replayed as well.
  for (const sample of samples) for (const create of creators) store.dispatch(create(sample));
  // The last of the actions reset most of it again, so a second round ends on changes.
  for (const [name, create] of Object.entries(store.actions)) {
    if (name.startsWith('update')) store.dispatch((create as (value: unknown) => StoreAction)(samples[0]));
    vi.advanceTimersByTime(1);
  }
  // The record leaves these values out, so a replay can't restore them. They are reset here to
  // make the two states comparable.
  const secrets = {
    data: { session: { card: null, currentUserAuthData: null, resetPasswordToken: null } },
    ui: { authParams: null },
  };
  store.multiDispatchReset(secrets);
  // Makes sure that something is left to compare: two empty states would be equal as well.
  expect(store.getState().data.users[5]).toBeDefined();

  vi.advanceTimersByTime(60_000);
  const replayed = new DataStore();
  replayed.multiDispatch(JSON.parse(JSON.stringify(store.recordedActions)));
  expect(replayed.getState()).toEqual(store.getState());
});

test('outside debug mode the record keeps only the latest actions', () => {
  const store = new DataStore();
  const actions = Array.from({ length: 250 }, (_, place) => store.actions.updateSessionSrc(`${place}`));
  store.multiDispatch(actions);
  // Of the places 0 to 249, those from 150 on remain. No `debug` is passed, so this relies on
  // `isDebugMode()` being false in the test run.
  expect(store.recordedActions).toEqual(actions.slice(-100));
});

test('the record holds no credentials, whichever way they came in', () => {
  const store = new DataStore();
  // The same secrets come in directly at their own paths, inside a session and inside the whole
  // data tree, since a payload can hold them at different depths.
  const session = { card: { number: 'SECRET' }, currentUserAuthData: { password: 'SECRET' }, src: 'web' };
  store.dispatch(store.actions.updateSessionCurrentUserAuthData({ password: 'SECRET' }));
  store.dispatch(store.actions.updateUIAuthParams({ password: 'SECRET' }));
  store.dispatch(store.actions.updateSession(session));
  store.dispatch(store.actions.updateData({ session }));
  // The state itself keeps the password; it is left out of the record alone.
  expect(store.getState().data.session.currentUserAuthData).toEqual({ password: 'SECRET' });
  const record = JSON.stringify(store.recordedActions);
  expect(record).not.toContain('SECRET');
  // Two of the four actions carry `src`, and it has to survive next to the values that were taken
  // out.
  expect(record.match(/"src":"web"/g)).toHaveLength(2);

  // The resets are recorded like other actions, so the record has to be emptied after them.
  store.resetState();
  expect(store.recordedActions).toEqual([]);
  expect(store.getState()).toEqual(new DataStore().getState());
});

test('an operation gets the store, a snapshot of its state and what the caller adds', () => {
  const store = new DataStore();
  // A plain `function`, as an arrow function would ignore the store passed as `this`.
  const answer = store.storeOperation(
    function ({ state, dispatch, actions, resolve, extra }) {
      dispatch(actions.updateSessionSrc('new'));
      return [
        this === store,
        state.data.session.src,
        resolve('data.session.src'),
        resolve('ui.none', 1),
        extra,
      ];
    },
    { extra: 'x' },
  );
  // `state` was taken before the dispatch and still has null, while `resolve` reads the present
  // state and finds 'new'. The path 'ui.none' leads nowhere and gives its fallback, 1.
  expect(answer).toEqual([true, null, 'new', 1, 'x']);
});
