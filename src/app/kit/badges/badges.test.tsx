/*
 * Renders the count bubble and the progress bar in a test application and checks the text they
 * show. The last two bubble cases cover digit limits that fall back to 1.
 */
import { afterEach, expect, it } from 'vitest';
import { showInApplication } from '../for-tests';
import { ProgressBar } from '../progress-bar/progress-bar';
import { NotificationNumberBubble, type NotificationNumberBubbleProps } from './notification-number-bubble';

/**
 * Each case opens its own application and keeps it here for afterEach to close.
 */
let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

it.each<[string, NotificationNumberBubbleProps]>([
  ['', { count: 0 }],
  ['', {}],
  ['0', { count: 0, hideOnNone: false }],
  ['9', { count: 9 }],
  ['9+', { count: 10 }],
  ['99', { count: 99, maxDigits: 2 }],
  ['99+', { count: 100, maxDigits: 2 }],
  ['9+', { count: 10, maxDigits: 0 }],
  // @ts-expect-error: a number that came as a text
  ['9+', { count: 10, maxDigits: '2' }],
])('counts "%s" for %o', async (text, props) => {
  shown = await showInApplication(<NotificationNumberBubble {...props} />);
  expect(shown.page.textContent).toBe(text);
});

// Values beyond 0 and 100 show as the nearer limit, and a missing value as 0%.
it.each([
  [150, '100%'],
  [-5, '0%'],
  [undefined, '0%'],
  [42, '42%'],
])('shows a progress of %s as %s', async (progress, text) => {
  shown = await showInApplication(<ProgressBar progress={progress} />);
  expect(shown.page.querySelector('[data-testid=progressBarProgressLabel]')?.textContent).toBe(text);
});
