import { act } from 'react';

export const getInput = (label: string) =>
  document.querySelector<HTMLInputElement>(`input[aria-label="${label}"], textarea[aria-label="${label}"]`)!;

/** The text that a keystroke leaves in the input, and where the caret stands then. */
export const type = (input: HTMLInputElement, text: string, caret = text.length) =>
  act(async () => {
    if (document.activeElement !== input) input.focus();
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(input, text);
    if (input.selectionStart !== null) input.setSelectionRange(caret, caret);
    input.dispatchEvent(new Event('input', { bubbles: true }));
  });

export const focus = (input: HTMLElement) => act(async () => input.focus());

/** Leaves the field, and waits until it looks like it. */
export const blur = (input: HTMLElement) =>
  act(async () => {
    input.blur();
    await new Promise((resolve) => setTimeout(resolve, 50));
  });
