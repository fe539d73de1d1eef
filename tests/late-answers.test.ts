// An answer comes late, and the person has gone on to the next thing: that stays as it is.
import type { Request } from 'playwright-core';
import { expect, test } from 'vitest';
import { createResolvable, sleep } from '@/utils';
import { runFreshApplication } from './fixture';
import {
  beginRequest,
  chooseInsurer,
  choosePatient,
  chooseVisitType,
  enterChild,
  giveReason,
} from './journeys/shared-steps';
import type { Person, View } from './person';
import { enter, goTo, loadVisit, readUserID, signOut } from './shortcuts';

/**
 * One race between an answer and a person. `begin` sets off a request, `goOn` moves on while it is
 * held back, and `check` looks once it has been let through. The test at the end runs the three in
 * this order for each pair, and makes its name from `late`, `next` and `view`.
 */
interface Pair {
  late: string;
  next: string;
  who: string;
  view: View;
  /** It is held back until the next thing is under way. */
  request: (request: Request) => boolean;
  /**
   * Must set off a request that `request` accepts, or the test gives up waiting for it. It may not
   * wait for anything that comes after the answer, since that is still held back.
   */
  begin(person: Person): Promise<unknown>;
  /**
   * Runs without the answer, so it can use only what the application offers in the meantime.
   */
  goOn(person: Person): Promise<unknown>;
  /** Finds the next thing as it was left. */
  check(person: Person): Promise<unknown>;
}

/**
 * One application serves every pair. They also use it directly: for its records, for the requests
 * it has received, and to prepare a refusal.
 */
const application = await runFreshApplication();

/**
 * The path is any part of the address, so '/transition/' fits whichever visit is meant. The method
 * keeps reading and writing apart: '/documents/' is held back as GET in one pair and as PATCH in
 * others.
 */
const asks = (method: string, path: string) => (request: Request) =>
  request.method() === method && request.url().includes(path);
/**
 * Reads the value once, without waiting for a particular one. Where a field changes only after the
 * answer, the call is wrapped in a poll.
 */
const readField = (person: Person, field: string) => person.control(field).inputValue();
const back = (person: Person) => person.press('mobileNavBack');

/**
 * Starts on the page of another visit. The reason is read at the end because the page alone
 * doesn't tell whose visit it shows.
 */
async function openSofia(provider: Person) {
  await provider.pressText('Back');
  await provider.reaches('WaitingRoomPage');
  await provider.pressText('Sofia Reyes');
  await provider.reads('Itchy rash on both arms');
}

async function findSofia(provider: Person) {
  await provider.reaches('VisitInfoPage');
  await provider.reads('Itchy rash on both arms');
}

/**
 * The editor lives in a frame of its own, which locators of the page itself don't look into.
 */
const biographyOf = ({ page }: Person) => page.frameLocator('iframe[title=Text]').getByRole('textbox');

/**
 * The text only searches; pressing the option puts the patient's full name into the field.
 */
async function enterPatient(provider: Person, text: string, name: string) {
  await provider.type('scheduleAppointmentPatient', text);
  await provider.press(provider.option(name));
}

