/*
 * Checks the conversions of heights and weights, each row naming one stored value and the results
 * expected for some targets.
 */
import { expect, test } from 'vitest';
import { getConvertedMetrics } from '.';

test.each([
  [70, 'in', { ft: 5, in: 10, inches: 70, cm: 177.8 }],
  [180, 'cm', { ft: 5, in: 11, cm: 180 }],
  [182, 'cm', { ft: 6, in: 0 }],
  [70.6, 'in', { in: 11 }],
  [150, 'lb', { conWt: 68.0388555 }],
  [68, 'kg', { conWt: 149.914 }],
  ['70', 'in', { ft: '', cm: '' }],
] as const)('%s %s', (value, unit, expected) => {
  for (const [target, result] of Object.entries(expected)) {
    const converted = getConvertedMetrics(value, target as 'ft', unit);
    // Products of fractions are seldom exact, so numbers may differ slightly; "" must match
    // exactly.
    if (typeof result === 'number') expect(converted).toBeCloseTo(result, 3);
    else expect(converted).toBe(result);
  }
});
