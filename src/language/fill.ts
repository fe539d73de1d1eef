import { isValidElement } from 'react';
import { capitalize, noe } from '@/utils';
import { getLocale } from './locale';
import type { RichText, TermContext } from './types';

const PLACEHOLDER = /\{(\^{1,3}|_\^?|\+)?(\w+)\}/g;

const MODIFIERS: Record<string, (text: string) => string> = {
  '^': (text) => capitalize(text),
  '^^': (text) => capitalize(text, true),
  '^^^': (text) => text.toUpperCase(),
  _: (text) => text.toLowerCase(),
  '_^': (text) => capitalize(text.toLowerCase()),
  // Whose it is: English says so at the name, Spanish with the "de" before it.
  '+': (text) => (text && getLocale() === 'en_US' ? `${text}'s` : text),
};

/** Puts the values into a template in one pass, so that a value with braces of its own stays as it is. */
export function fill(template: string, params: Readonly<Record<string, unknown>>): string | RichText {
  const pieces: RichText = [];
  let end = 0;
  for (const { 0: whole, 1: modifier = '', 2: name = '', index } of template.matchAll(PLACEHOLDER)) {
    const values = piecesOf(params[name]);
    const before = template.slice(end, index);
    end = index + whole.length;
    // A missing value at the end takes the blank or the line break before it along.
    pieces.push(values.length === 0 && end === template.length ? before.trimEnd() : before);
    const change = MODIFIERS[modifier];
    for (const value of values) pieces.push(typeof value === 'string' && change ? change(value) : value);
  }
  pieces.push(template.slice(end));
  return pieces.every((piece) => typeof piece === 'string') ? pieces.join('') : pieces.filter(Boolean);
}

/** What a term function is called with. */
export function termContext(params: Readonly<Record<string, unknown>>): TermContext {
  return {
    format: (template) => fill(template, params),
    params,
    hasParams: (...names) => names.every((name) => !noe(params[name])),
  };
}

function piecesOf(value: unknown): RichText {
  const given = typeof value === 'function' ? value() : value;
  if (given == null || typeof given === 'boolean') return [];
  if (Array.isArray(given)) return given.flatMap(piecesOf);
  return [isValidElement(given) ? given : String(given)];
}
