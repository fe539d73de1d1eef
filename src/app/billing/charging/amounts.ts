import type { ID } from '@/store';
import { readMoney } from '@/utils';

/** The keypad's largest amount is 999.99. */
const MAX_DIGITS = 5;

/** What is decided once for a visit: its charge, or why there is none. */
export const chargeOf = (visitID: ID) => `charge of ${visitID}`;

/** The cent digits after a key: no zero in front, and no key that doesn't fit whole. */
export function typeDigits(typed: string, key: string): string {
  const digits = typed + key;
  return digits.startsWith('0') || digits.length > MAX_DIGITS ? typed : digits;
}

/** Dollars, exact to the cent, from a number or from what was typed for one. Nothing for what is no amount. */
export function readAmount(value: unknown): number | undefined {
  const dollars = readMoney(value);
  return dollars !== undefined && dollars >= 0 && Number(dollars.toFixed(2)) === dollars
    ? dollars
    : undefined;
}
