/*
 * Exercises the component core through a real React root: the order of hooks, binding and
 * rebasing, context, faults and delays. `Label`, built on `Component` with the mixin `Countable`,
 * is the subject of several tests and writes its hook calls to the `log` it is given. Tests draw
 * through `show`, which waits inside `act` until React has finished, and then compare what was
 * logged, drawn or called. The page is shared, so `afterEach` unmounts the root and checks that no
 * component stayed registered.
 */
import { act, type ReactElement, type ReactNode } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import {
  Component,
  componentFactory,
  findComponents,
  mixinFactory,
  type ResolveContext,
  rebaseComponent,
} from '.';

let root: Root;
const page = document.createElement('div');
const show = (element: ReactElement | null) => act(async () => root.render(element));

beforeEach(() => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  // An unmounted React root cannot draw again, so each test gets a new one on the same page.
  root = createRoot(page);
});
afterEach(async () => {
  await act(async () => root.unmount());
  expect(findComponents()).toEqual([]);
  vi.restoreAllMocks();
});

const Countable = mixinFactory(
  'Countable',
  ({ Parent }) =>
    class Countable extends Parent {
      count(by: number) {
        return by;
      }
    },
);

interface LabelProps {
  caption?: string;
  log?: (...entry: unknown[]) => void;
  children?: ReactNode;
}
const Label = componentFactory(
  'Label',
  ({ Parent }) =>
    class Label extends Parent<LabelProps, { pressed: boolean }> {
      static override resolvableProps = ['caption'];

      override construct() {
        this.props.log?.('construct');
      }
      override resolveProps(...args: [Readonly<LabelProps>?, Readonly<LabelProps>?]) {
        const props = super.resolveProps(...args);
        props.log?.('resolveProps');
        return props;
      }
      override resolveState(context: ResolveContext<LabelProps>) {
        context.props.log?.('resolveState', context.initial);
        return { ...super.resolveState(context), pressed: this.getState('pressed', false) };
      }
      override componentMounting() {
        this.props.log?.('componentMounting');
      }
      override componentMounted() {
        this.props.log?.('componentMounted');
      }
      override componentUnmounting() {
        this.props.log?.('componentUnmounting');
      }
      onPropUpdated_caption(value: string, previous: string | undefined, initial: boolean) {
        this.props.log?.('caption', value, previous, initial);
      }
      onStateUpdated_pressed(value: boolean, previous: boolean | undefined, initial: boolean) {
        this.props.log?.('pressed', value, previous, initial);
      }
      speed() {
        // `count` comes from the mixin and gives back its argument, so the speed is 1, or 10 while
        // pressed.
        return this.count(this.getState('pressed', false) ? 10 : 1);
      }
      override render(children?: ReactNode): ReactNode {
        this.props.log?.('render');
        return (
          <b>
            {this.props.caption}
            {children}
          </b>
        );
      }
    },
  { parent: Component, mixins: [Countable] },
);

it('calls the hooks in their order, and those of a change before the change returns', async () => {
  const entries: string[] = [];
  // An undefined entry joins as empty text: value false, previous undefined, initial true reads
  // "pressed false  true", with two spaces.
  const log = (...entry: unknown[]) => entries.push(entry.join(' '));
  let label!: InstanceType<typeof Label>;
  const capture = (value: InstanceType<typeof Label> | null) => {
    if (value) label = value;
  };
  await show(<Label caption="a" log={log} ref={capture} />);
  // Taking the entries out with `splice(0)` empties the list, so each comparison covers only what
  // came since the one before.
  expect(entries.splice(0)).toEqual([
    'construct',
    'resolveProps',
    'resolveState true',
    'pressed false  true',
    'caption a  true',
    'componentMounting',
    'render',
    'componentMounted',
  ]);
  await show(<Label caption="b" log={log} ref={capture} />);
  expect(entries.splice(0)).toEqual(['resolveProps', 'resolveState false', 'caption b a false', 'render']);
  // A new element, but with the same caption and the same `log` function, so not even
  // `resolveProps` may run.
  await show(<Label caption="b" log={log} ref={capture} />);
  expect(entries).toEqual([]);

  await act(async () => {
    label.setState({ pressed: true });
    // Checked before `act` ends: the hook has already run inside `setState`, with value true,
    // previous false, initial false.
    expect(entries.splice(0)).toEqual(['pressed true false false']);
    expect(label.getState('pressed')).toBe(true);
    label.setStatePassive({ pressed: false });
    // Drops whatever was logged so far, so that the check after `act` sees one drawing for both
    // changes and nothing else.
    entries.length = 0;
  });
  expect(entries.splice(0)).toEqual(['render']);
  await show(null);
  expect(entries).toEqual(['componentUnmounting']);
});

