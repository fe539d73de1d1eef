import { http, isDebugMode, requestPermissions, type SavedFile, saveFile } from '@/platform';
import { get, instanceOf, isPlainObject, noe, parseURIParts, sleep, toQueryString } from '@/utils';
import { readJSON } from '../read-json';
import type { APIEngine } from './engine';
import { getErrorsFromResponse } from './errors';
import type { APIResponse, APIRoute, HeaderValues } from './route';
import { createUnknownError } from './unknown-error';

/** A downloaded file, and the answer that it came with. */
export interface DownloadRecord extends SavedFile {
  status: number;
  headers: Record<string, string>;
}

/** Makes every answer late by a random time between the two (milliseconds), in debug mode only. */
export const apiDelay = { apiMinWaitTime: 0, apiMaxWaitTime: 0 };

/** Sends the request of a call and answers with a response that passed the check, or throws it. */
export async function sendRequest(engine: APIEngine, call: APIRoute): Promise<APIResponse> {
  const { method = 'GET', data } = call.request;
  const inQuery = /^(BLOB:)?GET$/i.test(method);
  if (inQuery) call.address = makeURLQueryString(call.address, data);
  const body = inQuery
    ? undefined
    : formatDataForSending(data, getHeader(call.request.headers, 'content-type'));
  const response = await doNetworkRequest(engine, call, body).catch((error) => madeUpResponse(engine, error));
  await delayForDebugging();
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

function getHeader(headers: HeaderValues | undefined, name: string): string | undefined {
  const found = Object.keys(headers ?? {}).find((key) => key.toLowerCase() === name.toLowerCase());
  return found && (headers?.[found] ?? undefined);
}

function makeURLQueryString(url: string, data: unknown): string {
  const { params, hash } = parseURIParts(url);
  return url.replace(/[?#].*$/s, '') + toQueryString({ ...params, ...(data as object) }) + hash;
}

/** Members whose names begin with "_" are the application's own and never leave it. */
const toJSON = (data: unknown) =>
  JSON.stringify(data, (name, value) => (name.startsWith('_') ? undefined : value));

function formatDataForSending(data: unknown, contentType = ''): BodyInit | undefined {
  if (data === undefined || typeof data === 'string' || data instanceof FormData) return data;
  if (/^application\/json/i.test(contentType)) return toJSON(data);
  if (/^application\/x-www-form-urlencoded$/i.test(contentType)) {
    return toQueryString(data as Record<string, unknown>, null, '');
  }
  if (/^multipart\/form-data/i.test(contentType)) return toForm(data);
  // As it is, a record would go out as "[object Object]".
  return isPlainObject(data) ? toJSON(data) : (data as BodyInit);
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

/** Milliseconds of silence after which an answer is broken off. One that keeps coming may take any time. */
const PATIENCE = 60_000;

/** Ends the answer when nothing more comes: its line may have died in silence. */
function endWhenStalled(response: Response, stalled: AbortController): Response {
  const wait = () => setTimeout(() => stalled.abort(), PATIENCE);
  let timer = wait();
  const pieces = new TransformStream<Uint8Array, Uint8Array>({
    transform(piece, rest) {
      clearTimeout(timer);
      timer = wait();
      rest.enqueue(piece);
    },
    flush: () => clearTimeout(timer),
  });
  return new Response(response.body?.pipeThrough(pieces), { headers: response.headers });
}

async function doNetworkRequest(
  engine: APIEngine,
  { request, address }: APIRoute,
  body: BodyInit | undefined,
): Promise<APIResponse> {
  const { method = 'GET', bypassInternalProxy, fileName = '' } = request;
  const { url, proxyHost } = engine.buildRequestURL(address, !bypassInternalProxy);
  const headers = Object.entries({ ...request.headers, 'X-Target-Host': proxyHost }).filter(
    ([, value]) => !noe(value),
  );
  const isDownload = method.startsWith('BLOB:');
  if (isDownload && !(await requestPermissions('storage')).all)
    throw new Error('File download not permittted');
  const stalled = new AbortController();
  const response = await http.fetch(url, {
    signal: stalled.signal,
    method: method.replace('BLOB:', ''),
    headers: headers as [string, string][],
    body,
    cache: 'no-store',
    credentials: 'same-origin',
  });
  const answer = { status: response.status, headers: Object.fromEntries(response.headers.entries()) };
  const content = endWhenStalled(response, stalled);
  if (isDownload && response.ok) {
    const file = await content.blob();
    return {
      ...answer,
      body: file.size > 0 ? { ...saveFile(file, { fileName }), ...answer } : undefined,
    };
  }
  const text = await content.text();
  const isJSON = /^application\/json/i.test(answer.headers['content-type'] ?? '');
  return { ...answer, body: isJSON ? readJSON(text || '{}') : text };
}

/** Turns a failed connection, or an answer that breaks off, into an error like those of the service. */
function madeUpResponse({ host }: APIEngine, error: unknown): APIResponse {
  const oldDevice = /SSL handshake aborted/i.test(get(error, 'message', ''));
  return {
    status: 500,
    headers: {},
    isMadeUp: !oldDevice,
    body: {
      error: oldDevice
        ? "This device does't support the requested operation. Please use another device and try again."
        : createUnknownError(host),
    },
  };
}

async function delayForDebugging(): Promise<void> {
  const { apiMinWaitTime: min, apiMaxWaitTime: max } = apiDelay;
  if ((min || max) && isDebugMode()) {
    await sleep(Math.ceil(Math.random() * Math.abs(max - min)) + Math.min(min, max));
  }
}
