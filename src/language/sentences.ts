import { escapeHTML } from '@/utils';
import { practiceTermsAddress } from './operator';
import type { TermFunction } from './types';

/** Makes the term functions of templates that only need filling. */
export function sentences<K extends string>(templates: Record<K, string>): Record<K, TermFunction> {
  const functions = {} as Record<K, TermFunction>;
  for (const key of Object.keys(templates) as K[]) functions[key] = ({ format }) => format(templates[key]);
  return functions;
}

/** Takes the first template whose parameters all have a value. */
export function firstComplete(...choices: [params: string[], template: string][]): TermFunction {
  return ({ format, hasParams }) => {
    const choice = choices.find(([params]) => hasParams(...params));
    return choice && format(choice[1]);
  };
}

/** One template when the caller says `mobile`, another elsewhere. */
export function byDevice(mobile: string, elsewhere: string): TermFunction {
  return ({ format, params }) => format(params.mobile ? mobile : elsewhere);
}

/** An HTML text about a practice's own terms, made of the practice's name and the link to them. */
export function practiceTerms(
  linkCaption: string,
  text: (practiceName: string, link: string) => string,
): TermFunction {
  return ({ params }) => {
    const address = practiceTermsAddress(String(params.handle ?? ''));
    return text(escapeHTML(String(params.practiceName ?? '')), `<a href="${address}">${linkCaption}</a>`);
  };
}
