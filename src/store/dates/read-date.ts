import moment, { type Moment, type MomentInput } from 'moment';
import { noe } from '@/utils';

/** "MM/DD/YYYY", in Spanish "DD/MM/YYYY". */
const localeDateFormat = () => moment.localeData().longDateFormat('L');

/** An ISO date is read as such, whatever the format. */
const ISO_DATE = /^\d{4}-\d\d-\d\d/;

/** Reads a text by the format, "L" by default, or as a standard date when it doesn't fit. Other values are dates. */
export function getDateWithFormat(value: MomentInput, format?: string | null): Moment {
  if (typeof value !== 'string') return moment(value);
  const expected = format || localeDateFormat();
  if (ISO_DATE.test(value) && !expected.startsWith('Y')) return moment(value, moment.ISO_8601);
  const read = moment(value, expected);
  return read.isValid() ? read : moment(value, [moment.ISO_8601, moment.RFC_2822]);
}

/** The date, or the present time when there is none, no earlier than `min` and no later than `max`. */
export function getDate(
  value?: MomentInput,
  format?: string | null,
  min?: MomentInput,
  max?: MomentInput,
): Moment {
  const date = noe(value) ? moment() : getDateWithFormat(value, format);
  const earliest = noe(min) ? undefined : getDateWithFormat(min, format);
  if (earliest && date.isBefore(earliest)) return earliest;
  const latest = noe(max) ? undefined : getDateWithFormat(max, format);
  return latest && date.isAfter(latest) ? latest : date;
}

/** A date's text in another format. */
export function parseDateWithFormat(
  value: MomentInput,
  inputFormat?: string | null,
  outputFormat?: string | null,
): string {
  const format = inputFormat || localeDateFormat();
  return getDate(value, format).format(outputFormat || format);
}

/** The same moment in the time zone in which this person reads dates, the device's before someone signs in. */
export function toLocalDate(value: MomentInput, format?: string | null): Moment {
  return moment((format ? moment(value, format) : moment(value)).valueOf());
}

/** Whether a text has the shape of a format. `loose` lets days and months go without their leading zeros. */
export function dateMatchesFormat(text: string | null | undefined, format: string, loose = false): boolean {
  const shape = format.replace(/([YMD]+)|([^YMD]+)/g, (_run, digits?: string, literal?: string) => {
    if (!digits) return literal!.replace(/[^\w\s]/g, '\\$&');
    return loose && !digits.startsWith('Y') ? `\\d{1,${digits.length}}` : `\\d{${digits.length}}`;
  });
  return new RegExp(`^\\s*${shape}\\s*$`).test(text ?? '');
}

export const daysToMS = (days: number) => days * 24 * hoursToMS(1);
export const hoursToMS = (hours: number) => hours * 60 * 60 * 1000;
