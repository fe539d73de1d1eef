/*
 * Checks the conversions between typed texts and stored vitals with worked numbers, without any
 * component.
 */
import { expect, it } from 'vitest';
import { enterMetric, fillMetrics, isComplete, switchWeightUnit, toMetrics, toVitals } from './vitals';

it('keeps a height in both its units', () => {
  // 182 cm is about 71.65 in, which is shown as the nearest whole inch, 72, or 6 ft 0 in.
  const metric = enterMetric({ ...toMetrics(), heightUnit: 'cm' }, 'heightCM', '182');
  expect(metric).toMatchObject({ heightUnit: 'cm', heightFeet: '6', heightIn: '0' });

  const feetAlone = enterMetric(toMetrics({ weight: 50 }), 'heightFeet', '4');
  expect(isComplete(toVitals(feetAlone))).toBe(false);
  const even = enterMetric(feetAlone, 'heightIn', '0');
  // 4 × 12 + 0 = 48 in, and 48 × 2.54 = 121.92 cm.
  expect([even.heightCM, toVitals(even).height, isComplete(toVitals(even))]).toEqual(['121.92', 48, true]);
  // A text that is no number gives no height, while 4.5 ft counts as 54 in.
  expect(toVitals(enterMetric(even, 'heightFeet', '4-5')).height).toBeNull();
  expect(toVitals(enterMetric(even, 'heightFeet', '4.5')).height).toBe(54);
});

it('switches the unit of a weight there and back without loss', () => {
  const kilograms = switchWeightUnit(enterMetric(toMetrics(), 'weight', '150'), 'kg');
  expect([kilograms.weight, switchWeightUnit(kilograms, 'lb').weight]).toEqual(['68.04', '150']);
});

it('takes an earlier measure with its unit, and only where there is none', () => {
  const earlier = { height: 110, heightUnit: 'cm', weight: 20, weightUnit: 'kg' } as const;
  expect(toVitals(fillMetrics(toMetrics(), earlier))).toEqual(earlier);
  // The height is there already and keeps its inches; only the weight comes from earlier.
  expect(toVitals(fillMetrics(toMetrics({ height: 45, heightUnit: 'in' }), earlier))).toEqual({
    ...earlier,
    height: 45,
    heightUnit: 'in',
  });
});
