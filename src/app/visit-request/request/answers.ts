import moment from 'moment';
import { type AnsweredQuestion, type IntakeAnswer, listQuestionKeys } from '@/store';
import { noe } from '@/utils';

const DEFAULT_DATE_FORMAT = 'MM/DD/YYYY';

type FormValues = Readonly<Record<string, unknown>>;

/** The field of a practice's question. A form reads a dot in its name as a path. */
export const getFieldName = (questions: Parameters<typeof listQuestionKeys>[0], index: number) =>
  listQuestionKeys(questions)[index]?.replace(/[.\\]/g, '\\$&');

/** A date that was left half done is a text. */
const formatDate = (value: unknown, format: string) =>
  moment.isMoment(value) ? value.format(format) : value;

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
  for (const [index, key] of listQuestionKeys(questions).entries()) {
    const question = questions[index]!;
    const { name, label, kind } = question;
    if (kind === 'message') continue;
    const response = toResponse(question, values[key]);
    if (key === 'reason') reason = { name, label, response };
    else description.push({ name, label, response: { response } });
  }
  return { reason, description };
}

export const lacksRequiredAnswer = (questions: readonly AnsweredQuestion[]) =>
  questions.some(
    ({ required, value, kind }) => required && noe(value) && kind !== 'hidden' && kind !== 'message',
  );

export interface SurveyQuestion {
  name?: string | null;
  label?: string | null;
  kind?: string | null;
}

/** One for each question, answered or not. */
export const getSurveyAnswers = (questions: readonly SurveyQuestion[], values: FormValues) =>
  listQuestionKeys(questions).map((key, index) => {
    const { label, kind } = questions[index]!;
    const name = questions[index]!.name ?? '';
    const value = values[key];
    if (noe(value)) return { name, label, kind, response: null };
    return { name, label, kind, response: kind === 'date' ? formatDate(value, 'YYYY-MM-DD') : value };
  });

/** A rating that was not given counts as 0. */
export function getRatingAverage(questions: readonly SurveyQuestion[], values: FormValues): number {
  const ratings = listQuestionKeys(questions)
    .filter((_, index) => questions[index]!.kind === 'rating')
    .map((key) => Number.parseInt(String(values[key]), 10) || 0);
  return ratings.reduce((sum, rating) => sum + rating, 0) / (ratings.length || 1);
}
