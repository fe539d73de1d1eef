// A session from the sign-in to its end, in the built application.
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import type { Application } from '@/shell';
import { PASSWORD, readStorage, recordConsole, TestApplication } from './application';

declare global {
  var app: Application;
  var events: string[];
}

const CARD = '4242424242424242';
const LINK_TOKEN = 'token-of-a-link';

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
beforeEach(() => application.control('reset'));

async function start(path = ''): Promise<Page> {
  const page = await application.open({ person: 'blank', path: 'manifest.webmanifest' });
  await recordConsole(page);
  await page.goto(application.address(path));
  await page.waitForFunction(() => globalThis.app?.isAppReady());
  return page;
}

const signIn = (page: Page, password = PASSWORD) =>
  page.evaluate(
    (secret) => globalThis.app.login({ email: 'patient@example.test', password: secret }).then(() => true),
    password,
  );

test('no password, token or card gets into a log, a report, a usage event or the storage', async () => {
  const link = `rareze://auth?secure_authentication_token=${LINK_TOKEN}`;
  const page = await start(`?link=${encodeURIComponent(link)}`);
  await page.evaluate(() => {
    globalThis.events = [];
    globalThis.app.API.analyticsAPI.sinks.push(async (batch) =>
      globalThis.events.push(JSON.stringify(batch)),
    );
  });
  await signIn(page, 'Telehealth-2').catch(() => undefined);
  await signIn(page);
  const secrets = await page.evaluate(() => {
    const { selectors, getState } = globalThis.app.store;
    const { vault_access_token, vault_secret_key } = selectors.getMasterUser(getState())!;
    return [globalThis.app.API.rarezeAPI.getAuthToken(), vault_access_token, vault_secret_key].map(String);
  });
  // A call that fails with a card in it, and one that fails with a password.
  await application.control('faults', { path: '/cards', status: 500, body: { errors: ['no'] } });
  await page.evaluate(async (number) => {
    const { app } = globalThis;
    const userID = app.store.selectors.getMasterUserID(app.store.getState())!;
    const card = { userID, number, cvc: '987', expiryYear: '2031', expiryMonth: '04', processor: 'local' };
    await app.rarezeAPI('saveUserCreditCard', { data: card }).catch(() => undefined);
    app.airbrakeNotify({ error: new Error('A fault'), params: { data: app.store.recordedActions } });
    await app.keepAliveHeartbeat(true);
    await app.API.analyticsAPI.flushEventQueue();
  }, CARD);
  await page.evaluate(() => globalThis.app.logout().catch(() => undefined));
  await page.waitForTimeout(500);

  const requests = (await (
    await fetch(`http://localhost:${application.service.port}/_test/requests`)
  ).json()) as {
    path: string;
    body: string;
  }[];
  const reports = requests.filter(({ path }) => path.endsWith('/notices')).map(({ body }) => body);
  const written = {
    logs: await page.evaluate(() => globalThis.logged.join('\n')),
    events: await page.evaluate(() => globalThis.events.join('\n')),
    reports: reports.join('\n'),
    storage: await readStorage(page),
  };
  expect(written.logs).toContain('AUTO-LOGOUT');
  expect(written.events).toContain('createSession');
  expect(written.reports).toContain('A fault');
  for (const [place, text] of Object.entries(written)) {
    const found = [PASSWORD, 'Telehealth-2', CARD, LINK_TOKEN, ...secrets].filter((secret) =>
      text.includes(secret),
    );
    expect({ place, found }).toEqual({ place, found: [] });
  }
});

describe('signing out leaves nothing behind', () => {
  test.each([
    ['with the service at hand', undefined],
    ['while the service is down', { path: '/users/sign_out', status: 503 }],
    ['while the service does not answer', { path: '/users/sign_out', delay: 30_000 }],
  ])('%s', async (_, fault) => {
    const page = await start();
    await signIn(page);
    await page.evaluate(async () => {
      const { app } = globalThis;
      await app.rarezeAPI('getScheduledVisitsForPatients', {});
      localStorage.setItem('_rarezeSession', '{"masterUserID":1}');
    });
    if (fault) await application.control('faults', fault);
    const hasFailed = await page.evaluate(() =>
      globalThis.app.logout().then(
        () => false,
        () => true,
      ),
    );
    expect(hasFailed).toBe(fault !== undefined);
    const left = await page.evaluate(() => {
      const { app } = globalThis;
      const { data } = app.store.getState();
      return {
        page: app.navigationService.getCurrentPage(),
        people:
          Object.keys(data.users).length + Object.keys(data.visits).length + Object.keys(data.phi).length,
        practices: Object.keys(data.practices).length,
        recorded: JSON.stringify(app.store.recordedActions).includes('example.test'),
        token: app.API.rarezeAPI.getAuthToken(),
      };
    });
    expect(left).toEqual({ page: 'LoginPage', people: 0, practices: 1, recorded: false, token: undefined });
    expect(await readStorage(page)).not.toContain('masterUserID');

    // The cookie of a sign-out that the service never heard of lets nobody in.
    await application.control('faults', { path: '/nothing', status: 500 });
    await page.reload();
    await page.waitForFunction(() => globalThis.app?.isAppReady());
    await page.waitForFunction(() => globalThis.app.navigationService.getCurrentPage() === 'LoginPage');
    await page.waitForTimeout(500);
    const user = await page.evaluate(() => {
      const { selectors, getState } = globalThis.app.store;
      return selectors.getMasterUserID(getState());
    });
    expect(user).toBeNull();
  });
});
