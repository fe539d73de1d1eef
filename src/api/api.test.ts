/*
 * Checks that the API object starts only once, and that nothing fetched for one person reaches the
 * next. The tests on signing out replace the platform's fetch, then count the requests or hold the
 * answers back, and use endSignIn on the store to mark the change of person.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { device, platformForTests } from '@/platform';
import { DataStore } from '@/store';
import { createResolvable } from '@/utils';
import { API } from '.';

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
});

/**
 * Has no store; the tests that sign somebody out put one in its place.
 */
const host = {
  getConfigManager: () => ({ getConfig: () => ({ rareze: { apiEndpoint: 'api.test' } }) }),
  getStore: (): DataStore | undefined => undefined,
  triggerAnalyticsEvent: () => undefined,
};

it('starts once, and again after a start that failed', async () => {
  const reading = vi.spyOn(device, 'getUniqueID').mockRejectedValueOnce(new Error('Not yet'));
  const api = new API(host);
  await expect(api.start()).rejects.toThrow('Not yet');
  await Promise.all([api.start(), api.start()]);
  // One reading for the start that failed and one that both simultaneous calls share.
  expect(reading).toHaveBeenCalledTimes(2);
});

it('keeps nothing of a person who signed out', async () => {
  platformForTests.use();
  const fetch = vi.fn(async () => Response.json({ fun_facts: [{ fact: 'x' }] }));
  platformForTests.setFetch(fetch);
  const store = new DataStore();
  const api = new API({ ...host, getStore: () => store });
  api.rarezeAPI.setAuthToken('token');
  await api.rarezeAPI.getFunFacts();
  await api.rarezeAPI.getFunFacts();
  // The second call was answered from memory, which shows that there is something to forget.
  expect(fetch).toHaveBeenCalledTimes(1);
  store.endSignIn();
  await api.rarezeAPI.getFunFacts();
  expect(fetch).toHaveBeenCalledTimes(2);
  // Not awaited yet, so that the sign-out comes before its answer. That late answer must not be
  // kept: the same question afterwards makes the fourth request, after two for the fun facts and
  // this one.
  const late = api.rarezeAPI.getTradingPartners({ practiceID: 9 });
  store.endSignIn();
  await late;
  await api.rarezeAPI.getTradingPartners({ practiceID: 9 });
  expect(fetch).toHaveBeenCalledTimes(4);
});

it('has no answer for the next person to what the last one asked', async () => {
  platformForTests.use();
  const answers = [createResolvable<Response>(), createResolvable<Response>()];
  // A copy, because the fake fetch empties its list while the answers are still needed below to
  // resolve them.
  const waiting = [...answers];
  platformForTests.setFetch(() => waiting.shift()!);
  const store = new DataStore();
  const { rarezeAPI } = new API({ ...host, getStore: () => store });
  const ended = vi.fn();
  rarezeAPI.addGlobalErrorHandler(ended, 'test');
  rarezeAPI.setAuthToken('first');
  const visits = rarezeAPI.getVisits({});
  const report = rarezeAPI.getReport({ reportID: 3 });
  store.endSignIn();
  rarezeAPI.setAuthToken('second');
  // Both answers belong to the first token but arrive when the second is already set.
  answers[0]!.resolve(Response.json({ data: [{ id: 7, type: 'visit', attributes: { id: 7 } }] }));
  answers[1]!.resolve(Response.json({ error: 'Session ended' }, { status: 401 }));
  expect(await visits).toBeUndefined();
  await expect(report).rejects.toThrow('Session ended');
  // The 401 concerns the session of the first person. If the handler heard of it, it would take
  // the second person's session for ended.
  expect(ended).not.toHaveBeenCalled();
});
