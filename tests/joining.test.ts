// The ways in beside the sign-in form: a new account, a forgotten password, an identity provider elsewhere.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { Application } from '@/shell';
import { PASSWORD, TestApplication } from './application';

declare global {
  var app: Application;
}

const VIEWS = ['phone', 'desktop'] as const;
type View = (typeof VIEWS)[number];
const NEW_PASSWORD = 'Another-Secret-7';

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

async function open(view: View): Promise<void> {
  const desktop = { path: '?view=desktop', viewport: { width: 1280, height: 800 } };
  page = await application.open(view === 'desktop' ? desktop : {});
  await page.getByTestId('loginButton').waitFor();
}

/** The page that is shown, without the one that slides away. */
const control = (testID: string) => page.locator(`[data-testid="${testID}"]:not([inert] *)`).last();
const press = (testID: string) => control(testID).click();
const says = (text: string | RegExp) => page.getByText(text).first().waitFor();
const isAt = (name: string) =>
  page.waitForFunction(
    (wanted) =>
      globalThis.app?.state.currentRoute?.page === wanted &&
      globalThis.app.store.getState().ui.appTransitionInfo.mounted,
    name,
  );
const readOutbox = async () => (await fetch(`http://localhost:${application.service.port}/outbox`)).text();

async function type(fields: Record<string, string>): Promise<void> {
  for (const [testID, text] of Object.entries(fields)) {
    await press(testID);
    await page.keyboard.press('Control+A');
    await page.keyboard.type(text);
  }
}

async function choose(testID: string, option: string): Promise<void> {
  await press(testID);
  await page.getByText(option, { exact: true }).last().click();
}

async function signIn(email: string, password = PASSWORD): Promise<void> {
  await type({ email, password });
  await page.keyboard.press('Enter');
}

async function fillRegistration(view: View, email: string): Promise<void> {
  await press('dontHaveAccount');
  if (view === 'phone') await isAt('RegistrationPage');
  await control('register').waitFor();
  await type({ email, password: NEW_PASSWORD, confirmPassword: NEW_PASSWORD });
  expect(await control('register').isDisabled()).toBe(true);
  for (const box of await page.getByTestId(/^tos\d$/).all()) await box.click({ position: { x: 10, y: 12 } });
}

test.each(VIEWS)('%s: a stranger registers, passes enrollment and can ask for a visit', async (view) => {
  await open(view);
  await fillRegistration(view, 'stranger@example.test');
  await press('register');
  await isAt('PersonalInfoPage');

  await type({ firstName: 'Nora', lastName: 'Quill', phoneCell: '2075550177', dob: '04051990' });
  await type({ addressLine1: '3 Pier Road', city: 'Portland', zipCode: '04101' });
  await choose('state', 'Maine');
  await choose('gender', 'Female');
  await press('continue');
  await isAt('UserAvatarPage');
  await press('skip');
  await isAt('EnrollmentSuccessPage');
  await press('continue');
  // Who has no visit yet is led straight to asking for one.
  await page.frameLocator('iframe[title=Rareze]').getByRole('link', { name: 'Nora Quill' }).click();
  await isAt('AddInsuranceQuestionPage');
  await press('no');
  await isAt('VisitTypePage');
});

test('a refused registration says why, and keeps what was typed', async () => {
  await open('phone');
  await fillRegistration('phone', 'patient@example.test');
  await press('register');
  await says(/taken|already/i);
  await type({ email: 'stranger@example.test' });
  await press('register');
  await isAt('PersonalInfoPage');
});

test.each(VIEWS)('%s: a forgotten password is reset from its link', async (view) => {
  await open(view);
  await press('forgotPassword');
  if (view === 'phone') await isAt('ForgotPasswordPage');
  await control('resetPassword').waitFor();
  await type({ email: 'patient@example.test' });
  await application.control('faults', { path: '/users/password', drop: true });
  await press('resetPassword');
  await says("We can't reach the service");
  await fetch(`http://localhost:${application.service.port}/_test/faults`, { method: 'DELETE' });
  await press('resetPassword');
  await control('resetPassword').waitFor({ state: 'detached' });

  await page.goto(application.address('outbox'));
  const link = (await page.locator('a[href*=reset_password]').getAttribute('href'))!;
  await page.goto(view === 'desktop' ? `${link}&view=desktop` : link);
  await control('updatePassword').waitFor();
  await type({ password: NEW_PASSWORD, confirmPassword: 'Another-Secret-8' });
  await says(/passwords must match/i);
  expect(await control('updatePassword').isDisabled()).toBe(true);
  await type({ confirmPassword: NEW_PASSWORD });
  await press('updatePassword');
  await says(/password.*updated/i);
  await isAt('LoginPage');
  expect(await control('password').inputValue()).toBe('');
  await signIn('patient@example.test', NEW_PASSWORD);
  await isAt('UpcomingVisitPage');
});

