// Enrollment, dependants, and the tabs of one's own account.
import { expect, test } from 'vitest';
import { PASSWORD } from './application';
import { runFreshApplication } from './fixture';
import { chooseInsurer, enterChild } from './journeys/shared-steps';
import { Person, VIEWS, type View } from './person';
import { enter, goTo, signOut } from './shortcuts';

const application = await runFreshApplication();

/** In a browser of its own, so that all it shows comes from the service. */
const comeIn = (name: string, device?: View, password?: string) =>
  enter(application, name, { device, password, navigate: false });

/**
 * Has to be called before the press that causes the request, or a quick answer is missed; that is
 * why it comes first in each `Promise.all`. It settles on any status, a refusal included, so a
 * test that needs success has to check for it.
 */
const answered = (person: Person, method: string, part: string) =>
  person.page.waitForResponse(
    (response) => response.request().method() === method && response.url().includes(part),
  );

/**
 * Signs in anew each time, so a second call for the same name shows what was saved and not what
 * the first page still remembers.
 */
async function openTab(name: string, view: View, tab: string): Promise<Person> {
  const person = await comeIn(name, view);
  await goTo(person, 'account', 'MyAccountPage');
  await person.press(`${tab}Section`);
  return person;
}

/** The service takes its time with what the press sends, and the person doesn't wait for it. */
async function signOutAfter(person: Person, press: string, method: string, path: string): Promise<void> {
  // One matching request is held up for 1.5 seconds, long enough for the sign-out to begin while
  // it is under way.
  await application.control('faults', { path, method, delay: 1500, times: 1 });
  // This waits for the request to leave, not for its answer, and it looks at the method alone: the
  // first request of that method ends the wait, whatever its path.
  const isSent = person.page.waitForRequest((request) => request.method() === method);
  await Promise.all([isSent, person.press(press)]);
  await signOut(person);
}

test.each(VIEWS)('a patient reaches every tab, and a change lasts (%s)', async (view) => {
  const patient = await openTab('patient', view, 'personalInfo');
  // The answer fills the form again, so nothing can be typed until it has come.
  await patient.page.route(/\/current_user\//, async (route) => {
    // The PATCH goes on only once the field is read-only. If the form stayed open for typing
    // during a save, this wait would time out and the test would fail.
    if (route.request().method() === 'PATCH')
      await patient.page.locator('[data-testid=middleName]:read-only').waitFor();
    await route.continue();
  });
  // A change back to what the form began with is sent, too.
  for (const name of ['Rose', '', 'Jane']) {
    await patient.paste('middleName', name);
    await Promise.all([answered(patient, 'PATCH', '/current_user/'), patient.press('savePersonalInfo')]);
    // A trial click waits until the button can be pressed but doesn't press it. The next round
    // thus begins with a form that is ready again.
    await patient.control('savePersonalInfo').click({ trial: true });
    // A cleared name may be kept as null or as empty text; both count as ''.
    expect(application.user('patient')['middle_name'] || '').toBe(name);
  }
  // The handler waits for the middle name's field, which the other tabs needn't show, so a PATCH
  // from one of them could hang in it.
  await patient.page.unrouteAll();

  await patient.press('insuranceSection');
  await chooseInsurer(patient, 'sea', 'Seaboard Mutual');
  await patient.paste('policy_number', 'SM12345');
  await patient.press('acceptAgreement');
  await patient.press('updateInsurance');
  await patient.reads('Insurance is Valid');

  await patient.press('medicationsSection');
  await patient.press('editMedicalRecord');
  await patient.paste('listInput', 'Fish oil');
  await patient.press('addListItem');
  await patient.press('saveChanges');
  await patient.finds('editMedicalRecord');

  await patient.press('pharmacySection');
  // The id is noted before the choice, for the test only asks that the pharmacy becomes a
  // different one.
  const before = application.user('patient').pharmacy_id;
  await patient.pressText('Select');
  await patient.press('updateEditPharmacy');
  await patient.reads('Pharmacy updated successfully.');
  expect(application.user('patient').pharmacy_id).not.toBe(before);

  await patient.press('paymentsSection');
  await patient.paste('ccNumber', '4242424242424242');
  await patient.control('expiryDate').pressSequentially('1260');
  await patient.paste('cvcField', '987');
  await patient.press('saveCreditCard');
  await patient.finds('savedCard');

  // The loop ends on the agreements, so the next line finds its button on the tab that was opened
  // last.
  for (const tab of ['allergies', 'conditions', 'agreements']) await patient.press(`${tab}Section`);
  await patient.finds('viewAgreement0');
  await patient.press('settingsSection');
  await patient.paste('smsInput', '2075550177');
  await Promise.all([
    answered(patient, 'PUT', '/notification_channels/'),
    patient.press('saveNotificationChanges'),
  ]);

  // A second browser shares no storage with the first, so whatever it shows has been saved by the
  // service. The last name of the loop above, "Jane", is the one to expect.
  const again = await openTab('patient', view, 'personalInfo');
  await expect.poll(() => again.control('middleName').inputValue()).toBe('Jane');
  await again.press('insuranceSection');
  await again.reads('Insurance is Valid');
  await again.press('medicationsSection');
  await again.reads('Fish oil');
  await again.press('paymentsSection');
  await again.finds('savedCard');
  await again.press('settingsSection');
  // Only the last digits are compared, so it doesn't matter how the field groups the number.
  await expect.poll(() => again.control('smsInput').inputValue()).toContain('0177');
});

