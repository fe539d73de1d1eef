import { act } from 'react';
import { press, until } from '../for-tests';

export const getInput = (label: string) =>
  document.querySelector<HTMLInputElement>(`input[aria-label="${label}"], textarea[aria-label="${label}"]`)!;

export { type } from '../for-tests';

export const focus = (input: HTMLElement) => act(async () => input.focus());

/** Leaves the field, and waits until it looks like it. */
export const blur = (input: HTMLElement) =>
  act(async () => {
    input.blur();
    await new Promise((resolve) => setTimeout(resolve, 50));
  });

export const findByID = (testID: string) => document.querySelector<HTMLElement>(`[data-testid="${testID}"]`);

export async function pressID(testID: string): Promise<void> {
  await until(() => findByID(testID));
  await press(findByID(testID)!);
}

/** The captions in the list that is open on a phone. */
export const readOptions = () =>
  [...document.querySelectorAll('[role=option]')].map(({ textContent }) => textContent);
