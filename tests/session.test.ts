// A session from the sign-in to its end, in the built application.
import { describe, expect, test } from 'vitest';
import { PASSWORD, readStorage, recordConsole } from './application';
import { runFreshApplication } from './fixture';
import { Person } from './person';
import { enter } from './shortcuts';

/**
 * Only `var` adds a property to the type of `globalThis`; `let` or `const` would not.
 */
declare global {
  var events: string[];
}

const CARD = '4242424242424242';
const LINK_TOKEN = 'token-of-a-link';

const application = await runFreshApplication();

/**
 * Opens the application without signing in. Recording of the console is passed along with the
 * opening, so that messages from the start of the page can be checked too. `app` doesn't exist
 * until the scripts have run, hence the optional access.
 */
async function start(path?: string): Promise<Person> {
  const person = await Person.open(application, 'patient', { path, prepare: recordConsole });
  await person.page.waitForFunction(() => globalThis.app?.isAppReady());
  return person;
}

/**
 * The function runs inside the page and can't see variables of the test, so the password goes in
 * as an argument. Answering plain `true` keeps the result of the login from being copied out of
 * the page. A refused login rejects.
 */
const signIn = (person: Person, password = PASSWORD) =>
  person.page.evaluate(
    (secret) => app.login({ email: 'patient@example.test', password: secret }).then(() => true),
    password,
  );

test('no password, token or card gets into a log, a report, a usage event or the storage', async () => {
  // The link has a query of its own and is encoded below, or its `?` and `=` would mix with those
  // of the page's address.
  const link = `rareze://auth?secure_authentication_token=${LINK_TOKEN}`;
  const patient = await start(`?link=${encodeURIComponent(link)}`);
  // Adds a sink beside the existing ones, to keep the text of each batch of usage events.
  await patient.page.evaluate(() => {
    globalThis.events = [];
    app.API.analyticsAPI.sinks.push(async (batch) => globalThis.events.push(JSON.stringify(batch)));
  });
  // The wrong password counts as a secret as well: people often mistype the right one. Its failure
  // is expected and swallowed.
  await signIn(patient, 'Telehealth-2').catch(() => undefined);
  await signIn(patient);
  // Read while signed in, because signing out removes these values and there would be nothing left
  // to search for.
  const secrets = await patient.page.evaluate(() => {
    const { selectors, getState } = app.store;
    const { vault_access_token, vault_secret_key } = selectors.getMasterUser(getState())!;
    return [app.API.rarezeAPI.getAuthToken(), vault_access_token, vault_secret_key].map(String);
  });
  // A call that fails with a card in it, and one that fails with a password.
  await application.control('faults', { path: '/cards', status: 500, body: { errors: ['no'] } });
  // Sends a card to a failing call, then reports an error with the recorded actions attached, so
  // anything secret kept in them would show up in the report. The flush hands waiting events to
  // the sink before the sign-out.
  await patient.page.evaluate(async (number) => {
    const userID = app.store.selectors.getMasterUserID(app.store.getState())!;
    const card = { userID, number, cvc: '987', expiryYear: '2031', expiryMonth: '04', processor: 'local' };
    await app.rarezeAPI('saveUserCreditCard', { data: card }).catch(() => undefined);
    const error = new Error('A fault');
    app.airbrakeNotify({ error, params: { data: app.store.recordedActions } });
    // The same error is often logged as well by the code that handles it.
    console.error('It went wrong: ', error);
    await app.keepAliveHeartbeat(true);
    await app.API.analyticsAPI.flushEventQueue();
  }, CARD);
  await patient.page.evaluate(() => app.logout().catch(() => undefined));
  const readReports = async () => (await application.requests('/notices')).map(({ body }) => body).join('\n');
  // Reports arrive on their own time, so they are polled for before the texts are gathered.
  await expect.poll(readReports).toContain('A fault');

  const written = {
    logs: await patient.page.evaluate(() => globalThis.logged.join('\n')),
    events: await patient.page.evaluate(() => globalThis.events.join('\n')),
    reports: await readReports(),
    storage: await readStorage(patient.page),
  };
  // These checks prove that logs, events and reports were really captured; an empty text would
  // contain no secret either.
  expect(written.logs).toContain('AUTO-LOGOUT');
  expect(written.events).toContain('createSession');
  // The error was both notified and logged, but may be reported only once.
  expect(written.reports.match(/A fault/g)).toHaveLength(1);
  for (const [place, text] of Object.entries(written)) {
    const found = [PASSWORD, 'Telehealth-2', CARD, LINK_TOKEN, ...secrets].filter((secret) =>
      text.includes(secret),
    );
    // `place` is on both sides only so that a failure names where the secret was found.
    expect({ place, found }).toEqual({ place, found: [] });
  }
});

