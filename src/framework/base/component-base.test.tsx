/*
 * Mounts small components on a real React root and a real DataStore, with a stubbed application,
 * and checks how they follow the store, claim ids, run actions and show failures. Before each test
 * a new root, store and set of stubs are made. `show` renders under a context provider that holds
 * them, and `mount` also hands back the Row instance, so that tests can call its methods directly.
 * Rendering goes through `act`, which lets React finish its work before the assertions. After each
 * test the root is unmounted, and the store must have no subscriber left.
 */
import { act, Component, type ReactElement, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { DataStore } from '@/store';
import { standIn } from '@/utils/for-tests';
import { ZOContext } from '../core';
import { type ComponentBase, componentFactory, type ResolveContext } from '.';

let root: Root;
let store: DataStore;
let app: Record<string, ReturnType<typeof vi.fn>>;
/**
 * One element serves all tests, so the root has to be unmounted after each of them before
 * `createRoot` may take the element again.
 */
const page = document.createElement('div');

/**
 * A second call renders into the same root, so components that the new element no longer contains
 * are unmounted by it.
 */
const show = (element: ReactNode) =>
  act(async () =>
    root.render(<ZOContext.Provider value={{ store, application: app }}>{element}</ZOContext.Provider>),
  );

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.spyOn(console, 'log').mockImplementation(() => {});
  root = createRoot(page);
  store = new DataStore();
  // A bare stub answers undefined, which sends the accessors to their fallbacks:
  // `getCurrentLocale`, for one, then asks the language module.
  app = Object.fromEntries(
    [
      'getAPI',
      'getNavigationService',
      'getConfigManager',
      'getLocale',
      'getState',
      'pushToast',
      'airbrakeNotify',
      'showConfirmModal',
      'logout',
    ].map((name) => [name, vi.fn()]),
  );
  app.getStore = vi.fn(() => store);
});
afterEach(async () => {
  await act(async () => root.unmount());
  // Components subscribe while they are being built, before React shows them, so a missed
  // `_disconnect` would show up here, whichever test caused it.
  expect(store.subscribers).toEqual([]);
  vi.restoreAllMocks();
});

interface RowProps {
  visit: string;
  onDraw?(): void;
  children?: ReactNode;
}
const Row = componentFactory(
  'Row',
  ({ Parent }) =>
    class Row extends Parent<RowProps, { status: string }> {
      override resolveState(context: ResolveContext<RowProps>) {
        // The state hangs on one path only: a Row with visit "a" reads `ui.intentParams.a` and
        // shows "none" until that is set. This lets a test change one Row and leave its neighbour
        // alone.
        const status = context.resolve(`ui.intentParams.${context.props.visit}`, 'none');
        return { ...super.resolveState(context), status };
      }
      /**
       * `runDataAction('load', …)` finds this method by its name plus "Action". The promise passed
       * in decides when and how the action ends.
       */
      async loadAction(result: Promise<string>) {
        return result;
      }
      override render(children?: ReactNode) {
        this.props.onDraw?.();
        return (
          <p>
            {String(this.getState('status'))}
            {children}
          </p>
        );
      }
    },
);
type Row = InstanceType<typeof Row>;

async function mount(element: (ref: (row: Row | null) => void) => ReactElement): Promise<Row> {
  let row!: Row;
  await show(
    element((value) => {
      // React calls the ref with null when the component leaves. Skipping that keeps the instance
      // at hand for checks after unmounting.
      if (value) row = value;
    }),
  );
  return row;
}

describe('the store', () => {
  it('draws only those whose state a change touches, and all when everything is to be drawn anew', async () => {
    const draws = { a: vi.fn(), b: vi.fn() };
    await show(
      <>
        <Row visit="a" onDraw={draws.a} />
        <Row visit="b" onDraw={draws.b} />
      </>,
    );
    await act(() => store.dispatch(store.actions.updateUIIntentParams({ a: 'active' })));
    expect(page.textContent).toBe('activenone');
    // Both were drawn once on mounting. The change to "a" alters only the first one's status,
    // hence 2 and 1; the new counter then forces both, hence 3 and 2.
    expect([draws.a.mock.calls.length, draws.b.mock.calls.length]).toEqual([2, 1]);
    await act(() => store.dispatch(store.actions.updateUIForceFullUpdateCounter(5)));
    expect([draws.a.mock.calls.length, draws.b.mock.calls.length]).toEqual([3, 2]);
  });

  // Row subscribes while it is built, but its neighbour throws, so React drops the tree without
  // mounting it and `componentWillUnmount` never runs for that Row.
  it('keeps no subscriber of a component that was built beside a fault and never shown', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const Foreign = (): ReactNode => {
      throw new Error('broken');
    };
    const other = createRoot(document.createElement('div'));
    const mounting = act(async () =>
      other.render(
        <ZOContext.Provider value={{ store }}>
          <Row visit="a" />
          <Foreign />
        </ZOContext.Provider>,
      ),
    );
    await expect(mounting).rejects.toThrow('broken');
    await show(<Row visit="b" />);
    // This notification does the cleaning: the subscriber of a component that isn't mounted
    // disconnects itself instead of refreshing. The one that remains belongs to the Row with visit
    // "b".
    await act(() => store.dispatch(store.actions.updateUIForceFullUpdateCounter(1)));
    expect(store.subscribers).toHaveLength(1);
    await act(async () => other.unmount());
  });
});

