import type { ChartCode } from '@/api';
import type { HealthDocument } from '@/store';
import { codesEdit, isOvertaken, removalEdit } from '../document/chart-document';
import type { ChartView } from './chart-types';

/** The codes of a colleague with what was added to and taken from those that both began with. */
function mergeCodes(
  began: readonly ChartCode[],
  own: readonly ChartCode[],
  others: readonly ChartCode[],
): ChartCode[] {
  const has = (list: readonly ChartCode[], { code }: ChartCode) => list.some((other) => other.code === code);
  return [
    ...own.filter((item) => !has(began, item) && !has(others, item)),
    ...others.filter((item) => !has(began, item) || has(own, item)),
  ];
}

/**
 * A view that was left unfinished, for the document as it is by now. Nothing for a template whose question somebody
 * else has answered: their words have to be seen first. Chosen again, it still has its entries.
 */
export function renewView(view: ChartView, document: HealthDocument): ChartView | undefined {
  if (view.is === 'template')
    return isOvertaken(removalEdit(view.basis, view.question), document) ? undefined : view;
  if (view.is === 'codes' && isOvertaken(codesEdit(view.basis, view.mode, view.codes), document)) {
    const codesOf = ({ chart_codes }: HealthDocument) => chart_codes?.[view.mode] ?? [];
    const codes = mergeCodes(codesOf(view.basis[0] ?? {}), view.codes, codesOf(document));
    return { ...view, basis: [document], codes };
  }
  return view;
}
