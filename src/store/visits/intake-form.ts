import { isPlainObject, noe } from '@/utils';
import type { HealthDocument } from '../records/health-documents';
import type { IntakeQuestion, VisitType } from '../records/visit-types';

/** What a patient answered to a question before the visit. */
export interface IntakeAnswer {
  name?: string | null;
  label?: string | null;
  response?: unknown;
}

/** As a list, or as a health document holds them. */
export type IntakeAnswers = IntakeAnswer[] | Pick<HealthDocument, 'reason' | 'description'>;

export interface AnsweredQuestion extends IntakeQuestion {
  kind: string;
  isReason: boolean;
}

/** The reasons for the visit, then the descriptions. */
export function listIntakeAnswers(answers: IntakeAnswers | null | undefined): IntakeAnswer[] {
  const list = Array.isArray(answers) ? answers : [answers?.reason, answers?.description];
  return list.flat().filter((answer) => !noe(answer)) as IntakeAnswer[];
}

/** The questions of a form, each with its answer as `value`. */
export function fillIntakeForm(
  form: VisitType['active_intake_form'],
  answers: IntakeAnswers | null | undefined,
): AnsweredQuestion[] {
  const byName = new Map(listIntakeAnswers(answers).map((answer) => [answer.name, answer]));
  return [...(form?.reasons ?? []), ...(form?.descriptions ?? [])].map((question) => {
    const { name, kind, label, isReason, options } = question;
    const answer = byName.get(name);
    const response = isPlainObject(answer?.response) ? answer.response['response'] : answer?.response;
    const value = kind === 'message' || noe(response) ? question.value : response;
    // Given in the other language, an answer would seem to be missing.
    const isForeign = typeof options?.[0] === 'string' && !noe(value) && !options.includes(value);
    return {
      ...question,
      ...(isForeign && { options: [...options, value] }),
      isReason: isReason ?? name === 'reason',
      kind: kind || 'text',
      label: answer?.label || label,
      value,
    };
  });
}

/** What the patient was asked, and answered. Also what the form, which the practice can change, asks no longer. */
export function readIntakeForm(
  form: VisitType['active_intake_form'],
  answers: IntakeAnswers | null | undefined,
): AnsweredQuestion[] {
  const asked = fillIntakeForm(form, answers);
  const names = new Set<unknown>(asked.map(({ name }) => name));
  const descriptions = listIntakeAnswers(answers).flatMap(({ name, label }) =>
    name && label && !names.has(name) ? [{ name, label }] : [],
  );
  return [...asked, ...fillIntakeForm({ descriptions }, answers).filter(({ value }) => !noe(value))];
}