test('a changed address stays the same one', async () => {
  const parent = await openTab('family', 'phone', 'personalInfo');
  // The count and the id are taken before the save. Afterwards the same id must hold the new line
  // and the count must be unchanged: a save that created a second address would fail one of the
  // two.
  const addresses = application.world.addresses.all().length;
  const { address_id } = application.user('family');
  await parent.type('addressLine2', 'Apt 7');
  await Promise.all([answered(parent, 'PUT', '/addresses/'), parent.press('savePersonalInfo')]);
  expect(application.world.addresses.get(address_id)).toMatchObject({ line2: 'Apt 7' });
  expect(application.world.addresses.all()).toHaveLength(addresses);
});

test('a new number is saved, also when its owner signs out right after the press', async () => {
  const patient = await comeIn('patient');
  await goTo(patient, 'account', 'PersonalInfoPage');
  await patient.type('phoneCell', '2075550199');
  await signOutAfter(patient, 'update', 'PATCH', '/current_user/');
  // The record is read once, without polling, so the save has to be through by the time `signOut`
  // returns.
  expect(application.user('patient').phone_cell).toBe('2075550199');
});

test('a child is added, a card saved, and all of one’s notifications are changed, also when one signs out right after the press', async () => {
  const parent = await comeIn('patient');
  await goTo(parent, 'addDependentMyAccount');
  await enterChild(parent);
  // The agreement's request is the one held up, but adding the child is a POST as well. The
  // sign-out may therefore begin before the agreement has even been sent, and the child must still
  // be there afterwards.
  await signOutAfter(parent, 'sendDependentData', 'POST', 'terms_agreements');
  expect(application.user('Ada Marsh').creator_user_id).toBe(application.user('patient').id);

  // With the card cleared, the one found below can only come from this save.
  application.user('patient')['card'] = null;
  const payer = await openTab('patient', 'phone', 'payments');
  await payer.fillIn({ ccNumber: '4242424242424242', expiryDate: '1260', cvcField: '987' });
  // The delay falls on the request for the card's token, an early step of the save; the card
  // itself must reach the user's record all the same.
  await signOutAfter(payer, 'saveCreditCard', 'POST', '/cards/v1/tokens');
  expect(application.user('patient')['card']).toMatchObject({ last4: '4242' });

  const provider = await openTab('provider', 'desktop', 'notifications');
  await provider.press('addNotification');
  await provider.pressText('Via Phone');
  await provider.paste('voiceInput', '2075550188');
  await provider.press('provider_post_visit_chat_sent_checkbox');
  await signOutAfter(provider, 'saveNotificationChanges', 'POST', '/notification_channels');
  // The preference lists what the provider does not want. Switching off the box
  // `provider_post_visit_chat_sent_checkbox` therefore adds `post_visit_chat_sent` to it.
  const { preferences } = application.user('provider');
  expect(preferences.find(({ name }) => name === 'physician_notification_blacklist')?.value).toEqual([
    'post_visit_chat_sent',
  ]);
});

