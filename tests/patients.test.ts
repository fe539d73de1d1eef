// The practice's patients: finding one, reading their profile, a visit on the spot, and the front desk.
import type { Page } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { readStorage, recordConsole } from './application';
import { runFreshApplication } from './fixture';
import type { Person, View } from './person';
import { blockNextWindow, enter, goTo } from './shortcuts';

/**
 * Two tests expect exactly one quick-entry visit in the world, so neither may find the one that
 * the other made.
 */
const application = await runFreshApplication();

const quickVisits = () => application.world.visits.where((visit) => visit['kind'] === 'quick_entry');

/**
 * The pattern takes the row alone: a digit has to end the test ID, so other controls inside a row
 * don't count.
 */
const rows = (person: Person) => person.page.getByTestId('patientList').getByTestId(/^rowClick\d+$/);
/**
 * Compares the whole list, so a row too many, one missing or another order fails. A row's text
 * holds more than the name, hence the partial match.
 */
const lists = (person: Person, ...names: string[]) =>
  expect.poll(() => rows(person).allInnerTexts()).toEqual(names.map((name) => expect.stringContaining(name)));
/** In a wide window the phone view stands in a frame. */
const signedIn = (tab: Page) =>
  tab
    .frames()
    .at(-1)!
    .evaluate(() => globalThis.app?.store.selectors.getCurrentUser(app.store.getState())?.email)
    .catch(() => undefined);

/**
 * The console is recorded for everyone who comes in this way; the front desk's test searches that
 * record for session values at its end.
 */
const comeIn = (name: string, device: View) => enter(application, name, { device, prepare: recordConsole });

/**
 * The desktop dialog and the phone page name the visit type field differently, but share the other
 * two.
 */
async function chooseVisit(person: Person, visitTypeField: string): Promise<void> {
  await person.choose(visitTypeField, 'General visit');
  await person.choose('createVisitLocation', 'Alaska');
  await person.choose('createVisitProvider', 'Dr. Daniel Whitlock');
}

