// Every operation of the main service, called by its name against the running local service.
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import type { MainEngine, RarezeAPIEngine } from '@/api';
import { platformForTests } from '@/platform';
import { type Service, startService } from '../service';
import { meetingCalls } from './routes/meetings';
import { peopleCalls } from './routes/people';
import { practiceCalls } from './routes/practices';
import { type Case, known, readDemonstration, signIn } from './routes/setup';
import { visitCalls } from './routes/visits';

type RouteName = Exclude<keyof RarezeAPIEngine, keyof MainEngine>;

/** The type fails when an operation has no call here. */
const calls = (): Record<RouteName, Case> => ({
  ...peopleCalls(),
  ...visitCalls(),
  ...meetingCalls(),
  ...practiceCalls(),
});

let service: Service;

beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  service = await startService({ port: 0, test: true });
  // The application says https; on its own page's loopback host that is the page's own scheme.
  platformForTests.use({ address: `http://localhost:${service.port}/` });
  await readDemonstration(service.port);
});

afterAll(async () => {
  platformForTests.reset();
  vi.restoreAllMocks();
  await service.stop();
});

beforeEach(async () => {
  await fetch(`http://localhost:${known.port}/_test/reset`, { method: 'POST' });
});

test.each(Object.keys(calls()) as RouteName[])('%s', async (name) => {
  const [person, call, expected] = calls()[name];
  const { api } = await signIn(person);
  const answer = call(api, async (other) => (await signIn(other)).api);
  if (expected instanceof Error) await expect(answer).rejects.toThrow(expected.message);
  else expect({ answer: await answer }).toMatchObject({ answer: expected });
});
