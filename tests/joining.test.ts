// The ways in beside the sign-in form: a new account, a forgotten password, an identity provider elsewhere.
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { PASSWORD } from './application';
import { runFreshApplication } from './fixture';
import { Person, VIEWS, type View } from './person';
import { blockNextWindow, signOut } from './shortcuts';

/**
 * Differs in its last digit from the password that is typed wrongly in the reset test.
 */
const NEW_PASSWORD = 'Another-Secret-7';

/**
 * The data are reset after each test, which is why several of them can register the same stranger.
 */
const application = await runFreshApplication();
let person: Person;

async function open(device: View): Promise<void> {
  person = await Person.open(application, 'patient', { device });
  await person.finds('loginButton');
}

/**
 * Leaves the form complete but not sent, so that each test can press the button and look at its
 * own outcome.
 */
async function fillRegistration(view: View, email: string): Promise<void> {
  await person.press('dontHaveAccount');
  // Only a phone gets a page of its own for this.
  if (view === 'phone') await person.reaches('RegistrationPage');
  await person.finds('register');
  await person.fillIn({ email, password: NEW_PASSWORD, confirmPassword: NEW_PASSWORD });
  // Everything is typed, but the terms aren't accepted yet, so the button must still be locked.
  expect(await person.control('register').isDisabled()).toBe(true);
  // Waits for the first box, because all() doesn't wait and would give an empty list if the terms
  // weren't there yet.
  await person.finds('tos0');
  for (const box of await person.page.getByTestId(/^tos\d$/).all()) await person.tick(box);
}

test.each(VIEWS)('%s: a stranger registers, passes enrollment and can ask for a visit', async (view) => {
  await open(view);
  await fillRegistration(view, 'stranger@example.test');
  await person.press('register');
  await person.reaches('PersonalInfoPage');

  // The date of birth is typed as eight digits, without separators.
  await person.fillIn({ firstName: 'Nora', lastName: 'Quill', phoneCell: '2075550177', dob: '04051990' });
  await person.fillIn({ addressLine1: '3 Pier Road', city: 'Portland', zipCode: '04101' });
  await person.choose('state', 'Maine');
  await person.choose('gender', 'Female');
  await person.press('continue');
  await person.reaches('UserAvatarPage');
  await person.press('skip');
  await person.reaches('EnrollmentSuccessPage');
  await person.press('continue');
  // Who has no visit yet is led straight to asking for one.
  await person.webUI.getByRole('link', { name: 'Nora Quill' }).click();
  await person.reaches('AddInsuranceQuestionPage');
  await person.press('no');
  await person.reaches('VisitTypePage');
});

test('a refused registration says why, and keeps what was typed', async () => {
  await open('phone');
  // This address already has an account, so the service must refuse it.
  await fillRegistration('phone', 'patient@example.test');
  await person.press('register');
  await person.sees(/taken|already/i);
  // Only the address is typed again. The second attempt can succeed only if the passwords and the
  // ticks are still there.
  await person.fillIn({ email: 'stranger@example.test' });
  await person.press('register');
  await person.reaches('PersonalInfoPage');
});

test.each(VIEWS)('%s: a forgotten password is reset from its link', async (view) => {
  await open(view);
  await person.press('forgotPassword');
  if (view === 'phone') await person.reaches('ForgotPasswordPage');
  await person.finds('resetPassword');
  await person.fillIn({ email: 'patient@example.test' });
  // Set without a number of times, so it lasts until clearFaults; the same press then goes
  // through.
  await application.control('faults', { path: '/users/password', drop: true });
  await person.press('resetPassword');
  await person.sees("We couldn't find that email address.");
  await application.clearFaults();
  await person.press('resetPassword');
  await person.seesNoMore('resetPassword');

  // The message is read in the same tab, so the application is left here and starts anew from the
  // link.
  await person.page.goto(application.address('outbox'));
  const link = (await person.page.locator('a[href*=reset_password]').getAttribute('href'))!;
  // The view is joined with "&" because the link already has a query.
  await person.page.goto(view === 'desktop' ? `${link}&view=desktop` : link);
  await person.finds('updatePassword');
  await person.fillIn({ password: NEW_PASSWORD, confirmPassword: 'Another-Secret-8' });
  await person.sees(/passwords must match/i);
  expect(await person.control('updatePassword').isDisabled()).toBe(true);
  // Correcting the second field alone is enough to unlock the button.
  await person.fillIn({ confirmPassword: NEW_PASSWORD });
  await person.press('updatePassword');
  await person.sees(/password.*updated/i);
  await person.reaches('LoginPage');
  // The new password must not be carried over into the sign-in form; the sign-in after it shows
  // that the service has it.
  expect(await person.control('password').inputValue()).toBe('');
  await person.signIn('patient@example.test', NEW_PASSWORD);
  await person.reaches('UpcomingVisitPage');
  // The address no longer asks for a new password.
  await person.page.reload();
  await person.reaches('UpcomingVisitPage');
});

test('a phone that loads the registration anew still knows the link’s practice and whom it invites', async () => {
  const path = 'r/lakeside/enrollment/RegistrationPage?invitationToken=new&email=hannah.cole@example.test';
  person = await Person.open(application, 'patient', { path });
  await person.reaches('RegistrationPage');
  // The practice, the page and the email came with the first address, and all three must still be
  // known after the reload.
  await person.page.reload();
  await person.reaches('RegistrationPage');
  expect(await person.control('email').inputValue()).toBe('hannah.cole@example.test');
  expect(await person.page.evaluate(() => app.getState('practiceHandle'))).toBe('lakeside');
});

