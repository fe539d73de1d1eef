/*
 * Checks the drawer in a whole application: how it opens and closes, who gets the focus, and when
 * its content may take presses and keys. Time is let pass between steps, because the slide and the
 * hold after opening both end later than the call that starts them.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { AdvancedText } from '../advanced-text/advanced-text';
import { Button } from '../button/button';
import { pass, press, pressKey, showInApplication } from '../for-tests';
import { Drawer } from './drawer';

/**
 * Lists the element itself first and then its parents up to the root.
 */
const ancestors = (element: Element): Element[] =>
  element.parentElement ? [element, ...ancestors(element.parentElement)] : [element];

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

it('is told to screen readers, and closes by the screen beside it and by the back button, which then leads nowhere else', async () => {
  let drawer!: Drawer;
  const onVisibilityChange = vi.fn();
  shown = await showInApplication(
    <Drawer
      overlay
      label="Menu"
      onVisibilityChange={onVisibilityChange}
      ref={(component: Drawer | null) => {
        // React passes null when the drawer unmounts, so the last real component is kept.
        if (component) drawer = component;
      }}
    >
      <AdvancedText>Menu</AdvancedText>
    </Drawer>,
  );
  const show = () => act(async () => drawer.visible(true));
  // A drawer that was never opened leaves the back button alone.
  expect(await platformForTests.pressBack()).toBe(false);

  await show();
  await pass();
  expect(document.activeElement?.getAttribute('aria-label')).toBe('Menu');
  await press(shown.page.querySelector('[data-testid=drawerBackdrop]')!);
  expect(drawer.visible()).toBe(false);

  await show();
  // The press changes the drawer's state, so it needs act; true means the drawer took it.
  await act(async () => expect(await platformForTests.pressBack()).toBe(true));
  expect(drawer.visible()).toBe(false);
  expect(await platformForTests.pressBack()).toBe(false);
  expect(onVisibilityChange.mock.calls).toEqual([[true], [false], [true], [false]]);
  // Long enough for the slide to end, as hidden turns true only then.
  await pass(350);
  expect(drawer.getState('hidden')).toBe(true);
});

it('leaves the second half of the double press that opened it without effect', async () => {
  const draw = (visible: boolean) => (
    <Drawer overlay visible={visible}>
      <Button caption="Request" testID="request" />
    </Drawer>
  );
  shown = await showInApplication(draw(false));
  await shown.show(draw(true));
  const isHeldBack = () => {
    // A block on a parent is enough to hold back the button, so looking at the button alone would
    // miss it.
    const ways = ancestors(shown.page.querySelector('[data-testid=request]')!);
    return ways.some((element) => getComputedStyle(element).pointerEvents === 'none');
  };
  expect(isHeldBack()).toBe(true);
  await pass(550);
  expect(isHeldBack()).toBe(false);
});

// With 0 the drawer is still sliding and drawn; with 350 it is hidden. Keys must be withheld in
// both cases.
it.each([
  ['while it slides out', 0],
  ['when it has gone', 350],
])('gives no key to what it holds %s', async (_, milliseconds) => {
  const pressed: string[] = [];
  const draw = (visible: boolean) => (
    <Drawer overlay visible={visible}>
      <Button caption="Switch" testID="switch" onPress={() => pressed.push('Switch')} />
    </Drawer>
  );
  shown = await showInApplication(draw(true));
  await act(async () => shown.page.querySelector<HTMLElement>('[data-testid=switch]')!.focus());
  await pressKey('Enter');
  // Proves that the focused button does react to Enter, so the unchanged list at the end means the
  // key was withheld.
  expect(pressed).toEqual(['Switch']);

  await shown.show(draw(false));
  await pass(milliseconds);
  await pressKey('Enter');
  expect(pressed).toEqual(['Switch']);
});
