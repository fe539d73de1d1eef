// The first thing that anybody does: signing in, with real keystrokes on a phone's screen.
import { expect, test } from 'vitest';
import { PASSWORD, readStorage, recordConsole } from './application';
import { runFreshApplication } from './fixture';
import { Person, type View } from './person';
import { addFingerSensor, readUserID, signInAtProvider, signOut } from './shortcuts';

declare global {
  var events: string[];
}

const application = await runFreshApplication();
let person: Person;

/**
 * Puts a new person in place of the last, with the console recorded, since the test of the
 * password reads `globalThis.logged`.
 */
async function open(device?: View): Promise<void> {
  person = await Person.open(application, 'patient', { device, prepare: recordConsole });
}

/** Types as soon as there is a field, and without a break. */
async function signIn(email: string, password = PASSWORD): Promise<void> {
  // The password comes last, because the Enter below goes to whichever field was typed into last.
  for (const [field, text] of [
    ['email', email],
    ['password', password],
  ] as const) {
    await person.type(field, text);
    // Compares the whole text, so that a keystroke lost while the page was still starting fails
    // here, and not later as a refused sign-in.
    expect(await person.control(field).inputValue()).toBe(text);
  }
  await person.page.keyboard.press('Enter');
}

test.each([
  ['patient', 'UpcomingVisitPage'],
  ['provider', 'WaitingRoomPage'],
])('a %s comes home, stays after a reload, and leaves nothing behind', async (name, home) => {
  await open();
  await signIn(`${name}@example.test`);
  await person.reaches(home);
  await person.page.reload();
  await person.reaches(home);
  // `signOut` forgives the error of a page that loads anew, so its end does not show that the
  // sign-in page has come. The wait below does.
  await signOut(person);
  await person.reaches('LoginPage');
  expect(await person.control('email').inputValue()).toBe('');
  expect(await readStorage(person.page)).not.toMatch(/example\.test|token/i);
  await person.page.reload();
  await person.reaches('LoginPage');
});

test.each([
  ['patient', 'UpcomingVisitPage'],
  ['provider2', 'VideoChatPage'],
])('only a person who wants that is remembered, and never their password: %s', async (name, home) => {
  await open();
  await person.page.getByText('Remember me').click();
  await signIn(`${name}@example.test`);
  await person.reaches(home);
  await signOut(person);
  // Empties the form, so an address found afterwards can only come from what the device has kept.
  await person.page.reload();
  await person.reaches('LoginPage');
  // The remembered account is read after the page has come.
  await expect.poll(() => person.control('email').inputValue()).toBe(`${name}@example.test`);
  expect(await readStorage(person.page)).not.toContain(PASSWORD);
});

test('a sign-out right after the sign-in leaves no password in the form, however slow the phone', async () => {
  await open();
  const device = await person.page.context().newCDPSession(person.page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: 6 });
  await signIn('provider2@example.test');
  await person.reaches('VideoChatPage');
  await signOut(person);
  await person.reaches('LoginPage');
  for (const field of ['email', 'password']) expect(await person.control(field).inputValue()).toBe('');
});

test('the password is written down nowhere', async () => {
  const wrong = 'Telehealth-2';
  await open();
  await person.finds('email');
  // Collects before the first attempt, so that refused sign-ins are searched as well. The array
  // lives in the page, and a reload before it is read would lose it.
  await person.page.evaluate(() => {
    globalThis.events = [];
    app.API.analyticsAPI.sinks.push(async (batch) => globalThis.events.push(JSON.stringify(batch)));
  });
  await signIn('patient@example', wrong);
  await person.sees('Invalid email address');
  await signIn('patient@example.test', wrong);
  await person.sees('Invalid email or password');
  const readStore = () =>
    person.page.evaluate(() => JSON.stringify([app.store.getState(), app.store.recordedActions]));
  // Read before the successful sign-in and joined to a second reading after it, in case that
  // sign-in clears something away.
  const store = await readStore();
  await signIn('patient@example.test');
  await person.reaches('UpcomingVisitPage');
  // Reports a fault that carries all recorded actions, then flushes the events, so that nothing
  // still queued escapes the search.
  await person.page.evaluate(async () => {
    app.airbrakeNotify({ error: new Error('A fault'), params: { data: app.store.recordedActions } });
    await app.API.analyticsAPI.flushEventQueue();
  });
  const readReports = async () => (await application.requests('/notices')).map(({ body }) => body).join('\n');
  await expect.poll(readReports).toContain('A fault');
  const written = {
    store: store + (await readStore()),
    storage: await readStorage(person.page),
    logs: await person.page.evaluate(() => globalThis.logged.join('\n')),
    events: await person.page.evaluate(() => globalThis.events.join('\n')),
    reports: await readReports(),
  };
  // An empty record would pass the search below without proving anything, so both must first hold
  // something known.
  expect(written.logs).toContain('Invalid email');
  expect(written.events).toContain('userLogin');
  // Carrying `place` in both objects lets a failure name where it was. The wrong password in the
  // logs, for instance, would give `{ place: 'logs', found: ['Telehealth-2'] }` against an empty
  // `found`.
  for (const [place, text] of Object.entries(written))
    expect({ place, found: [PASSWORD, wrong].filter((secret) => text.includes(secret)) }).toEqual({
      place,
      found: [],
    });
});

