import { isPlainObject } from '@/utils';
import { Bilingual } from '../core/language';
import type { Fields } from '../core/tables';

// A document travels as base64 of JSON whose texts are percent-encoded; `__cr` marks that encoding.

function mapTexts(value: unknown, change: (text: string) => string): unknown {
  if (typeof value === 'string' || value instanceof Bilingual) return change(String(value));
  if (Array.isArray(value)) return value.map((item) => mapTexts(item, change));
  if (!isPlainObject(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, item]) => [name, mapTexts(item, change)]));
}

export function encodeDocument(document: Fields): string {
  const json = JSON.stringify({ ...(mapTexts(document, encodeURIComponent) as Fields), __cr: 1 });
  return Buffer.from(json, 'latin1').toString('base64');
}

/** Throws when the text is no encoded document. */
export function decodeDocument(encoded: string): Fields {
  const { __cr: marker, ...document } = JSON.parse(Buffer.from(encoded, 'base64').toString('latin1'));
  return mapTexts(document, marker ? decodeURIComponent : unescape) as Fields;
}
