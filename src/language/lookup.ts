import type { TermKey } from './english';
import { fill, termContext } from './fill';
import { getLocale } from './locale';
import { supplement } from './supplement';
import { tables } from './tables';
import type { LocaleTable, RichText, TermParams, TermReference, TermText } from './types';

/**
 * The text of a term in the current language, its placeholders filled. Of a list of keys the first that has a
 * text counts; a key without one is its own text. A template in place of the parameters, or as their `format`,
 * takes the finished text as {term}: "{^^term}" for a title.
 */
export function langTerm<P extends TermParams>(
  key: TermKey | readonly TermKey[] | null | undefined,
  paramsOrTemplate?: P | string | null,
): TermText<P> {
  return computedTerm(key, paramsOrTemplate);
}

/** As `langTerm`, for a key that is put together at run time or comes from the service. */
export function computedTerm<P extends TermParams>(
  key: string | readonly string[] | null | undefined,
  paramsOrTemplate?: P | string | null,
): TermText<P>;
export function computedTerm(
  key: string | readonly string[] | null | undefined,
  paramsOrTemplate?: TermParams | string | null,
) {
  const params = (
    typeof paramsOrTemplate === 'string' ? { format: paramsOrTemplate } : (paramsOrTemplate ?? {})
  ) as Readonly<Record<string, unknown>>;
  const keys = typeof key === 'string' ? [key] : (key ?? []);
  const term = keys.map(findTerm).find((value) => value !== undefined);
  let text: string | RichText | undefined = keys.at(-1);
  if (typeof term === 'function') text = term(termContext(params));
  else if (term !== undefined) text = fill(term, params);
  text ??= '';
  return typeof params.format === 'string' && params.format ? fill(params.format, { term: text }) : text;
}

export function langTermExists(key: string | null | undefined): key is TermKey {
  return typeof key === 'string' && findTerm(key) !== undefined;
}

/** The text that a property names: a term reference or a framework key ("@zo/yes") is looked up, the rest stays. */
export function formatVerbiageProp<T>(value: T): Exclude<T, TermReference> | string {
  if (typeof value === 'string' && value.startsWith('@zo/')) return computedTerm(value);
  if (isTermReference(value)) return langTerm(value.term, value.params);
  return value as Exclude<T, TermReference>;
}

function isTermReference(value: unknown): value is TermReference {
  return typeof value === 'object' && value !== null && 'term' in value;
}

function findTerm(key: string): LocaleTable['terms'][string] | undefined {
  const locale = getLocale();
  const sources: LocaleTable['terms'][] = [tables[locale].terms, supplement[locale]];
  return sources.find((texts) => Object.hasOwn(texts, key))?.[key];
}
