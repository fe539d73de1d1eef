/*
 * Checks how presses of the back button are queued and handed to the handlers, and what a press
 * answers when one uses it, none is left or one fails.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { backButton, platformForTests } from '.';

afterEach(() => vi.restoreAllMocks());

it('asks from the newest to the oldest until one uses the press, one press after the other', async () => {
  const asked: string[] = [];
  const stops = [
    backButton.onPress(() => asked.push('page') > 0),
    backButton.onPress(async () => {
      await new Promise((resolve) => setTimeout(resolve, 5));
      asked.push('slow');
      return undefined;
    }),
  ];
  // Both presses start together; without the queue, the second would ask slow before the first
  // reached page.
  const used = await Promise.all([platformForTests.pressBack(), platformForTests.pressBack()]);
  expect([used, asked]).toEqual([
    [true, true],
    ['slow', 'page', 'slow', 'page'],
  ]);
  for (const stop of stops) stop();
  expect(await platformForTests.pressBack()).toBe(false);
});

it('keeps the person in the application when a handler fails', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  const stop = backButton.onPress(() => {
    throw new Error('broken');
  });
  expect(await platformForTests.pressBack()).toBe(true);
  expect(log).toHaveBeenCalledOnce();
  stop();
});
