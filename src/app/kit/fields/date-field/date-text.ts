import moment, { type Moment } from 'moment';
import type { getDateParserFromFormat } from '@/store';

export type DateParser = NonNullable<ReturnType<typeof getDateParserFromFormat>>;

/** The date that a value stands for. A text has to follow a format exactly, or be an ISO date. */
export function readDate(value: unknown, format: string | string[]): Moment | undefined {
  let date: Moment | undefined;
  if (typeof value === 'string')
    date = moment(value, /^\d{4}-\d\d-\d\d/.test(value) ? [format, moment.ISO_8601].flat() : format, true);
  else if (moment.isMoment(value) || value instanceof Date || typeof value === 'number') date = moment(value);
  return date?.isValid() ? date : undefined;
}

/** How records write a day, and a day with a time, in every language. */
const STORED_FORMATS = ['MM/DD/YYYY', 'MM/DD/YYYY hh:mma'];

/** A date that a record holds as text; any other value stays as it is. */
export const readStoredDate = (value: unknown): unknown =>
  typeof value === 'string' ? (readDate(value, STORED_FORMATS) ?? value) : value;

/** Without the signs that no date in the format has. */
export const keepDateSigns = (text: string, format: string): string =>
  [...text]
    .filter((sign) => /[\s\d/\\:.apm]/i.test(sign) || (/\W/.test(sign) && format.includes(sign)))
    .join('');

/**
 * Shapes a date while it is typed: each part gets its separator when it is complete. A part that can't be, such as a
 * thirteenth month, stays as it was typed: a date typed day first must be refused, not changed.
 */
export function maskDate(text: string, previous: string, parse: DateParser): string {
  const parsed = parse(text);
  if (!parsed) return text;
  const { format } = parsed;
  const typedParts = format.order.filter((part) => parsed[`${part}_parsed`] !== undefined);
  // Backspace over a separator or "pm" has to take more away, or the mask would put it back.
  const isUndoing = previous.startsWith(text) && /^\D+$/.test(previous.slice(text.length));
  return typedParts
    .map((part) => {
      const typed = parsed[`${part}_parsed`]!;
      const parsedPart = parsed[part]!;
      const filled = part === 'meridiem' || Number(parsedPart) === Number(typed) ? parsedPart : typed;
      const length = format[`${part}_maxLength`] ?? format[`${part}_length`]!;
      const hasSeparator = Boolean(parsed[`${part}_sep`]);
      const isSettled =
        part === 'meridiem' || (typed.length < length ? hasSeparator : filled.length === length);
      const piece = (isSettled ? filled : typed).slice(0, length);
      if (isUndoing && !hasSeparator && part === typedParts.at(-1)) {
        if (part === 'meridiem') return '';
        if (format[`${part}_sep`]) return piece.slice(0, -1);
      }
      return hasSeparator || piece.length === length ? piece + (format[`${part}_sep`] ?? '') : piece;
    })
    .join('');
}