describe('a provider in the desktop view', () => {
  async function openPatients(): Promise<Person> {
    const person = await comeIn('provider', 'desktop');
    // Each name marks a loaded list: George the waiting room, Aaron Abbott the patients.
    await person.reads('George Tanaka');
    await person.press('patientsTab');
    await person.reads('Aaron Abbott');
    return person;
  }

  async function pick(person: Person, name: string): Promise<void> {
    await person.paste('createPatientSearchFilterTestID', name);
    // The first option may still belong to an earlier search. The filter makes the click wait
    // until it carries the wanted name.
    await person.control('selectPatientOption0').filter({ hasText: name }).click();
    await lists(person, name);
  }

  test('pages through the patients, filters them, and finds one whose past visit opens', async () => {
    const provider = await openPatients();
    // The wheel turns whatever lies under the mouse, so the pointer has to rest on the list first.
    await rows(provider).first().hover();
    await expect
      .poll(async () => {
        // Scrolls a bit more at each poll until Yuki Quinn is there, which gives the list time to
        // load what comes next.
        await provider.page.mouse.wheel(0, 1500);
        return provider.text('Yuki Quinn').count();
      })
      .toBe(1);

    await provider.choose('patientStatusFilterTestID', 'Pending');
    await lists(
      provider,
      'Aaron Fontaine',
      'Bianca Quinn',
      'Dana Abbott',
      'Ivan Novak',
      'Nadia Fontaine',
      'Oscar Quinn',
    );

    await pick(provider, 'Elena Marsh');
    // Changes the name in the page's store and not in the service. The row has to follow, which
    // shows that the list draws from the store and keeps no copy.
    await provider.page.evaluate(
      (id) =>
        app.store.multiDispatchUpdate({ data: { users: [{ id, full_name_with_prefix: 'Elena Moor' }] } }),
      application.user('Elena Marsh').id,
    );
    await lists(provider, 'Elena Moor');

    await provider.press('patientRowMoreLess0');
    await provider.press('visitHistory');
    await provider.pressText('Sore throat and fever');
    await provider.reads('Streptococcal pharyngitis.');
    await provider.reads('Amoxicillin 500 mg capsule');
    await provider.press('panelBack');
    await provider.press('personalInfo');
    await provider.reads('Contact Information');
  });

  test('makes a quick-entry visit; another visit type takes the provider back', async () => {
    const provider = await openPatients();
    await rows(provider).first().getByTestId('patientRowCreateVisitButton').click();
    // Chosen first so that chooseVisit has another type to replace and fills in location and
    // provider after that change.
    await provider.choose('createVisitVisitType', 'Yearly checkup');
    await chooseVisit(provider, 'createVisitVisitType');
    await provider.choose('createVisitVisitType', 'Skin visit');
    // Dr. Daniel Whitlock was chosen for a general visit. The new type empties the field, and
    // without a provider the dialog can't be confirmed.
    await expect.poll(() => provider.control('createVisitProvider').inputValue()).toBe('');
    await expect.poll(() => provider.control('confirmModalConfirm').isDisabled()).toBe(true);

    await provider.choose('createVisitLocation', 'Alaska');
    await provider.choose('createVisitProvider', 'Dr. Priya Raman');
    // The visit is made, and the answer is lost.
    await application.control('faults', {
      method: 'POST',
      path: '/visits.json',
      isCarriedOut: true,
      times: 1,
      delay: 1000,
    });
    // The delay of a second keeps the request running long enough for the check of the locked
    // field below.
    await provider.press('confirmModalConfirm');
    // The provider can't be changed while the request runs.
    await expect.poll(() => provider.control('createVisitProvider').isEditable()).toBe(false);
    await provider.reads('Visit successfully created.');
    // The list must hold exactly one visit. The request was carried out although its answer was
    // lost, so repeating it must not make a second visit.
    expect(quickVisits()).toMatchObject([
      {
        state: 'submitted',
        patient_id: application.user('Aaron Abbott').id,
        preferred_physician_id: application.user('Priya Raman').id,
        patient_location: 'AK',
      },
    ]);
    expect(await provider.page.getByTestId('patientProfile').count()).toBe(0);
  });

  test('creates a patient whom the search did not find', async () => {
    const provider = await openPatients();
    await provider.paste('createPatientSearchFilterTestID', 'Zora');
    await provider.reads('No Patient Found');
    // This ID belongs first to the button that opens the form and further down to the one that
    // sends it.
    await provider.press('createPatient');
    // The keys are the test IDs of the fields, so each value is pasted into the field of that
    // name.
    const values = {
      firstName: 'Zora',
      lastName: 'Young',
      dob: '03/04/1985',
      email: 'zora@example.test',
      phone: '2075550100',
    };
    for (const [testID, value] of Object.entries(values)) await provider.paste(testID, value);
    await provider.press('createPatient');
    await lists(provider, 'Zora Young');
    expect(application.user('zora').phone_cell).toBe(values.phone);
  });

  test('acknowledges changed allergies, but only once the vault has taken it', async () => {
    const provider = await comeIn('provider', 'desktop');
    await provider.pressText('George Tanaka');
    await provider.press('patientProfileSideBarTab');
    // Waits until the dialog has left the document, so that a second round can't press a button of
    // the first one's dialog.
    const acknowledge = async () => {
      await provider.press('confirmChart');
      await provider.page.getByRole('dialog').getByText('Medication Allergies').waitFor();
      await provider.press('confirmModalConfirm');
      await provider.page.getByRole('dialog').waitFor({ state: 'detached' });
    };
    // The first write to the vault fails, and after it the record must carry no confirmation. The
    // fault is then used up and the second round goes through.
    await application.control('faults', { method: 'PATCH', path: '/vault/', status: 500, times: 1 });
    await acknowledge();
    expect(application.healthRecordOf('George Tanaka')).not.toHaveProperty('confirmed_at');

    await acknowledge();
    await provider.reads(/^Health record confirmed at: /);
    expect(application.healthRecordOf('George Tanaka')).toMatchObject({
      confirmed_phh: { allergies_medications: ['Penicillin'] },
      confirmed_by_physician_id: application.user('Amara Osei').id,
    });
  });

  test("reads a past visit without touching the current visit's prescriptions", async () => {
    // Hands the first submitted visit to Elena Marsh, who has a past visit with a prescription.
    // One patient then has both a current and a past visit.
    application.world.visits.find(({ state }) => state === 'submitted')!.patient_id =
      application.user('Elena Marsh').id;
    const provider = await comeIn('provider', 'desktop');
    await provider.pressText('Elena Marsh');
    await provider.press('patientProfileSideBarTab');
    await provider.press('visitHistory');
    await provider.pressText('Sore throat and fever');
    await provider.reads('Amoxicillin 500 mg capsule');
    // Read after the drug is on the screen, so the past visit has been loaded by now. Its
    // prescription must not have got into the visit that the session holds.
    const held = await provider.page.evaluate(() => JSON.stringify(app.store.getState().data.session.visit));
    expect(held).not.toContain('Amoxicillin');
  });
});

