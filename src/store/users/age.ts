import moment, { type MomentInput } from 'moment';
import { langTerm } from '@/language';
import { getDateWithFormat } from '../dates';

const UNITS = [
  ['years', 'year_abbreviation', 'years_abbreviation'],
  ['months', 'month', 'months'],
  ['days', 'day', 'days'],
] as const;

/** "12 Yrs", for the youngest "3 Months" or "9 Days". What isn't a date is answered as it is. */
export function calculateAge<T extends MomentInput>(birthDate: T): string | T | undefined {
  const born = getDateWithFormat(birthDate);
  if (!born.isValid()) return birthDate;
  for (const [unit, one, many] of UNITS) {
    const count = moment().diff(born, unit);
    if (count > 0) return `${count} ${langTerm(count === 1 ? one : many)}`;
  }
  return undefined;
}
