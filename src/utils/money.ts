import { addFormatter } from './registries';
import { toNumber } from './values';

// Made at its first use: the engine loads its tables of languages for it.
let dollars: Intl.NumberFormat | undefined;

/** 1234.5 as "$1,234.50". */
export function formatMoney(amount: number): string {
  dollars ??= new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });
  return dollars.format(amount);
}

/** The sign stands in front, and commas part thousands only: neither "15$20" nor "12,50" may pass for an amount. */
const AMOUNT = /^\s*-?\$?\s*(\d*|\d{1,3}(,\d{3})+)(\.\d*)?\s*$/;

/** The number in an amount as it is typed or shown; nothing for any other text. */
export function readMoney(value: unknown): number | undefined {
  if (typeof value !== 'string') return toNumber(value);
  return AMOUNT.test(value) ? toNumber(value.replace(/[$\s]/g, '')) : undefined;
}

addFormatter('money', (value, mode) => {
  const amount = readMoney(value) ?? value;
  return mode === 'format' && typeof amount === 'number' ? formatMoney(amount) : amount;
});
