import { formatMoney, get, toNumber } from '@/utils';
import type { Visit } from '../records/visits';

/** What a visit was charged, in dollars and as a text: { fractional: "4500.0" } and { cents: 4500 } are "$45.00". */
export function formatCopayObject(copay: Visit['copay']): { price?: number; priceFormatted: string } {
  const cents = toNumber(get(copay, 'cents') ?? get(copay, 'fractional'));
  const price = cents === undefined ? toNumber(copay) : cents / get(copay, 'currency.subunit_to_unit', 100);
  return price === undefined ? { priceFormatted: '' } : { price, priceFormatted: formatMoney(price) };
}
