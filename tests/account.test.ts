// Enrollment, dependants, and the tabs of one's own account.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import type { FlowName, PageName } from '@/navigation';
import { PASSWORD, TestApplication } from './application';

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  for (const context of application.browser.contexts()) await context.close();
  await application.control('reset');
});

type View = 'phone' | 'desktop';

/** In a browser of its own, so that all it shows comes from the service. */
async function enter(person: string, view: View = 'phone', password = PASSWORD): Promise<Page> {
  const desktop = { path: '?view=desktop', viewport: { width: 1280, height: 800 } };
  const page = await application.open({ person, ...(view === 'desktop' && desktop) });
  await page.waitForFunction(() => globalThis.app?.isAppReady() && globalThis.app.getState('currentRoute'));
  const credentials = { email: `${person}@example.test`, password };
  await page.evaluate((given) => globalThis.app.login(given, { navigate: false }), credentials);
  return page;
}

const go = (page: Page, flow: FlowName, name?: PageName) =>
  page.evaluate(async (to) => void (await globalThis.app.navigateTo({ ...to, reset: true })), {
    flow,
    page: name,
  });
const text = (page: Page, wanted: string | RegExp) =>
  page.getByText(wanted, { exact: true }).filter({ visible: true }).last();
const field = (page: Page, testID: string) => page.getByTestId(testID).last();
const press = (page: Page, testID: string) => field(page, testID).click();
const isOn = (page: Page, name: string) => page.locator(`[data-route-page=${name}]`).waitFor();
const answered = (page: Page, method: string, part: string) =>
  page.waitForResponse((response) => response.request().method() === method && response.url().includes(part));

async function openTab(person: string, view: View, tab: string): Promise<Page> {
  const page = await enter(person, view);
  await go(page, 'account', 'MyAccountPage');
  await press(page, `${tab}Section`);
  return page;
}

test.each<View>(['phone', 'desktop'])(
  'a patient reaches every tab, and a change lasts (%s)',
  async (view) => {
    const page = await openTab('patient', view, 'personalInfo');
    // A change back to what the form began with is sent, too.
    for (const name of ['Rose', '', 'Jane']) {
      await field(page, 'middleName').fill(name);
      await Promise.all([answered(page, 'PATCH', '/current_user/'), press(page, 'savePersonalInfo')]);
    }
    const shown = {
      insurance: 'updateInsurance',
      payments: 'ccNumber',
      agreements: 'viewAgreement0',
      settings: 'newPassword',
    };
    for (const tab of ['allergies', 'medications', 'conditions', 'pharmacy'])
      await press(page, `${tab}Section`);
    for (const [tab, testID] of Object.entries(shown)) {
      await press(page, `${tab}Section`);
      await field(page, testID).waitFor();
    }
    await field(page, 'smsInput').fill('2075550177');
    await Promise.all([
      answered(page, 'PUT', '/notification_channels/'),
      press(page, 'saveNotificationChanges'),
    ]);

    const again = await openTab('patient', view, 'personalInfo');
    expect(await field(again, 'middleName').inputValue()).toBe('Jane');
    await press(again, 'settingsSection');
    expect(await field(again, 'smsInput').inputValue()).toContain('0177');
  },
);

test('a changed password signs in', async () => {
  const page = await enter('patient');
  await go(page, 'account', 'SettingsPage');
  await field(page, 'newPassword').fill('Another-pass-2');
  await field(page, 'confirmNewPassword').fill('Another-pass-2');
  await field(page, 'currentPasswordForPassword').fill(PASSWORD);
  await press(page, 'updatePassword');
  await text(page, 'Password updated successfully.').waitFor();
  await go(await enter('patient', 'phone', 'Another-pass-2'), 'patientHome');
});

test('a parent adds a child, whose agreement is recorded', async () => {
  const page = await enter('patient', 'desktop');
  await go(page, 'addDependentMyAccount');
  await field(page, 'dependentFirstName').fill('Ada');
  await field(page, 'dependentLastName').fill('Marsh');
  await field(page, 'dependentDob').pressSequentially('03092021');
  await press(page, 'dependentGender');
  await text(page, 'Female').click();
  await press(page, 'dependentAddressSameAsUser');
  await press(page, 'dependentAcceptTerms');
  await press(page, 'sendDependentData');
  await isOn(page, 'MyAccountPage');
  expect(await field(page, 'firstName').inputValue()).toBe('Ada');
  await press(page, 'agreementsSection');
  await press(page, 'viewAgreement1');
  await text(page, 'Dependent Consent').waitFor();
});

