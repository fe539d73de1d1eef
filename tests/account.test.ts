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
  await application.closeAll();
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
    // The answer fills the form again, so nothing can be typed until it has come.
    await page.route(/\/current_user\//, async (route) => {
      if (route.request().method() === 'PATCH')
        await page.locator('[data-testid=middleName]:read-only').waitFor();
      await route.continue();
    });
    // A change back to what the form began with is sent, too.
    for (const name of ['Rose', '', 'Jane']) {
      await field(page, 'middleName').fill(name);
      await Promise.all([answered(page, 'PATCH', '/current_user/'), press(page, 'savePersonalInfo')]);
      await field(page, 'savePersonalInfo').click({ trial: true });
      expect(account('patient')['middle_name'] || '').toBe(name);
    }
    await page.unrouteAll();

    await press(page, 'insuranceSection');
    await field(page, 'insuranceCompany').fill('sea');
    await text(page, 'Seaboard Mutual').click();
    await field(page, 'policy_number').fill('SM12345');
    await press(page, 'acceptAgreement');
    await press(page, 'updateInsurance');
    await text(page, 'Insurance is Valid').waitFor();

    await press(page, 'medicationsSection');
    await press(page, 'editMedicalRecord');
    await field(page, 'listInput').fill('Fish oil');
    await press(page, 'addListItem');
    await press(page, 'saveChanges');
    await field(page, 'editMedicalRecord').waitFor();

    await press(page, 'pharmacySection');
    const before = account('patient').pharmacy_id;
    await text(page, 'Select').click();
    await press(page, 'updateEditPharmacy');
    await text(page, 'Pharmacy updated successfully.').waitFor();
    expect(account('patient').pharmacy_id).not.toBe(before);

    await press(page, 'paymentsSection');
    await field(page, 'ccNumber').fill('4242424242424242');
    await field(page, 'expiryDate').pressSequentially('1260');
    await field(page, 'cvcField').fill('987');
    await press(page, 'saveCreditCard');
    await field(page, 'savedCard').waitFor();

    for (const tab of ['allergies', 'conditions', 'agreements']) await press(page, `${tab}Section`);
    await field(page, 'viewAgreement0').waitFor();
    await press(page, 'settingsSection');
    await field(page, 'smsInput').fill('2075550177');
    await Promise.all([
      answered(page, 'PUT', '/notification_channels/'),
      press(page, 'saveNotificationChanges'),
    ]);

    const again = await openTab('patient', view, 'personalInfo');
    expect(await field(again, 'middleName').inputValue()).toBe('Jane');
    await press(again, 'insuranceSection');
    await text(again, 'Insurance is Valid').waitFor();
    await press(again, 'medicationsSection');
    await text(again, 'Fish oil').waitFor();
    await press(again, 'paymentsSection');
    await field(again, 'savedCard').waitFor();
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
  await enterChild(page);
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
  // A switch takes its new value a moment after the press.
  await field(page, 'voiceToggle')
    .and(page.getByRole('switch', { checked: true }))
    .waitFor();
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
  const [calendar] = await Promise.all([
    answered(page, 'GET', '/schedule_blocks'),
    press(page, 'availabilitySection'),
  ]);
  expect(calendar.ok()).toBe(true);
  await press(page, 'reportsSection');
  const [run] = await Promise.all([
    page.context().waitForEvent('page'),
    page.getByTestId(/^runReport/).click(),
  ]);
  await text(run, 'Your report is being run').waitFor();
  await run.close();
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

/** What the service was sent, of the requests with that method and that in their path. */
async function received(method: string, part: string): Promise<string[]> {
  const answer = await fetch(`http://localhost:${application.service.port}/_test/requests`);
  const log: { method: string; path: string; body: string }[] = await answer.json();
  return log.filter((one) => one.method === method && one.path.includes(part)).map(({ body }) => body);
}

const refuseOnce = (method: string, path: string, status = 422) =>
  application.control('faults', { method, path, status, body: { error: 'Not now.' }, times: 1 });
const account = (name: string) =>
  application.service.world.users.find(({ email }) => email === `${name}@example.test`)!;

async function enterChild(page: Page): Promise<void> {
  await field(page, 'dependentFirstName').fill('Ada');
  await field(page, 'dependentLastName').fill('Marsh');
  await field(page, 'dependentDob').pressSequentially('03092021');
  await press(page, 'dependentGender');
  await text(page, 'Female').click();
  await press(page, 'dependentAddressSameAsUser');
  await press(page, 'dependentAcceptTerms');
}

test('after failures, a child is added once and the agreement is recorded once, as shown', async () => {
  const page = await enter('patient', 'desktop');
  await go(page, 'addDependentMyAccount');
  await enterChild(page);
  await refuseOnce('POST', '/dependents');
  await Promise.all([answered(page, 'POST', '/dependents'), press(page, 'sendDependentData')]);
  await refuseOnce('PUT', '/welcome');
  await Promise.all([answered(page, 'PUT', '/welcome'), press(page, 'sendDependentData')]);
  await field(page, 'dependentMiddleName').fill('Jo');
  await press(page, 'sendDependentData');
  await isOn(page, 'MyAccountPage');
  const children = application.service.world.users.where(({ first_name }) => first_name === 'Ada');
  expect(children.map((child) => child['middle_name'])).toEqual(['Jo']);
  expect(await received('POST', 'terms_agreements')).toEqual([expect.stringContaining('I, Elena Marsh, as')]);
});

