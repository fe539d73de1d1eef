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
  const given = (list: unknown) => [list].flat().filter((answer) => !noe(answer)) as IntakeAnswer[];
  if (Array.isArray(answers)) return given(answers);
  // A provider's complaint has no name where the practice doesn't ask for the reason.
  const reasons = given(answers?.reason).map((answer) => ({ ...answer, name: answer.name || 'reason' }));
  return [...reasons, ...given(answers?.description)];
}

/** A practice may give several of its questions one name, or none: each has a key of its own. A message has no answer. */
export function listQuestionKeys(
  questions: readonly { name?: string | null; kind?: string | null }[],
): string[] {
  const counts = new Map<string, number>();
  return questions.map(({ name, kind }) => {
    if (kind === 'message') return '';
    const key = name || 'question';
    const count = (counts.get(key) ?? 0) + 1;
    counts.set(key, count);
    return count === 1 ? key : `${key} #${count}`;
  });
}

/** The questions of a form, each with its answer as `value`: the practice's own until there is one, if only an empty one. */
export function fillIntakeForm(
  form: VisitType['active_intake_form'],
  answers: IntakeAnswers | null | undefined,
): AnsweredQuestion[] {
  const given = listIntakeAnswers(answers);
  const byKey = new Map(listQuestionKeys(given).map((key, index) => [key, given[index]]));
  const questions = [...(form?.reasons ?? []), ...(form?.descriptions ?? [])];
  const keys = listQuestionKeys(questions);
  return questions.map((question, index) => {
    const { name, kind, label, isReason, options } = question;
    const answer = byKey.get(keys[index]!);
    const response = isPlainObject(answer?.response) ? answer.response['response'] : answer?.response;
    const value = kind === 'message' || response === undefined ? question.value : response;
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

/** The questions without the practice's default answers, which would read as the patient's. */
export const withoutPresets = <T extends { kind?: unknown; value?: unknown }>(questions: readonly T[]): T[] =>
  questions.map((question) => (question.kind === 'message' ? question : { ...question, value: undefined }));

/** What the patient was asked, and answered. Also what the form, which the practice can change, asks no longer. */
export function readIntakeForm(
  form: VisitType['active_intake_form'],
  answers: IntakeAnswers | null | undefined,
): AnsweredQuestion[] {
  const [reasons, descriptions] = [form?.reasons, form?.descriptions].map((list) =>
    withoutPresets(list ?? []),
  );
  const asked = fillIntakeForm({ reasons, descriptions }, answers);
  // Without their kinds: an answer that was stored for a message isn't shown either.
  const known = new Set(listQuestionKeys(asked.map(({ name }) => ({ name }))));
  const given = listIntakeAnswers(answers);
  const keys = listQuestionKeys(given);
  const others = given.filter(({ name, label }, index) => name && label && !known.has(keys[index]!));
  const former = others.map(({ name, label }) => ({ name, label }));
  return [...asked, ...fillIntakeForm({ descriptions: former }, others).filter(({ value }) => !noe(value))];
}
