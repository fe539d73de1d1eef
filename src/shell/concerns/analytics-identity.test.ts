/*
 * Stubs a global client for a patient and a physician in turn and searches the recorded arguments
 * as one JSON text, so that a name or a token is found wherever in the records it sits.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { initializeAnalyticsIntegration } from './analytics-identity';

afterEach(() => vi.unstubAllGlobals());

test.each([
  ['patient', false],
  ['physician', true],
])('a %s is named to the analytics client: %s', (role, isNamed) => {
  const identify = vi.fn();
  vi.stubGlobal('analytics', { identify });
  const user = {
    id: 1,
    role,
    email: 'a@x.test',
    full_name: 'Ada King',
    secure_authentication_token: 's3cr3t',
  };
  initializeAnalyticsIntegration(user, { id: 7, handle: 'harbor' });
  const told = JSON.stringify(identify.mock.calls);
  expect(told.includes('Ada King')).toBe(isNamed);
  expect(told).toContain('harbor');
  expect(told).not.toContain('s3cr3t');
});
