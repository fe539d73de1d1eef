import { expect, it } from 'vitest';
import type { Practice } from '@/store';
import { createStations, getAzadb2cProvider, type IdentityProvider, prepareLoginUrl } from './single-sign-on';

const provider: IdentityProvider = {
  is_default: true,
  status: 'active',
  user_type: 'patient',
  provider_scheme: 'https',
  provider_host: 'id.test',
  domain_name: 'north',
  client_id: 'client',
  redirect_uri: 'https://api.test/users/auth/north',
  scope: 'openid,offline_access',
  policy_name: 'sign_in',
  idphandle: 'north',
  post_logout_redirect_uri:
    'https://id.test/out?post_logout_redirect_uri=https%3A%2F%2Fapi.test%2Fsigned_out',
};

it.each<[string, Partial<IdentityProvider>[], string | undefined]>([
  [
    'the first default one',
    [{ idphandle: 'a', is_default: false }, { idphandle: 'b' }, { idphandle: 'c' }],
    'b',
  ],
  ['the one that is for the default', [{ idphandle: 'a' }, { idphandle: 'b', user_type: 'default' }], 'b'],
  ['none in place of one that rests', [{ status: 'paused' }, { idphandle: 'b' }], undefined],
])('of several providers %s counts', (_, providers, handle) => {
  const practice = { id: 1, azadb2c_providers: providers.map((one) => ({ ...provider, ...one })) };
  expect(getAzadb2cProvider(practice as Practice)?.idphandle).toBe(handle);
});

it('asks the provider for a sign-in with all that the service needs afterwards', () => {
  const { pathname, searchParams } = new URL(prepareLoginUrl(provider));
  expect(pathname).toBe('/north/oauth2/v2.0/authorize');
  const { state = '', rand, ...query } = Object.fromEntries(searchParams);
  expect(query).toEqual({
    client_id: 'client',
    response_type: 'code',
    redirect_uri: provider.redirect_uri,
    response_mode: 'query',
    scope: 'openid offline_access',
    p: 'sign_in',
  });
  expect(atob(state)).toBe('{"idphandle":"north","user_type":"patient","platform":"android"}');
  expect(rand).not.toBe(new URL(prepareLoginUrl(provider)).searchParams.get('rand'));
});

const loginUrl = prepareLoginUrl(provider);
const stationOf = createStations(provider, loginUrl);

it.each([
  [loginUrl, 'login'],
  ['https://id.test/north/password', 'other'],
  ['https://api.test/users/auth/north?state=x&code=y', 'redirect'],
  ['https://api.test/users/auth/north/callback?state=x', 'callback'],
  ['https://api.test/users/auth/north/callback', 'other'],
  ['https://id.test/users/auth/north/callback?state=x', 'other'],
  ['https://api.test/signed_out', 'signedOut'],
  ['https://id.test.evil.test/north', 'unexpected'],
  ['https://id.test@evil.test/', 'unexpected'],
  ['http://id.test/north', 'unexpected'],
  ['https://evil.test/users/auth/north/callback?state=x', 'unexpected'],
])('takes %s for "%s"', (address, station) => {
  expect(stationOf(address)).toBe(station);
});

it('knows no way back from a sign-out that names none', () => {
  const stations = createStations({ ...provider, post_logout_redirect_uri: 'https://id.test/out' }, loginUrl);
  expect(stations('https://id.test/')).toBe('other');
});
