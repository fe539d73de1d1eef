import type { ID } from './route';

declare const safe: unique symbol;

/** An address whose parts were put in safely: only `path` and `externalURL` make one. */
export type RoutePath = string & { readonly [safe]: true };

/**
 * The address of a route: path`/visits/${visitID}/sign`. Handles, tokens and ids come from links, so each
 * value is one encoded step of the path and can't lead to another request.
 */
export function path(texts: TemplateStringsArray, ...values: (ID | undefined | null)[]): RoutePath {
  return texts.reduce((address, text, index) => address + step(values[index - 1]) + text) as RoutePath;
}

function step(value: ID | undefined | null): string {
  const text = String(value ?? '');
  if (text === '' || text === '.' || text === '..') {
    throw new TypeError(`"${text}" can't be part of a service address`);
  }
  return encodeURIComponent(text).replaceAll('%3A', ':');
}

/** An address outside the engine's own service, taken as it stands. */
export function externalURL(url: string): RoutePath {
  if (!isAbsoluteURL(url)) throw new TypeError('An outside address begins with http:// or https://');
  return url as RoutePath;
}

export const isAbsoluteURL = (url: string) => /^https?:\/\//i.test(url);

/** The parts joined with exactly one "/" between them; slashes inside a part stay. */
export const buildURL = (base: string, ...parts: string[]) =>
  [base.replace(/\/+$/, ''), ...parts.filter(Boolean).map((part) => part.replace(/^\/+/, ''))].join('/');

/** The host with https in front when it names no scheme. Any other scheme is refused. */
export function secureLocation(host: string, service: string): string {
  const location = /^(\/|https?:\/\/)/i.test(host) ? host : `https://${host}`;
  if (!/^https:/i.test(location)) {
    throw new Error(`HTTPS protocol required for production builds${service}: ${host}`);
  }
  return location;
}
