import { parseURIParts } from '../../utils';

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
