import type { Vitals } from '@/store';
import { getConvertedMetrics, toNumber } from '@/utils';

export type HeightUnit = NonNullable<Vitals['heightUnit']>;
export type WeightUnit = NonNullable<Vitals['weightUnit']>;

/** The texts of the fields. Each measure is kept in both its units, so that switching loses nothing to rounding. */
export interface Metrics {
  heightUnit: HeightUnit;
  heightCM: string;
  heightFeet: string;
  /** The inches beyond the whole feet. */
  heightIn: string;
  /** The whole height in inches. */
  heightInches: string;
  weightUnit: WeightUnit;
  weight: string;
  /** The weight in the unit that isn't shown. */
  convertedWeight: string;
}

export type MetricsField = 'heightCM' | 'heightFeet' | 'heightIn' | 'weight';

const toText = (value: number | '' | null | undefined) =>
  typeof value === 'number' ? String(Number(value.toFixed(2))) : '';

const heightTexts = (height: number | null | undefined, heightUnit: HeightUnit) => ({
  heightUnit,
  heightCM: toText(getConvertedMetrics(height, 'cm', heightUnit)),
  heightFeet: toText(getConvertedMetrics(height, 'ft', heightUnit)),
  heightIn: toText(getConvertedMetrics(height, 'in', heightUnit)),
  heightInches: toText(getConvertedMetrics(height, 'inches', heightUnit)),
});

const weightTexts = (weight: number | null | undefined, weightUnit: WeightUnit) => ({
  weightUnit,
  weight: toText(weight),
  convertedWeight: toText(getConvertedMetrics(weight, 'conWt', weightUnit)),
});

export const toMetrics = (vitals?: Vitals | null): Metrics => ({
  ...heightTexts(vitals?.height, vitals?.heightUnit ?? 'in'),
  ...weightTexts(vitals?.weight, vitals?.weightUnit ?? 'lb'),
});

export const toVitals = ({ heightUnit, heightInches, heightCM, weight, weightUnit }: Metrics): Vitals => ({
  height: toNumber(heightUnit === 'in' ? heightInches : heightCM) || null,
  heightUnit,
  weight: toNumber(weight) || null,
  weightUnit,
});

/** The metrics after something was typed into one field. What is shown stays as it was typed. */
export function enterMetric(before: Metrics, field: MetricsField, text: string): Metrics {
  const metrics = { ...before, [field]: text };
  const { heightCM, heightFeet, heightIn, weight, weightUnit } = metrics;
  if (field === 'weight') return { ...metrics, ...weightTexts(toNumber(weight), weightUnit), weight };
  if (field === 'heightCM') return { ...metrics, ...heightTexts(toNumber(heightCM), 'cm'), heightCM };
  const [feet, inches] = [heightFeet === '' ? 0 : toNumber(heightFeet), toNumber(heightIn)];
  const total =
    feet === undefined || inches === undefined ? null : Math.round(12 * feet) + Math.trunc(inches);
  return { ...metrics, ...heightTexts(total, 'in'), heightFeet, heightIn };
}

export function switchWeightUnit(metrics: Metrics, weightUnit: WeightUnit): Metrics {
  if (weightUnit === metrics.weightUnit) return metrics;
  return { ...metrics, weightUnit, weight: metrics.convertedWeight, convertedWeight: metrics.weight };
}

/** Takes from the earlier vitals each measure that is missing, always together with its unit. */
export function fillMetrics(metrics: Metrics, earlier: Vitals | null | undefined): Metrics {
  const lacksHeight = !metrics.heightCM && !metrics.heightFeet && !metrics.heightIn && earlier?.height;
  const lacksWeight = !metrics.weight && earlier?.weight;
  if (!lacksHeight && !lacksWeight) return metrics;
  return {
    ...metrics,
    ...(lacksHeight && heightTexts(earlier.height, earlier.heightUnit ?? 'in')),
    ...(lacksWeight && weightTexts(earlier.weight, earlier.weightUnit ?? 'lb')),
  };
}

export const isComplete = ({ height, weight }: Vitals) => (height ?? 0) > 0 && (weight ?? 0) > 0;
