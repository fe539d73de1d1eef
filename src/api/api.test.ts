import { afterEach, expect, it, vi } from 'vitest';
import { device, openFile, platformForTests, saveFile } from '../platform';
import { API } from '.';

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
});

const host = {
  getConfigManager: () => ({ getConfig: () => ({ rareze: { apiEndpoint: 'api.test' } }) }),
  getStore: () => undefined,
  triggerAnalyticsEvent: () => undefined,
};

it('starts once, and again after a start that failed', async () => {
  const reading = vi.spyOn(device, 'getUniqueID').mockRejectedValueOnce(new Error('Not yet'));
  const api = new API(host);
  await expect(api.start()).rejects.toThrow('Not yet');
  await Promise.all([api.start(), api.start()]);
  expect(reading).toHaveBeenCalledTimes(2);
});

it('keeps nothing of a person who signed out', async () => {
  platformForTests.use();
  const fetch = vi.fn(async () => Response.json({ fun_facts: [{ fact: 'x' }] }));
  platformForTests.setFetch(fetch);
  const api = new API(host);
  api.rarezeAPI.setAuthToken('token');
  const file = saveFile(new Blob(['x']), { fileName: 'photo.jpg' });
  await api.rarezeAPI.getFunFacts();
  await api.rarezeAPI.getFunFacts();
  expect(fetch).toHaveBeenCalledTimes(1);
  api.forgetUser();
  await api.rarezeAPI.getFunFacts();
  expect(fetch).toHaveBeenCalledTimes(2);
  await expect(openFile(file)).rejects.toThrow();
});
