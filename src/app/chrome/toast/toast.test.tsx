/*
 * Tests the toast inside a running application: what its action and close button do, and how the
 * message is punctuated. A fresh application is opened for each test and closed afterwards.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { press, showInApplication } from '@/app/kit/for-tests';
import { Toast, type ToastProps } from './toast';

let shown: Awaited<ReturnType<typeof showInApplication>>;
const onClose = vi.fn();
/**
 * The props are spread last, so a test can put its own onClose in place of the shared mock.
 */
const show = (props: ToastProps) => shown.show(<Toast onClose={onClose} {...props} />);

beforeEach(async () => {
  onClose.mockReset();
  shown = await showInApplication();
});
afterEach(async () => {
  await shown.close();
});

describe('its action', () => {
  // Shared by both tests and not reset in beforeEach, so the second test resets it before counting
  // calls.
  const onPress = vi.fn();
  const band = () => shown.page.querySelector('.rarezeAppToast')!;
  const hasCloseButton = () => Boolean(shown.page.querySelector('[data-testid=buttonCloseToast]'));

  it('has a button of its own, and keeps the toast open when it says so', async () => {
    await show({ type: 'error', message: 'No answer', action: { caption: 'Retry', onPress } });
    expect(hasCloseButton()).toBe(false);
    await press(band());
    expect(onPress).not.toHaveBeenCalled();
    // Holds for one press only. The first Retry answers false and keeps the toast open; the second
    // answers undefined, which closes it.
    onPress.mockResolvedValueOnce(false);
    await press('Retry');
    expect(onClose).not.toHaveBeenCalled();
    await press('Retry');
    expect(onClose).toHaveBeenCalledTimes(1);
  });

  it('without a button is done by a press anywhere, but not by the close button', async () => {
    onPress.mockReset();
    await show({ type: 'error', message: 'New version', action: { button: false, onPress } });
    await press(shown.page.querySelector('[data-testid=buttonCloseToast]')!);
    expect(onPress).not.toHaveBeenCalled();
    expect(onClose).toHaveBeenCalledTimes(1);
    // The toast is still there after its close button was pressed, because onClose is a mock that
    // removes nothing.
    await press(band());
    expect(onPress).toHaveBeenCalledTimes(1);
  });
});

it.each([
  ['Saved', 'Saved.'],
  ['Saved!', 'Saved!'],
  ['Try again?', 'Try again?'],
])('ends the sentence: %s', async (message, text) => {
  await show({ message });
  expect(shown.page.querySelector('[data-testid=toast]')?.textContent).toBe(text);
});
