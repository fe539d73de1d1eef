/** The keypad's largest amount is 999.99. */
const MAX_DIGITS = 5;

/** The cent digits after a key: no zero in front, and no key that doesn't fit whole. */
export function typeDigits(typed: string, key: string): string {
  const digits = typed + key;
  return digits.startsWith('0') || digits.length > MAX_DIGITS ? typed : digits;
}

/** Dollars, exact to the cent, from a number or from what was typed for one. Nothing for what is no amount. */
export function readAmount(value: unknown): number | undefined {
  const text = String(value ?? '').trim();
  // A comma parts thousands only: "12,50" is not 1,250.
  if (!/^\$?\s*(\d*|\d{1,3}(,\d{3})+)(\.\d{0,2})?$/.test(text) || !/\d/.test(text)) return undefined;
  return Number(text.replace(/[$,\s]/g, ''));
}
