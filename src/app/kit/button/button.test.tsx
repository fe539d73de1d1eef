/*
 * Mounts real buttons in an application and checks their accessible names, their caption colour
 * and their recovery from a failing handler. Each test stores its application in `shown`, which is
 * closed after the test.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, press, showInApplication } from '../for-tests';
import { Button } from './button';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

// The tooltip stands in for a missing caption, and an explicit label is used as given.
it('says what it does, also when only an icon shows it', async () => {
  shown = await showInApplication(
    <>
      <Button leftIcon="fal-fa-phone" tooltip="Call" />
      <Button caption="Call" accessibilityLabel="Call the practice" />
    </>,
  );
  const labels = [...shown.page.querySelectorAll('[role=button]')].map((button) => button.ariaLabel);
  expect(labels).toEqual(['Call', 'Call the practice']);
});

it('takes the colour that its owner gives its caption', async () => {
  shown = await showInApplication(<Button caption="Go" type="link" captionStyle={{ color: 'red' }} />);
  // Computed styles give the named colour `red` in its `rgb` form.
  expect(getComputedStyle(findByText('Go')).color).toBe('rgb(255, 0, 0)');
});

it('works again after its handler has failed, and reports the failure', async () => {
  const failure = new Error('Offline');
  const unhandled = vi.fn();
  process.on('unhandledRejection', unhandled);
  try {
    const onPress = vi.fn(() => Promise.reject(failure));
    shown = await showInApplication(<Button caption="Go" onPress={onPress} />);
    await press('Go');
    // Reaches the handler only if the first failure has ended the waiting.
    await press('Go');
    await pass();
    expect(onPress).toHaveBeenCalledTimes(2);
    expect(shown.app.faults).toMatchObject([{ error: failure }, { error: failure }]);
    expect(unhandled).not.toHaveBeenCalled();
  } finally {
    // The process outlives this test, so the listener must go even when an expectation fails.
    process.off('unhandledRejection', unhandled);
  }
});