test('the card unlocks an account, also at the second attempt, and follows the browser back', async () => {
  await open('desktop');
  await press('forgotPassword');
  await control('resetPassword').waitFor();
  await page.goBack();
  await control('loginButton').waitFor();

  await signIn('locked@example.test');
  await press('cancel');
  await signIn('locked@example.test');
  await press('unlockReset');
  await says('ending in 0142');
  await press('sendCode');
  await type({ enterCode: 'wrong' });
  await press('verify');
  await says('This code is wrong');
  await type({ enterCode: /Your code is (\d+)/.exec(await readOutbox())![1]! });
  await press('verify');
  await press('done');
  await signIn('patient@example.test');
  await isAt('UpcomingVisitPage');
  expect(application.service.world.accounts.all().filter(({ locked }) => locked)).toEqual([]);
  await page.reload();
  await isAt('UpcomingVisitPage');
  await page.evaluate(() => globalThis.app.logout());
  await control('loginButton').waitFor();
});

async function openWindow(): Promise<Page> {
  const [opened] = await Promise.all([page.waitForEvent('popup'), press('singleSignOn')]);
  await opened.getByLabel('Email').waitFor();
  return opened;
}

test.each(VIEWS)(
  '%s: a provider at another origin signs people in and out in its own window',
  async (view) => {
    await open(view);
    await page.evaluate(() => globalThis.app.loadPractice('summit'));
    await says('identity.localhost');
    expect(await page.locator('iframe[src*="identity"]').count()).toBe(0);

    await page.evaluate(() => {
      const { open } = window;
      window.open = () => {
        window.open = open;
        return null;
      };
    });
    await press('singleSignOn');
    await says('did not open the sign-in window');

    // Only the service's own callback is believed, whatever another page looks like.
    const first = await openWindow();
    const forged = JSON.stringify({ success: true, secure_authentication_token: 'forged' });
    await first.route(/forged/, (route) => route.fulfill({ contentType: 'text/html', body: forged }));
    await first.goto(application.address('users/auth/local/callback?state=forged', 'identity'));
    await first.goto(application.address('elsewhere?state=forged'));
    await first.close();
    await says('window was closed');

    const second = await openWindow();
    expect(new URL(second.url()).hostname).toBe('identity.localhost');
    expect(await second.evaluate(() => window.opener)).toBeNull();
    await second.getByLabel('Email').fill('patient@example.test');
    await second.getByLabel('Password').fill(PASSWORD);
    await Promise.all([
      second.waitForEvent('close'),
      second.getByRole('button').click({ noWaitAfter: true }),
    ]);
    // This person is new to the practice.
    await control('tos0').click({ position: { x: 10, y: 12 } });
    await press('addPractice');
    await press('changeTimezone');
    await isAt('UpcomingVisitPage');

    const signedOut = page
      .context()
      .waitForEvent('request', (request) => request.url().includes('/sign_out?'));
    await page.evaluate(() => globalThis.app.logout());
    await signedOut;
    await expect.poll(() => page.context().pages().length, { timeout: 20_000 }).toBe(1);
  },
);

test('there is no way back from the demand for a newer application', async () => {
  await open('phone');
  await press('forgotPassword');
  await isAt('ForgotPasswordPage');
  Object.assign(application.service.world.practices.get(13)!, { current_version: '999.0' });
  await page.evaluate(() => globalThis.app.loadPractice('lakeside'));
  await says('Update Required');
  await isAt('UpdateBinaryPage');
  expect(await page.evaluate(() => globalThis.app.canNavigateBack())).toBe(false);
});
