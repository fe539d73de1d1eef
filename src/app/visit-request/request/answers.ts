import moment, { type MomentInput } from 'moment';
import type { AnsweredQuestion, IntakeAnswer } from '@/store';
import { noe } from '@/utils';

const DEFAULT_DATE_FORMAT = 'MM/DD/YYYY';

type FormValues = Readonly<Record<string, unknown>>;

/** A form reads a dot in a field's name as a path; the name of a practice's question is one key. */
export const toFieldName = (name: string) => name.replaceAll('.', '\\.');

const formatDate = (value: unknown, format: string) =>
  moment(
    value as MomentInput,
    typeof value === 'string' ? [DEFAULT_DATE_FORMAT, moment.ISO_8601] : undefined,
  ).format(format);

/** A stored answer as its field takes it. */
export function toFieldValue({ kind, value, format }: AnsweredQuestion): unknown {
  if (kind !== 'date' || typeof value !== 'string') return value;
  const date = moment(value, format || DEFAULT_DATE_FORMAT, true);
  return date.isValid() ? date : value;
}

function toResponse({ kind, format }: AnsweredQuestion, value: unknown): unknown {
  if (typeof value === 'boolean') return value ? 'Yes' : 'No';
  return kind === 'date' && !noe(value) ? formatDate(value, format || DEFAULT_DATE_FORMAT) : value;
}

/** The answers as a visit's health document keeps them: those beside the reason are wrapped once more. */
export function getRequestQuestionAnswers(questions: readonly AnsweredQuestion[], values: FormValues) {
  let reason: IntakeAnswer = {};
  const description: IntakeAnswer[] = [];
  for (const question of questions.filter(({ kind }) => kind !== 'message')) {
    const { name, label } = question;
    const response = toResponse(question, values[name]);
    if (name === 'reason') reason = { name, label, response };
    else description.push({ name, label, response: { response } });
  }
  return { reason, description };
}

export const lacksRequiredAnswer = (questions: readonly AnsweredQuestion[]) =>
  questions.some(
    ({ required, value, kind }) => required && noe(value) && kind !== 'hidden' && kind !== 'message',
  );

export interface SurveyQuestion {
  name?: string;
  label?: string;
  kind?: string;
}

/** One for each question, answered or not. */
export const getSurveyAnswers = (questions: readonly SurveyQuestion[], values: FormValues) =>
  questions.map(({ name = '', label, kind }) => {
    const value = values[name];
    if (noe(value)) return { name, label, kind, response: null };
    return { name, label, kind, response: kind === 'date' ? formatDate(value, 'YYYY-MM-DD') : value };
  });

/** A rating that was not given counts as 0. */
export function getRatingAverage(questions: readonly SurveyQuestion[], values: FormValues): number {
  const ratings = questions
    .filter(({ kind }) => kind === 'rating')
    .map(({ name = '' }) => Number.parseInt(String(values[name]), 10) || 0);
  return ratings.reduce((sum, rating) => sum + rating, 0) / (ratings.length || 1);
}
