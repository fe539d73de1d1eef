import type { ID } from '@/store';
import { readMoney } from '@/utils';

/** The keypad's largest amount is 999.99. */
const MAX_DIGITS = 5;

/** The name of the one write that settles a visit: its charge, or the reason for not charging. */
export const chargeOf = (visitID: ID) => `charge of ${visitID}`;

/** The cent digits after a key: no zero in front, and no key that doesn't fit whole. */
export function typeDigits(typed: string, key: string): string {
  const digits = typed + key;
  return digits.startsWith('0') || digits.length > MAX_DIGITS ? typed : digits;
}

/** Dollars, exact to the cent, from a number or a typed text; undefined for a text that is no amount. */
export function readAmount(value: unknown): number | undefined {
  const dollars = readMoney(value);
  return dollars !== undefined && dollars >= 0 && Number(dollars.toFixed(2)) === dollars
    ? dollars
    : undefined;
}
