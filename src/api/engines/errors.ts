import { defineROProperty, get } from '@/utils';
import type { APIEngine } from './engine';
import type { APIRoute } from './route';

interface ErrorDetails {
  response: unknown;
  errors: unknown;
  error_codes: unknown;
  route: APIRoute;
  engine: APIEngine;
}

/** What every failed call rejects with. */
export class APIError extends Error {
  override name = 'APIError';
  /** What failed: the response, its body, or an earlier error. */
  declare readonly response: unknown;
  /** A text, a list of texts, or texts by field. */
  readonly errors: unknown;
  readonly error_codes: string[] | undefined;
  declare readonly route: APIRoute;
  declare readonly engine: APIEngine;
  /** The service took the request: what failed is the reading of its answer, or a step after it. */
  wasTaken = false;

  constructor(message: string, { response, errors, error_codes, route, engine }: ErrorDetails) {
    super(message);
    this.errors = errors;
    this.error_codes = error_codes as string[] | undefined;
    // Hidden, since they hold tokens and personal data: error reports list the other members.
    defineROProperty(this, 'response', response);
    defineROProperty(this, 'route', route);
    defineROProperty(this, 'engine', engine);
  }
}

export function getErrorsFromResponse(value: unknown): { errors: unknown; errorCodes: unknown } {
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
  const response = value instanceof APIError ? value.response : value;
  const status = get(response, 'status');
  return typeof status === 'number' ? status : -1;
}

/** Whether a call failed because the service was not reached. */
export const isNetworkFailure = (value: unknown): boolean =>
  value instanceof APIError && get(value.response, 'isMadeUp') === true;

/** Whether the service itself said no. After any other failure it may have done the work, and only its answer is lost. */
export const wasRefused = (failure: unknown): boolean =>
  failure instanceof APIError && !failure.wasTaken && getStatus(failure) < 500;

/** The body that came with a failure. */
export const getBody = <T = unknown>(value: unknown): T | undefined =>
  value instanceof APIError ? get<T>(value.response, 'body') : undefined;
