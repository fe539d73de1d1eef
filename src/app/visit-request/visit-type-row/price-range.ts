import type { VisitType } from '@/store';
import { formatMoney } from '@/utils';

/** What the visit type costs a patient with this kind of insurance, such as "$25.00 - $40.00". */
export function describePriceRange(
  visitType: VisitType,
  insuranceType: 'manual' | 'supported' | undefined,
): string {
  const cents = insuranceType
    ? visitType[`insurance_${insuranceType}_price_range`]
    : visitType.billing_default_price_range;
  return [...new Set(cents)].flatMap((price) => (price ? formatMoney(price / 100) : [])).join(' - ');
}