describe('a component whose own code throws', () => {
  it('in its first resolution follows the store all the same', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const Early = componentFactory(
      'Early',
      ({ Parent }) =>
        class Early extends Parent {
          override resolveState(context: ResolveContext<RowProps>) {
            // Throws until the store has a value for "a". The subscription is made in a `finally`
            // block, so the later dispatch still reaches the component and it resolves again.
            if (!context.resolve('ui.intentParams.a')) throw new Error('Nothing has been loaded');
            return super.resolveState(context);
          }
        },
      { parent: Row },
    );
    await show(<Early visit="a" />);
    await act(() => store.dispatch(store.actions.updateUIIntentParams({ a: 'active' })));
    expect(page.textContent).toBe('active');
  });

  it('as it leaves is cleaned up all the same', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const row = await mount((ref) => <Row id="page" visit="a" ref={ref} />);
    // `_disconnect` comes after `super.componentWillUnmount()`, so an error that got out of that
    // call would leave the subscription behind.
    row.componentUnmounting = () => {
      throw new Error('broken');
    };
    await show(<p>Next page</p>);
    expect([page.textContent, row.isMounted(), store.subscribers]).toEqual(['Next page', false, []]);
  });
});

it('leaves the id to the component that took it over', async () => {
  const first = await mount((ref) => <Row key="1" id="page" visit="a" ref={ref} />);
  // Key 1 keeps the first component mounted while the second one is built with the same id and
  // claims it.
  await show([<Row key="1" id="page" visit="a" />, <Row key="2" id="page" visit="b" />]);
  // Refreshing must not win the id back: an id is registered only when it differs from the one in
  // the previous properties.
  first._refresh();
  expect(first.getComponentReferenceByID('page')?.props).toMatchObject({ visit: 'b' });
  // Key 2 matches the component already shown, so this attaches a ref to it and drops the first
  // one. The first may delete the id's entry only if it still owns it.
  const second = await mount((ref) => <Row key="2" id="page" visit="b" ref={ref} />);
  expect(first.isMounted()).toBe(false);
  expect(second.getComponentReferenceByID('page')).toBe(second);

  const hook = vi.fn();
  // No component has this id yet, so the function is queued. It runs when one is constructed, and
  // the queue is removed beforehand, so it runs once.
  second.createReferenceInstantiationHook('later', hook);
  expect(hook).not.toHaveBeenCalled();
  const later = await mount((ref) => <Row id="later" visit="a" ref={ref} />);
  expect(hook).toHaveBeenCalledExactlyOnceWith(later);
});

describe('actions', () => {
  it('wait as long as one of them runs, and show their failure', async () => {
    const row = await mount((ref) => <Row visit="a" ref={ref} />);
    const ends: ((value: string) => void)[] = [];
    // The promise's executor runs at once, so `ends` holds the resolvers in the order of the calls
    // and each action can be ended by itself.
    const run = () => row.runDataAction('load', new Promise<string>((resolve) => ends.push(resolve)));
    await act(async () => {
      const [one, two] = [run(), run()];
      // The awaiting state is a count, not a flag: two runs make 2, the first end leaves 1, which
      // still counts as waiting, and the second leaves 0.
      expect(row.getComputedState('awaitingData')).toBe(2);
      ends[0]!('one');
      await expect(one).resolves.toBe('one');
      expect(row.isWaiting('data')).toBe(true);
      ends[1]!('two');
      await two;
      expect(row.isWaiting()).toBe(false);

      const failure = new Error('No network');
      // A named action waits under its own name, here `awaitingLoad`. The caller gets the very
      // same error that the toast shows, and the count is lowered on failure too.
      await expect(row.runNamedAction('load', Promise.reject(failure))).rejects.toBe(failure);
    });
    expect(app.pushToast).toHaveBeenCalledWith(
      expect.objectContaining({ message: 'No network', type: 'error' }),
    );
    expect(row.isWaiting('load')).toBe(false);

    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    await expect(row.runComputedAction('missing')).rejects.toBeUndefined();
    expect(warn).toHaveBeenCalledWith('Action [missing] does not exist. Ignoring.');
  });
});

it('takes a failure off the screen when the next attempt succeeds, not one that ran beside it', async () => {
  const row = await mount((ref) => <Row visit="a" ref={ref} />);
  const close = vi.fn();
  app.pushToast!.mockReturnValue(close);
  const load = (result: Promise<string>) => row.runDataAction('load', result);
  // Both attempts start before either has ended, so the success of one doesn't answer the failure
  // of the other. Only the attempt begun afterwards closes the toast.
  await act(() => Promise.allSettled([load(Promise.reject('No network')), load(Promise.resolve('beside'))]));
  expect(close).not.toHaveBeenCalled();
  await act(() => load(Promise.resolve('again')));
  expect(close).toHaveBeenCalledOnce();
});

