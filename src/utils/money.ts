import { addFormatter } from './registries';
import { toNumber } from './values';

const dollars = new Intl.NumberFormat('en-US', { style: 'currency', currency: 'USD' });

/** 1234.5 as "$1,234.50". */
export const formatMoney = (amount: number) => dollars.format(amount);

addFormatter('money', (value, mode) => {
  const amount = toNumber(typeof value === 'string' ? value.replace('$', '') : value, value);
  return mode === 'format' && typeof amount === 'number' ? formatMoney(amount) : amount;
});
