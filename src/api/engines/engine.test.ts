/*
 * Runs routes of all kinds through the engine that withRoutes builds, with a replaced fetch in
 * place of the network. A route call passes through the engine's preparing, sending and reading of
 * the body and ends in a result or an APIError. On the way the fetch notes the request in sent and
 * takes its response from answer. Tests steer a call by changing config, store, answer or the
 * platform first, then look at the result and at what was sent. That state is set up anew before
 * each test, while the routes and their engine class are made once and shared.
 */
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { DataStore } from '@/store';
import {
  APIError,
  answers,
  apiDelay,
  cacheValidityCheckerFactory,
  externalURL,
  getStatus,
  type ID,
  MainEngine,
  mainRoute,
  path,
  wasRefused,
  withRoutes,
} from '.';

const open = { needsAuthorization: false };

/**
 * With no mutator or hook this route doesn't read its answer, so an empty body gives {} and no
 * error. Without a type the headers stay empty and the engine's JSON content type holds; a type
 * given here wins, because the route's own headers are merged last.
 */
const write = mainRoute({
  request: ({ data, type }: { data?: unknown; type?: string }) => ({
    ...open,
    method: 'POST',
    url: path`/things`,
    data,
    headers: type ? { 'Content-Type': type } : {},
  }),
});

/**
 * withRoutes writes each key into its route as the name and throws while this module loads if the
 * engine already has a member of that name. The object write is shared with nested, so a failure
 * inside nested also carries the name "write".
 */
const routes = {
  read: mainRoute({
    require: ['id'],
    // Not open, so it needs the token that beforeEach sets. The version becomes the /api/v3 of the
    // address, and data goes into the query.
    request: ({ id, data }: { id: ID; data?: object }) => ({
      url: path`/things/${id}`,
      API_VERSION: 3,
      data,
    }),
    mutator: answers<{ name: string }>(),
  }),
  write,
  cached: mainRoute({
    // An entry is stale once its age is more than 600,000 ms; at exactly 600,000 it still counts.
    request: ({ id }: { id: ID }) => ({
      ...open,
      url: path`/things/${id}`,
      cache: 'things',
      cacheKey: String(id),
      cacheInvalid: cacheValidityCheckerFactory(600_000),
    }),
  }),
  answered: mainRoute({ request: () => open, before: async () => 'at once' }),
  dropped: mainRoute({ request: () => ({ ...open, url: path`/x` }), beforeSuccess: () => undefined }),
  forgiving: mainRoute({
    request: () => ({ ...open, url: path`/x` }),
    // The returned value becomes the result because abort() has cancelled the call. Without the
    // abort the value would be dropped and the first failure thrown. An error thrown here takes
    // the place of that failure.
    beforeError(failure, route) {
      if (getStatus(failure) !== 409) throw new Error('Another reason');
      route.abort();
      return 'known refusal';
    },
  }),
  nested: mainRoute({
    request: () => ({ ...open, url: path`/x` }),
    // By the time this hook runs the outer request has been answered and marked as taken, which
    // matters when the inner call fails.
    beforeSuccess: (_body, route) => route.call(write),
  }),
  lenient: mainRoute({
    request: () => ({ ...open, url: path`/x` }),
    // Returning nothing lets a bad status through to the reading of the body, where a status above
    // 299 with a body that is no record gives {}.
    validateNetworkResponse: () => undefined,
  }),
  about: mainRoute({
    // The properties don't appear in the address; their effect shows in the practice headers.
    request: (_: { visitID?: ID; practiceID?: ID }) => ({ ...open, url: path`/x` }),
  }),
  outside: mainRoute({
    request: () => ({ ...open, url: externalURL('https://other.test/a.txt?b=1'), data: { c: 2 } }),
  }),
  summary: mainRoute({
    // This method counts as reading the answer even without a mutator, so an empty body is a
    // failure.
    request: () => ({ ...open, method: 'BLOB:GET', url: path`/pdf`, fileName: 'visit.pdf' }),
  }),
};

