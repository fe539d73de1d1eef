// The first thing that anybody does: signing in, with real keystrokes on a phone's screen.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Application } from '@/shell';
import { PASSWORD, readStorage, recordConsole, TestApplication } from './application';

declare global {
  var app: Application;
  var events: string[];
}

let application: TestApplication;
let page: Page;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

async function open(path = ''): Promise<void> {
  const viewport = path ? { width: 1400, height: 900 } : undefined;
  page = await application.open({ path: 'manifest.webmanifest', viewport });
  await recordConsole(page);
  await page.goto(application.address(path));
}

/** Types as soon as there is a field, and without a break. */
async function signIn(email: string, password = PASSWORD): Promise<void> {
  for (const [field, text] of [
    ['email', email],
    ['password', password],
  ] as const) {
    await page.getByTestId(field).click();
    await page.keyboard.press('Control+A');
    await page.keyboard.type(text);
    expect(await page.getByTestId(field).inputValue()).toBe(text);
  }
  await page.keyboard.press('Enter');
}

const isAt = (name: string) =>
  page.waitForFunction(
    (wanted) =>
      globalThis.app?.state.currentRoute?.page === wanted &&
      globalThis.app.store.getState().ui.appTransitionInfo.mounted,
    name,
  );
const logOut = () => page.evaluate(() => globalThis.app.logout());

test.each([
  ['patient', 'UpcomingVisitPage'],
  ['provider', 'WaitingRoomPage'],
])('a %s comes home, stays after a reload, and leaves nothing behind', async (person, home) => {
  await open();
  await signIn(`${person}@example.test`);
  await isAt(home);
  await page.reload();
  await isAt(home);
  await logOut();
  await isAt('LoginPage');
  expect(await page.getByTestId('email').inputValue()).toBe('');
  expect(await readStorage(page)).not.toMatch(/example\.test|token/i);
  await page.reload();
  await isAt('LoginPage');
});

test.each([
  ['patient', 'UpcomingVisitPage'],
  ['provider2', 'VideoChatPage'],
])('only a person who wants that is remembered, and never their password: %s', async (person, home) => {
  await open();
  await page.getByText('Remember me').click();
  await signIn(`${person}@example.test`);
  await isAt(home);
  await logOut();
  await page.reload();
  await isAt('LoginPage');
  // The remembered account is read after the page has come.
  await expect
    .poll(() => page.getByTestId('email').inputValue(), { timeout: 20_000 })
    .toBe(`${person}@example.test`);
  expect(await readStorage(page)).not.toContain(PASSWORD);
});

