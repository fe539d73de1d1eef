/*
 * Runs the service on a port the system picks and signs in against faults that are carried out:
 * the caller gets the fault's answer, yet the sign-in takes effect. The rows share one world, so
 * each counts sessions just before its own request.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { type Service, startService } from '.';
import { PASSWORD } from './demonstration';

let service: Service;

beforeAll(async () => {
  service = await startService({ port: 0, test: true });
});
afterAll(() => service.stop());

const post = (path: string, body: object) =>
  fetch(`http://localhost:${service.port}${path}`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });

it.each([
  [{}, 504, ''],
  [{ status: 204 }, 204, ''],
  [{ body: '' }, 200, ''],
  [{ body: {} }, 200, '{}'],
])('carries a request out, and answers %o in its own way', async (answer, status, text) => {
  // `times: 1` spends the fault on this sign-in, so none is left over to match first in the next
  // row.
  await post('/_test/faults', { path: 'sign_in', isCarriedOut: true, times: 1, ...answer });
  const before = service.world.sessions.size;
  const user = { email: 'patient@example.test', password: PASSWORD };
  const response = await post('/api/v3/users/sign_in.json', { user });
  expect([response.status, await response.text()]).toEqual([status, text]);
  expect(service.world.sessions.size).toBe(before + 1);
});
