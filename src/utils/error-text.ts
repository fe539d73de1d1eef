import { get } from './paths';
import { prettify } from './texts';
import { isPlainObject } from './values';

/** The text that an error value holds; `unknownError` serves when it says nothing. */
export function getErrorText(value: unknown, unknownError: () => string): string {
  if (!value) return '';
  if (typeof value === 'string') return value;
  const reason = get<string>(value, 'response.body.reason');
  const found =
    get(value, 'errors') ||
    get(value, 'message') ||
    (reason && prettify(String(reason).replaceAll('-', ' '), true)) ||
    value;
  return describe(found) || unknownError();
}

function describe(value: unknown): string {
  if (Array.isArray(value)) return value.map(describe).filter(Boolean).join(', ');
  if (value instanceof Error) return describe(get(value, 'response.body'));
  if (!isPlainObject(value)) return String(value ?? '');
  if (value.message) return describe(value.message);
  return Object.entries(value)
    .flatMap(([name, texts]) => [texts].flat().map((text) => `${prettify(name)} ${describe(text)}`))
    .join('. ');
}

/** The message of whatever was thrown, for logs and reports. People are shown `getErrorText`. */
export const messageOf = (error: unknown): string => String(get(error, 'message') ?? error);
