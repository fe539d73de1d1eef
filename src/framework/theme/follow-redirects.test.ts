/*
 * Follows redirects through a fake fetch that answers from a table, so no request leaves the test.
 */
import { afterAll, expect, test } from 'vitest';
import { http } from '@/platform';
import { followRedirects } from '.';

/**
 * For a redirect the second item is the next address to ask; for status 200 it is the final
 * result.
 */
const answers: Record<string, [status: number, url: string]> = {
  '/go/a': [302, '/b'],
  '/b': [308, '/c'],
  '/c': [200, '/c?x=1'],
  '/go/none': [404, '/go/none'],
  '/go/round': [301, '/go/back'],
  '/go/back': [301, '/go/round'],
};

http.setFetch(async (address) => {
  const [status, url] = answers[address] ?? [0, ''];
  // An address outside the table gets status 0 and rejects, as a real fetch does without a
  // network.
  if (!status) throw new TypeError('offline');
  return { status, url } as Response;
});
afterAll(() => http.setFetch(undefined));

test.each([
  ['/go/a', '/c?x=1'],
  ['/go/none', undefined],
  ['/go/round', undefined],
])('%s leads to %s', async (address, target) => {
  expect(await followRedirects(address)).toBe(target);
});

test('a failed request is told', async () => {
  await expect(followRedirects('/gone')).rejects.toThrow('offline');
});
