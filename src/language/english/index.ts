/*
 * Joins the partial English term tables into one and wraps it, with number words, separators and
 * signature captions, in the `en_US` locale table. The key types are derived from the merged
 * object, so a term added to a part becomes a valid `TermKey` without a second list to maintain.
 * `langTerm` takes its keys from that type, while the lookup itself searches the locale's table
 * first and the supplement after it. The supplement is imported as a type, so this module adds no
 * runtime dependency on it.
 */
import type { supplement } from '../supplement';
import type { LocaleTable } from '../types';
import { aToC } from './a-c';
import { dToH } from './d-h';
import { functions } from './functions';
import { iToN } from './i-n';
import { oToR } from './o-r';
import { sToT } from './s-t';
import { uToZ } from './u-z';

/**
 * On a duplicate key the later spread wins without an error, so an entry in `functions` would
 * replace a plain text of the same name. The constant has no annotation on purpose: one with a
 * string index would widen `keyof typeof terms` to any string.
 */
const terms = { ...aToC, ...dToH, ...iToN, ...oToR, ...sToT, ...uToZ, ...functions };

/**
 * The literal keys of the merged table, without those that exist just in the supplement.
 */
type TableKey = keyof typeof terms;

/**
 * Supplement keys are included because `findTerm` falls back to the supplement when the table has
 * no own entry.
 */
export type TermKey = TableKey | keyof typeof supplement.en_US;

/**
 * The intersection keeps the literal term keys visible to importers, where `LocaleTable` alone
 * would offer a general string index. Among the numbers, the fraction keys have to be quoted: a
 * bare 0.0 is the property "0", which would collide with 'Zero', while '0.0' and '0.00' stay
 * distinct.
 */
export const en_US: LocaleTable & { terms: Record<TableKey, LocaleTable['terms'][string]> } = {
  chart_cosigned: 'Chart Cosigned',
  currancy: '$',
  name: 'English (US)',
  numberCombinator: '',
  numbers: {
    0: 'Zero',
    1: 'One',
    2: 'Two',
    3: 'Three',
    4: 'Four',
    5: 'Five',
    6: 'Six',
    7: 'Seven',
    8: 'Eight',
    9: 'Nine',
    10: 'Ten',
    11: 'Eleven',
    12: 'Twelve',
    13: 'Thirteen',
    14: 'Fourteen',
    15: 'Fifteen',
    16: 'Sixteen',
    17: 'Seventeen',
    18: 'Eighteen',
    19: 'Nineteen',
    20: 'Twenty',
    30: 'Thirty',
    40: 'Forty',
    50: 'Fifty',
    60: 'Sixty',
    70: 'Seventy',
    80: 'Eighty',
    90: 'Ninety',
    100: 'Hundred',
    1000: 'Thousand',
    1000000: 'Million',
    1000000000: 'Billion',
    '0.0': 'Tenths',
    '0.00': 'Hundredths',
    '0.000': 'Thousandths',
    '0.000000': 'Millionths',
    infinity: 'Infinity',
    nan: 'Not a Number',
  },
  radix: '.',
  signed_by_system: 'Signed by system',
  system_auto_signed_on: 'System auto-signed chart on',
  thousands: ',',
  terms,
};