const Engine = withRoutes(MainEngine, routes);
let engine: InstanceType<typeof Engine>;
/**
 * The engine reaches this through a function at the time of use, so a test may change it after the
 * engine was built.
 */
let config: { rareze: { apiEndpoint: string; backendProxy?: string; headers?: Record<string, string> } };
let store: DataStore;
let sent: Request[];
/**
 * Called for each request, since the body of a Response can be read just once.
 */
let answer: () => Response | Promise<Response>;

const json = (body: unknown, status = 200) => {
  answer = () => Response.json(body, { status });
};
/**
 * A call that succeeds turns into undefined and fails the check, so a missing failure can't go
 * unnoticed.
 */
const failureOf = async (call: Promise<unknown>) => {
  const error = await call.then(
    () => undefined,
    (reason) => reason,
  );
  expect(error).toBeInstanceOf(APIError);
  return error as APIError;
};

beforeEach(() => {
  config = { rareze: { apiEndpoint: 'api.test' } };
  store = new DataStore();
  sent = [];
  json({ name: 'thing' });
  platformForTests.use({ debug: false });
  platformForTests.setFetch(async (address, options) => {
    // Noted before the answer is made, so requests that fail on the way count too.
    sent.push(new Request(address, options));
    return answer();
  });
  engine = new Engine({
    getConfigManager: () => ({ getConfig: () => config }),
    getStore: () => store,
    triggerAnalyticsEvent: () => undefined,
  });
  engine.setAuthToken('token');
  vi.spyOn(console, 'log').mockReturnValue();
});

afterEach(() => {
  platformForTests.reset();
  vi.restoreAllMocks();
  // Without this the fake clock of one test would stall the timers of the next.
  vi.useRealTimers();
});

describe('addresses', () => {
  test.each([
    ['a b/../c?d#e', 'https://api.test/api/v3/things/a%20b%2F..%2Fc%3Fd%23e'],
    ['User:1:x', 'https://api.test/api/v3/things/User:1:x'],
  ])('%s stays one step of the path', async (id, url) => {
    await engine.read({ id });
    expect(sent[0]!.url).toBe(url);
  });

  // The empty list shows that the call fails before fetch is reached.
  test.each(['.', '..', ''])('"%s" is refused', async (id) => {
    await failureOf(engine.read({ id }));
    expect(sent).toEqual([]);
  });

  // The slash at the end of the proxy address isn't doubled. With a plain http proxy the engine's
  // own address fails, but the external one still goes out, as it doesn't pass through the proxy.
  // The slice skips the first request; the failed call has added none.
  it('goes over the proxy, and never without https', async () => {
    config.rareze.backendProxy = 'https://proxy.test/';
    await engine.read({ id: 1, data: { fields: { visit: ['id'] } } });
    expect(decodeURIComponent(sent[0]!.url)).toBe('https://proxy.test/api/v3/things/1?fields[visit][]=id');
    config.rareze.backendProxy = 'http://proxy.test';
    expect((await failureOf(engine.read({ id: 1 }))).message).toBe(
      'HTTPS protocol required for production builds, (Rareze API): http://proxy.test',
    );
    await engine.outside();
    expect(sent.map(({ url }) => url).slice(1)).toEqual(['https://other.test/a.txt?b=1&c=2']);
  });
});

// The configured Accept replaces the engine's default, and the caller's X-Team replaces the
// configured one. The caller's empty Practice-Id first overrides the 7 and is then left out, which
// is how a call can drop a default header.
test('later headers win, and an empty one is not sent', async () => {
  config.rareze.headers = { 'X-Team': 'configured', Accept: 'any' };
  engine.setDefaultHeader('Practice-Id', '7');
  await engine.read({ id: 1, headers: { 'X-Team': 'caller', 'Practice-Id': '' } });
  const headers = Object.fromEntries(sent[0]!.headers);
  expect(headers).toMatchObject({
    'x-team': 'caller',
    accept: 'any',
    'secure-authentication-token': 'token',
    platform: 'android',
  });
  expect(headers).not.toHaveProperty('practice-id');
});