test('on a phone a provider searches, opens the chart links and makes a quick-entry visit', async () => {
  // The only allergy given is to a drug, so the list of general ones that is opened below counts
  // 0.
  application.answerHealthQuestions('Yuki Quinn', { allergies_medications: ['Penicillin'] });
  const provider = await comeIn('provider', 'phone');
  await provider.reads('George Tanaka');
  await provider.pressButton('Menu');
  await provider.pressText('Patients');
  // Part of a name in small letters has to be enough to leave just the one patient.
  await provider.paste('patientSearchFilterTestID', 'yuki q');
  await lists(provider, 'Yuki Quinn');
  await provider.pressText('Yuki Quinn');
  // An allergy to a drug shows, too, when there are no general ones.
  await provider.pressText('General Allergies');
  await provider.reads('0 ALLERGIES');
  await provider.pressText('Back');
  await provider.reads('Family History');
  await provider.pressText('Create Visit');
  await chooseVisit(provider, 'createQuickEntryVisitVisitType');
  await provider.press('createQuickEntryVisitButton');
  // Aaron Abbott was filtered out by the search, so his name shows that the full list is back
  // after the visit was made.
  await provider.reads('Aaron Abbott');
  expect(quickVisits()).toMatchObject([
    { state: 'submitted', patient_id: application.user('Yuki Quinn').id },
  ]);
});

