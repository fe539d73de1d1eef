import moment from 'moment-timezone';
import { langTerm } from '@/language';
import { timezoneObjForEntity, type User, type Visit } from '@/store';
import { get, guessBooleanFromString, noe } from '@/utils';

/** When a past visit was held, and not when it was booked. */
export const getVisitDate = (visit: Visit) =>
  visit.completed_at ?? visit.scheduled_at ?? visit.submitted_at ?? visit.created_at;

/** When the visit began on that person's clock: "02:15pm (EST)". Empty before that, or when their zone isn't known. */
export function formatStartTime({ started_at }: Visit, person: User | undefined): string {
  const zone = timezoneObjForEntity(person);
  return zone && started_at ? moment.tz(started_at, zone.name).format('hh:mma (z)') : '';
}

export const formatDuration = ({ duration_seconds: seconds }: Visit) =>
  seconds
    ? langTerm('duration_min', { minutes: Math.floor(seconds / 60) })
    : langTerm('not_applicable_short');

export interface Question {
  label?: string | null;
  kind?: string | null;
  value?: unknown;
  /** A survey's name for the value. */
  response?: unknown;
  /** Texts, or records with a label and a value. Of those, the answer is a value. */
  options?: readonly unknown[] | null;
}

export interface Answer {
  text: string;
  /** The text is the application's own wording, and not the patient's. */
  isWorded?: boolean;
}

export function describeAnswer({ kind, value, response, options }: Question): Answer {
  const answer = value ?? response;
  if (answer !== false && answer !== 0 && noe(answer)) {
    return { text: langTerm('patient_no_response_given'), isWorded: true };
  }
  const toLabel = (one: unknown) =>
    get(
      options?.find((option) => get(option, 'value') === one),
      'label',
    ) ?? one;
  const text = [answer].flat().map(toLabel).join(', ');
  if (kind === 'boolean') {
    return { text: langTerm(guessBooleanFromString(text) ? 'yes' : 'no', '{^term}'), isWorded: true };
  }
  const date = kind === 'date' ? moment(text, [moment.ISO_8601, 'MM/DD/YYYY'], true) : undefined;
  return { text: date?.isValid() ? date.format('L') : text };
}
