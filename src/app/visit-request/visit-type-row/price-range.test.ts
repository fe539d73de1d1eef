/*
 * Checks that a price range turns cents into dollars and leaves out repeated, zero and null
 * prices.
 */
import { expect, test } from 'vitest';
import { describePriceRange } from './price-range';

/**
 * It has no 'supported' range, which gives an empty text.
 */
const visitType = {
  id: 1,
  billing_default_price_range: [2500, 2500, 0, null, 4000],
  insurance_manual_price_range: [1250],
};

test.each([
  [undefined, '$25.00 - $40.00'],
  ['manual', '$12.50'],
  ['supported', ''],
] as const)('with the insurance %s a visit costs "%s"', (insuranceType, text) => {
  expect(describePriceRange(visitType, insuranceType)).toBe(text);
});