test('a provider keeps channels and choices of notification', async () => {
  const page = await openTab('provider', 'desktop', 'notifications');
  await press(page, 'addNotification');
  await text(page, 'Via Phone').click();
  await field(page, 'voiceInput').fill('2075550188');
  await press(page, 'voiceToggle');
  await press(page, 'provider_post_visit_chat_sent_checkbox');
  await Promise.all([
    answered(page, 'PUT', 'physician_notification_blacklist'),
    press(page, 'saveNotificationChanges'),
  ]);

  const again = await openTab('provider', 'desktop', 'notifications');
  expect(await field(again, 'voiceInput').inputValue()).toContain('0188');
  expect(await field(again, 'provider_post_visit_chat_sent_checkbox').isChecked()).toBe(false);
  await press(again, 'voiceToggle');
  await press(again, 'notificationModalRemove');
  await Promise.all([
    answered(again, 'DELETE', '/notification_channels/'),
    press(again, 'saveNotificationChanges'),
  ]);
});

test('a generated biography keeps typed answers as text, and is published', async () => {
  const page = await openTab('provider', 'desktop', 'myBio');
  await press(page, 'continue');
  for (let step = 0; step < 3; step++) await press(page, 'bioGeneratorNext');
  await field(page, 'question1').fill('<b>sailing</b>');
  await press(page, 'addSection');
  await field(page, 'question2').fill('chess');
  await press(page, 'bioGeneratorNext');
  const [saved] = await Promise.all([answered(page, 'POST', 'update_profile'), press(page, 'togglePublish')]);
  expect(saved.request().postData()).toMatch(/She enjoys &(#60|lt);b.*sailing.* and chess/);
  await field(await openTab('provider', 'desktop', 'myBio'), 'togglePublished').waitFor();
});

test('the owner changes the practice and runs a report', async () => {
  const page = await openTab('owner', 'desktop', 'practice');
  await field(page, 'practiceUrl').fill('https://harbor.example');
  await press(page, 'savePracticeInfo');
  await text(page, 'Successfully updated information!').waitFor();
  await press(page, 'reportsSection');
  await page.getByTestId(/^runReport/).click();
  await page.getByTestId(/^downloadCVS/).waitFor();

  const again = await openTab('owner', 'desktop', 'practice');
  expect(await field(again, 'practiceUrl').inputValue()).toBe('https://harbor.example');
});

test('an unfinished profile passes enrollment, with the identity check', async () => {
  const page = await enter('patient');
  await page.evaluate(() => {
    const { store } = globalThis.app;
    const { id = 0 } = store.selectors.getCurrentUser(store.getState()) ?? {};
    const unfinished = {
      id,
      profile_valid: false,
      profile_valid_at: null,
      has_mfa_data: true,
      timezone: 'Asia/Tokyo',
    };
    return store.multiDispatchUpdate({ data: { users: [unfinished] } });
  });
  await go(page, 'enrollment', 'PersonalInfoPage');
  await press(page, 'continue');
  await press(page, 'changeTimezone');
  await isOn(page, 'UserAvatarPage');
  await press(page, 'continue');
  await press(page, 'sendMFACode');
  await field(page, 'confirmCode').fill('wrong');
  await press(page, 'verifyMFACode');
  await text(page, /case-sensitive/i).waitFor();
  const outbox = await (await fetch(`http://localhost:${application.service.port}/outbox`)).text();
  await field(page, 'confirmCode').fill(/code\D{0,20}(\d{4,8})/i.exec(outbox)?.[1] ?? '');
  await press(page, 'verifyMFACode');
  await isOn(page, 'EnrollmentSuccessPage');
  await press(page, 'continue');
  await page.waitForFunction(() => globalThis.app.getState('currentRoute')?.flow === 'patientHome');
});

test('a new owner reviews the practice, and is welcomed', async () => {
  const page = await enter('owner');
  await page.evaluate(() => {
    const { store } = globalThis.app;
    const { id = 0 } = store.selectors.getCurrentUser(store.getState()) ?? {};
    return store.multiDispatchUpdate({
      data: { users: [{ id, profile_valid: false, profile_valid_at: null }] },
    });
  });
  await go(page, 'onboarding', 'PracticeInfoPage');
  await field(page, 'practiceName').fill('Harbor Health');
  await Promise.all([answered(page, 'PUT', '/practices/12'), press(page, 'updatePracticeInfo')]);
  await isOn(page, 'OnboardCompletedPage');
  await press(page, 'continue');
  await isOn(page, 'WaitingRoomPage');
});

test('the practice is switched only after one is chosen', async () => {
  const page = await enter('provider2');
  await go(page, 'account', 'MultiPracticePage');
  expect(await field(page, 'practiceSelectContinue').isDisabled()).toBe(true);
  await press(page, 'practiceSelect');
  await text(page, 'Lakeside Clinic').click();
  await press(page, 'practiceSelectContinue');
  await isOn(page, 'WaitingRoomPage');
  expect(await page.evaluate(() => globalThis.app.getCurrentPracticeHandle())).toBe('lakeside');
});
