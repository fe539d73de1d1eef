/*
 * Checks the DOM helpers against real nodes and plain objects that imitate components and React
 * events, missing values included.
 */
import { expect, it, vi } from 'vitest';
import {
  findDOMNode,
  getNativeEvent,
  isElemOrDescendant,
  preventEventDefault,
  stopEventImmediatePropagation,
} from '.';

it('finds what a component drew, and what lies inside it', () => {
  document.body.innerHTML = '<main><p></p></main><aside></aside>';
  const [main, inner, aside] = document.querySelectorAll('main, p, aside');
  const component = { getHostNode: () => main };
  // An object without `getHostNode` and a plain string give null instead of throwing.
  expect([component, inner, {}, null, 'main'].map(findDOMNode)).toEqual([main, inner, null, null, null]);
  const inside = (node: unknown) => isElemOrDescendant(component, node);
  expect([inner, main, component, aside, undefined].map(inside)).toEqual([true, true, true, false, false]);
});

it('stops a press for every handler, whether it comes from React or the browser', () => {
  // Without `cancelable`, `preventDefault` would have no effect and `defaultPrevented` would stay
  // false.
  const press = new Event('click', { cancelable: true });
  const stop = vi.spyOn(press, 'stopImmediatePropagation');
  const event = { nativeEvent: press, stopPropagation: vi.fn() };
  for (const each of [event, press, undefined, null]) stopEventImmediatePropagation(each);
  // The native stop runs twice, once through the wrapper's `nativeEvent` and once for the bare
  // event; the wrapper's own `stopPropagation` runs once.
  expect([stop.mock.calls.length, event.stopPropagation.mock.calls.length]).toEqual([2, 1]);
  for (const each of [press, undefined]) preventEventDefault(each);
  expect(press.defaultPrevented).toBe(true);
  expect([getNativeEvent(event), getNativeEvent(press), getNativeEvent(null)]).toEqual([press, press, {}]);
});