// The order of precedence is the practice named in the call (9), then that of the visit in the
// store (visit 12 gives 7), then the one set on the engine (8), used here because visit 13 isn't
// stored.
test.each([
  ['its visit', { visitID: 12 }, '7'],
  ['itself', { visitID: 12, practiceID: 9 }, '9'],
  ['the person, of a visit that is not known', { visitID: 13 }, '8'],
])('a request is for the practice of %s', async (_, about, practice) => {
  store.multiDispatchUpdate({ data: { visits: [{ id: 12, practice_id: 7 }] } });
  engine.setPractice(8);
  await engine.about(about);
  for (const name of ['Practice-Id', 'CR-Practice-Id']) expect(sent[0]!.headers.get(name)).toBe(practice);
});

// Members that begin with an underscore are left out at any depth, while null stays. A string
// passes unchanged, without quotes added. In a form a space becomes %20, not a plus sign.
test.each([
  [
    'application/json',
    { a: 1, _own: 2, b: [{ _own: 3, c: null }], d: undefined },
    '{"a":1,"b":[{"c":null}]}',
  ],
  ['application/json', 'as it is', 'as it is'],
  ['application/x-www-form-urlencoded', { 'card[name]': 'A B' }, 'card%5Bname%5D=A%20B'],
])('a body of %s', async (type, data, body) => {
  await engine.write({ data, type });
  expect(await sent[0]!.text()).toBe(body);
});

// Looks at the body as handed to fetch, since a Request would already have turned the form into a
// stream. The null member gets no entry.
test('a form with members inside members', async () => {
  const fetch = vi.fn(async (..._: unknown[]) => Response.json({ success: true }));
  platformForTests.setFetch(fetch);
  await engine.write({ data: { a: { b: ['x', null] } }, type: 'multipart/form-data' });
  const [, { body }] = fetch.mock.calls[0] as [string, { body: FormData }];
  expect([...body.entries()]).toEqual([['a[b][0]', 'x']]);
});