test('without a connection the form waits with all that was typed', async () => {
  await open();
  await person.finds('email');
  await person.page.context().setOffline(true);
  await signIn('patient@example.test');
  // The other pages may still be missing, or only the answer to the sign-in.
  await person.sees(/We can't reach the service|A system error occurred/);
  await person.page.context().setOffline(false);
  // Only the button is pressed, so reaching home shows that both fields kept their text.
  await person.press('loginButton');
  await person.reaches('UpcomingVisitPage');
});

test('whoever was told that signing in failed is not let in by a reload', async () => {
  await open();
  await person.finds('email');
  // The fault is on the reading of the user and not on the sign-in as such, so the service may
  // already have opened a session when the person is told of the failure.
  await application.control('faults', { path: '/current_user', status: 500 });
  await signIn('patient@example.test');
  await person.sees('A system error occurred');
  // Cleared first, or the reload might end at the sign-in page merely because the service still
  // fails.
  await application.clearFaults();
  await person.page.reload();
  await person.reaches('LoginPage');
});

test('the form needs no other page, and opens no session before they have come', async () => {
  // Starts on a file that runs no script, which gives a page of the right origin on which the
  // route and the listener can be set before the application loads.
  person = await Person.open(application, 'patient', { path: 'manifest.webmanifest' });
  await person.page.route('**/assets/pages-*.js', (route) => route.abort());
  const sent: string[] = [];
  person.page.on('request', (request) => {
    if (request.postData()?.includes(PASSWORD)) sent.push(request.url());
  });
  await person.page.goto(application.address());
  await signIn('patient@example.test');
  await person.sees("We can't reach the service");
  // The password was typed and Enter pressed, yet no request has carried it: signing in waits for
  // the missing pages.
  expect(sent).toEqual([]);
  await person.page.unrouteAll();
  await person.press('loginButton');
  await person.reaches('UpcomingVisitPage');
  // One request in all, so the attempt that failed is not sent a second time beside the new one.
  expect(sent).toHaveLength(1);
});

test('in half a window at a desk the whole form shows', async () => {
  await open('desktop');
  await person.page.setViewportSize({ width: 683, height: 800 });
  await person.finds('loginButton');
  const { x, width } = (await person.control('loginButton').boundingBox())!;
  // `x + width` is the button's right edge. At 400 and 200 it would be 600 and pass; at 600 and
  // 200 it would be 800, cut off by the window.
  expect(x + width).toBeLessThan(683);
});

test('the links by which people get a password lead home whoever is signed in, unless they have another account', async () => {
  await open();
  await signIn('patient@example.test');
  await person.reaches('UpcomingVisitPage');
  const invitation = 'r?command=navigate&flow=enrollment';
  await person.page.goto(
    application.address(`${invitation}&invitationToken=used&email=patient@example.test`),
  );
  await person.reaches('UpcomingVisitPage');
  await person.page.evaluate(
    () => void app.handleIntentURI('rareze://reset_password?resetPasswordToken=used'),
  );
  await person.press('cancelSetNewPassword');
  await person.reaches('UpcomingVisitPage');
  await person.page.goto(application.address(invitation));
  await person.press('alreadyRegistered');
  await signIn('provider@example.test');
  await person.reaches('WaitingRoomPage');
  // A patient opens theirs on the practice's device.
  await person.page.evaluate(
    () =>
      void app.handleIntentURI(
        'rareze://navigate?flow=enrollment&invitationToken=new&email=hannah.cole@example.test',
      ),
  );
  await expect.poll(() => person.control('email').inputValue()).toBe('hannah.cole@example.test');
  // The provider is still signed in beside the other's invitation, so this leads home without the
  // form, and the id below proves whose home it is.
  await person.press('alreadyRegistered');
  await person.reaches('WaitingRoomPage');
  expect(await readUserID(person)).toBe(application.user('provider').id);
});

test('an invited patient stays where the link led', async () => {
  const path = 'r?command=navigate&flow=enrollment&invitationToken=new&email=hannah.cole@example.test';
  person = await Person.open(application, 'patient', { path });
  await expect.poll(() => readUserID(person)).toBe(application.user('hannah.cole').id);
  // At the sign-in page, where they have no password yet, nothing would say how to go on.
  expect(await person.page.evaluate(() => app.navigationService.getCurrentPage())).toBe('RegistrationPage');
});

test('a locked account says so, and opens with the code that its owner is sent', async () => {
  await open();
  await signIn('locked@example.test');
  await person.sees('your account has been locked for 15 minutes');
  await person.press('unlockReset');
  await person.sees('ending in 0142');
  await person.press('sendCode');
  await person.press('enterCode');
  const outbox = await application.readOutbox();
  // The code is taken from the first such message in the outbox; without one, `exec` gives null
  // and the test stops here.
  await person.page.keyboard.type(/Your code is (\d+)/.exec(outbox)![1]!);
  await person.page.keyboard.press('Enter');
  await person.press('done');
  await person.reaches('LoginPage');
  expect(await person.control('email').inputValue()).toBe('locked@example.test');
  await signIn('locked@example.test');
  // This patient has no visit, and is led to asking for one.
  await person.page.frameLocator('iframe').getByText('Peter Hale').waitFor();
});

test('after it was set up, the sensor of the device lets its owner in', async () => {
  await open();
  await addFingerSensor(person);
  await person.finds('biometrics_enabled_toggle');
  await signIn('patient@example', 'x');
  await person.sees('Invalid email address');
  await person.paste('email', 'patient@example.test');
  await person.paste('password', PASSWORD);
  await person.tick('remember_me');
  await person.press('biometrics_enabled_toggle');
  await person.page.getByRole('switch', { checked: true }).waitFor();
  await person.press('loginButton');
  await person.press('enable_biometrics');
  await person.reaches('UpcomingVisitPage');
  await signOut(person);
  // In this run the person decides; the next one asks by itself.
  await person.finds('biometry_button');
  // Another account's address stands in the form while the finger is read, so the two could be
  // confused.
  await person.paste('email', 'family@example.test');
  await person.press('biometry_button');
  await person.reaches('UpcomingVisitPage');
  await signOut(person);
  await person.finds('biometry_button');
  // The remembered address is still the finger's own, not the one that was typed for another account.
  expect(await person.control('email').inputValue()).toBe('patient@example.test');
  // Nobody presses anything now: the application asks for the finger on starting, and the
  // simulated sensor answers by itself.
  await person.page.reload();
  await person.reaches('UpcomingVisitPage');
});

test.each([
  ['a phone', 'phone'],
  ['a wide view', 'desktop'],
] as const)(
  'on %s people of a practice with its own identity provider sign in and out there',
  async (_, device) => {
    await open(device);
    await person.finds('email');
    await signInAtProvider(person, 'provider2@example.test');
    await person.reaches('VideoChatPage');
    // The person's own practice opens, which has no provider.
    await person.page.waitForFunction(() => app.state.currentPractice?.handle === 'harbor');
    await signOut(person);
    await person.finds('loginButton');
    await expect.poll(() => application.requests('/identity/signed_out')).not.toEqual([]);
  },
);

test('an identity provider that fails at any step keeps nobody from the next attempt', async () => {
  const lakeside = application.world.practices.find(({ handle }) => handle === 'lakeside')!;
  // Changes the service's own data, so that the practice with the provider is the person's own. It
  // then stays the current one after signing in, and the sign-out further down goes by its
  // provider.
  application.user('provider2').primary_practice_id = lakeside.id;
  await open();
  await person.finds('email');
  await application.control('faults', { path: '/identity/oauth2', drop: true });
  // Not awaited, since the provider's form cannot show while its connection drops. The helper goes
  // on waiting, and finishes the same attempt once the way back has opened the form again.
  const attempt = signInAtProvider(person, 'provider2@example.test');
  await person.sees('unable to log you in');
  await application.clearFaults();
  // Set before `back` is pressed, because that lets the waiting attempt run on at once to the step
  // that is to fail.
  await application.control('faults', { path: '/users/auth/local', status: 502 });
  await person.press('back');
  await attempt;
  await person.sees('unable to log you in');
  await application.clearFaults();
  await person.press('back');
  await signInAtProvider(person, 'provider2@example.test');
  await person.reaches('VideoChatPage');
  await application.control('faults', { path: '/identity/sign_out', status: 500 });
  await signOut(person);
  await signInAtProvider(person, 'provider2@example.test');
  await person.reaches('VideoChatPage');
  // The provider may still know the last person, and would let them in again.
  expect((await application.requests('/identity/oauth2')).at(-1)?.query).toContain('prompt=login');
});