it('tells people what went wrong in words', async () => {
  const row = await mount((ref) => <Row visit="a" ref={ref} />);
  // A code without a text of its own is turned into words, and given messages go before codes.
  // "First" gains a full stop when joined, "Second!" keeps its mark. Messages listed by field
  // start with the field's name. A whole HTML page or an overlong text gives way to a general
  // message, and an original error follows after a colon, which replaces the "!".
  const cases: [unknown, string | RegExp][] = [
    [null, ''],
    ['Plain text', 'Plain text'],
    [{ error_codes: ['no-such-code'] }, 'No Such Code.'],
    [{ error_codes: ['one-x', '', 'two-x'], errors: ['First', 'Second!'] }, 'First. Second!'],
    [{ errors: { email: ['is taken', 'is odd'] } }, 'Email is taken. Email is odd'],
    ['<HTML><body>502</body>', /support|call/i],
    ['x'.repeat(5000), /support|call/i],
    [
      Object.assign(new Error('Could not save!'), { originalError: new Error('No network') }),
      'Could not save: No network',
    ],
  ];
  for (const [error, text] of cases) {
    if (typeof text === 'string') expect(row.getErrorMessage(error)).toBe(text);
    else expect(row.getErrorMessage(error)).toMatch(text);
  }
});

it('shows what is wrong with a form until every field is right', async () => {
  const row = await mount((ref) => <Row visit="a" ref={ref} />);
  const close = vi.fn();
  app.pushToast!.mockReturnValue(close);
  const fail = async (failure: unknown) => {
    row.setFormReference(standIn({ validate: () => Promise.reject(failure) }));
    await expect(row.getFormData()).rejects.toMatchObject({ type: 'Validation' });
    // Lets the handlers of settled promises run first; otherwise a check that `close` has not been
    // called could pass merely because it came too early.
    await act(async () => {});
  };
  let correct!: () => void;
  const promise = new Promise<void>((resolve) => {
    correct = resolve;
  });
  // The promise stands for the correction of this field: the toast stays until it resolves.
  await fail({ errors: [{ message: 'Name required', promise }] });
  expect(close).not.toHaveBeenCalled();
  correct();
  await act(async () => {});
  expect(close).toHaveBeenCalledOnce();
  // This one isn't about a field, so no correction closes it.
  await fail(new Error('No network'));
  expect(close).toHaveBeenCalledOnce();
});

it('reports service calls, but not those that ask for silence', async () => {
  const event = vi.fn();
  const failing = vi.fn(() => Promise.reject(new Error('x'.repeat(300))));
  app.getAPI!.mockReturnValue({ rarezeAPI: { getVisit: failing }, analyticsAPI: { event } });
  const row: ComponentBase = await mount((ref) => <Row visit="a" ref={ref} />);
  await expect(row.rarezeAPI('getVisit', { visitID: 1 })).rejects.toThrow();
  await expect(row.rarezeAPI('getVisit', { visitID: 1, skipAirbrake: true })).rejects.toThrow();
  // Asking for silence holds back only the `airbrakeNotify` report. Both calls still send their
  // start and error events, and the message of 300 characters is cut to 255.
  expect(event.mock.calls.map(([{ value }]) => value)).toEqual(['start', 'error', 'start', 'error']);
  expect(event.mock.calls[1]![0].extraData[0]).toHaveLength(255);
  expect(app.airbrakeNotify).toHaveBeenCalledOnce();
});

it('finds the elements of a page by layout context', async () => {
  const row = await mount((ref) => <Row visit="a" ref={ref} />);
  // The cast to `object` lets the property be spread onto plain elements, whose types don't know
  // it.
  const mark = (layoutContext: unknown) => ({ layoutContext }) as object;
  class Buttons extends Component {
    static defaultProps = { layoutContext: 'byDefault' };
  }
  const { contexts } = row.processElements(
    [
      <p key="1" {...mark('main')}>
        first
      </p>,
      <p key="2" {...mark({ mobile: 'main', browser: 'rsb' })}>
        <b {...mark('pageButtons')}>ok</b>
      </p>,
      <p key="3" {...mark({ remove: true, name: 'lsb' })} />,
      <Buttons key="4" />,
    ],
    { getElementProps: (child) => (child.type === 'b' ? { title: 'seen' } : null) },
  );
  // The second paragraph goes by its mobile name, so there is no "rsb", and the one marked for
  // removal leaves no "lsb". A nested element and a default property count as well.
  expect(Object.keys(contexts).sort()).toEqual(['byDefault', 'main', 'pageButtons']);
  // Two elements claim "main" and the later one holds it: its child is the `b` element, with the
  // title that `getElementProps` added.
  expect(contexts.main!.props.children).toMatchObject({ props: { title: 'seen' } });
});