describe('failures', () => {
  const SYSTEM_ERROR = /^A system error occurred.*\(800\) 555-0199/;
  // Each case holds a name, the answer, the expected text and the expected status. A failure
  // without a usable response counts as 500, and success: false in a good answer as -1, although
  // its HTTP status is 200.
  const cases: [string, () => Response | Promise<Response>, string | RegExp, number][] = [
    ['a refused connection', () => Promise.reject(new TypeError('fetch failed')), SYSTEM_ERROR, 500],
    ['no answer in time', () => Promise.reject(new DOMException('late', 'TimeoutError')), SYSTEM_ERROR, 500],
    [
      'half a body',
      () => new Response('{"name":', { headers: { 'content-type': 'application/json' } }),
      SYSTEM_ERROR,
      500,
    ],
    [
      'a page in place of data',
      () => new Response('<html>'),
      'API Error: Server returned an invalid response',
      200,
    ],
    [
      'errors with codes',
      () => Response.json({ errors: ['One', 'two'], error_codes: ['a-b'] }, { status: 422 }),
      'One, two',
      422,
    ],
    [
      'errors by field',
      () => Response.json({ errors: { first_name: ['is short', 'is odd'] } }, { status: 422 }),
      'First name is short. First name is odd',
      422,
    ],
    ['codes alone', () => Response.json({ error_codes: ['a-b'] }, { status: 403 }), 'a-b', 403],
    [
      'errors with codes in a success',
      () => Response.json({ errors: ['No'], error_codes: ['a'] }),
      'No',
      200,
    ],
    ['no success', () => Response.json({ success: false, reason: 'Closed' }), 'Closed', -1],
    ['nothing to say', () => new Response(null, { status: 502 }), SYSTEM_ERROR, 502],
  ];
  test.each(cases)('%s is an APIError with a text', async (_name, response, message, status) => {
    answer = response;
    const error = await failureOf(engine.write({ data: {} }));
    expect(error.message).toMatch(message);
    expect(getStatus(error)).toBe(status);
    // Reports of errors write out what they can list.
    expect(JSON.stringify(error)).not.toContain('token');
  });

  const EMPTY: [string, () => Response][] = [
    ['no body', () => new Response(null, { status: 204 })],
    ['an empty text', () => new Response('')],
    ['an empty record', () => Response.json({})],
  ];
  // The body counts as taken before it is found to be empty, so the failure of read isn't a
  // refusal and repeating the call could do the work twice.
  test.each(EMPTY)('%s is a success, unless somebody reads the answer', async (_name, response) => {
    answer = response;
    expect(await engine.write()).toEqual({});
    const unread = await failureOf(engine.read({ id: 1 }));
    expect(unread.message).toBe('API Error: Server returned an invalid response');
    // The service may have done what was asked.
    expect(wasRefused(unread)).toBe(false);
  });

  // The first two calls fail before they are marked as taken. In nested the outer request gets 200
  // and the inner one 422; the inner error passes through the outer call, which marks it as taken,
  // so it no longer counts as a refusal.
  it('tells a refusal from a failure after the service has taken the request', async () => {
    json({ success: false, reason: 'Closed' });
    expect(wasRefused(await failureOf(engine.write()))).toBe(true);
    json({ error: 'No' }, 422);
    expect(wasRefused(await failureOf(engine.write()))).toBe(true);
    const statuses = [200, 422];
    answer = () => Response.json({ error: 'x' }, { status: statuses.shift() });
    expect(wasRefused(await failureOf(engine.nested()))).toBe(false);
  });

  it.each([
    ['call', () => engine.write()],
    ['download', () => engine.summary()],
  ])('ends a %s whose answer stops halfway', async (_name, call) => {
    vi.useFakeTimers();
    platformForTests.setFetch(async (_address, options) => {
      // Never delivers or closes by itself; it ends only when the request's signal aborts, so a
      // call without a time limit on the body would hang here.
      const stalled = new ReadableStream({
        start: (body) => options?.signal?.addEventListener('abort', () => body.error(options.signal?.reason)),
      });
      return new Response(stalled);
    });
    const failure = failureOf(call());
    await vi.advanceTimersByTimeAsync(60_000);
    expect((await failure).message).toMatch(SYSTEM_ERROR);
  });

  // Three pieces 50 seconds apart take 150 seconds, far beyond the minute that ends a silent
  // answer above. The limit therefore has to start again with each piece and not cover the whole
  // download.
  it('takes an answer that goes on for minutes', async () => {
    vi.useFakeTimers();
    let pieces = 3;
    const slow = new ReadableStream({
      async pull(body) {
        await new Promise((resolve) => setTimeout(resolve, 50_000));
        body.enqueue(new TextEncoder().encode('so far so good '));
        if (--pieces === 0) body.close();
      },
    });
    answer = () => new Response(slow);
    const text = engine.write();
    await vi.advanceTimersByTimeAsync(150_000);
    expect(await text).toMatch(/^(so far so good ){3}$/);
  });

  // The same errors with error_codes beside them fail the call, as in the table above.
  it('takes errors without codes in a good answer for news', async () => {
    json({ errors: ['Slow today'] });
    expect(await engine.write()).toEqual({ errors: ['Slow today'] });
  });

  // The outer request gets 200 and the inner one 401. The error passes through both calls, yet a
  // and c hear of it once, under the name of the inner route; b was removed before.
  it('is told to each handler once, also from a call within a call', async () => {
    const told: string[] = [];
    for (const id of ['a', 'b', 'c']) {
      engine.addGlobalErrorHandler(
        (route, failure) => told.push(`${id} ${route.name} ${getStatus(failure)}`),
        id,
      );
    }
    engine.removeGlobalErrorHandler('b');
    const statuses = [200, 401];
    answer = () => Response.json({ error: 'x' }, { status: statuses.shift() });
    await failureOf(engine.nested());
    expect(told).toEqual(['a write 401', 'c write 401']);
  });
});

