/*
 * Checks which theme a button gets from its base theme, theme property, type, actionable flag and
 * mobile flag, in that order.
 */
import { expect, test } from 'vitest';
import { getRequestedTheme } from '.';

// Mobile keeps the base theme; otherwise a link ignores the property and the flag, so the last row
// gives 'white'.
test.each([
  ['default', undefined, undefined, false, true, 'default'],
  ['default', undefined, undefined, false, false, 'white'],
  ['default', 'dark', undefined, false, false, 'dark'],
  ['white', 'dark', undefined, true, false, 'default'],
  ['error', 'error', undefined, true, false, 'error'],
  ['error', 'error', undefined, false, false, 'white'],
  ['cancel', 'cancel', 'link', false, false, 'cancel'],
  ['default', 'dark', 'link', true, false, 'white'],
])(
  '%s, property %s, type %s, actionable %s, mobile %s: %s',
  (base, property, type, actionable, mobile, theme) => {
    expect(getRequestedTheme(base, property, type, actionable, mobile)).toBe(theme);
  },
);