test('allergies that are typed one after the other are saved, also when the patient signs out right after the press', async () => {
  const patient = await openTab('patient', 'desktop', 'allergies');
  await patient.press('editMedicalRecord');
  await patient.type('listInput', 'Latex');
  await patient.page.keyboard.press('Enter');
  // Enter has added "Latex" and left the focus in the input, so typing goes on there. "Peanuts" is
  // never confirmed with Enter: saving has to pick up what still stands in the input.
  await patient.page.keyboard.type('Peanuts');
  await signOutAfter(patient, 'saveChanges', 'PATCH', '/documents/');
  await patient.reaches('LoginPage');
  // Arrays are compared whole and in order: the later entry comes first, and nothing else may be
  // in the list.
  expect(application.healthRecordOf('Elena Marsh')).toMatchObject({
    phh: { allergies_general: ['Peanuts', 'Latex'] },
  });
});

test('a changed password signs in', async () => {
  const patient = await comeIn('patient');
  await goTo(patient, 'account', 'SettingsPage');
  await patient.paste('newPassword', 'Another-pass-2');
  await patient.paste('confirmNewPassword', 'Another-pass-2');
  await patient.paste('currentPasswordForPassword', PASSWORD);
  await patient.press('updatePassword');
  await patient.reads('Password updated successfully.');
  // The proof is a sign-in from a second browser with the new password, given in place of the
  // usual one.
  await goTo(await comeIn('patient', 'phone', 'Another-pass-2'), 'patientHome');
});

test('a parent completes what the practice has entered of a child, and adds another, whose agreement is recorded', async () => {
  const noah = application.user('Noah Marsh');
  // Without this date the child's profile is open for completion, which the `updateDependent` flow
  // needs.
  noah['profile_valid_at'] = null;
  const patient = await comeIn('patient', 'desktop');
  await goTo(patient, 'updateDependent');
  await expect.poll(() => patient.control('dependentFirstName').inputValue()).toBe('Noah');
  // The practice corrects it meanwhile.
  noah.last_name = 'Marsh-Lee';
  // The form was filled before the correction, so the last name it holds is out of date by now.
  await patient.paste('dependentMiddleName', 'Jo');
  await patient.press('dependentAddressSameAsUser');
  await patient.press('dependentAcceptTerms');
  await Promise.all([answered(patient, 'PUT', '/welcome'), patient.press('sendDependentData')]);
  // `noah` is the service's own record and shows the result directly. The save must add the middle
  // name without writing the old last name back over the correction.
  expect(noah).toMatchObject({ middle_name: 'Jo', last_name: 'Marsh-Lee' });

  await goTo(patient, 'addDependentMyAccount');
  await enterChild(patient);
  await patient.press('sendDependentData');
  await patient.reaches('MyAccountPage');
  await expect.poll(() => patient.control('firstName').inputValue()).toBe('Ada');
  await patient.press('agreementsSection');
  // The agreements are numbered from 0, so this is the second one.
  await patient.press('viewAgreement1');
  await patient.reads('Dependent Consent');
});

