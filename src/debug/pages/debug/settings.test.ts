import { afterEach, beforeEach, expect, it } from 'vitest';
import { platformForTests, storage } from '@/platform';
import { standIn } from '@/utils/for-tests';
import {
  decodeLastError,
  type MovableApplication,
  moveTo,
  PRACTICE_OVERRIDE,
  readConsoleAddress,
} from './settings';

// Vitest takes a function returned from beforeEach as a cleanup, so void drops whatever use()
// returns.
beforeEach(() => void platformForTests.use());
afterEach(() => platformForTests.reset());

it.each([
  ['devtest', 'harbor', [], 'earlier'],
  ['devtest', '', [], undefined],
  ['devtest', 'lakeside', ['leave devtest', 'lakeside of devtest'], 'lakeside'],
  ['acceptance', 'lakeside', ['leave devtest', 'lakeside of acceptance'], 'lakeside'],
  ['acceptance', 'harbor', ['leave devtest', 'harbor of acceptance'], 'earlier'],
  ['acceptance', '', ['leave devtest'], undefined],
])('moves from harbor of devtest to %s and "%s"', async (wanted, practiceHandle, expected, override) => {
  let environment = 'devtest';
  const steps: string[] = [];
  const app = standIn<MovableApplication>({
    getState: () => 'harbor',
    getEnvironment: () => environment,
    setEnvironment: (name = '') => {
      environment = name;
    },
    // Records its step a tick late, so a move that didn't wait would log the new environment's
    // name. It then throws, to prove that a failed logout doesn't stop the move.
    logout: async () => {
      await Promise.resolve();
      steps.push(`leave ${environment}`);
      throw new Error('The service does not answer');
    },
    loadPractice: async (handle?: string) => void steps.push(`${handle} of ${environment}`),
  });
  // An earlier override tells three outcomes apart: kept, replaced or removed.
  await storage.setItem(PRACTICE_OVERRIDE, 'earlier', 'session');
  await moveTo(app, { environment: wanted, practiceHandle });
  expect(steps).toEqual(expected);
  expect(environment).toBe(wanted);
  expect((await storage.getItem(PRACTICE_OVERRIDE, 'session')) ?? undefined).toBe(override);
});

it.each([
  [' desk.test ', 'desk.test', undefined],
  ['desk.test:', 'desk.test', undefined],
  ['desk.test:port', 'desk.test', undefined],
  ['desk.test: 9o0 1:7', 'desk.test', 901],
])('reads the console address "%s"', (text, host, port) => {
  expect(readConsoleAddress(text)).toEqual({ host, port });
});

// The second case is valid base64 around broken JSON, the third isn't base64.
it.each([
  [Buffer.from('{"error":{"message":"Sin conexión"}}').toString('base64'), 'Sin conexión'],
  [btoa('{"error":'), undefined],
  ['not base64!', undefined],
])('reads the stored error %s', (stored, message) => {
  expect(decodeLastError(stored)?.error?.message).toBe(message);
});
