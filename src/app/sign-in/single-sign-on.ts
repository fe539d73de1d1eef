import { fromWireAddress, getPageAddress, getPlatformName } from '@/platform';
import type { Practice } from '@/store';
import { encodeBase64 } from '@/utils';

/** With a password, a token or a device's key. */
export const DEFAULT_LOGIN_TYPE = 'DEFAULT_LOGIN_TYPE';
/** At the practice's own identity provider. */
export const AZADB2C_LOGIN_TYPE = 'AZADB2C_LOGIN_TYPE';

/** Where a practice's people sign in, as its record says it. */
export interface IdentityProvider {
  is_default?: boolean;
  user_type?: string;
  status?: string;
  provider_scheme?: string;
  provider_host?: string;
  domain_name?: string;
  client_id?: string;
  /** The service's own address. Its page "/callback" holds the session token. */
  redirect_uri?: string;
  /** Separated by commas. */
  scope?: string;
  policy_name?: string;
  idphandle?: string;
  /** Signs out at the provider, which then goes on to the address behind the marker. */
  post_logout_redirect_uri?: string;
}

const MARKER = 'post_logout_redirect_uri=';

/** The identity provider that a practice signs its people in with, if it has one. */
export function getAzadb2cProvider(practice: Practice | null | undefined): IdentityProvider | undefined {
  const providers = (practice?.azadb2c_providers ?? []) as readonly IdentityProvider[];
  const provider =
    providers.findLast(({ user_type }) => user_type === 'default') ??
    providers.find(({ is_default }) => is_default);
  return provider?.status === 'active' ? provider : undefined;
}

/** Each is used once: its last part is random. */
export function prepareLoginUrl(provider: IdentityProvider): string {
  const { provider_scheme, provider_host, domain_name, client_id, redirect_uri = '', scope = '' } = provider;
  const { idphandle, user_type, policy_name } = provider;
  const state = JSON.stringify({ idphandle, user_type, platform: getPlatformName() });
  return [
    `${provider_scheme}://${provider_host}/${domain_name}/oauth2/v2.0/authorize?client_id=${client_id}`,
    'response_type=code',
    `redirect_uri=${encodeURIComponent(redirect_uri)}`,
    'response_mode=query',
    `scope=${scope.replaceAll(',', '+')}`,
    `p=${policy_name}`,
    `state=${encodeBase64(new TextEncoder().encode(state))}`,
    `rand=${Math.random()}`,
  ].join('&');
}

/** Which of the addresses on the way through a sign-in a page has. */
export type Station = 'unexpected' | 'login' | 'redirect' | 'callback' | 'signedOut' | 'other';

const toURL = (address: string | undefined) =>
  address && URL.canParse(address) ? new URL(fromWireAddress(address)) : undefined;

/**
 * A frame can't tell where a page of another origin has gone, and such providers refuse to be framed: they get a
 * window of their own.
 */
export const needsOwnWindow = (provider: IdentityProvider | undefined): boolean =>
  provider !== undefined &&
  toURL(`${provider.provider_scheme}://${provider.provider_host}`)?.origin !==
    toURL(getPageAddress())?.origin;

/** Tells the pages of a sign-in apart. Addresses are compared by their parts: "https://a.test.evil.test" is no "https://a.test". */
export function createStations(provider: IdentityProvider = {}, loginUrl = '') {
  const { provider_scheme, provider_host, redirect_uri, post_logout_redirect_uri: signOut = '' } = provider;
  const redirect = toURL(redirect_uri);
  const [, target] = signOut.split(MARKER);
  const signedOut = toURL(target && decodeURIComponent(target));
  const own = [toURL(`${provider_scheme}://${provider_host}`), redirect, toURL(signOut), signedOut];
  const isAt = (url: URL, place: URL | undefined, path = '') =>
    place !== undefined && url.origin === place.origin && url.pathname === place.pathname + path;

  return function stationOf(address: string): Station {
    const url = toURL(address);
    if (!url || !own.some((place) => place?.origin === url.origin)) return 'unexpected';
    if (url.href === toURL(loginUrl)?.href) return 'login';
    if (url.searchParams.has('state')) {
      if (isAt(url, redirect)) return 'redirect';
      if (isAt(url, redirect, '/callback')) return 'callback';
    }
    return isAt(url, signedOut) ? 'signedOut' : 'other';
  };
}

/** What the callback page is made to tell. */
export interface CallbackMessage {
  type: 'GET_JSON_FROM_HTML_POST_MESSAGE_TYPE' | 'ERROR_POST_MESSAGE_TYPE';
  data?: { success?: boolean; secure_authentication_token?: string; error?: string };
}

/** Runs in the callback page, which is of the application's own host: finds the record between its tags. */
export const INJECTED_JS_GET_JSON_FROM_HTML = `(() => {
  const post = (type, data) => parent.postMessage(JSON.stringify({ type, data }), location.origin);
  try {
    const found = document.documentElement.innerHTML.match(/>\\{.*\\}</);
    if (!found) return;
    const data = JSON.parse(found[0].replace('>{', '{').replace('}<', '}'));
    post('GET_JSON_FROM_HTML_POST_MESSAGE_TYPE', data);
  } catch {
    const error = 'An error occurred while trying to get json response from html';
    post('ERROR_POST_MESSAGE_TYPE', { success: false, error });
  }
})()`;
