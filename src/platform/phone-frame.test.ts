/*
 * Checks that a wide window gets the phone frame on a computer but not on a tablet, by the answer
 * and by the iframes in the page.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { platformForTests, showInPhoneFrame } from '.';

afterEach(() => {
  platformForTests.reset();
  vi.unstubAllGlobals();
});

it.each([
  ['a computer', 'Mozilla/5.0 (Windows NT 10.0) AppleWebKit/537.36 Chrome/126.0 Safari/537.36', true],
  [
    'a tablet',
    'Mozilla/5.0 (Linux; Android 14; SM-X210) AppleWebKit/537.36 Chrome/126.0 Safari/537.36',
    false,
  ],
])('in the wide window of %s a phone shows in a frame: %s', (_, userAgent, isFramed) => {
  // Every query without "coarse" matches, so the window counts as wide enough.
  vi.stubGlobal('matchMedia', (query: string) => ({ matches: !/coarse/.test(query) }));
  platformForTests.use({ device: { userAgent } });
  // Removes the frame that an earlier case left.
  document.body.replaceChildren();
  expect(showInPhoneFrame()).toBe(isFramed);
  expect(document.querySelectorAll('iframe')).toHaveLength(isFramed ? 1 : 0);
});
