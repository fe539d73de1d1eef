import type { ID } from '@/store';
import { readMoney } from '@/utils';

/** The keypad's largest amount is 999.99, unless the visit's price is longer. */
const MAX_DIGITS = 5;

/** What is decided once for a visit: its charge, or why there is none. */
export const chargeOf = (visitID: ID) => `charge of ${visitID}`;

/** The cent digits after a key: no zero in front, and no key that doesn't fit whole. */
export function typeDigits(typed: string, key: string, price: number): string {
  const digits = typed + key;
  const longest = Math.max(MAX_DIGITS, String(Math.round(price * 100)).length);
  return digits.startsWith('0') || digits.length > longest ? typed : digits;
}

/** Dollars, exact to the cent, from a number or from what was typed for one. Nothing for what is no amount. */
export function readAmount(value: unknown): number | undefined {
  const dollars = readMoney(value);
  return dollars !== undefined && dollars >= 0 && Number(dollars.toFixed(2)) === dollars
    ? dollars
    : undefined;
}
