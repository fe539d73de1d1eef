/*
 * Checks the mixins for events, intent parameters, the keyboard and wheel scrolling on small
 * components built with componentFactory. A test mounts its component through mount, which renders
 * it under a ZOContext with a fresh store and returns the instance, so that methods and state can
 * be used directly. The root and store are shared variables, renewed before each test; afterwards
 * the root is unmounted and the platform reset.
 */
import { act, type ReactElement } from 'react';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { getPlatformName, platformForTests } from '@/platform';
import { DataStore } from '@/store';
import { componentFactory } from '../base';
import { ZOContext } from '../core';
import { Theme } from '../theme';
import { type Emitter, Events, IntentParamsHelper, KeyboardState, ScrollProxy } from '.';

let root: Root;
let store: DataStore;

async function mount<T>(element: (ref: (component: T | null) => void) => ReactElement): Promise<T> {
  let component!: T;
  const capture = (value: T | null) => {
    // React calls the ref with null on unmounting; skipping that keeps the instance usable
    // afterwards.
    if (value) component = value;
  };
  await act(async () =>
    root.render(
      <ZOContext.Provider value={{ store, theme: new Theme({}, { platform: getPlatformName() }) }}>
        {element(capture)}
      </ZOContext.Provider>,
    ),
  );
  return component;
}

beforeEach(() => {
  // React expects this flag wherever act is used, and warns without it.
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  root = createRoot(document.createElement('div'));
  store = new DataStore();
});
afterEach(async () => {
  // Unmounting comes before the platform reset, so components clean up on the platform they were
  // mounted with.
  await act(async () => root.unmount());
  platformForTests.reset();
  vi.restoreAllMocks();
});

const Radio = componentFactory('Radio', ({ Parent }) => class Radio extends Parent {}, { mixins: [Events] });
type Radio = InstanceType<typeof Radio>;

it('tells listeners of an event in their order, also after one that fails', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const radio = await mount<Radio>((ref) => <Radio ref={ref} />);
  const heard: unknown[] = [];
  const second = (value: unknown) => heard.push(value);
  radio.on('call', () => {
    throw new Error('broken');
  });
  radio.on('call', second);
  radio.on('end', second);
  // The first listener throws, yet the second still hears 1 and emit answers true. An event
  // without listeners answers false.
  expect([radio.emit('call', 1), radio.emit('silence'), heard]).toEqual([true, false, [1]]);
  // The same function listens to both events, so this shows that off works for one name: 2 is not
  // heard, 3 is.
  radio.off('call', second);
  radio.emit('call', 2);
  radio.emit('end', 3);
  expect(heard).toEqual([1, 3]);
});

it('stops listening elsewhere when it unmounts', async () => {
  const app: Emitter = { on: vi.fn(), off: vi.fn(), emit: vi.fn(() => true) };
  const radio = await mount<Radio>((ref) => <Radio ref={ref} />);
  const listener = () => {};
  // The third argument makes the component listen on another emitter, whose off must then be
  // called on unmounting.
  radio.on('call', listener, app);
  expect(radio.emit({ eventName: 'call', target: app }, 5)).toBe(true);
  expect(app.emit).toHaveBeenCalledWith('call', 5);
  // Rendering null unmounts the component but leaves the root usable for afterEach.
  await act(async () => root.render(null));
  expect(app.off).toHaveBeenCalledWith('call', listener);
});

const Settings = componentFactory('Settings', ({ Parent }) => class Settings extends Parent {}, {
  mixins: [IntentParamsHelper],
});
type Settings = InstanceType<typeof Settings>;

