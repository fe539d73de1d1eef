import type { ChartCode } from '@/api';
import type {
  ChartQuestion,
  ChartTemplate,
  HealthDocument,
  TemplateQuestion,
  TemplateResponse,
} from '@/store';
import type { CodeKind } from '../codes/code-kinds';
import { carryChanges } from './carry-changes';
import { type Basis, codesEdit, isOvertaken, removalEdit } from './chart-document';

/** A robust template that is being filled in. */
export interface TemplateView {
  is: 'template';
  basis: Basis;
  question: ChartQuestion;
  template: ChartTemplate;
  questions: readonly TemplateQuestion[];
  /** The saved answers. */
  answers: readonly TemplateResponse[];
  /** What has been entered since, by the index of its question. */
  entered: Map<number, unknown>;
}

export interface CodesView {
  is: 'codes';
  basis: Basis;
  mode: CodeKind;
  /** The codes as they are picked so far. */
  codes: readonly ChartCode[];
}

/** A template or the codes, in place of the chart's answers. What is entered there is stored by its own Save alone. */
export type ChartView = TemplateView | CodesView;

/** An addendum that is being written. */
export interface Addendum {
  text: string;
  /** The times at which it was sent. */
  attempts: string[];
}

const codesOf = ({ chart_codes }: HealthDocument, mode: CodeKind): readonly ChartCode[] =>
  chart_codes?.[mode] ?? [];

/** Whether something was entered that isn't stored. */
export function isFilledIn(view: ChartView): boolean {
  if (view.is === 'template') return view.entered.size > 0;
  const codes = JSON.stringify(view.codes);
  return !view.basis.some((known) => JSON.stringify(codesOf(known, view.mode)) === codes);
}

/**
 * An unfinished view, brought up to date with the current document. A template isn't opened when another
 * person has answered its question: that answer has to be seen first. The template can be chosen again with
 * what was entered.
 */
export function renewView(view: ChartView, document: HealthDocument): ChartView | undefined {
  if (view.is === 'template')
    return isOvertaken(removalEdit(view.basis, view.question), document) ? undefined : view;
  if (view.is === 'codes' && isOvertaken(codesEdit(view.basis, view.mode, view.codes), document)) {
    const began = codesOf(view.basis[0] ?? {}, view.mode);
    const codes = carryChanges(began, view.codes, codesOf(document, view.mode), ({ code }) => code);
    return { ...view, basis: [document], codes };
  }
  return view;
}
