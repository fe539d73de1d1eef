/*
 * Mounts a ButtonBar in a test application and reads the outcome from the component itself. A ref
 * callback keeps the instance, on which the tests call isButtonToggled and getState, while presses
 * go through the elements on the page.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { press, showInApplication } from '../for-tests';
import { type BarButton, ButtonBar, type ButtonBarProps } from './button-bar';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let bar: ButtonBar;
/**
 * React passes null when the bar goes away; ignoring it keeps the last instance.
 */
const capture = (component: ButtonBar | null) => {
  if (component) bar = component;
};
afterEach(() => shown.close());

const show = async (props: ButtonBarProps) => {
  shown = await showInApplication(<ButtonBar ref={capture} {...props} />);
};
/** Which of the buttons are on, as "01". */
const readToggles = (buttons: readonly BarButton[]) =>
  buttons.map((button, buttonIndex) => Number(bar.isButtonToggled({ button, buttonIndex }))).join('');
const pressButton = (index: number) => press(shown.page.querySelectorAll('[role=button]')[index]!);

const group = 'view';
// Each row ends with the expected toggles at the start and after each of two presses on the second
// button. In "01", "00", "01" the first press clears the group's index and the second sets it
// again.
it.each<[string, BarButton[], string[]]>([
  ['a choice keeps one on', [{ group }, { group }], ['10', '01', '01']],
  ['a choice begins with what is marked', [{ group }, { group, toggled: true }], ['01', '01', '01']],
  [
    'a switch begins on and goes off and on',
    [{ toggleable: true }, { toggleable: true }],
    ['11', '10', '11'],
  ],
  ['a switch that its list controls stays', [{}, { toggleable: true, toggled: false }], ['00', '00', '00']],
  ['a choice can be undone', [{ group }, { group, toggleable: true }], ['01', '00', '01']],
  ['a handler can prevent it', [{ group }, { group, onPress: () => false }], ['10', '10', '10']],
])('%s', async (_, buttons, states) => {
  await show({ buttons });
  const seen = [readToggles(buttons)];
  for (let round = 0; round < 2; round++) {
    await pressButton(1);
    seen.push(readToggles(buttons));
  }
  expect(seen).toEqual(states);
  // This holds even where the handler returns false, because the bar sets the active index before
  // it asks.
  expect(bar.getState('activeButtonIndex')).toBe(1);
});

it('asks the button and then its owner, and lets neither change other buttons', async () => {
  const onPress = vi.fn();
  // A promise of false must stop the toggle just as a plain false does.
  const onButtonPress = vi.fn(() => Promise.resolve(false));
  const buttons = [{ group }, { group, onPress }];
  await show({ buttons, onButtonPress });
  await pressButton(1);
  expect(onPress.mock.lastCall![0]).toMatchObject({ buttonIndex: 1, button: { group } });
  expect(onButtonPress).toHaveBeenCalledTimes(1);
  expect(readToggles(buttons)).toBe('10');
});

it('follows its owner in which button is active', async () => {
  const active: unknown[] = [];
  await show({ buttons: [{}, {}, {}] });
  // undefined and null leave the index alone, so it stays 0 at first and 2 after the 2. The final
  // 0 checks that zero counts as a value.
  for (const activeButton of [undefined, 2, null, 0]) {
    await shown.show(<ButtonBar ref={capture} buttons={[{}, {}, {}]} activeButton={activeButton} />);
    active.push(bar.getState('activeButtonIndex'));
  }
  expect(active).toEqual([0, 2, 2, 0]);
});

// Inside the border the radius is one less, so 4 gives 3, while 0.5 gives 0 and not a negative
// number.
it.each([
  [4, 'horizontal', { borderTopLeftRadius: 3, borderBottomLeftRadius: 3 }],
  [0.5, 'vertical', { borderTopLeftRadius: 0, borderTopRightRadius: 0 }],
])('round corners of %d in a %s strip fit into its border', async (borderRadius, direction, corners) => {
  await show({ buttons: [{}] });
  expect(bar.getFirstButtonRadiusStyle({ direction, containerStyle: { borderRadius } })).toEqual(corners);
});
