import { afterEach, beforeEach, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { DataStore } from '@/store';
import { RarezeAPIEngine } from '..';

interface Sent {
  request: string;
  headers: Headers;
  body: unknown;
}

/** A client whose service answers what a test says. */
export const fake = {
  client: {} as RarezeAPIEngine,
  store: {} as DataStore,
  sent: [] as Sent[],
  /** By a part of the request, such as "PUT /api/v3/visit_types"; the last one that fits. */
  answers: [] as [request: string, body: unknown, status?: number][],
  get requests() {
    return fake.sent.map(({ request }) => request);
  },
};

beforeEach(() => {
  const config = {
    rareze: { apiEndpoint: 'api.example.test' },
    services: { vozeza: { host: 'vault.example.test' } },
  };
  fake.store = new DataStore();
  fake.client = new RarezeAPIEngine({
    getConfigManager: () => ({ getConfig: () => config }),
    getStore: () => fake.store,
    triggerAnalyticsEvent: () => undefined,
  });
  fake.client.setAuthToken('token');
  fake.sent = [];
  fake.answers = [];
  platformForTests.use();
  platformForTests.setFetch(answer);
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
});

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
});

async function answer(address: string, { method = 'GET', headers, body }: RequestInit = {}) {
  if (address.startsWith('blob:')) return new Response('picture');
  const { host, pathname, search } = new URL(address);
  const request = `${method} ${host.replace('api.example.test', '')}${pathname}${decodeURIComponent(search)}`;
  fake.sent.push({
    request,
    headers: new Headers(headers),
    body: typeof body === 'string' ? JSON.parse(body) : body,
  });
  const [, content = { success: true }, status = 200] =
    fake.answers.findLast(([part]) => request.includes(part)) ?? [];
  return Response.json(content, { status });
}
