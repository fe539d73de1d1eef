export const CONVERSION_RATIOS = Object.freeze({
  INCH_TO_CM: 2.54,
  CM_TO_INCH: 0.3937007874015748,
  LB_TO_KG: 0.45359237,
  KG_TO_LB: 2.20462262185,
});

/** Whole feet, the inches beyond them, all inches, centimetres, or a weight in the other unit. */
export type MetricsTarget = 'ft' | 'in' | 'inches' | 'cm' | 'conWt';

/** A height ("in" or "cm") or a weight ("lb" or "kg") as a form shows it; "" for what is no number. */
export function getConvertedMetrics(value: unknown, target: MetricsTarget, storedUnit: string): number | '' {
  if (typeof value !== 'number' || Number.isNaN(value)) return '';
  const { CM_TO_INCH, INCH_TO_CM, LB_TO_KG } = CONVERSION_RATIOS;
  const isInches = storedUnit === 'in';
  const inches = isInches ? value : value * CM_TO_INCH;
  switch (target) {
    // Rounded before it is split, or 182 cm would be 5 ft 12 in.
    case 'ft':
      return Math.floor(Math.round(inches) / 12);
    case 'in':
      return Math.round(inches) % 12;
    case 'inches':
      return inches;
    case 'cm':
      return storedUnit === 'cm' ? value : value * INCH_TO_CM;
    case 'conWt':
      return storedUnit === 'lb' ? value * LB_TO_KG : value / LB_TO_KG;
  }
}
