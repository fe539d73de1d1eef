import type { TemplateView } from '../document/chart-views';
import { toFormValue } from './template-answers';

/** What the field of that question holds: what was entered, else what was saved. */
export function getShownValue({ questions, answers, entered }: TemplateView, index: number): unknown {
  const question = questions[index];
  return entered.has(index) ? entered.get(index) : question && toFormValue(question, answers);
}

export const getSignedName = (open: TemplateView): string =>
  String(
    getShownValue(
      open,
      open.questions.findIndex(({ kind }) => kind === 'esignature'),
    ) ?? '',
  );
