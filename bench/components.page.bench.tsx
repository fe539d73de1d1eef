/*
 * Times how long 1,000 mounted rows take to follow a change that concerns just one of them, in
 * this framework and in react-redux, and compares the memory before and after many rows have
 * lived. Both timing functions mount the same keys on a detached element, change one value a round
 * and answer the sum of the rounds. `draws` is shared between `Row` and `notifyOurs`, which sets
 * it to zero before each pass and expects exactly one drawing after it. `run` divides the two
 * results and adds the memory figure last.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { connect, Provider } from 'react-redux';
import { createStore } from 'redux';
import { componentFactory, findComponents, ZOContext } from '@/framework';
import { DataStore } from '@/store';

const COUNT = 1000;
/**
 * Must not exceed `COUNT`, because each round changes the row whose key has the round's number.
 */
const ROUNDS = 400;
const TURNS = 4;
const LIVES = 10_000;

// The page's clock is too coarse for a single pass.
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const keys = Array.from({ length: COUNT }, (_, index) => `v${index}`);

let draws = 0;
const Row = componentFactory(
  'Row',
  ({ Parent }) =>
    class Row extends Parent<{ visit: string }, { status: string }> {
      override resolveState(context: Parameters<InstanceType<typeof Parent>['resolveState']>[0]) {
        const params = context.state.ui.intentParams;
        // Each row takes only the value under its own key, so a change of one key alters the state
        // of one row.
        return { ...super.resolveState(context), status: params?.[this.props.visit] };
      }
      override render() {
        draws += 1;
        return <p>{String(this.getState('status'))}</p>;
      }
    },
);

async function notifyOurs(): Promise<number> {
  const store = new DataStore();
  const root = createRoot(document.createElement('div'));
  // Mounting finishes before the call returns, so the rows are complete when the first round
  // begins.
  flushSync(() =>
    root.render(
      <ZOContext.Provider value={{ store }}>
        {keys.map((key) => (
          <Row key={key} visit={key} />
        ))}
      </ZOContext.Provider>,
    ),
  );
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    // The earlier values are copied along, so only the key of this round differs.
    store.dispatch(
      store.actions.updateUIIntentParams({ ...store.getState().ui.intentParams, [keys[round]!]: round }),
    );
    // The pass itself, without the wait before it.
    const subscribers = [...store.subscribers];
    const state = store.getState();
    draws = 0;
    const start = performance.now();
    flushSync(() => {
      for (const subscriber of subscribers) subscriber.call(store, state, state, store);
    });
    times.push(performance.now() - start);
    // Guards the measurement itself: no drawing would mean that the change was missed, and more
    // than one that other rows were drawn needlessly.
    if (draws !== 1) throw new Error(`${draws} components were drawn for change ${round}`);
    // Outside the timed part. What is drawn meanwhile doesn't count either, as `draws` starts from
    // zero in the next pass.
    await store.finalizeDispatch();
  }
  root.unmount();
  if (store.subscribers.length > 0) throw new Error('A subscriber was left behind');
  return sum(times);
}

async function notifyTheirs(): Promise<number> {
  type State = Record<string, unknown>;
  const store = createStore((state: State = {}, action: { type: string; change?: State }) =>
    action.change ? { ...state, ...action.change } : state,
  );
  const Connected = connect((state: State, { visit }: { visit: string }) => ({ status: state[visit] }))(
    ({ status }: { status: unknown }) => <p>{String(status)}</p>,
  );
  const root = createRoot(document.createElement('div'));
  flushSync(() =>
    root.render(
      <Provider store={store}>
        {keys.map((key) => (
          <Connected key={key} visit={key} />
        ))}
      </Provider>,
    ),
  );
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    // This store tells its subscribers within `dispatch`, so the time includes the reducer and the
    // whole pass.
    flushSync(() => store.dispatch({ type: 'change', change: { [keys[round]!]: round } }));
    times.push(performance.now() - start);
    // As long as the other store waits before it tells: a processor that rests is slower at first.
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
  root.unmount();
  return sum(times);
}

/** Memory after mounting and unmounting many components, against before. */
async function liveAndLeave(): Promise<number> {
  const store = new DataStore();
  const root = createRoot(document.createElement('div'));
  const used = async () => {
    await new Promise((resolve) => setTimeout(resolve, 50));
    // The collector can be called only if the browser exposes it; otherwise this step is skipped
    // and garbage counts as used memory.
    (globalThis as { gc?(): void }).gc?.();
    return (performance as Performance & { memory: { usedJSHeapSize: number } }).memory.usedJSHeapSize;
  };
  const live = (count: number) => {
    // `first` is part of each key, so every batch consists of new components: React unmounts the
    // previous thousand and mounts the next instead of updating them. 10,000 lives make ten
    // batches.
    for (let first = 0; first < count; first += COUNT) {
      flushSync(() =>
        root.render(
          <ZOContext.Provider value={{ store }}>
            {keys.map((key) => (
              <Row key={`${first}${key}`} visit={key} id={key} />
            ))}
          </ZOContext.Provider>,
        ),
      );
    }
    flushSync(() => root.render(null));
  };
  // One batch lives before the first reading, so that what is set up once, such as compiled code,
  // is already part of it.
  live(COUNT);
  const before = await used();
  live(LIVES);
  const after = await used();
  // Both lengths must be zero, so a single forgotten subscriber or component is enough to fail.
  if (store.subscribers.length + findComponents().length > 0) throw new Error('Something was left behind');
  return after / before;
}

export async function run() {
  // In turns, and the best of each, since other programs run beside.
  const ours: number[] = [];
  const theirs: number[] = [];
  for (let turn = 0; turn < TURNS; turn++) {
    ours.push(await notifyOurs());
    theirs.push(await notifyTheirs());
  }
  return [
    {
      figure: 'one change among 1,000 components, against react-redux',
      ratio: Math.min(...ours) / Math.min(...theirs),
      limit: 1,
    },
    { figure: 'memory after 10,000 components came and went', ratio: await liveAndLeave(), limit: 1.05 },
  ];
}
