// Typed text isn't lost without a question, whichever way the person leaves the page.
import { expect, test } from 'vitest';
import { transition } from '../service/visits/states';
import { pressControl } from './call-people';
import { runFreshApplication } from './fixture';
import { chooseInsurer } from './journeys/shared-steps';
import { PATIENCE, type Person } from './person';
import { enter, goTo, listens, loadVisit, openLink } from './shortcuts';

/** Hannah's finished visit. */
const FINISHED = 1010;

/**
 * Awaited at the top level, so the tables and tests below are built only once the service runs and
 * its port can be read.
 */
const application = await runFreshApplication();

const seesQuestion = (person: Person) => person.reads('Leave without saving?');

/**
 * Answers the question with "Stay" and then expects it to go away, so that the caller's next press
 * lands on the form and not on the question.
 */
async function stays(person: Person): Promise<void> {
  await seesQuestion(person);
  await person.pressButton('Stay');
  await person.seesNoMore('confirmModalDeny');
}

/**
 * `void` keeps evaluate from waiting for the link to be handled, because the question in between
 * has to be answered by the test itself.
 */
const followLink = ({ page }: Person) =>
  page.evaluate(() => void app.handleIntentURI('rareze://navigate?flow=account&page=HelpPage'));

/** A short link of the service, which the application has to follow to learn where it leads. */
const followLinkToWebUI = (person: Person) =>
  openLink(person, `https://family.localhost:${application.service.port}/go/ui/patient/register`);

/** Each is tried over the same half-filled form, and the last one is taken. */
type WaysOut = Record<string, (person: Person) => Promise<unknown>>;

/**
 * Returns a function that still lacks its person, so the tables can be written down before anybody
 * has entered. The menu is pressed first, as its item is looked for in what that press opens.
 */
const from =
  (menu: string | RegExp, item: string) =>
  async (person: Person): Promise<void> => {
    await person.press(menu);
    await person.press(item);
  };
const fromMenu = (item: string) => from(/opensidemenu/i, item);
const fromName = (item: string) => from('userProfileButton', item);
const fromTitle = (item: string) => from('patientAccountTitleButton', item);

/**
 * HelpPage comes first, so that MyAccountPage is reached from another page and going back has
 * somewhere to lead.
 */
async function openDetails(person: Person): Promise<void> {
  await goTo(person, 'account', 'HelpPage');
  // The promise is turned into `true`, because evaluate has to send its result out of the page and
  // the test has no use for what navigateTo resolves to.
  await person.page.evaluate(() => app.navigateTo('account/MyAccountPage').then(() => true));
  await person.press('personalInfoSection');
  // This one word is what makes the form half-filled. A form without any entry is left without a
  // question, as the test of the prescription shows.
  await person.type('middleName', 'Rose');
}

/**
 * The order matters: the test stays on the page for all entries but the last, and leaves by the
 * last one. Here that is the menu, which must lead to the SettingsPage named in the table of
 * cases.
 */
const PHONE_DETAILS: WaysOut = {
  'the page’s arrow': (person) => person.press('mobileNavBack'),
  'the device’s back button': ({ page }) => page.evaluate(() => history.back()),
  'another tab of the page': (person) => person.press('settingsSection'),
  'a new request': fromMenu('requestVisit'),
  'a link': followLink,
  'a link to the web UI': followLinkToWebUI,
  'the menu': fromMenu('sideMenuItem-SettingsPage'),
};

/**
 * The way that is taken at the end is the visit history, so a new entry belongs above it, or the
 * expected VisitHistoryPage in the table of cases must change too.
 */
const DESK_DETAILS: WaysOut = {
  'the browser’s back button': ({ page }) => page.evaluate(() => history.back()),
  'another tab of the page': (person) => person.press('settingsSection'),
  'another person': fromTitle('patientMenuItem1'),
  'a new dependant': fromTitle('addDependent'),
  'a link': followLink,
  'the menu': fromName('visitHistoryMenuItem'),
};

async function beginBooking(provider: Person): Promise<void> {
  await provider.press('appointmentsTab');
  await provider.type('scheduleAppointmentPatient', 'Marcus');
  await provider.pressText('Marcus Lee');
  // The text is looked for inside the menu, so that the same words elsewhere on the page can't be
  // pressed instead.
  await provider.press(provider.page.getByRole('menu').getByText('General visit'));
  await provider.press('state');
  await provider.pressText('Alaska');
  await provider.press('locOverrideModalConfirmButton');
}

const BOOKING: WaysOut = {
  'the calendar': (person) => person.press('calView'),
  'the browser’s back button': ({ page }) => page.evaluate(() => history.back()),
  'my account': fromName('myAccountMenuItem'),
  'a link': followLink,
  'another tab': (person) => person.press('patientsTab'),
};