it('reads what a link asked for, and forgets what was used', async () => {
  const settings = await mount<Settings>((ref) => <Settings ref={ref} />);
  await store.dispatch(store.actions.updateUIIntentParams({ tab: 'chat', visit: '5', empty: '' }));
  const defaults = { filters: { state: 'active' } };
  // An empty parameter counts as asked for but comes back as null, not as an empty string.
  expect(settings.fetchIntentParams(['tab', 'empty'])).toEqual({
    tab: 'chat',
    empty: null,
    hasURLParams: true,
  });
  // The object form maps a parameter to a path in the defaults. Nothing is stored under "missing",
  // so the default stays.
  expect(settings.fetchIntentParams({ missing: 'filters.state' }, defaults)).toEqual({
    ...defaults,
    hasURLParams: false,
  });
  // Here "5" lands at filters.state of the result, and the next line makes sure that the nested
  // defaults object was not written to.
  expect(settings.fetchIntentParams({ visit: 'filters.state' }, defaults).filters.state).toBe('5');
  expect(defaults.filters.state).toBe('active');
  expect(await settings.removeIntentParams(['tab'])).toBe(true);
  // "visit" was read above and is still here: reading leaves a parameter in the store, and only
  // removeIntentParams takes it out.
  expect(store.getState().ui.intentParams).toEqual({ visit: '5', empty: '' });
});

const Page = componentFactory('Page', ({ Parent }) => class Page extends Parent {}, {
  mixins: [KeyboardState],
});
type Page = InstanceType<typeof Page>;

it('follows the keyboard while it is mounted', async () => {
  const page = await mount<Page>((ref) => <Page ref={ref} />);
  const calls: [string, number][] = [];
  // Replacing the hooks on the instance works because the mixin looks them up at each event.
  page.onKeyboardOpen = ({ keyboardState }) => calls.push(['open', keyboardState.height]);
  page.onKeyboardClose = ({ keyboardState }) => calls.push(['close', keyboardState.height]);
  const heights: number[] = [];
  for (const change of [() => platformForTests.showKeyboard(300), platformForTests.hideKeyboard]) {
    await act(async () => change());
    heights.push(page.state.keyboardState.height);
  }
  await act(async () => root.render(null));
  // Comes after the unmount, so a height of 200 in the calls would mean that a subscription was
  // left behind.
  platformForTests.showKeyboard(200);
  expect([heights, calls]).toEqual([
    [300, 0],
    [
      ['open', 300],
      ['close', 0],
    ],
  ]);
});

const Screen = componentFactory(
  'Screen',
  ({ Parent }) =>
    class Screen extends Parent<{ area: HTMLElement }> {
      override scrollProxyGetScrollAreaReference() {
        return this.props.area;
      }
      override render() {
        return <div id="screen" />;
      }
    },
  { mixins: [ScrollProxy] },
);

// With the default distance 200 and delta 120, starting at 100: 100 + 200 * (240 / 120) = 500, and
// 100 + 200 * (-60 / 120) = 0. The phone view returns early and stays at 100.
it.each([
  { view: 'desktop', deltaY: 240, scrollTop: 500 },
  { view: 'desktop', deltaY: -60, scrollTop: 0 },
  { view: 'phone', deltaY: 240, scrollTop: 100 },
] as const)('a wheel that turns by $deltaY in a $view view scrolls to $scrollTop', async (example) => {
  platformForTests.use({ device: { view: example.view } });
  const area = document.createElement('div');
  const around = document.createElement('div');
  around.scrollTop = 100;
  // The mixin scrolls the offsetParent of the area, which an element outside the page lacks, so it
  // is set by hand.
  Object.defineProperty(area, 'offsetParent', { value: around });
  const host = document.createElement('div');
  // The root from beforeEach sits in a container that the test has no hold of. The new one takes
  // its place in the shared variable, so afterEach unmounts it.
  await act(async () => root.unmount());
  root = createRoot(host);
  await mount((ref) => <Screen ref={ref} area={area} />);
  // This event does not bubble, so it has to be sent to the very element that the mixin listens
  // on, the component's host node.
  host.querySelector('#screen')!.dispatchEvent(new WheelEvent('wheel', { deltaY: example.deltaY }));
  expect(around.scrollTop).toBe(example.scrollTop);
});
