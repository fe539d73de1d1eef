/*
 * Presses a clipboard button through its instance or its element and checks what reached the
 * clipboard of the test platform and which callbacks ran. The cases cover a slow text, no text, a
 * button that is gone before its text arrives, and a clipboard that refuses.
 */
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { clipboard, platformForTests } from '@/platform';
import { createResolvable } from '@/utils';
import { pass, showInApplication } from '../for-tests';
import { ClipboardButton, type ClipboardButtonProps } from './clipboard-button';

const LINK = 'https://example.test/visit/1';

async function pressTwice(props: ClipboardButtonProps) {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const onSuccess = vi.fn();
  const onError = vi.fn();
  let button!: ClipboardButton;
  const shown = await showInApplication(
    <ClipboardButton
      {...props}
      onSuccess={onSuccess}
      onError={onError}
      ref={(component: ClipboardButton | null) => {
        // React calls the ref with null on unmounting; skipping that keeps the instance.
        if (component) button = component;
      }}
    />,
  );
  // Both presses run before any promise can settle, so the second always meets a fetch under way.
  await act(async () => {
    button.onPress();
    button.onPress();
  });
  await pass();
  const copied = platformForTests.clipboard;
  await shown.close();
  // Also puts back spies that the calling test has set, such as the refusing `setText`.
  vi.restoreAllMocks();
  return { copied, successes: onSuccess.mock.calls.length, errors: onError.mock.calls };
}

it('fetches the text once, however often it is pressed meanwhile', async () => {
  const text = vi.fn(async () => LINK);
  expect(await pressTwice({ text })).toMatchObject({ copied: LINK, successes: 1, errors: [] });
  expect(text).toHaveBeenCalledTimes(1);
});

it('copies nothing and says nothing while disabled or when there is no text', async () => {
  // Returns undefined, which stands for a function that found no text.
  const text = vi.fn();
  const nothing = { copied: '', successes: 0, errors: [] };
  expect(await pressTwice({ text, disabled: true })).toEqual(nothing);
  expect(text).not.toHaveBeenCalled();
  expect(await pressTwice({ text })).toEqual(nothing);
});

it('leaves the clipboard alone once it has gone', async () => {
  // Stays pending until it is resolved below, which leaves time to remove the button in between.
  const link = createResolvable<string>();
  const shown = await showInApplication(<ClipboardButton testID="copy" text={() => link} />);
  await act(async () => shown.page.querySelector<HTMLElement>('[data-testid=copy]')?.click());
  await shown.show(null);
  await clipboard.setText('copied since');
  // The text arrives after the button has gone and something else was copied; it must not replace
  // that.
  link.resolve(LINK);
  await pass();
  expect(platformForTests.clipboard).toBe('copied since');
  await shown.close();
});

it('tells of a device that refuses', async () => {
  vi.spyOn(clipboard, 'setText').mockRejectedValue(new Error('Not allowed'));
  const { successes, errors } = await pressTwice({ text: async () => LINK });
  // Two presses give one error, as the second was dropped. The outer list holds the calls, the
  // inner one the arguments of that call.
  expect([successes, errors]).toEqual([0, [[expect.objectContaining({ text: LINK })]]]);
});