test('a provider keeps channels and choices of notification', async () => {
  const provider = await openTab('provider', 'desktop', 'notifications');
  await provider.press('addNotification');
  await provider.pressText('Via Phone');
  await provider.paste('voiceInput', '2075550188');
  // It begins switched off.
  await provider.press('voiceToggle');
  // The box begins ticked, and this press clears it; the second browser below expects it unticked.
  await provider.press('provider_post_visit_chat_sent_checkbox');
  await Promise.all([
    answered(provider, 'PUT', 'physician_notification_blacklist'),
    provider.press('saveNotificationChanges'),
  ]);
  const again = await openTab('provider', 'desktop', 'notifications');
  await expect.poll(() => again.control('voiceInput').inputValue()).toContain('0188');
  await expect.poll(() => again.control('provider_post_visit_chat_sent_checkbox').isChecked()).toBe(false);
  // Switching off a channel that was added by hand leads to the choice of removing it. The DELETE
  // is sent only with the save, not with the choice.
  await again.press('voiceToggle');
  await again.press('notificationModalRemove');
  await Promise.all([
    answered(again, 'DELETE', '/notification_channels/'),
    again.press('saveNotificationChanges'),
  ]);

  // This leaves an unsaved change, which the attempt to open another tab must ask about. "Stay"
  // has to keep the change, because the save that follows sends it.
  await again.press('smsToggle');
  await again.press('settingsSection');
  await again.reads('Leave without saving?');
  await again.pressButton('Stay');
  await Promise.all([
    answered(again, 'PUT', '/notification_channels/'),
    again.press('saveNotificationChanges'),
  ]);
  const ways = application.world.notificationChannels.where(
    ({ user_id }) => user_id === application.user('provider').id,
  );
  // The text message channel is still on record, only inactive, unlike the phone channel that was
  // deleted.
  expect(ways.map(({ kind, is_active }) => [kind, is_active])).toContainEqual(['sms', false]);
});