test('a phone that is set to Spanish asks whoever registers for their language', async () => {
  person = await Person.open(application, 'patient', { settings: { locale: 'es-MX' } });
  await person.press('dontHaveAccount');
  await person.sees('Elige tu idioma');
  // Accepts the language that is offered; the form behind the question can then be typed in.
  await person.press('confirmLang');
  await person.type('email', 'stranger@example.test');
});

test('whoever has come in at a desk by the link to the registration stays in after a reload', async () => {
  // The address itself asks for the registration. After the sign-in a reload must not follow it
  // again.
  const path = 'r?command=navigate&flow=enrollment';
  person = await Person.open(application, 'patient', { device: 'desktop', path });
  await person.press('alreadyRegistered');
  await person.signIn('patient@example.test');
  await person.reaches('UpcomingVisitPage');
  await person.page.reload();
  await person.reaches('UpcomingVisitPage');
});

test('the card unlocks an account, also at the second attempt, and follows the browser back', async () => {
  await open('desktop');
  await person.press('forgotPassword');
  await person.finds('resetPassword');
  // The card has to react to the browser's history: going back from the forgotten password shows
  // the sign-in again.
  await person.page.goBack();
  await person.finds('loginButton');

  await person.signIn('locked@example.test');
  // The first attempt is given up on purpose, so that the second shows that the card starts
  // afresh.
  await person.press('cancel');
  await person.signIn('locked@example.test');
  await person.press('unlockReset');
  await person.sees('ending in 0142');
  await person.press('sendCode');
  await person.fillIn({ enterCode: 'wrong' });
  await person.press('verify');
  await person.sees('This code is wrong');
  // The code is taken from the message that the service has sent. If there were none, the test
  // would stop here with an error.
  await person.fillIn({ enterCode: /Your code is (\d+)/.exec(await application.readOutbox())![1]! });
  await person.press('verify');
  await person.press('done');
  await person.signIn('patient@example.test');
  await person.reaches('UpcomingVisitPage');
  // Looks into the service's own data: no account may be left locked, not just the one used here.
  expect(application.world.accounts.all().filter(({ locked }) => locked)).toEqual([]);
  await person.page.reload();
  await person.reaches('UpcomingVisitPage');
  await signOut(person);
  await person.finds('loginButton');
});

/**
 * Waits for the email field, so that callers get a window in which the provider's form is ready.
 */
async function openWindow(): Promise<Page> {
  const opened = await person.openWindow('singleSignOn');
  await opened.getByLabel('Email').waitFor();
  return opened;
}

test.each(VIEWS)(
  '%s: a provider at another origin signs people in and out in its own window',
  async (view) => {
    await open(view);
    // Changes the practice in the running application, and the sign-in offered must change with
    // it.
    await person.page.evaluate(() => app.loadPractice('summit'));
    await person.sees('identity.localhost');
    // The provider opens in a window and must not be embedded in the page.
    expect(await person.page.locator('iframe[src*="identity"]').count()).toBe(0);

    // Has to come before the press, since it applies to the next window that is opened.
    await blockNextWindow(person);
    await person.press('singleSignOn');
    await person.sees('did not open the sign-in window');

    // Only the service's own callback is believed, whatever another page looks like.
    const first = await openWindow();
    const forged = JSON.stringify({ success: true, secure_authentication_token: 'forged' });
    // Both addresses below contain "forged", so both show this made-up success. The first has the
    // callback's path but another host, and the second has another path at the usual address.
    // Neither may sign anybody in.
    await first.route(/forged/, (route) => route.fulfill({ contentType: 'text/html', body: forged }));
    await first.goto(application.address('users/auth/local/callback?state=forged', 'identity'));
    await first.goto(application.address('elsewhere?state=forged'));
    await first.close();
    // Closing the window without a valid answer ends the attempt with this message, and the next
    // one can start.
    await person.sees('window was closed');

    const second = await openWindow();
    expect(new URL(second.url()).hostname).toBe('identity.localhost');
    // Without an opener, the pages in the window have no hold on the application's page.
    expect(await second.evaluate(() => window.opener)).toBeNull();
    await second.getByLabel('Email').fill('patient@example.test');
    await second.getByLabel('Password').fill(PASSWORD);
    // The window closes as a result of the click. The wait for that starts beforehand, and the
    // click must not wait for a page that is about to vanish.
    await Promise.all([
      second.waitForEvent('close'),
      second.getByRole('button').click({ noWaitAfter: true }),
    ]);
    // This person is new to the practice.
    await person.tick('tos0');
    await person.press('addPractice');
    await person.press('changeTimezone');
    await person.reaches('UpcomingVisitPage');

    // The delay keeps the sign-out window open for a second, long enough to be noticed.
    await application.control('faults', { path: '/identity/signed_out', delay: 1000, times: 1 });
    // Begun before the sign-out, or the window could open unobserved.
    const signedOut = person.page.context().waitForEvent('page');
    await person.page.evaluate(() => app.logout());
    await signedOut;
    // One page is left when the window has closed without anybody's help.
    await expect.poll(() => person.page.context().pages().length).toBe(1);
  },
);

test('there is no way back from the demand for a newer application', async () => {
  await open('phone');
  // Moves one page on first, so that there is something to go back to and the last check means
  // something.
  await person.press('forgotPassword');
  await person.reaches('ForgotPasswordPage');
  // Changes the practice's record in the running service; the application learns of it when
  // loadPractice fetches the practice.
  Object.assign(application.world.practices.get(13)!, { current_version: '999.0' });
  await person.page.evaluate(() => app.loadPractice('lakeside'));
  await person.sees('Update Required');
  await person.reaches('UpdateBinaryPage');
  expect(await person.page.evaluate(() => app.canNavigateBack())).toBe(false);
});
