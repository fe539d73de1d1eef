import { escapeHTML, toNumber } from '@/utils';

/** What a text can name in capitals: values, and functions that are called as {NAME:argument:argument}. */
export type TemplateData = Readonly<Record<string, unknown>>;

const NAME = /^[A-Z0-9_]+$/;
const MARKER_SIGNS = '!@#%&=~_';

/**
 * Fills in a practice's text: !!NAME!! with an entry of the first record, {EXPRESSION} with what it comes to, the
 * innermost first. What is filled in is text, never markup, and is not read again: a person's name may hold braces.
 */
export function fillTemplate(text: string, names: TemplateData, data: TemplateData): string {
  const marker = chooseMarker(text);
  const results: unknown[] = [];
  const keep = (result: unknown) => `${marker}${results.push(result)}${marker}`;
  const kept = new RegExp(`${marker}(\\d+)${marker}`);

  let filled = text.replace(/!!([A-Z0-9_]+)!!/g, (_, name: string) =>
    keep((Object.hasOwn(names, name) && names[name]) || ''),
  );
  for (let before = ''; before !== filled; ) {
    before = filled;
    filled = filled.replace(/\{\s*([^\s{}]+)\s*\}/g, (_, expression: string) =>
      keep(evaluate(expression, data, (part) => readPart(part, data, results, kept))),
    );
  }
  return filled.replace(new RegExp(kept, 'g'), (_, number: string) =>
    escapeHTML(String(results[+number - 1])),
  );
}

function chooseMarker(text: string): string {
  let marker: string;
  do {
    marker = Array.from(
      { length: 4 },
      () => MARKER_SIGNS[Math.floor(Math.random() * MARKER_SIGNS.length)],
    ).join('');
  } while (text.includes(marker));
  return marker;
}

function readPart(part: string, data: TemplateData, results: readonly unknown[], kept: RegExp): unknown {
  const [, number] = kept.exec(part) ?? [];
  if (number) return results[+number - 1];
  const value = NAME.test(part) ? data[part] : undefined;
  return value == null || typeof value === 'function' ? part : value;
}

function evaluate(expression: string, data: TemplateData, read: (part: string) => unknown): unknown {
  if (!expression.includes(':')) return read(expression);
  const [name, ...args] = expression
    .split(':')
    .filter(Boolean)
    .map((part) => {
      if (/^[\d.-]+$/.test(part)) return toNumber(part, 0);
      return /^(true|false)$/.test(part) ? part === 'true' : read(part);
    });
  const command = typeof name === 'string' && Object.hasOwn(data, name) ? data[name] : undefined;
  if (typeof command === 'function') return command(...args);
  console.warn(`Invalid command in style attribute for VerbiageView content: ${name}`);
  return "'<ERROR>'";
}
