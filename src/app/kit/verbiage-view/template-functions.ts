/*
 * Supplies what a text can use in braces: getTemplateFunctions gives the functions it can call,
 * toTemplateData the values it can name. Arguments reach a function as numbers, booleans or text,
 * so the functions here convert them as they need.
 */
import type { ThemeProps } from '@/framework';
import { capitalize, toNumber } from '@/utils';
import type { TemplateData } from './verbiage-template';

/** A number and a text that holds the same number are equal, as practices write them. */
function compare(a: unknown, b: unknown): number {
  // An undefined on either side means no number there, and both are then compared as text.
  const [first, second] = [toNumber(a), toNumber(b)];
  if (first !== undefined && second !== undefined) return first - second;
  return String(a) === String(b) ? 0 : String(a) < String(b) ? -1 : 1;
}

/**
 * Each takes the signed result of compare: 3 and 4 give -1, so < holds and >= does not.
 */
const COMPARISONS: Readonly<Record<string, (difference: number) => boolean>> = {
  '==': (difference) => difference === 0,
  '!=': (difference) => difference !== 0,
  '>': (difference) => difference > 0,
  '<': (difference) => difference < 0,
  '>=': (difference) => difference >= 0,
  '<=': (difference) => difference <= 0,
};

const FUNCTIONS = {
  MUL: (a: unknown, b: unknown) => Number(a) * Number(b),
  // One text is enough to join: 24 and -5 give 19, but "a" and 1 give "a1".
  ADD: (a: unknown, b: unknown) =>
    typeof a === 'string' || typeof b === 'string' ? `${a}${b}` : Number(a) + Number(b),
  ROUND: (value: unknown) => Math.round(Number(value)),
  FLOOR: (value: unknown) => Math.floor(Number(value)),
  CEIL: (value: unknown) => Math.ceil(Number(value)),
  UPPER: (value: unknown) => String(value).toUpperCase(),
  LOWER: (value: unknown) => String(value).toLowerCase(),
  CAPITALIZE: (value: unknown) => capitalize(String(value), true),
  // Both results are computed before the call, so this only picks one. An unknown operator such as
  // ~ picks the second.
  IF: (a: unknown, operator: unknown, b: unknown, first: unknown, second: unknown) =>
    COMPARISONS[String(operator)]?.(compare(a, b)) ? first : second,
};

/** What the texts of practices can compute. */
export const getTemplateFunctions = (theme: ThemeProps): TemplateData => ({
  CLAMP: theme.clamp,
  BLEND_COLORS: theme.blendColors,
  TRANSPARENT_COLOR: theme.transparentColor,
  FADED_COLOR: theme.fadedColor,
  OPAQUE_COLOR: theme.opaqueColor,
  TEXT_COLOR: theme.textColor,
  CONTRAST_COLOR: theme.contrastColor,
  INVERSE_CONTRAST_COLOR: theme.inverseContrastColor,
  GET_COLOR_NAME_FROM_STRINGS: theme.getColorNameFromStrings,
  ...FUNCTIONS,
});

/** Fields that a practice's texts may never show. */
const SECRET = /token|secret|password|passcode|^vault_|api_?key/i;

export interface TemplateSource {
  prefix: string;
  value: object | null | undefined;
}

/** The plain values of the records, named as a text names them: `first_name` of "user_" as USER_FIRST_NAME. */
export function toTemplateData(sources: readonly TemplateSource[]): Record<string, unknown> {
  // Sources share one record, so a later one wins when prefix and name come to the same key.
  const data: Record<string, unknown> = {};
  for (const { prefix, value: record } of sources) {
    for (const [name, given] of Object.entries(record ?? {})) {
      // Unwraps objects that stand for a plain value: a Date becomes its number of milliseconds,
      // while an ordinary object stays one and is skipped.
      const value = given?.valueOf();
      const isPlain = typeof value === 'string' || value === true || Number.isFinite(value);
      // Zero, false and blank text are left out, so a text that names them finds no value.
      if (!isPlain || !value || !String(value).trim() || SECRET.test(name)) continue;
      data[`${prefix}${name}`.toUpperCase()] = value;
    }
  }
  return data;
}
