import { getAPIEndpointFromHost, parseURIParts } from '@/utils';

/** The identity service that practices sign their people in with. */
const SIGN_IN_DOMAIN = 'b2clogin.com';

/** "leave": the link is meant for the application. "outside": for the device's browser. */
export type Destination = 'load' | 'refuse' | 'leave' | 'outside';

/** Where an address that the web UI leads to opens. */
export function whereToOpen(url: string, host: string): Destination {
  const own = `https://${host}`;
  if (url === 'about:blank') return 'refuse';
  if (url.startsWith(`${own}/api/v2/visits/`) && url.includes('/summary')) return 'load';
  if (url.startsWith(`${own}/ui`)) return 'load';
  if (url.startsWith(`${own}/r`)) return 'leave';
  const { protocol, hostname, params } = parseURIParts(url);
  const isSignIn =
    url.startsWith(`${own}/users/auth/`) ||
    `.${hostname}`.endsWith(`.${SIGN_IN_DOMAIN}`) ||
    params['nuvSSO'] === 'true';
  return protocol === 'https:' && isSignIn ? 'load' : 'outside';
}

/**
 * The address of a link to the service, with "." and ".." resolved as a request would; nothing for any other link.
 * What a link may do is decided on this, never on its text.
 */
export function toServiceAddress(link: string, serviceHost: string | undefined): URL | undefined {
  const own = serviceHost?.toLowerCase();
  const address = URL.canParse(link) ? new URL(link) : undefined;
  if (!own || address?.protocol !== 'https:') return undefined;
  return address.host === own || getAPIEndpointFromHost(address.host) === own ? address : undefined;
}

/** A go link is a short link of the service, which has to be requested to learn where it leads. */
export const isGoLink = (link: string, serviceHost: string | undefined): boolean =>
  toServiceAddress(link, serviceHost)?.pathname.startsWith('/go/') ?? false;