test('a sign-out right after the sign-in leaves no password in the form, however slow the phone', async () => {
  await open();
  const device = await page.context().newCDPSession(page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  await signIn('provider2@example.test');
  await isAt('VideoChatPage');
  await logOut();
  await isAt('LoginPage');
  for (const field of ['email', 'password']) expect(await page.getByTestId(field).inputValue()).toBe('');
});

test('the password is written down nowhere', async () => {
  const wrong = 'Telehealth-2';
  await open();
  await page.getByTestId('email').waitFor();
  await page.evaluate(() => {
    globalThis.events = [];
    globalThis.app.API.analyticsAPI.sinks.push(async (batch) =>
      globalThis.events.push(JSON.stringify(batch)),
    );
  });
  await signIn('patient@example', wrong);
  await page.getByText('Invalid email address').first().waitFor();
  await signIn('patient@example.test', wrong);
  await page.getByText('Invalid email or password').waitFor();
  const readStore = () =>
    page.evaluate(() =>
      JSON.stringify([globalThis.app.store.getState(), globalThis.app.store.recordedActions]),
    );
  const store = await readStore();
  await signIn('patient@example.test');
  await isAt('UpcomingVisitPage');
  await page.evaluate(async () => {
    const { app } = globalThis;
    app.airbrakeNotify({ error: new Error('A fault'), params: { data: app.store.recordedActions } });
    await app.API.analyticsAPI.flushEventQueue();
  });
  await page.waitForTimeout(300);
  const answer = await fetch(`http://localhost:${application.service.port}/_test/requests`);
  const requests = (await answer.json()) as { path: string; body: string }[];
  const written = {
    store: store + (await readStore()),
    storage: await readStorage(page),
    logs: await page.evaluate(() => globalThis.logged.join('\n')),
    events: await page.evaluate(() => globalThis.events.join('\n')),
    reports: requests
      .filter(({ path }) => path.endsWith('/notices'))
      .map(({ body }) => body)
      .join('\n'),
  };
  expect(written.logs).toContain('Invalid email');
  expect(written.events).toContain('userLogin');
  expect(written.reports).toContain('A fault');
  for (const [place, text] of Object.entries(written))
    expect({ place, found: [PASSWORD, wrong].filter((secret) => text.includes(secret)) }).toEqual({
      place,
      found: [],
    });
});

test('without a connection the form waits with all that was typed', async () => {
  await open();
  await page.getByTestId('email').waitFor();
  await page.context().setOffline(true);
  await signIn('patient@example.test');
  await page.getByText("We can't reach the service").waitFor();
  await page.context().setOffline(false);
  await page.getByTestId('loginButton').click();
  await isAt('UpcomingVisitPage');
});

test('the form needs no other page, and opens no session before they have come', async () => {
  page = await application.open({ path: 'manifest.webmanifest' });
  await page.route('**/assets/pages-*.js', (route) => route.abort());
  const sent: string[] = [];
  page.on('request', (request) => {
    if (request.postData()?.includes(PASSWORD)) sent.push(request.url());
  });
  await page.goto(application.address());
  await signIn('patient@example.test');
  await page.getByText("We can't reach the service").waitFor();
  expect(sent).toEqual([]);
  await page.unrouteAll();
  await page.getByTestId('loginButton').click();
  await isAt('UpcomingVisitPage');
  expect(sent).toHaveLength(1);
});

test('a locked account says so, and opens with the code that its owner is sent', async () => {
  await open();
  await signIn('locked@example.test');
  await page.getByText('your account has been locked for 15 minutes').waitFor();
  await page.getByTestId('unlockReset').click();
  await page.getByText('ending in 0142').waitFor();
  await page.getByTestId('sendCode').click();
  await page.getByTestId('enterCode').click();
  const outbox = await (await fetch(`http://localhost:${application.service.port}/outbox`)).text();
  await page.keyboard.type(/Your code is (\d+)/.exec(outbox)![1]!);
  await page.keyboard.press('Enter');
  await page.getByTestId('done').click();
  await isAt('LoginPage');
  expect(await page.getByTestId('email').inputValue()).toBe('locked@example.test');
  await signIn('locked@example.test');
  // This patient has no visit, and is led to asking for one.
  await page.frameLocator('iframe').getByText('Peter Hale').waitFor();
});

test('after it was set up, the sensor of the device lets its owner in', async () => {
  await open();
  const device = await page.context().newCDPSession(page);
  await device.send('WebAuthn.enable');
  const options = { protocol: 'ctap2', transport: 'internal', automaticPresenceSimulation: true } as const;
  await device.send('WebAuthn.addVirtualAuthenticator', {
    options: { ...options, hasResidentKey: true, hasUserVerification: true, isUserVerified: true },
  });
  await page.reload();
  await page.getByTestId('biometrics_enabled_toggle').waitFor();
  await signIn('patient@example', 'x');
  await page.getByText('Invalid email address').first().waitFor();
  await page.getByTestId('email').fill('patient@example.test');
  await page.getByTestId('password').fill(PASSWORD);
  await page.getByTestId('biometrics_enabled_toggle').click();
  await page.getByRole('switch', { checked: true }).waitFor();
  await page.getByTestId('loginButton').click();
  await page.getByTestId('enable_biometrics').click();
  await isAt('UpcomingVisitPage');
  await logOut();
  // In this run the person decides; the next one asks by itself.
  await page.getByTestId('biometry_button').click();
  await isAt('UpcomingVisitPage');
  await logOut();
  await page.getByTestId('biometry_button').waitFor();
  await page.reload();
  await isAt('UpcomingVisitPage');
});

test.each([
  ['a phone', ''],
  ['a wide view', '?view=desktop'],
])('on %s people of a practice with its own identity provider sign in and out there', async (_, path) => {
  await open(path);
  await page.getByTestId('email').waitFor();
  await page.evaluate(() => globalThis.app.loadPractice('lakeside'));
  const provider = page.frameLocator('iframe');
  await provider.getByLabel('Email').fill('provider2@example.test');
  await provider.getByLabel('Password').fill(PASSWORD);
  await provider.getByRole('button').click();
  await isAt('VideoChatPage');
  // The person's own practice opens, which has no provider.
  await page.waitForFunction(() => globalThis.app.state.currentPractice?.handle === 'harbor');
  await logOut();
  await page.getByTestId('loginButton').waitFor();
  const requests = await fetch(`http://localhost:${application.service.port}/_test/requests`);
  expect(await requests.text()).toContain('/identity/signed_out');
});
