/*
 * Lists what the person entered and the stored document lacks, as pairs of label and text. Answers
 * are compared between the typed and the stored document; entries of an open template or codes
 * view come from the view itself and are added after them. Pairs without text are dropped at the
 * end.
 */
import { langTerm } from '@/language';
import type { HealthDocument } from '@/store';
import { getShownValue } from '../templates/open-template';
import { readTemplateForm } from '../templates/template-answers';
import { getChiefComplaint, listAttested } from './chart-document';
import type { ChartView } from './chart-views';

export interface UnsavedWords {
  label: string;
  text: string;
}

/** Each answer by its label, without the cosigner's attestation, which can be typed into a signed chart, too. */
const listAnswers = (document: HealthDocument): UnsavedWords[] =>
  [
    { label: langTerm('chief_complaint'), value: getChiefComplaint(document) },
    ...(document.chart ?? []),
    ...listAttested(document, 'signature'),
  ].map((answer) => ({ label: answer?.label ?? '', text: answer?.value ?? '' }));

function listEntries(view: ChartView | undefined): UnsavedWords[] {
  if (view?.is === 'codes') {
    // Compared with the first known version: if A and B were there and B and C are picked, only C
    // is listed, and the removal of A isn't.
    const began = view.basis[0]?.chart_codes?.[view.mode] ?? [];
    return view.codes
      .filter(({ code }) => !began.some((other) => other.code === code))
      .map(({ code, description }) => ({ label: code, text: description ?? '' }));
  }
  if (view?.is !== 'template') return [];
  const { responses } = readTemplateForm(
    view.questions,
    view.questions.map((_, index) => getShownValue(view, index)),
  );
  // A null response becomes an empty text and is dropped later, while 0 or false stays as a word.
  return responses.map(({ label, response }) => ({ label: label ?? '', text: String(response ?? '') }));
}

/** What the person has entered and the stored document doesn't have. */
export function listUnsavedWords(
  typed: HealthDocument,
  stored: HealthDocument,
  unfinished: ChartView | undefined,
): UnsavedWords[] {
  const known = listAnswers(stored);
  // Both must match, so a reworded answer is listed under its old label with the new text.
  const isStored = ({ label, text }: UnsavedWords) =>
    known.some((answer) => answer.label === label && answer.text === text);
  return [...listAnswers(typed).filter((answer) => !isStored(answer)), ...listEntries(unfinished)].filter(
    ({ text }) => text,
  );
}