const pairs: Pair[] = [
  {
    ...{ late: 'a visit is started', next: 'another patient is opened', who: 'provider', view: 'phone' },
    request: asks('PUT', '/transition/'),
    async begin(provider) {
      await provider.pressText('George Tanaka');
      await provider.pressText('Start Visit');
    },
    goOn: openSofia,
    // The news of George's visit is still told, with his name, since it's no longer his page that
    // is open. Sofia's must stay where it is.
    async check(provider) {
      await provider.sees('George Tanaka: Visit in Progress');
      await findSofia(provider);
    },
  },
  {
    ...{ late: 'a visit is declined', next: 'another patient is opened', who: 'provider', view: 'phone' },
    request: asks('PUT', '/transition/'),
    async begin(provider) {
      await provider.pressText('George Tanaka');
      await provider.pressText('Cancel Visit');
      await provider.pressText('Yes');
      await provider.pressText('I am no longer available');
      await provider.pressText('Submit');
    },
    async goOn(provider) {
      // The dialog is still waiting for its answer, and has to be left before Back can be pressed.
      await provider.page.keyboard.press('Escape');
      await openSofia(provider);
    },
    check: findSofia,
  },
  {
    // Its call is what was asked for, and the page is the same: it opens, and with its patient.
    ...{ late: 'a visit is started', next: 'another tab is opened', who: 'provider', view: 'desktop' },
    request: asks('PUT', '/transition/'),
    begin: (provider) => provider.press('joinVisit0'),
    async goOn(provider) {
      await provider.press('patientsTab');
      await provider.reads('Aaron Abbott');
    },
    check: (provider) => provider.reads('Waiting for George Tanaka to join the call.'),
  },
  {
    ...{ late: 'a visit is opened', next: 'a patient’s profile is', who: 'provider', view: 'desktop' },
    request: asks('GET', '/documents/'),
    // The document of the visit is what is held back, so the visit can't be shown before the
    // profile is open.
    begin: (provider) => provider.pressText('George Tanaka'),
    async goOn(provider) {
      await provider.press('patientsTab');
      await provider.pressText('Aaron Abbott');
      await provider.finds('sideBarHeader');
    },
    check: (provider) => provider.reads('Personal Info'),
  },
  {
    ...{ late: 'a visit is written down', next: 'another chart is opened', who: 'provider', view: 'phone' },
    request: asks('POST', '/visits.json'),
    async begin(provider) {
      await provider.pressButton('Menu');
      await provider.pressText('Patients');
      await provider.pressText('Aaron Abbott');
      await provider.pressText('Create Visit');
      await provider.choose('createQuickEntryVisitVisitType', 'General visit');
      await provider.choose('createVisitLocation', 'Alaska');
      await provider.choose('createVisitProvider', 'Dr. Daniel Whitlock');
      await provider.press('createQuickEntryVisitButton');
    },
    async goOn(provider) {
      // Two steps back, each awaited: from the form to Aaron's chart, and from there to the list
      // of patients.
      await back(provider);
      await provider.reaches('PatientChartPage');
      await back(provider);
      await provider.reaches('MyPatientsPage');
      await provider.paste('patientSearchFilterTestID', 'yuki q');
      await provider.pressText('Yuki Quinn');
      await provider.reads('Family History');
    },
    // Both patients have the same kind of page, so reaching it proves nothing by itself. The name
    // shows that the answer about Aaron's visit hasn't brought his chart back.
    async check(provider) {
      await provider.reaches('PatientChartPage');
      await provider.reads('Yuki Quinn');
    },
  },
  {
    ...{ late: 'a child is added', next: 'one’s own name is changed', who: 'patient', view: 'phone' },
    request: asks('POST', '/dependents'),
    async begin(patient) {
      await goTo(patient, 'account', 'SettingsPage');
      // The flow is opened through the application's own object in the page, not through its
      // menus.
      await patient.page.evaluate(() => app.navigateTo({ flow: 'addDependentMyAccount' }));
      await enterChild(patient);
      await patient.press('sendDependentData');
    },
    async goOn(patient) {
      await back(patient);
      await patient.reaches('SettingsPage');
      await patient.page.evaluate(() => app.navigateTo({ flow: 'account', page: 'PersonalInfoPage' }));
      await patient.paste('middleName', 'Rose');
    },
    // The answer about the child may neither empty the form that is now being filled in, nor make
    // the child the current user.
    async check(patient) {
      expect(await readField(patient, 'middleName')).toBe('Rose');
      expect(await readUserID(patient)).toBe(application.user('patient').id);
    },
  },
  {
    ...{ late: 'insurance is saved', next: 'a child’s is opened', who: 'patient', view: 'desktop' },
    request: asks('PATCH', '/documents/'),
    async begin(patient) {
      await goTo(patient, 'account', 'MyAccountPage');
      await patient.press('insuranceSection');
      await chooseInsurer(patient, 'sea', 'Seaboard Mutual');
      await patient.paste('policy_number', 'SM12345');
      await patient.press('acceptAgreement');
      await patient.press('updateInsurance');
    },
    // Changes to the child's account while the insurance of the parent is still being saved.
    async goOn(patient) {
      await patient.choose(patient.text("Elena Marsh's Account"), 'Noah Marsh');
      await patient.reads("Noah Marsh's Account");
    },
    async check(patient) {
      await patient.sees('Elena Marsh: Successfully updated information');
      // Saving is followed by a validation, which must be asked for Elena although Noah's account
      // is open by then. The list is compared as a whole, so a second validation, for either of
      // them, fails too.
      const asked = await application.requests('/insurance_validations', 'POST');
      expect(asked.map(({ body }) => JSON.parse(body).patient_id)).toEqual([application.user('patient').id]);
    },
  },
  {
    ...{ late: 'a pharmacy is refused', next: 'the visits are opened', who: 'patient', view: 'phone' },
    request: asks('POST', '/favorite_pharmacy'),
    async begin(patient) {
      const refusal = { status: 422, body: { errors: ['Not in your plan'] } };
      // The refusal has to be in place before the request goes out. It is only held back in the
      // browser, and meets the fault once it is let through.
      await application.control('faults', { path: '/favorite_pharmacy', ...refusal });
      await patient.page.evaluate(() => void app.navigateTo({ flow: 'account', page: 'PharmacySearchPage' }));
      await patient.pressButton('Select Eastgate Pharmacy');
      await patient.press('confirmModalConfirm');
    },
    async goOn(patient) {
      await back(patient);
      await patient.reaches('UpcomingVisitPage');
    },
    // The page of the search has been left, and the refusal must reach the patient all the same.
    check: (patient) => patient.sees('Not in your plan'),
  },
  {
    ...{ late: 'somebody registers', next: 'another signs in', who: 'family', view: 'phone' },
    request: asks('PUT', '/users/invitation'),
    async begin(person) {
      // The pair starts with the family's user signed in, and registering needs somebody who
      // isn't.
      await signOut(person);
      await person.finds('email');
      await person.pressText('Create Patient Account');
      await person.reaches('RegistrationPage');
      const password = 'Telehealth-2';
      await person.fillIn({ email: 'new@example.test', password, confirmPassword: password });
      await person.tick('tos0');
      await person.press('register');
    },
    async goOn(person) {
      // The device's own way back: those on the page wait for the answer.
      await person.page.goBack();
      await person.reaches('LoginPage');
      await person.signIn();
    },
    async check(person) {
      await person.reaches('UpcomingVisitPage');
      // The late registration may not take over the session: the current user is still the one who
      // signed in after it.
      expect(await readUserID(person)).toBe(application.user('family').id);
    },
  },
  {
    ...{ late: 'a practice is chosen', next: 'a note is written', who: 'clinician', view: 'desktop' },
    request: asks('GET', '/practices/15'),
    begin: (clinician) =>
      clinician.page.evaluate(() => {
        // `evaluate` waits for a promise that its function returns. This one can't be expected to
        // settle while the practice is held back, and `begin` would never end, so it is dropped.
        void app.changePractice({ id: 15, handle: 'juniper' });
      }),
    async goOn(clinician) {
      await loadVisit(clinician, 1010);
      await goTo(clinician, 'visitHistory', 'ChartingPage');
      await clinician.paste(clinician.field('Assessment'), 'Viral cough.');
    },
    // Looks into the records instead of the page: the note must have been saved in spite of the
    // practice that arrived in between. It is polled because no button is pressed here, and the
    // saving takes its time.
    async check() {
      const visit = application.world.visits.get(1010)!;
      await expect.poll(() => JSON.stringify(application.documentOf(visit))).toContain('Viral cough.');
    },
  },
  {
    ...{ late: 'a visit is asked for', next: 'another kind is chosen', who: 'patient', view: 'phone' },
    request: asks('POST', '/visits.json'),
    async begin(patient) {
      // With the health questions answered beforehand, the request doesn't stop at them.
      application.answerHealthQuestions('Elena Marsh');
      await beginRequest(patient);
      await choosePatient(patient, 'Elena Marsh');
      await chooseVisitType(patient, 'General visit');
      await patient.press('seeNow0');
    },
    // Goes back while the first visit is still being created, and stops before a provider is
    // chosen, so that a second visit isn't asked for until `check`.
    async goOn(patient) {
      await back(patient);
      await chooseVisitType(patient, 'Skin visit');
      await patient.reaches('SelectProviderPage');
    },
    async check(patient) {
      // By now the answer has been released, so this second request passes without being held.
      await patient.press('seeNow0');
      await patient.reaches('VisitDetailsPage');
      const { world } = application;
      // Relies on the records being in the order in which they were created: the last is the visit
      // just asked for.
      const visit = world.visits.all().at(-1)!;
      expect(world.visitTypes.get(visit.visit_type_id)).toMatchObject({ name: { english: 'Skin visit' } });
      // Two visits have been created by now. The page must go on with the id of the second, or the
      // reason would be written into the visit of the wrong kind.
      const held = await patient.page.evaluate(() => app.store.getState().data.session.visit.visitID);
      expect(held).toBe(visit.id);
    },
  },
  {
    ...{ late: 'the reason is saved', next: 'the patient signs out', who: 'patient', view: 'phone' },
    request: asks('PATCH', '/vault/'),
    async begin(patient) {
      application.answerHealthQuestions('Elena Marsh');
      await beginRequest(patient);
      await choosePatient(patient, 'Elena Marsh');
      await chooseVisitType(patient, 'General visit');
      await patient.press('seeNow0');
      await giveReason(patient, 'Cough');
      await patient.press('next');
    },
    // Signs out without waiting for the end of it, while the reason is still on its way.
    goOn: (patient) => patient.page.evaluate(() => void app.logout()),
    // The review, which follows the reason, is a page of the web UI.
    check: (patient) => patient.reaches('LoginPage'),
  },
  {
    ...{
      late: 'a patient is registered',
      next: 'the next one is entered',
      who: 'frontdesk',
      view: 'desktop',
    },
    request: asks('POST', '/patients'),
    async begin(clerk) {
      const address = { addressLine1: '5 Elm', city: 'Juneau', zipCode: '99801' };
      const values = { first_name: 'Nora', last_name: 'Newman', dob: '01/02/1980', ...address };
      // The names of the values are the test IDs of their fields, so each goes straight into its
      // own.
      for (const [testID, value] of Object.entries(values)) await clerk.paste(testID, value);
      await clerk.choose('state', 'Alaska');
      await clerk.choose('gender', 'Female');
      await clerk.press('advocateAddPatient');
    },
    goOn: (clerk) => clerk.type('first_name', 'Peter'),
    // It could not be entered yet, and so it isn't lost.
    async check(clerk) {
      // The field still says Nora: the form is locked while she is being registered, so Peter's
      // name didn't mix with hers.
      expect(await readField(clerk, 'first_name')).toBe('Nora');
      await clerk.press('addNewPatientDismissButton');
      // Dismissing the notice empties the form, though perhaps not at once. Typing before that
      // could lose the new name.
      await expect.poll(() => readField(clerk, 'first_name')).toBe('');
      await clerk.type('first_name', 'Peter');
      expect(await readField(clerk, 'first_name')).toBe('Peter');
    },
  },
  {
    ...{ late: 'a visit is booked', next: 'the next patient is entered', who: 'provider', view: 'desktop' },
    request: asks('POST', 'make_appointment'),
    async begin(provider) {
      await provider.press('appointmentsTab');
      await enterPatient(provider, 'Marcus', 'Marcus Lee');
      await provider.press(provider.option('General visit'));
      await provider.choose('state', 'Alaska');
      // The choice of the state asks for a confirmation, which stands in the way of the next
      // field.
      await provider.press('locOverrideModalConfirmButton');
      await provider.press(provider.option('Amara Osei'));
      // In the next month, the 15th lies ahead whatever day it is today.
      await provider.press('calendarNextMonth');
      await provider.press('calendarDay15');
      await provider.press(provider.page.getByTestId(/^timeSlot/).first());
      await provider.press('scheduleAppointment');
    },
    goOn: (provider) => provider.type('scheduleAppointmentPatient', 'Sofia'),
    async check(provider) {
      await provider.sees('Visit successfully scheduled.');
      // Once the visit is booked, the field is emptied for the next patient. Only then is Sofia
      // entered again, and she has to stay.
      await expect.poll(() => readField(provider, 'scheduleAppointmentPatient')).toBe('');
      await enterPatient(provider, 'Sofia', 'Sofia Reyes');
      expect(await readField(provider, 'scheduleAppointmentPatient')).toBe('Sofia Reyes');
    },
  },
  {
    ...{ late: 'a patient is created', next: 'another is booked', who: 'provider', view: 'desktop' },
    request: asks('POST', '/new_patient'),
    async begin(provider) {
      await provider.press('appointmentsTab');
      await provider.type('scheduleAppointmentPatient', 'Zora');
      // The same test ID is pressed twice: here it opens the form for the new patient, and below,
      // with the fields filled in, it sends it.
      await provider.press('createPatient');
      const contact = { email: 'zora@example.test', phone: '2075550100' };
      const values = { firstName: 'Zora', lastName: 'Young', dob: '03/04/1985', ...contact };
      for (const [testID, value] of Object.entries(values)) await provider.paste(testID, value);
      await provider.press('createPatient');
    },
    async goOn(provider) {
      // Leaves the form for the new patient without waiting for its answer, to get back to the
      // booking.
      await provider.page.keyboard.press('Escape');
      await enterPatient(provider, 'Marcus', 'Marcus Lee');
    },
    // Zora exists by now, but the booking has gone on with Marcus: the late answer may not put her
    // name in his place.
    async check(provider) {
      expect(await readField(provider, 'scheduleAppointmentPatient')).toBe('Marcus Lee');
    },
  },
  {
    ...{ late: 'a biography is published', next: 'it is written on', who: 'provider', view: 'desktop' },
    request: asks('POST', 'update_profile'),
    async begin(provider) {
      await provider.pressText('Dr. Amara Osei');
      await provider.pressText('My Account');
      await provider.press('myBioSection');
      await provider.press('writeBio');
      await provider.pressText('Continue');
      await biographyOf(provider).fill('Sails.');
      await provider.press('togglePublish');
    },
    async goOn(provider) {
      // The click is there to give the editor the focus, as the keys go to whatever has it. While
      // the biography is being published, they change nothing.
      await biographyOf(provider).click();
      await provider.page.keyboard.type('Sings.');
      // It could not be written yet, and so it isn't lost.
      expect(await biographyOf(provider).innerText()).toBe('Sails.');
    },
    check: (provider) => provider.sees(provider.page.frameLocator('iframe').getByText('Sails.')),
  },
  {
    ...{ late: 'a chart template is saved', next: 'a code is looked for', who: 'provider', view: 'desktop' },
    request: asks('PATCH', '/documents/'),
    async begin(provider) {
      await loadVisit(provider, 1010);
      await goTo(provider, 'visitHistory', 'ChartingPage');
      // The button for templates stands beside the field, not in it, so the search goes up to
      // their common parent first.
      const icon = provider.field('Subjective').locator('..').getByLabel('Choose a template');
      await provider.choose(icon, 'Pain');
      await provider.paste('question1', 'Chest');
      await provider.press('saveChartTemplate');
    },
    async goOn(provider) {
      // Leaves the template while it is still being saved, and opens the search for codes in its
      // place.
      await provider.press('cancelChartTemplate');
      await provider.press('icd_code_btn');
      await provider.type('chartCodesSearch', 'Migr');
      await provider.press(provider.option('G43.909'));
    },
    // The chosen code and the button to save it are both still there, so the answer about the
    // template hasn't closed the panel that came after it.
    async check(provider) {
      await provider.finds('codeG43.909');
      await provider.finds('saveChartCodes');
    },
  },
];

// Each pair gets a person of its own on the device it names. The answer is released only after
// `goOn` has ended, which makes the order of events certain instead of a matter of speed.
test.each(pairs)('$late, and $next ($view)', async ({ who, view, request, begin, goOn, check }) => {
  const person = await enter(application, who, { device: view });
  const answer = createResolvable<void>();
  let isAsked = false;
  // Set up after the person has entered, so that requests made on the way in aren't held back,
  // even if they would fit.
  await person.page.route('**/*', async (route) => {
    // Other requests go on to the handlers set up before this one, or else to the network.
    if (!request(route.request())) return route.fallback();
    isAsked = true;
    // The request waits here before it is sent, so the service doesn't know of it during `goOn`.
    // Every request that fits waits for the same promise; once that is resolved, later ones pass
    // at once.
    await answer;
    return route.continue();
  });
  await begin(person);
  // Without this wait, `goOn` could leave the page before the request was made, and there would be
  // no late answer to test.
  await expect.poll(() => isAsked).toBe(true);
  await goOn(person);
  answer.resolve();
  // What must not happen has no sign that could be waited for.
  await sleep(1000);
  await check(person);
});