describe('signing out leaves nothing behind', () => {
  // In the second and third case the service can't confirm the sign-out. The call must then fail,
  // yet the browser has to be emptied just the same.
  test.each([
    ['with the service at hand', undefined],
    ['while the service is down', { path: '/users/sign_out', status: 503 }],
    ['while the service does not answer', { path: '/users/sign_out', delay: 30_000 }],
  ])('%s', async (_, fault) => {
    const patient = await start();
    await signIn(patient);
    await patient.page.evaluate(async () => {
      // Fills the store with visits and people first, so that finding none afterwards means
      // something.
      await app.rarezeAPI('getScheduledVisitsForPatients', {});
      sessionStorage.setItem('_rarezeSession', '{"masterUserID":1}');
    });
    if (fault) await application.control('faults', fault);
    // Turns the outcome into a boolean, as a rejection would end the test before it could look at
    // what is left.
    const hasFailed = await patient.page.evaluate(() =>
      app.logout().then(
        () => false,
        () => true,
      ),
    );
    expect(hasFailed).toBe(fault !== undefined);
    const left = await patient.page.evaluate(() => {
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
    // One practice may stay, but no person, visit, recorded address or token.
    expect(left).toEqual({ page: 'LoginPage', people: 0, practices: 1, recorded: false, token: undefined });
    expect(await readStorage(patient.page)).not.toContain('masterUserID');

    // After a sign-out that didn't reach the service, the session's cookie no longer signs in.
    await application.control('faults', { path: '/nothing', status: 500 });
    await patient.page.reload();
    // No page comes until the cookie has been tried.
    await patient.reaches('LoginPage');
    const user = await patient.page.evaluate(() => {
      const { selectors, getState } = app.store;
      return selectors.getMasterUserID(getState());
    });
    expect(user).toBeNull();
  });
});

test('a provider whose session the service has ended is asked to sign in when they begin a visit', async () => {
  // Signs in while the service still accepts the session; the 401 begins only once the visit can
  // be joined.
  const provider = await enter(application, 'provider');
  await provider.finds('joinVisit0');
  // What is asked for in the background must not hear of it before the press.
  await application.control('faults', { path: '/transition/', status: 401 });
  await provider.press('joinVisit0');
  await provider.sees('Your session has ended');
  await provider.reaches('LoginPage');
});

test('the windows of a browser share a session, from its beginning to its end', async () => {
  const first = await start();
  // A page of the same context shares cookies and local storage with the first, like a second
  // window.
  const other = await first.page.context().newPage();
  await other.goto(first.page.url());
  await other.getByTestId('email').waitFor();
  // Waits for the other window to change by itself; nothing is pressed there.
  const otherHas = (email: string) =>
    other.waitForFunction((wanted) => globalThis.app?.state.masterUser?.email === wanted, email);
  await signIn(first);
  // Who had to sign in there as well would have to sign out twice.
  await otherHas('patient@example.test');
  // A page that is still loading would be refused.
  await other.waitForLoadState('networkidle');
  await first.page.evaluate(() => app.logout());
  await other.getByText('Your session has ended').waitFor();
  // The message alone isn't enough: the user must also be gone from the other window's state.
  expect(await other.evaluate(() => app.state.masterUser)).toBeFalsy();
});
