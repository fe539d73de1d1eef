import { isPlainObject } from '@/utils';
import { Bilingual } from './language';
import { invalid } from './refusals';
import type { Fields } from './tables';

// Readers of what a client sent: anything may be missing or of another kind.

export const record = (value: unknown): Fields => (isPlainObject(value) ? value : {});

/** A socket's message. Whatever isn't a record in JSON reads as an empty one. */
export function parseRecord(json: string): Fields {
  try {
    return record(JSON.parse(json));
  } catch {
    return {};
  }
}

export const list = (value: unknown): unknown[] =>
  Array.isArray(value) ? value : value == null || value === '' ? [] : [value];

export const text = (value: unknown): string =>
  typeof value === 'string'
    ? value.trim()
    : typeof value === 'number' || value instanceof Bilingual
      ? String(value)
      : '';

export const flag = (value: unknown): boolean => value === true || value === 'true';

export function number(value: unknown): number | undefined {
  const read = typeof value === 'number' ? value : text(value) === '' ? Number.NaN : Number(value);
  return Number.isFinite(read) ? read : undefined;
}

export const ids = (value: unknown): number[] => list(value).flatMap((item) => number(item) ?? []);

/** The members that must hold something, as texts. */
export function required<K extends string>(data: Fields, ...names: K[]): Record<K, string> {
  const absent = names.filter((name) => text(data[name]) === '');
  if (absent.length > 0) throw invalid(`Missing: ${absent.join(', ')}.`);
  return Object.fromEntries(names.map((name) => [name, text(data[name])])) as Record<K, string>;
}

/** Only these members of a record, where they were sent. */
export function only(data: Fields, names: readonly string[]): Fields {
  return Object.fromEntries(names.filter((name) => name in data).map((name) => [name, data[name]]));
}

const UNSAFE = new Set(['__proto__', 'constructor', 'prototype']);

/** A query with nested members, written as a[b][]=x, a[b][0]=x, a[b]=x or JSON text. */
export function parseQuery(search: string): Fields {
  const result: Fields = {};
  for (const [name, value] of new URLSearchParams(search)) {
    const [first = '', ...rest] = name.replace(/\]/g, '').split('[');
    if ([first, ...rest].some((step) => UNSAFE.has(step))) continue;
    put(result, first, rest, readValue(value));
  }
  return result;
}

function readValue(value: string): unknown {
  if (!/^[[{]/.test(value)) return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}

function put(target: Fields, name: string, rest: string[], value: unknown): void {
  const [next, ...further] = rest;
  if (next === undefined) {
    target[name] = name in target ? [...list(target[name]), value] : value;
  } else if (next === '' || /^\d+$/.test(next)) {
    target[name] = [...list(target[name]), value];
  } else {
    if (!isPlainObject(target[name])) target[name] = {};
    put(target[name] as Fields, next, further, value);
  }
}
