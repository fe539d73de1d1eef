import { fromWireAddress, toWireAddress } from './page';
import { testDevice } from './test-device';

export interface RequestOptions extends RequestInit {
  /** Milliseconds until an answer must begin; 0 waits for ever. A minute, and longer for large files. */
  timeout?: number;
}

/**
 * Follows redirects by itself: `response.url` is the final address. Cookies are the browser's business: it sends
 * and keeps those of the page's own host, and a "Cookie" header given by hand is dropped.
 * Rejects with a "TimeoutError" when no answer begins in time, with an "AbortError" after `signal`.
 */
export type Fetch = (address: string, options?: RequestOptions) => Promise<Response>;

export interface HTTP {
  fetch: Fetch;
  /** Puts another client in the place of the device's; nothing restores that. */
  setFetch(fetch: Fetch | undefined): void;
}

let client: Fetch | undefined;

export const http: HTTP = {
  fetch: (address, options) => (client ?? request)(address, options),
  setFetch(fetch) {
    client = fetch;
  },
};

const PATIENCE = 60_000;
/** Bytes in a millisecond: a file that takes longer is on a line that died in silence. */
const SLOWEST_UPLOAD = 16;

function getSize(body: RequestInit['body']): number {
  if (body instanceof Blob) return body.size;
  if (!(body instanceof FormData)) return 0;
  return [...body.values()].reduce((sum, value) => sum + (value instanceof Blob ? value.size : 0), 0);
}

async function request(address: string, { timeout, ...options }: RequestOptions = {}): Promise<Response> {
  if (testDevice.network?.isConnected === false) throw new TypeError('The device is offline.');
  const limit = timeout ?? PATIENCE + getSize(options.body) / SLOWEST_UPLOAD;
  const late = new AbortController();
  const timer =
    limit > 0
      ? setTimeout(() => late.abort(new DOMException(`No answer within ${limit} ms`, 'TimeoutError')), limit)
      : undefined;
  const headers = new Headers(options.headers);
  // The engine writes this one itself, with the boundary between the parts.
  if (options.body instanceof FormData) headers.delete('content-type');
  try {
    const response = await fetch(toWireAddress(address), {
      ...options,
      headers,
      // "patch" in small letters goes out as it is, and servers don't know it.
      method: options.method?.toUpperCase(),
      signal: options.signal ? AbortSignal.any([options.signal, late.signal]) : late.signal,
    });
    return Object.defineProperty(response, 'url', { value: fromWireAddress(response.url) });
  } finally {
    clearTimeout(timer);
  }
}