describe('hooks', () => {
  // The four results follow from the hooks: a value from before skips the request, undefined from
  // beforeSuccess hands out the whole response, 409 is turned into a value, and 410 makes the hook
  // throw, whose error arrives as an APIError with its message kept.
  it('may answer without a request, hand out the response, and turn a refusal into an answer', async () => {
    expect(await engine.answered()).toBe('at once');
    expect(sent).toEqual([]);
    expect(await engine.dropped()).toMatchObject({ status: 200, body: { name: 'thing' } });
    json({}, 409);
    expect(await engine.forgiving()).toBe('known refusal');
    json({}, 410);
    expect((await failureOf(engine.forgiving())).message).toBe('Another reason');
  });

  it('finds no records in a 404 that the route accepts', async () => {
    answer = () => new Response('<html>Not found', { status: 404 });
    expect(await engine.lenient()).toEqual({});
  });
});

// The closed route resolves to undefined and doesn't reject, so callers must expect a missing
// result. The one request noted is that of write.
it('sends nothing for nobody, unless the route is open', async () => {
  engine.setAuthToken(null);
  expect(await engine.read({ id: 1 })).toBeUndefined();
  await engine.write();
  expect(sent).toHaveLength(1);
  expect(sent[0]!.headers.has('secure-authentication-token')).toBe(false);
});

// The failed call is request 1 and isn't stored, so the next is request 2. At 599,999 ms the very
// same object comes back, and another id makes request 3. Two milliseconds later the age is
// 600,001, above the limit, which makes request 4.
it('keeps answers for their time, and none that failed', async () => {
  vi.useFakeTimers();
  json({}, 500);
  await failureOf(engine.cached({ id: 1 }));
  json({ name: 'thing' });
  const first = await engine.cached({ id: 1 });
  vi.advanceTimersByTime(599_999);
  expect(await engine.cached({ id: 1 })).toBe(first);
  await engine.cached({ id: 2 });
  expect(sent).toHaveLength(3);
  vi.advanceTimersByTime(2);
  await engine.cached({ id: 1 });
  expect(sent).toHaveLength(4);
});

// A Response made from a string calls itself text/plain, yet the result says application/pdf. The
// count stays at two because a denied permission fails the call before anything is sent.
it('downloads into a file, if the person allows it', async () => {
  answer = () => new Response('%PDF');
  expect(await engine.summary()).toMatchObject({
    status: 200,
    fileName: 'visit.pdf',
    contentType: 'application/pdf',
    path: expect.stringMatching(/^blob:/),
  });
  answer = () => new Response(null);
  await failureOf(engine.summary());
  platformForTests.use({ permissions: { storage: 'denied' } });
  await failureOf(engine.summary());
  expect(sent).toHaveLength(2);
});

it('is late only for those who look for faults', async () => {
  vi.useFakeTimers();
  // This object is shared by the whole module, so it must be set back to zero even when an
  // expectation fails.
  Object.assign(apiDelay, { apiMinWaitTime: 1000, apiMaxWaitTime: 5000 });
  try {
    // Nothing moves the fake clock here, so the test would hang if the delay applied without
    // debug.
    await engine.write();
    platformForTests.use({ debug: true });
    const done = vi.fn();
    engine.write().then(done);
    // One millisecond short of the minimum of 1000; the 4001 that follow reach the maximum of
    // 5000, by which any chosen delay has ended.
    await vi.advanceTimersByTimeAsync(999);
    expect(done).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(4001);
    expect(done).toHaveBeenCalled();
  } finally {
    Object.assign(apiDelay, { apiMinWaitTime: 0, apiMaxWaitTime: 0 });
  }
});