/** A list, and no form. */
async function editAllergies(patient: Person): Promise<void> {
  await goTo(patient, 'account', 'MyAccountPage');
  await patient.page.evaluate(() => app.navigateTo('account/GeneralAllergiesPage').then(() => true));
  await patient.press('editMedicalRecord');
  await patient.type('listInput', 'Peanuts');
  await patient.press('addListItem');
  // "Peanuts" has been added to the list and "Latex" is still in the field, so the question has to
  // cover an unsaved list as well as unfinished typing.
  await patient.type('listInput', 'Latex');
}

/**
 * The link comes last because followLink leads to HelpPage, which is the end that the table of
 * cases expects for this form.
 */
const ALLERGIES: WaysOut = {
  'the page’s arrow': (person) => person.press('mobileNavBack'),
  'the device’s back button': ({ page }) => page.evaluate(() => history.back()),
  'a link': followLink,
};

async function moveAppointment(provider: Person): Promise<void> {
  await provider.press('appointmentsTab');
  await provider.pressText('Elena Marsh');
  await provider.press('appointmentSideBarTab');
  await provider.press('editAppointment');
  await provider.press('scheduleAppointmentTime');
  // Counting starts at zero, so this is the seventh slot. Nothing is typed here: choosing another
  // time must be enough for the question to come.
  await provider.press(provider.all(/^timeSlot/).nth(6));
}

const APPOINTMENT: WaysOut = {
  'another visit': (person) => person.pressText('George Tanaka'),
  'another visit’s time': (person) => person.press(person.all(person.page.getByText('Reschedule')).first()),
  'the calendar': (person) => person.press('calView'),
};

// The title takes the first two columns, as in "every way out of a booking asks (desktop)". `as
// const` keeps the device and the names as exact strings, not as any string.
test.each([
  ['a patient’s details', 'phone', 'family', openDetails, PHONE_DETAILS, 'SettingsPage'],
  ['a patient’s details', 'desktop', 'family', openDetails, DESK_DETAILS, 'VisitHistoryPage'],
  ['a booking', 'desktop', 'provider', beginBooking, BOOKING, 'WaitingRoomPage'],
  ['a list of allergies', 'phone', 'patient', editAllergies, ALLERGIES, 'HelpPage'],
  ['a moved appointment', 'desktop', 'provider', moveAppointment, APPOINTMENT, 'WaitingRoomPage'],
] as const)('every way out of %s asks (%s)', async (_form, device, name, fillIn, ways, end) => {
  const person = await enter(application, name, { device });
  await fillIn(person);
  // The values are read anew at each call. `listInput` is named separately because the list of
  // allergies has no form around it.
  const entries = () =>
    person.page
      .locator('form input, input[data-testid=listInput]')
      .evaluateAll((inputs) => inputs.map((input) => (input as HTMLInputElement).value));
  const before = await entries();
  // Reversing puts the last way first, where it can be taken off. For PHONE_DETAILS that is "the
  // menu", and the second reverse brings the others back into their written order, beginning with
  // the page's arrow.
  const [last, ...others] = Object.entries(ways).reverse();
  for (const [way, leave] of others.reverse()) {
    // Two quick presses of "Stay" would count as a double one.
    await person.page.mouse.click(2, 790);
    await leave(person);
    // Exactly one question is expected, so two of them on top of each other fail as well. The
    // message tells which way out didn't ask.
    await expect.poll(() => person.all('confirmModalDeny').count(), { ...PATIENCE, message: way }).toBe(1);
    await person.pressButton('Stay');
    await person.seesNoMore('confirmModalDeny');
    // Staying must also keep the values, since the next way out is tried over the same form
    // without filling it in again.
    expect(await entries(), way).toEqual(before);
  }
  // An entry is a pair of name and function, so `[1]` is the way itself. This time the answer is
  // "Leave".
  await last![1](person);
  await person.pressButton('Leave');
  await person.reaches(end);
  // Once the person has left, the application must no longer count the old form as having entries.
  // This is polled, as it may follow shortly after the new page.
  await expect.poll(() => person.page.evaluate(() => app.hasEntries())).toBe(false);
  expect(person.faults).toEqual([]);
});

test('whoever logs out gives up what they have typed, and is not told that it could not be saved', async () => {
  const person = await enter(application, 'family');
  await openDetails(person);
  await fromMenu('sideMenuItem-logout')(person);
  // This is the one answer given on the way to LoginPage. If "Leave" had to be pressed too, the
  // page would not be reached.
  await person.pressButton('Yes');
  await person.reaches('LoginPage');
  // While a logout still runs, its end is awaited first, because a message could come up until
  // then. Without one, `?.` gives undefined and `??` asks about the modal at once.
  const isTold = () => app.runningLogout?.then(() => app.isModalActive()) ?? app.isModalActive();
  expect(await person.page.evaluate(isTold)).toBe(false);
});

