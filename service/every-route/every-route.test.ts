import { afterAll, beforeAll, expect, it } from 'vitest';
import { RarezeAPIEngine } from '../../src/api';
import { practiceCalls } from './practice-calls';
import { begin, end } from './story';
import { visitCalls } from './visit-calls';

// The application's own client against the service: a story of two people, so the order of the calls matters.
const calls = [...visitCalls, ...practiceCalls];

beforeAll(begin);
afterAll(end);

it.each(calls)('%s', async (_name, call, expected) => {
  const answer = await call().catch((error: Error) => error.message);
  if (typeof expected === 'object' && expected !== null && !Array.isArray(expected)) {
    expect(answer).toMatchObject(expected);
  } else expect(answer).toEqual(expected);
});

it('leaves no route out', () => {
  const names = Object.getOwnPropertyNames(RarezeAPIEngine.prototype).filter(
    (name) => name !== 'constructor',
  );
  const called = new Set<string>(calls.map(([name]) => name));
  expect(names.filter((name) => !called.has(name))).toEqual([]);
});