test('the identity check offers only the contacts that were just loaded', async () => {
  account('patient')['has_mfa_data'] = true;
  const page = await enter('patient');
  const body = { success: true, data: [{ patientid: 77, auth: { email: 'someone@example.test' } }] };
  await application.control('faults', { path: 'match_data', status: 200, body, times: 1 });
  await go(page, 'enrollment', 'MFARequestCodePage');
  await press(page, 'sendMFACode');
  await isOn(page, 'MFAConfirmCodePage');
  expect(await received('POST', '/integrations/authenticate')).toEqual([expect.stringContaining('email')]);

  await refuseOnce('GET', 'match_data');
  await go(page, 'addDependent', 'MFARequestCodePage');
  await text(page, /couldn't find matching/).waitFor();
  expect(await field(page, 'sendMFACode').isDisabled()).toBe(true);
  expect(await page.getByText(/@example/).count()).toBe(0);
});

test('the e-mail address is changed with a password from before the strength rules', async () => {
  application.service.world.accounts.get(account('patient').id)!.password = 'old';
  const page = await enter('patient', 'phone', 'old');
  await go(page, 'account', 'SettingsPage');
  await field(page, 'email').fill('elena@example.test');
  await field(page, 'currentPasswordForEmail').fill('old');
  await press(page, 'updateEmail');
  await text(page, /^Email updated successfully/).waitFor();
  expect(account('elena').first_name).toBe('Elena');
});

test('another try at saving channels sends only what failed', async () => {
  const { notificationChannels } = application.service.world;
  const user_id = account('provider').id;
  const custom = { user_id, default: false, is_active: true, kind: 'voice', target: '2075550100' };
  const { id } = notificationChannels.add(custom);
  const page = await openTab('provider', 'desktop', 'notifications');
  await press(page, 'voiceToggle');
  await press(page, 'notificationModalRemove');
  // Another device has deleted it meanwhile.
  notificationChannels.remove(id);
  for (const [choice, input, target] of [
    ['Via Phone', 'voiceInput', '2075550188'],
    ['Via Email', 'emailInput', 'desk@example.test'],
  ] as const) {
    await press(page, 'addNotification');
    await text(page, choice).click();
    await field(page, input).fill(target);
  }
  await refuseOnce('POST', '/notification_channels');
  await press(page, 'saveNotificationChanges');
  await text(page, 'Not now.').waitFor();
  await Promise.all([answered(page, 'PUT', 'audio_'), press(page, 'saveNotificationChanges')]);
  expect(notificationChannels.where((one) => one.user_id === user_id && !one['default'])).toHaveLength(2);
  expect(await received('DELETE', '/notification_channels')).toHaveLength(1);
});

test('a draft of the biography waits for the editor, and outlasts publishing and unpublishing', async () => {
  account('provider')['profile'] = { body: '<p>Sails.</p>', published: false };
  const page = await openTab('provider', 'desktop', 'myBio');
  await press(page, 'saveProfile');
  await text(page, 'Successfully updated information!').waitFor();
  await press(page, 'togglePublish');
  await press(page, 'togglePublished');
  await Promise.all([answered(page, 'POST', 'update_profile'), press(page, 'saveProfile')]);
  expect(account('provider')['profile']).toEqual({ body: '<p>Sails.</p>', published: false });
});

test('a route that names a tab of the home opens it', async () => {
  const page = await openTab('provider', 'desktop', 'notifications');
  await page.evaluate(async () => {
    const urlParams = { areaMode: 'waiting-room' };
    await globalThis.app.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', urlParams });
  });
  await field(page, 'notificationsSection').waitFor({ state: 'detached' });
});

test('a visit that was booked for a child moves to the child, whose profile the parent completes', async () => {
  const { world } = application.service;
  const holder = Object.assign(account('hannah.cole'), { profile_valid: false, profile_valid_at: null });
  world.accounts.get(holder.id)!.password = PASSWORD;
  const visit = world.visits.find(({ state }) => state === 'scheduled')!;
  Object.assign(visit, { patient_id: holder.id, creator_id: holder.id, needs_patient_confirmation: true });
  const page = await enter('hannah.cole');
  await go(page, 'enrollment', 'DependentQuestionPage');
  await text(page, /^yes$/i).click();
  await isOn(page, 'PersonalInfoPage');
  expect(await field(page, 'firstName').inputValue()).toBe('');
  expect(world.users.get(visit.patient_id)).toMatchObject({ first_name: 'Hannah', is_dependent: true });

  await go(page, 'enrollment', 'EnrollmentSuccessPage');
  await press(page, 'continue');
  await field(page, 'dependentLastName').fill('Cole-Lee');
  expect(await field(page, 'dependentFirstName').inputValue()).toBe('Hannah');
  await press(page, 'dependentAddressSameAsUser');
  await press(page, 'dependentAcceptTerms');
  await Promise.all([answered(page, 'PUT', '/welcome'), press(page, 'sendDependentData')]);
  expect(world.users.get(visit.patient_id)).toMatchObject({ last_name: 'Cole-Lee', accept_terms: true });
});

test('a patient of another practice accepts the terms, and is let in', async () => {
  const other = application.service.world.practices.find(({ handle }) => handle === 'lakeside')!;
  Object.assign(account('patient'), { practice_ids: [other.id], primary_practice_id: other.id });
  const page = await application.open();
  await field(page, 'email').fill('patient@example.test');
  await field(page, 'password').fill(PASSWORD);
  await page.keyboard.press('Enter');
  await isOn(page, 'NotBelongToPracticePage');
  await page.getByRole('checkbox').last().click();
  await press(page, 'addPractice');
  await page.waitForFunction(() => globalThis.app.getState('currentRoute')?.flow === 'patientHome');
});