test('a provider on a phone keeps a half-written prescription until they choose to leave it', async () => {
  const provider = await enter(application, 'provider');
  await loadVisit(provider, FINISHED);
  const openSupply = async () => {
    await provider.press('addMedicationSupply');
    await provider.pressButton('Supply');
    await provider.finds('supplyName');
  };
  await provider.page.evaluate(() =>
    app.navigateTo({ flow: 'visitHistory', page: 'PrescribeSummaryPage' }).then(() => true),
  );
  // Opened and left without an entry: the way back must reach the summary with no question in
  // between.
  await openSupply();
  await provider.press('mobileNavBack');
  await provider.reaches('PrescribeSummaryPage');

  await openSupply();
  // A favorite fills in the form without any typing, and that has to count as an entry too.
  await provider.press('favPrescriptionIcon');
  await provider.pressText('Glucose test strips');
  await provider.press('mobileNavBack');
  await stays(provider);
  // Another press of the same spot right away would count as the second half of a double one.
  await provider.type('supplyName', 'Crutches, tall');
  await provider.page.evaluate(() => history.back());
  await stays(provider);
  const questions: string[] = [];
  // The listener has to be there before the reload starts. Dismissing the browser's own dialog
  // calls the reload off, so the page and its text remain.
  provider.page.once('dialog', (dialog) => {
    questions.push(dialog.type());
    void dialog.dismiss();
  });
  // Started from inside the page, because Playwright's own reload would wait for a load that the
  // dismissed dialog prevents.
  await provider.page.evaluate(() => location.reload());
  await expect.poll(() => questions).toEqual(['beforeunload']);
  expect(await provider.control('supplyName').inputValue()).toBe('Crutches, tall');

  // A page that comes by itself takes the question along, and says what was lost.
  await provider.press('mobileNavBack');
  // The question is left unanswered on purpose, unlike in `stays`: the next page has to come while
  // it is still open.
  await seesQuestion(provider);
  await goTo(provider, 'providerHome');
  await provider.sees('What you had entered was not saved.');
  await provider.seesNoMore('confirmModalDeny');
  expect(provider.faults).toEqual([]);
});

test('what a provider writes about a patient stays when that one cancels or is to be put on hold, and is told as lost when a colleague takes the call', async () => {
  const provider = await enter(application, 'provider', { device: 'desktop' });
  // This comes before the cancellation, which happens in the service and has to reach the provider
  // without any action on their page.
  await listens(provider);
  const prescribe = async () => {
    await provider.pressText('Add Prescription');
    await provider.press('supplyIconButton');
    await provider.type('supplyName', 'Crutches');
  };
  // Patient and visit are kept together because `transition` needs both. The visit is looked up by
  // its state, so both people must have a submitted one at this point.
  const [george, sofia] = ['George Tanaka', 'Sofia Reyes'].map((name) => {
    const patient = application.user(name);
    const visit = application.world.visits.find(
      (one) => one.state === 'submitted' && one.patient_id === patient.id,
    );
    return { patient, visit: visit! };
  });
  await provider.pressText('George Tanaka');
  await provider.press('eprescribeSideBarTab');
  await prescribe();
  // Carried out directly in the service's world, so no second browser is needed for George.
  transition(application.world, george!.patient, george!.visit, 'cancel');
  await provider.sees('George Tanaka, has canceled your visit');
  expect(await provider.control('supplyName').inputValue()).toBe('Crutches');
  await provider.press('joinVisit0');
  await provider.pressButton('Leave');

  await provider.reads('Waiting for Sofia Reyes to join the call.');
  // A second text, now in Sofia's call, since George's was given up with "Leave".
  await prescribe();
  await pressControl(provider, 'requeuePatient');
  await stays(provider);
  // Here the provider isn't the one who leaves: the visit is given to Daniel Whitlock, so there is
  // nothing to ask, and the message names the patient whose text was lost.
  await provider.page.evaluate(
    (request) => app.rarezeAPI('updatePreferedPhysician', request).then(() => undefined),
    { visitID: sofia!.visit.id, providerID: application.user('Daniel Whitlock').id },
  );
  await provider.sees('Sofia Reyes: What you had entered was not saved.');
  expect(provider.faults).toEqual([]);
});

test('a patient at a desk is asked about half-filled insurance, and no more once it is saved', async () => {
  const patient = await enter(application, 'patient', { device: 'desktop', navigate: false });
  // PersonalInfoPage is placed before InsurancePage, so that going back has a known page to reach
  // at the end.
  await goTo(patient, 'account', 'PersonalInfoPage');
  await patient.page.evaluate(() => app.navigateTo('account/InsurancePage').then(() => true));
  await chooseInsurer(patient, 'sea', 'Seaboard Mutual');
  await patient.page.goBack();
  await stays(patient);
  await patient.press('userProfileButton');
  await patient.press('visitHistoryMenuItem');
  await stays(patient);

  // The number is typed only now, so the two questions above came from the chosen insurer alone.
  await patient.type('policy_number', 'SM12345');
  await patient.press('acceptAgreement');
  await patient.press('updateInsurance');
  await patient.sees('Successfully updated');
  // The same step back that asked before saving. Now it must reach the page with no answer given.
  await patient.page.goBack();
  await patient.reaches('PersonalInfoPage');
  expect(patient.faults).toEqual([]);
});