test('a generated biography keeps typed answers as text, and is published', async () => {
  const provider = await openTab('provider', 'desktop', 'myBio');
  await provider.press('continue');
  // Three steps are passed without an answer to reach the first question.
  for (let step = 0; step < 3; step++) await provider.press('bioGeneratorNext');
  await provider.paste('question1', '<b>sailing</b>');
  await provider.press('addSection');
  await provider.paste('question2', 'chess');
  await provider.press('bioGeneratorNext');
  const [saved] = await Promise.all([
    answered(provider, 'POST', 'update_profile'),
    provider.press('togglePublish'),
  ]);
  // The typed tag must arrive escaped, with its "<" as `&#60;` or `&lt;`, and the two answers must
  // be joined by "and" in one sentence.
  expect(saved.request().postData()).toMatch(/She enjoys &(#60|lt);b.*sailing.* and chess/);
  // Only a published biography shows this control, and a new browser has to learn that from the
  // service.
  await (await openTab('provider', 'desktop', 'myBio')).finds('togglePublished');
});

test('the owner changes the practice and runs a report', async () => {
  const owner = await openTab('owner', 'desktop', 'practice');
  await owner.paste('practiceUrl', 'https://harbor.example');
  await owner.press('savePracticeInfo');
  await owner.reads('Successfully updated information!');
  const [calendar] = await Promise.all([
    answered(owner, 'GET', '/schedule_blocks'),
    owner.press('availabilitySection'),
  ]);
  // `answered` is content with an error as well, so success is checked separately.
  expect(calendar.ok()).toBe(true);
  await owner.press('reportsSection');
  // The report opens in a window of its own, which is closed again before the first page is asked
  // for the download.
  const run = await owner.openWindow(/^runReport/);
  await run.getByText('Your report is being run.').waitFor();
  await run.close();
  await owner.finds(/^downloadCVS/);

  const again = await openTab('owner', 'desktop', 'practice');
  await expect.poll(() => again.control('practiceUrl').inputValue()).toBe('https://harbor.example');
});

test('an unfinished profile passes enrollment, with the identity check', async () => {
  const patient = await comeIn('patient');
  // The change is made only in the store of the page; the service's record stays as it was. The
  // flow is then walked as if the profile had never been completed.
  await patient.page.evaluate(() => {
    const { store } = globalThis.app;
    const { id = 0 } = store.selectors.getCurrentUser(store.getState()) ?? {};
    const unfinished = {
      id,
      profile_valid: false,
      profile_valid_at: null,
      has_mfa_data: true,
      // Not among the zones to choose from.
      timezone: 'America/Detroit',
    };
    return store.multiDispatchUpdate({ data: { users: [unfinished] } });
  });
  await goTo(patient, 'enrollment', 'PersonalInfoPage');
  await patient.press('continue');
  await patient.tick('dontAskAgain');
  await patient.press('keepDefaultTimezone');
  await patient.reaches('UserAvatarPage');
  await patient.reads(/^Thank you for uploading your picture/);
  // Keeping the zone has to be stored as a deliberate choice, even though the zone isn't on the
  // list.
  expect(application.user('patient')).toMatchObject({
    timezone: 'America/Detroit',
    has_overridden_timezone: true,
  });
  await patient.press('continue');
  await patient.press('sendMFACode');
  // A wrong code must be refused with a hint and leave the step open for another try.
  await patient.paste('confirmCode', 'wrong');
  await patient.press('verifyMFACode');
  await patient.reads(/case-sensitive/i);
  const outbox = await application.readOutbox();
  // Takes the first run of 4 to 8 digits that follows "code" with at most 20 other characters
  // between: "code is 48213" gives "48213". If there is none, empty text is entered and the
  // success page is never reached.
  await patient.paste('confirmCode', /code\D{0,20}(\d{4,8})/i.exec(outbox)?.[1] ?? '');
  await patient.press('verifyMFACode');
  await patient.reaches('EnrollmentSuccessPage');
  await patient.press('continue');
  // This function runs in the page, where `app` is a global of the application.
  await patient.page.waitForFunction(() => app.getState('currentRoute')?.flow === 'patientHome');
});

test('a new owner reviews the practice, and is welcomed', async () => {
  const owner = await comeIn('owner');
  // As in the enrollment test, only the page's store is told that the profile is unfinished, so
  // the practice's review comes up without a new account.
  await owner.page.evaluate(() => {
    const { store } = globalThis.app;
    const { id = 0 } = store.selectors.getCurrentUser(store.getState()) ?? {};
    return store.multiDispatchUpdate({
      data: { users: [{ id, profile_valid: false, profile_valid_at: null }] },
    });
  });
  await goTo(owner, 'onboarding', 'PracticeInfoPage');
  await owner.paste('practiceName', 'Harbor Health');
  await Promise.all([answered(owner, 'PUT', '/practices/12'), owner.press('updatePracticeInfo')]);
  await owner.reaches('OnboardCompletedPage');
  await owner.press('continue');
  await owner.reaches('WaitingRoomPage');
});

test('a second owner opens the practice’s details', async () => {
  const { roles } = application.user('provider');
  // The copy keeps the first role's other fields and changes only its kind. It is added before the
  // sign-in, so the application gets both roles from the start.
  roles.push({ ...roles[0]!, role: 'owner' });
  const owner = await comeIn('provider');
  await goTo(owner, 'account', 'PracticeInfoPage');
  await owner.finds('updatePracticeInfo');
});

test('the practice is switched only after one is chosen', async () => {
  const provider = await comeIn('provider2');
  await goTo(provider, 'account', 'MultiPracticePage');
  // Checked before any choice is made: nothing may be preselected that would let the provider go
  // on.
  expect(await provider.control('practiceSelectContinue').isDisabled()).toBe(true);
  await provider.press('practiceSelect');
  await provider.pressText('Lakeside Clinic');
  await provider.press('practiceSelectContinue');
  await provider.reaches('WaitingRoomPage');
  expect(await provider.page.evaluate(() => app.getCurrentPracticeHandle())).toBe('lakeside');
});

/** What the service was sent, of the requests with that method and that in their path. */
const received = async (method: string, part: string) =>
  (await application.requests(part, method)).map(({ body }) => body);

/**
 * Only the first matching request is refused, so a second press of the same button succeeds. The
 * text "Not now." is what tests look for on the page.
 */
const refuseOnce = (method: string, path: string, status = 422) =>
  application.control('faults', { method, path, status, body: { error: 'Not now.' }, times: 1 });

test('after failures, a child is added once, and the agreement is recorded as shown', async () => {
  const patient = await comeIn('patient', 'desktop');
  await goTo(patient, 'addDependentMyAccount');
  await enterChild(patient);
  await refuseOnce('POST', '/dependents');
  // Waiting for the refusal makes sure that this fault is used up before the next one is set for
  // the same path.
  await Promise.all([answered(patient, 'POST', '/dependents'), patient.press('sendDependentData')]);
  // The child is added, and with the line both the answer and the look at what became of it are lost.
  await application.control('faults', { method: 'POST', path: '/dependents', isCarriedOut: true, times: 1 });
  await refuseOnce('GET', '/current_user', 503);
  // The wait is for the failed look at the user, which comes after the lost answer. Only then have
  // both faults been spent.
  await Promise.all([answered(patient, 'GET', '/current_user'), patient.press('sendDependentData')]);
  // Once it is back, the application hears of the child.
  await application.control('cut', { milliseconds: 100 });
  await patient.page.waitForFunction(() =>
    app.store.selectors.getDependents(app.store.getState()).some(({ first_name }) => first_name === 'Ada'),
  );
  // A function, so that each expectation searches the records afresh and would notice a second
  // child.
  const children = () => application.world.users.where(({ first_name }) => first_name === 'Ada');
  await patient.paste('dependentMiddleName', 'Jo');
  await refuseOnce('PUT', '/welcome');
  await Promise.all([answered(patient, 'PUT', '/welcome'), patient.press('sendDependentData')]);
  // The list has one entry, so the repeated presses added no second child. The middle name is
  // already saved although the request to `/welcome` was refused.
  expect(children().map((child) => child['middle_name'])).toEqual(['Jo']);
  await patient.paste('dependentMiddleName', 'Joan');
  await patient.press('sendDependentData');
  await patient.reaches('MyAccountPage');
  // The next try changes the same child again, and there is still only one.
  expect(children().map((child) => child['middle_name'])).toEqual(['Joan']);
  expect(await received('POST', 'terms_agreements')).toContainEqual(
    expect.stringContaining('I, Elena Marsh, as'),
  );
});

test('the identity check offers only the contacts that were just loaded', async () => {
  // Set before the sign-in, so that the application receives it with the user.
  application.user('patient')['has_mfa_data'] = true;
  const patient = await comeIn('patient');
  const body = { success: true, data: [{ patientid: 77, auth: { email: 'someone@example.test' } }] };
  // A fault with status 200 isn't a failure: it puts this body in place of the service's own
  // answer, once.
  await application.control('faults', { path: 'match_data', status: 200, body, times: 1 });
  await goTo(patient, 'enrollment', 'MFARequestCodePage');
  await patient.press('sendMFACode');
  await patient.reaches('MFAConfirmCodePage');
  // Comparing the whole list also proves that exactly one code was requested.
  expect(await received('POST', '/integrations/authenticate')).toEqual([expect.stringContaining('email')]);

  // The contacts loaded for the enrollment are still known to the page. When the next load fails,
  // they must not be offered again, so the button is disabled and no address is shown.
  await refuseOnce('GET', 'match_data');
  await goTo(patient, 'addDependent', 'MFARequestCodePage');
  await patient.reads(/couldn't find matching/);
  expect(await patient.control('sendMFACode').isDisabled()).toBe(true);
  // `count` doesn't wait, so this relies on the message above having appeared first.
  expect(await patient.page.getByText(/@example/).count()).toBe(0);

  // Where the practice knows no way to send a code, the patient goes on without one.
  const none = { success: true, data: [{ patientid: 77, auth: {} }] };
  await application.control('faults', { path: 'match_data', status: 200, body: none, times: 1 });
  await goTo(patient, 'updateDependent', 'MFARequestCodePage');
  await patient.press('continue');
  await patient.reaches('UpcomingVisitPage');
});

test('a new e-mail address is remembered on the device', async () => {
  // `comeIn` would sign in at once, but the box has to be ticked before that.
  const patient = await Person.open(application, 'patient');
  await patient.press('remember_me');
  await patient.signIn();
  await patient.reaches('UpcomingVisitPage');
  await goTo(patient, 'account', 'SettingsPage');
  await patient.paste('email', 'elena@example.test');
  await patient.paste('currentPasswordForEmail', PASSWORD);
  await patient.press('updateEmail');
  await patient.reads(/^Email updated successfully/);
  await signOut(patient);
  await patient.reaches('LoginPage');
  // The sign-in page must offer the new address, not the one that was typed at the sign-in.
  await expect.poll(() => patient.control('email').inputValue()).toBe('elena@example.test');
});

test('another try at saving channels sends only what failed', async () => {
  const { notificationChannels } = application.world;
  const user_id = application.user('provider').id;
  // A channel that isn't a default one can be removed, and it is added before the page loads so
  // that the page shows it.
  const custom = { user_id, default: false, is_active: true, kind: 'voice', target: '2075550100' };
  const { id } = notificationChannels.add(custom);
  const provider = await openTab('provider', 'desktop', 'notifications');
  await provider.press('voiceToggle');
  await provider.press('notificationModalRemove');
  // Another device has deleted it meanwhile.
  notificationChannels.remove(id);
  for (const [choice, input, target] of [
    ['Via Phone', 'voiceInput', '2075550188'],
    ['Via Email', 'emailInput', 'desk@example.test'],
  ] as const) {
    await provider.press('addNotification');
    await provider.pressText(choice);
    await provider.paste(input, target);
  }
  // Two channels are to be created and only one POST is refused, so the first save succeeds in
  // part.
  await refuseOnce('POST', '/notification_channels');
  await provider.press('saveNotificationChanges');
  await provider.reads('Not now.');
  await Promise.all([answered(provider, 'PUT', 'audio_'), provider.press('saveNotificationChanges')]);
  // Exactly two: the channel that was saved at the first try isn't created again by the second.
  expect(notificationChannels.where((one) => one.user_id === user_id && !one['default'])).toHaveLength(2);
  // Counted over both tries. The channel was already gone when its deletion was requested, and
  // that must count as done instead of being sent again.
  expect(await received('DELETE', '/notification_channels')).toHaveLength(1);
});

test('a draft of the biography waits for the editor, and outlasts publishing and unpublishing', async () => {
  application.user('provider')['profile'] = { body: '<p>Sails.</p>', published: false };
  const provider = await openTab('provider', 'desktop', 'myBio');
  // Pressed as soon as the tab is open. Saving before the editor holds the text must not replace
  // the biography with nothing, as the last expectation shows.
  await provider.press('saveProfile');
  await provider.reads('Successfully updated information!');
  await provider.press('togglePublish');
  await provider.press('togglePublished');
  await Promise.all([answered(provider, 'POST', 'update_profile'), provider.press('saveProfile')]);
  // An exact comparison: the text is untouched, and the last press on publishing has taken effect.
  expect(application.user('provider')['profile']).toEqual({ body: '<p>Sails.</p>', published: false });
});

test('a route that names a tab of the home opens it', async () => {
  const provider = await openTab('provider', 'desktop', 'notifications');
  await provider.page.evaluate(async () => {
    const urlParams = { areaMode: 'waiting-room' };
    await app.navigateTo({ flow: 'providerHome', page: 'WaitingRoomPage', urlParams });
  });
  // The account's tabs have to give way, which shows that the home was really opened.
  await provider.seesNoMore('notificationsSection');
});

test('the visits that were booked for a child move to the child, whose profile the parent completes', async () => {
  const { world } = application;
  // `Object.assign` returns the record itself, so `holder` stays the service's live record.
  const holder = Object.assign(application.user('hannah.cole'), {
    profile_valid: false,
    profile_valid_at: null,
  });
  world.accounts.get(holder.id)!.password = PASSWORD;
  // Two visits are needed, because the first and the second fail in different ways below.
  const visits = world.visits.where(({ state }) => state === 'scheduled').slice(0, 2);
  for (const visit of visits)
    Object.assign(visit, { patient_id: holder.id, creator_id: holder.id, needs_patient_confirmation: true });
  const insurance = { trading_partner_name: 'Acme Care', policy_number: 'A1' };
  // The same insurance goes into the holder's document and those of both visits, so that its
  // survival can be checked after the move.
  for (const [vault, document] of [
    [holder.vault_vault_id, holder.vault_health_doc_id],
    ...visits.map(({ vault_id, health_doc_id }) => [vault_id, health_doc_id]),
  ] as [string, string][])
    world.vault.write(vault, document, { insurance });
  const patient = await comeIn('hannah.cole');
  await goTo(patient, 'enrollment', 'DependentQuestionPage');
  // The first visit moves, and the answer is lost; the second is refused, and the parent comes back later.
  await application.control('faults', { path: 'transfer_to_new', isCarriedOut: true, times: 1 });
  await refuseOnce('PUT', '/update_patient');
  await patient.pressText(/^yes$/i);
  await patient.sees('Not now.');
  // The reload discards what the page knew of the half-finished move, so the second "yes" has to
  // continue from what the service knows.
  await patient.page.reload();
  await patient.reaches('DependentQuestionPage');
  await patient.pressText(/^yes$/i);
  await patient.reaches('PersonalInfoPage');
  await expect.poll(() => patient.control('firstName').inputValue()).toBe('');
  // The pattern matches "female" as well, so neither may be filled in from the child.
  expect(await patient.field('Sex').inputValue()).not.toMatch(/male/i);
  // The search is made once, but its result holds the service's live records, so the last
  // expectation sees the later changes too.
  const children = world.users.where(({ creator_user_id }) => creator_user_id === holder.id);
  // One entry, although the question was answered twice: the second answer takes up the child made
  // by the first.
  expect(children).toMatchObject([{ first_name: 'Hannah', is_dependent: true }]);
  // Both visits must belong to the same child, the one that moved before the failure and the one
  // that was refused.
  expect(visits.map(({ patient_id }) => patient_id)).toEqual([children[0]?.id, children[0]?.id]);
  for (const { vault_id, health_doc_id } of visits)
    expect(world.vault.read(vault_id, health_doc_id)).toMatchObject({ insurance });
  // The parent isn't asked again, nor offered the child's name for their own.
  await patient.page.reload();
  await patient.reaches('PersonalInfoPage');
  expect(await patient.control('firstName').inputValue()).toBe('');

  await goTo(patient, 'enrollment', 'EnrollmentSuccessPage');
  await patient.press('continue');
  // Typed before the first name is checked, so filling the form with the child's data must not
  // undo it.
  await patient.paste('dependentLastName', 'Cole-Lee');
  await expect.poll(() => patient.control('dependentFirstName').inputValue()).toBe('Hannah');
  await patient.press('dependentAddressSameAsUser');
  await patient.press('dependentAcceptTerms');
  await Promise.all([answered(patient, 'PUT', '/welcome'), patient.press('sendDependentData')]);
  expect(children).toMatchObject([{ last_name: 'Cole-Lee', accept_terms: true }]);
});

test('a patient of another practice accepts the terms, and is let in', async () => {
  const other = application.world.practices.find(({ handle }) => handle === 'lakeside')!;
  // Set before the sign-in: the account now belongs only to the other practice, so this one has to
  // ask first.
  Object.assign(application.user('patient'), { practice_ids: [other.id], primary_practice_id: other.id });
  const person = await Person.open(application, 'patient');
  await person.signIn();
  await person.reaches('NotBelongToPracticePage');
  // Declining leads back to the sign-in and grants nothing, for the next sign-in meets the same
  // question.
  await person.press('cancel');
  await person.reaches('LoginPage');
  await person.signIn();
  await person.reaches('NotBelongToPracticePage');
  await person.page.getByRole('checkbox').last().click();
  await person.press('addPractice');
  await person.page.waitForFunction(() => app.getState('currentRoute')?.flow === 'patientHome');
});
