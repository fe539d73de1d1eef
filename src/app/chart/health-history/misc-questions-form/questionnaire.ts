import type { DynamicFieldDefinition } from '@/app/kit';
import type { HealthDocument, ID } from '@/store';

export type Questions = readonly (DynamicFieldDefinition & { id?: ID | null })[];

/** What a patient was asked, by whichever practice, with the answers. */
export function readQuestions(document: HealthDocument | null | undefined): Questions {
  const stored = document?.phh?.['questions'];
  return Array.isArray(stored) ? stored : [];
}

/** On a device in the other language, only the name is the same. Two practices may use one name for two questions. */
export const isSameQuestion = (one: Questions[number], other: Questions[number]): boolean =>
  one.label === other.label ||
  (Boolean(one.name) && one.name === other.name && (one.id ?? other.id) === (other.id ?? one.id));

/** Those of the questions that the others lack. */
export const omitKnown = (questions: Questions, known: Questions): Questions =>
  questions.filter(
    (question) => question && !known.some((other) => other && isSameQuestion(question, other)),
  );

/** Whether the practice asks what the patient has never been asked, here or in another practice. */
export const hasNewQuestions = (asked: Questions, document: HealthDocument | null | undefined): boolean =>
  omitKnown(asked, readQuestions(document)).some(({ kind }) => kind !== 'message');
