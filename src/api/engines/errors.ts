import { get, isPlainObject, prettify } from '../../utils';
import type { APIEngine } from './engine';
import type { APIRoute } from './route';

/** What every failed call rejects with. */
export class APIError extends Error {
  override name = 'APIError';
  /** What failed: the response, its body, or an earlier error. */
  response?: unknown;
  /** A text, a list of texts, or texts by field. */
  errors?: unknown;
  error_codes?: string[];
  route?: APIRoute;
  engine?: APIEngine;
}

interface FoundErrors {
  errors: unknown;
  errorCodes: unknown;
}

export function getErrorsFromResponse(value: unknown): FoundErrors {
  if (value instanceof Error) {
    return { errors: get(value, 'errors') || value.message, errorCodes: get(value, 'error_codes') };
  }
  const places = ['body.errors', 'body.error', 'body.reason', 'errors', 'error', 'reason'];
  return {
    errors: places.map((place) => get(value, place)).find(Boolean),
    errorCodes: get(value, 'body.error_codes') || get(value, 'error_codes'),
  };
}

/** The status of a response or of the response that an error carries; -1 when there is none. */
export function getStatus(value: unknown): number {
  const status =
    get(value, 'status') ?? (value instanceof APIError ? get(value.response, 'status') : undefined);
  return typeof status === 'number' ? status : -1;
}

/** The body that came with a failure. */
export const getBody = <T = unknown>(value: unknown): T | undefined =>
  value instanceof APIError ? get<T>(value.response, 'body') : undefined;

/** The text for an error value; `unknownError` serves when it says nothing. */
export function getErrorMessage(value: unknown, unknownError: () => string): string {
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