describe('the front desk', () => {
  async function register(person: Person, first_name: string, last_name: string, dob: string): Promise<void> {
    // The keys are test IDs again. No e-mail address is given, and the date is typed month first:
    // '01/02/1980' is kept as 1980-01-02.
    const values = { first_name, last_name, dob, addressLine1: '5 Elm', city: 'Juneau', zipCode: '99801' };
    for (const [testID, value] of Object.entries(values)) await person.paste(testID, value);
    // The state stands where a dialog's button was pressed a moment ago: a browser takes that for a double press.
    await person.choose('gender', 'Female');
    await person.choose('state', 'Alaska');
    await person.press('advocateAddPatient');
  }

  async function expectWindowOf(person: Person, testID: string, email: string): Promise<Page> {
    const opened = await person.openWindow(testID);
    // While the new window is loading, signedIn answers undefined instead of failing, so the poll
    // goes on until somebody is signed in there.
    await expect.poll(() => signedIn(opened)).toBe(email);
    // The clerk's own form has to be empty afterwards, ready for the next patient.
    await expect.poll(() => person.control('first_name').inputValue()).toBe('');
    return opened;
  }

  test('enrols a patient, meets a probable duplicate, checks patients in, and stays itself', async () => {
    const clerk = await comeIn('frontdesk', 'desktop');
    await register(clerk, 'Nora', 'Newman', '01/02/1980');
    await clerk.finds('addNewPatientCheckInButton');
    const nora = application.user('Nora Newman');
    // Without an address from the clerk, the patient gets a made-up one of 'noemail-' and digits.
    expect(nora).toMatchObject({ dob: '1980-01-02', email: expect.stringMatching(/^noemail-\d+@/) });
    expect(application.world.addresses.get(nora.address_id)).toMatchObject({ line1: '5 Elm', state: 'AK' });
    const failure = clerk.text(/^Your browser did not open the sign-in window/);
    // The first press meets a blocked window and must say so. Nora is already enrolled by then, so
    // pressing again just opens the window, and the message goes.
    await blockNextWindow(clerk);
    await clerk.press('addNewPatientCheckInButton');
    await clerk.sees(failure);
    const windowOfNora = await expectWindowOf(clerk, 'addNewPatientCheckInButton', nora.email);
    await clerk.seesNoMore(failure);

    await register(clerk, 'Maria', 'Santos', '06/18/1975');
    await clerk.reads('msantos@example.test');
    // A match has to be picked before the clerk can go on; the dialog does not choose one by
    // itself.
    expect(await clerk.control('duplicatePatientModalConfirmButton').isDisabled()).toBe(true);
    await clerk.pressText('msantos@example.test');
    await expectWindowOf(clerk, 'duplicatePatientModalConfirmButton', 'msantos@example.test');
    // They share a browser, and after a reload the window is the last one's.
    await windowOfNora.reload();
    await windowOfNora.frames().at(-1)!.getByText('You are signed in as Maria Santos.').waitFor();

    await clerk.press('checkInTab');
    // Looked for within the form, so that no other field with the test ID 'email' is taken.
    await clerk.control('advocateCheckInForm').getByTestId('email').fill('patient@example.test');
    await blockNextWindow(clerk);
    await clerk.press('advocateCheckInUser');
    await clerk.sees(failure);
    await expectWindowOf(clerk, 'advocateCheckInUser', 'patient@example.test');

    const state = await clerk.page.evaluate(() => JSON.stringify([app.store.getState(), logged]));
    const kept = state + (await readStorage(clerk.page));
    const cookies = await clerk.page.context().cookies(application.address('', 'check-in'));
    // Everything the clerk's page holds, logged or stored is one long text. Exactly one cookie of
    // the check-in address may have a value that is not in it, so a session that leaked into the
    // clerk's page would make the count fall to 0.
    expect(cookies.filter(({ value }) => !kept.includes(value))).toHaveLength(1);
    // After a reload the page has to ask again who is signed in, and the patients' windows must
    // not have changed that.
    await clerk.page.reload();
    await expect.poll(() => signedIn(clerk.page)).toBe('frontdesk@example.test');
  });

  test('of two practices checks in at the chosen one whoever belongs there, and nobody else', async () => {
    const { practice_ids } = application.user('clinician');
    // Set before the clerk signs in, so that the page loads with both practices to choose from.
    application.user('frontdesk').practice_ids = practice_ids;
    const clerk = await comeIn('frontdesk', 'desktop');
    await clerk.press('checkInTab');
    await clerk.choose('practice_id', application.world.practices.get(practice_ids[1])!.name);
    const email = clerk.control('advocateCheckInForm').getByTestId('email');
    // This patient does not belong to the second practice, so a message comes and no window. The
    // family account does belong there, and the check-in makes that practice its primary one.
    await email.fill('patient@example.test');
    await clerk.press('advocateCheckInUser');
    await clerk.reads(/^Patient was found in a different practice/);
    await email.fill('family@example.test');
    await expectWindowOf(clerk, 'advocateCheckInUser', 'family@example.test');
    expect(application.user('family').primary_practice_id).toBe(practice_ids[1]);
  });

  test('enrols a patient without an e-mail address while other desks enrol theirs, and takes none for another', async () => {
    const { id: _, ...other } = application.user('Aaron Abbott');
    const now = Math.floor(Date.now() / 1000);
    // Takes the made-up address of every second for the next minute and a half. An address built
    // from the current time alone would meet one of these, and Nora could be taken for a copy of
    // Aaron Abbott.
    for (let second = now; second < now + 90; second++)
      application.world.users.add({ ...other, email: `noemail-${second}@patients.invalid` });
    const clerk = await comeIn('frontdesk', 'phone');
    await register(clerk, 'Nora', 'Newman', '01/02/1980');
    await clerk.reads('Successfully added patient Nora Newman!');

    // Who turns to something else meanwhile hears of a match all the same.
    await clerk.press('alertModalConfirm');
    // The three seconds give the clerk time to leave for the settings while the search for a match
    // still runs.
    await application.control('faults', { method: 'POST', path: '/patients', delay: 3000, times: 1 });
    await register(clerk, 'Maria', 'Santos', '06/18/1975');
    await goTo(clerk, 'account', 'SettingsPage');
    await clerk.reads('msantos@example.test');
  });

  // In the first case the patient is made and saving the address fails. In the second the patient
  // is made too, but the answer is lost once, so the page must find out by itself that it
  // succeeded.
  test.each([
    ['the address could not be saved', { path: '/addresses', status: 500 }],
    ['the answer was lost before the address was sent', { path: '/patients', isCarriedOut: true, times: 1 }],
  ])('of two practices enrols a patient at one of them on a phone, and is told that %s', async (_, fault) => {
    const { practice_ids } = application.user('clinician');
    application.user('frontdesk').practice_ids = practice_ids;
    const clerk = await comeIn('frontdesk', 'phone');
    await application.control('faults', { method: 'POST', ...fault });
    await clerk.choose('practice_id', application.world.practices.get(practice_ids[1])!.name);
    await register(clerk, 'Nora', 'Newman', '01/02/1980');
    // Both sentences have to stand in one text, the warning first; the s flag lets the pattern run
    // across line breaks.
    await clerk.reads(/address could not be saved.*Successfully added patient Nora Newman!/s);
    expect(application.user('Nora Newman').practice_ids).toEqual([practice_ids[1]]);
    await clerk.press('alertModalConfirm');
    // The form is emptied although the address is missing, because the patient exists and sending
    // it again would enrol them twice.
    await expect.poll(() => clerk.control('first_name').inputValue()).toBe('');
  });
});