it('binds methods, lets an override reach its parent, and runs definers anew over another parent', async () => {
  const Double = componentFactory(
    'Double',
    ({ Parent }) =>
      class Double extends Parent<{ size: number }> {
        override speed() {
          return super.speed() * this.props.size;
        }
      },
    { parent: Label },
  );
  const Slow = componentFactory(
    'Slow',
    ({ Parent }) =>
      class Slow extends Parent {
        speed() {
          return 0.5;
        }
      },
    { parent: Component },
  );
  // Answering `Slow` for the immediate parent puts it in the place of `Label`, so `super.speed()`
  // in `Double` reaches 0.5 instead of 1.
  const Rebased = rebaseComponent(Double, ({ isImmediateParent }) => (isImmediateParent ? Slow : undefined));
  const speeds: (() => number)[] = [];
  const capture = (value: { speed(): number } | null) => {
    // The method is taken off its instance; called bare later, it works only if it is bound.
    if (value) speeds.push(value.speed);
  };
  await show(
    <>
      <Double size={3} ref={capture} />
      <Rebased size={4} ref={capture} />
    </>,
  );
  // `Double` over `Label` gives 1 * 3 = 3, and over `Slow` 0.5 * 4 = 2.
  expect(speeds.map((speed) => speed())).toEqual([3, 2]);
  // @ts-expect-error a property of the component itself is checked
  expect(<Double size="3" />).toBeTruthy();
  // @ts-expect-error and one of its parent
  expect(<Double size={3} caption={4} />).toBeTruthy();
});

it('gives its context to all below, and draws them only when it changed', async () => {
  const draws = vi.fn();
  const Reader = componentFactory(
    'Reader',
    ({ Parent }) =>
      class Reader extends Parent {
        override render() {
          draws(this.context.colour);
          return null;
        }
      },
    { parent: Component },
  );
  const Giver = componentFactory(
    'Giver',
    ({ Parent }) =>
      class Giver extends Parent<{ colour: string; other?: number; children?: ReactNode }> {
        override provideContext() {
          return { colour: this.props.colour };
        }
      },
    { parent: Component },
  );
  // One element serves all three drawings: React can skip it, so only a changed context draws the
  // reader again.
  const reader = <Reader />;
  await show(<Giver colour="red">{reader}</Giver>);
  await show(
    <Giver colour="red" other={1}>
      {reader}
    </Giver>,
  );
  await show(<Giver colour="blue">{reader}</Giver>);
  expect(draws.mock.calls).toEqual([['red'], ['blue']]);
});

describe('a fault', () => {
  it('blanks the failing component alone and is reported once', async () => {
    const report = vi.spyOn(console, 'error').mockImplementation(() => {});
    const Broken = componentFactory(
      'Broken',
      ({ Parent }) =>
        class Broken extends Parent {
          override render(): ReactNode {
            throw new Error('no colour');
          }
        },
      { parent: Component },
    );
    await show(
      <Label caption="stays">
        <Broken />
        <Broken />
      </Label>,
    );
    expect(page.textContent).toBe('stays');
    // Two instances fail with the same message, yet only one report may carry it; other calls of
    // `console.error` are not counted.
    expect(report.mock.calls.filter(([text]) => String(text).includes('no colour'))).toHaveLength(1);
  });
});

it('replaces a delay of the same id, and takes all back when the component leaves', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    let label!: InstanceType<typeof Label>;
    await show(
      <Label
        ref={(value) => {
          if (value) label = value;
        }}
      />,
    );
    const run = vi.fn((value: number) => value);
    const first = label.delay(() => run(1), 10, 'save');
    const second = label.delay(() => run(2), 10, 'save');
    // Starting the second under the id "save" cancels the first at once. The first never settles,
    // so it is not awaited.
    expect([first.pending(), second.pending()]).toEqual([false, true]);
    vi.advanceTimersByTime(10);
    await expect(second).resolves.toBe(2);
    const early = label.delay(() => run(3), 10);
    early.resolve(4);
    await expect(early).resolves.toBe(4);
    label.delay(() => run(5), 10);
    // The last delay is still pending when the component leaves; had it survived, the 100 ms below
    // would run it, as it was due after 10.
    await show(null);
    vi.advanceTimersByTime(100);
    expect(run.mock.calls).toEqual([[2]]);
  } finally {
    // Put back even after a failure, since `afterEach` restores mocks but not timers.
    vi.useRealTimers();
  }
});
