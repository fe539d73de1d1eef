import { addFormatter } from './registries';
import { toNumber } from './values';

// Made at its first use: the engine loads its tables of languages for it.
let dollars: Intl.NumberFormat | undefined;

/** 1234.5 as "$1,234.50". */
export function formatMoney(amount: number): string {
  dollars ??= new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });
  return dollars.format(amount);
}

addFormatter('money', (value, mode) => {
  const amount = toNumber(typeof value === 'string' ? value.replace('$', '') : value, value);
  return mode === 'format' && typeof amount === 'number' ? formatMoney(amount) : amount;
});
