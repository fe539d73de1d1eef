import { get, instanceOf, noe, parseURIParts, sleep, toQueryString } from '../../utils';
import type { APIEngine } from './engine';
import { getErrorsFromResponse } from './errors';
import type { APIResponse, APIRoute, HeaderValues } from './route';

export type Fetch = (url: string, options: RequestInit) => Promise<Response>;

export interface DownloadOptions {
  method: string;
  headers: Record<string, string>;
  fileName?: string;
}

export interface DownloadRecord {
  status: number;
  headers: Record<string, string>;
  fileName?: string;
  extension?: string;
  contentType?: string;
  /** The address of the local file. */
  path: string;
}

export type FetchBlob = (url: string, options: DownloadOptions) => Promise<DownloadRecord>;

/** In milliseconds. An upload or download over a slow line may take long. */
const REQUEST_TIMEOUT = 60_000;
const TRANSFER_TIMEOUT = 900_000;

/** Makes every answer late by a random time between the two (milliseconds), in debug mode only. */
export const apiDelay = { apiMinWaitTime: 0, apiMaxWaitTime: 0 };

/** Sends the request of a call and answers with a response that passed the check, or throws it. */
export async function sendRequest(engine: APIEngine, call: APIRoute): Promise<APIResponse> {
  const { method = 'GET', data } = call.request;
  const url = engine.getAddress(call.request);
  const inQuery = /^(BLOB:)?GET$/i.test(method);
  const address = inQuery ? withQuery(url, data) : url;
  const body = inQuery ? undefined : encodeBody(data, getHeader(call.request.headers, 'content-type'));
  const response = await exchange(engine, call, address, body).catch((error) =>
    madeUpResponse(engine, error),
  );
  await delayForDebugging(engine);
  if (call.definition.validateNetworkResponse) call.definition.validateNetworkResponse(response, call);
  else validateNetworkResponse(response, call);
  return response;
}

/** Refuses a response that is none from 200 to 299, or that lists errors with their codes. */
export function validateNetworkResponse(response: APIResponse, call: APIRoute): void {
  if (response.status < 200 || response.status > 299) throw response;
  const { errors, errorCodes } = getErrorsFromResponse(response);
  if (!noe(response.body, errors, errorCodes)) call.throwError(response, errors, errorCodes);
}

export function getHeader(headers: HeaderValues | undefined, name: string): string | undefined {
  const found = Object.keys(headers ?? {}).find((key) => key.toLowerCase() === name.toLowerCase());
  return found && (headers?.[found] ?? undefined);
}

function withQuery(url: string, data: unknown): string {
  const { params, hash } = parseURIParts(url);
  return url.replace(/[?#].*$/s, '') + toQueryString({ ...params, ...(data as object) }) + hash;
}

/** Members whose names begin with "_" are the application's own and never leave it. */
const toJSON = (data: unknown) =>
  JSON.stringify(data, (name, value) => (name.startsWith('_') ? undefined : value));

function encodeBody(data: unknown, contentType = ''): BodyInit | undefined {
  if (data === undefined || typeof data === 'string' || data instanceof FormData) return data;
  if (/^application\/json/i.test(contentType)) return toJSON(data);
  if (/^application\/x-www-form-urlencoded$/i.test(contentType)) {
    return toQueryString(data as Record<string, unknown>, null, '');
  }
  return /^multipart\/form-data/i.test(contentType) ? toForm(data) : (data as BodyInit);
}

/** Nested members are named a[b][c]; missing values are left out. */
function toForm(data: unknown, form = new FormData(), name = ''): FormData {
  for (const [key, value] of Object.entries(data as object)) {
    const field = name ? `${name}[${key}]` : key;
    if (value == null) continue;
    if (value instanceof Blob) form.append(field, value);
    else if (instanceOf(value, 'object', 'array')) toForm(value, form, field);
    else form.append(field, value instanceof Date ? value.toISOString() : String(value));
  }
  return form;
}

async function exchange(
  engine: APIEngine,
  call: APIRoute,
  address: string,
  body: BodyInit | undefined,
): Promise<APIResponse> {
  const { method = 'GET', headers, fileName, bypassInternalProxy } = call.request;
  const { url, proxyHost } = engine.buildRequestURL(address, !bypassInternalProxy);
  const sent = Object.entries({ ...headers, 'X-Target-Host': proxyHost }).filter(
    // The HTTP client writes the content type of a form itself: only it knows the boundary.
    ([name, value]) => !noe(value) && !(body instanceof FormData && /^content-type$/i.test(name)),
  );
  const options = {
    method: method.replace('BLOB:', ''),
    headers: Object.fromEntries(sent) as Record<string, string>,
  };
  if (method.startsWith('BLOB:')) {
    const file = await engine.options.fetchBlob(url, { ...options, fileName });
    return { status: file.status, headers: file.headers, body: file };
  }
  const response = await engine.options.fetch(url, {
    ...options,
    body,
    cache: 'no-store',
    credentials: 'same-origin',
    signal: AbortSignal.timeout(body instanceof FormData ? TRANSFER_TIMEOUT : REQUEST_TIMEOUT),
  });
  const answerHeaders = Object.fromEntries(response.headers.entries());
  const text = await response.text();
  const isJSON = /^application\/json/i.test(answerHeaders['content-type'] ?? '');
  return { status: response.status, headers: answerHeaders, body: isJSON ? JSON.parse(text || '{}') : text };
}

/** A network that fails or half an answer is told like an answer of the service. */
function madeUpResponse(engine: APIEngine, error: unknown): APIResponse {
  const oldDevice = /SSL handshake aborted/i.test(get(error, 'message', ''));
  return {
    status: 500,
    headers: {},
    body: {
      error: oldDevice
        ? "This device does't support the requested operation. Please use another device and try again."
        : engine.host.getUnknownErrorText(),
    },
  };
}

async function delayForDebugging(engine: APIEngine): Promise<void> {
  const { apiMinWaitTime: min, apiMaxWaitTime: max } = apiDelay;
  if ((min || max) && engine.host.isDebugMode()) {
    await sleep(Math.ceil(Math.random() * Math.abs(max - min)) + Math.min(min, max));
  }
}
