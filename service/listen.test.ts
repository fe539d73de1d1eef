/*
 * Starts a real service on a free port in each test and checks over HTTP where it answers and
 * where a sign-in leads. HOST is stubbed before the start, because the service reads it while
 * starting. The hook after each test restores the environment and stops the instance held in the
 * shared variable.
 */
import { networkInterfaces } from 'node:os';
import { afterEach, expect, it, vi } from 'vitest';
import { type Service, startService } from '.';
import { PASSWORD } from './demonstration';

const addresses = Object.values(networkInterfaces()).flatMap((list) => list ?? []);
/**
 * An IPv6 address needs brackets in a URL, or its colons would read as a port: ::1 becomes [::1].
 */
const inURL = (address: string) => (address.includes(':') ? `[${address}]` : address);
const loopback = addresses.filter(({ internal }) => internal).map(({ address }) => inURL(address));
const network = addresses.find(({ internal, family }) => !internal && family === 'IPv4')?.address;

let service: Service;

async function start(host: string) {
  vi.stubEnv('HOST', host);
  service = await startService({ port: 0 });
}

afterEach(async () => {
  vi.unstubAllEnvs();
  await service.stop();
});

/**
 * A failed connection counts as false here, so a test can expect it.
 */
const answersAt = (host: string | undefined) =>
  fetch(`http://${host}:${service.port}/outbox`).then(
    ({ ok }) => ok,
    () => false,
  );

it('answers on every loopback address, and not on the network', async () => {
  await start('');
  for (const host of loopback) expect(await answersAt(host), host).toBe(true);
  if (network) expect(await answersAt(network)).toBe(false);
});

it('answers on the network when HOST asks for it', async () => {
  await start('0.0.0.0');
  expect(await answersAt(network ?? '127.0.0.1')).toBe(true);
});

it.each([
  ['/ui/home?tab=1', '/ui/home?tab=1'],
  ['https://evil.example/x', '/'],
  ['//evil.example/x', '/'],
  ['/.//evil.example/x', '/evil.example/x'],
  ['/./\\evil.example/x', '/evil.example/x'],
  ['http://[', '/'],
])('a sign-in with redirect_to=%s stays on this host', async (redirect_to, location) => {
  await start('');
  const response = await fetch(`http://localhost:${service.port}/api/v3/users/sign_in`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ user: { email: 'patient@example.test', password: PASSWORD }, redirect_to }),
    redirect: 'manual',
  });
  expect(response.headers.get('location')).toBe(location);
});
