import moment from 'moment-timezone';
import { langTerm } from '@/language';
import { timezoneObjForEntity, type User, type Visit } from '@/store';
import { get, guessBooleanFromString, isPlainObject, noe } from '@/utils';

/** When a past visit was held, and not when it was booked. */
export const getVisitDate = (visit: Visit) =>
  visit.completed_at ?? visit.scheduled_at ?? visit.submitted_at ?? visit.created_at;

/** When the visit began, or else was asked for, on that person's clock: "02:15pm (EST)". Empty where their zone isn't known. */
export function formatStartTime(visit: Visit, person: User | undefined): string {
  const zone = timezoneObjForEntity(person);
  const time = visit.started_at ?? visit.submitted_at ?? visit.created_at;
  return zone && time ? moment.tz(time, zone.name).format('hh:mma (z)') : '';
}

export const formatDuration = ({ duration_seconds: seconds }: Visit) =>
  seconds
    ? langTerm('duration_min', { minutes: Math.floor(seconds / 60) })
    : langTerm('not_applicable_short');

export interface Question {
  label?: string | null;
  kind?: unknown;
  value?: unknown;
  /** A survey's name for the value. */
  response?: unknown;
  /** Texts, or records with a label and a value. Of those, the answer is a value. */
  options?: unknown;
}

export interface Answer {
  text: string;
  /** The text is the application's own wording, and not the patient's. */
  isWorded?: boolean;
  isMissing?: boolean;
}

const DATE_FORMATS: Record<string, string> = { date: 'L', datetime: 'L LT' };
const NO = /^(false|f|no|n|off|0)$/i;
/** "2019" or "2019-05", where the question asks for no day. */
const LONGEST_WITHOUT_DAY = 7;

/** An address reads as its parts. */
const toText = (value: unknown) =>
  isPlainObject(value)
    ? Object.values(value)
        .filter((part) => part && typeof part === 'string')
        .join(', ')
    : value;

export function describeAnswer({ kind, value, response, options }: Question): Answer {
  const answer = value ?? response;
  if (answer !== false && answer !== 0 && noe(answer)) {
    return { text: langTerm('patient_no_response_given'), isWorded: true, isMissing: true };
  }
  const offered = Array.isArray(options) ? options : [];
  // An option without a value is chosen by its place.
  const toLabel = (one: unknown) =>
    get(
      offered.find((option, index) => String(get(option, 'value') ?? index) === String(one)),
      'label',
    ) ?? toText(one);
  const text = [answer].flat().map(toLabel).join(', ');
  if (kind === 'boolean' || kind === 'checkbox') {
    const isYes = guessBooleanFromString(text);
    // A text that is none of the options was given when the question was of another kind.
    if (isYes || NO.test(text)) return { text: langTerm(isYes ? 'yes' : 'no', '{^term}'), isWorded: true };
  }
  const format = text.length > LONGEST_WITHOUT_DAY ? DATE_FORMATS[String(kind)] : undefined;
  const date = format
    ? moment(answer as moment.MomentInput, [moment.ISO_8601, 'MM/DD/YYYY'], true)
    : undefined;
  return { text: date?.isValid() ? date.format(format) : text };
}

/** Why the patient comes, as it read where the practice offers a choice. */
export const describeReason = (
  response: unknown,
  form: readonly (Question & { name?: string | null })[] | undefined,
) =>
  noe(response)
    ? ''
    : describeAnswer({ value: response, options: form?.find(({ name }) => name === 'reason')?.options }).text;
