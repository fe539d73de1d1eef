import moment from 'moment-timezone';
import type { BrowserContextOptions, Page, Route } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import type { User, Visit } from '../service/records';
import type { Fault } from '../service/test-controls';
import { passTime } from '../service/visits/clock';
import { addVisit } from '../service/visits/create';
import { transition } from '../service/visits/states';
import { PASSWORD, TestApplication } from './application';
import { PHOTO } from './journeys/see-me-now-steps';
import { PATIENCE } from './person';

const NEW_YORK = 'America/New_York';
const [GENERAL, SKIN] = [41, 42];
const ANSWERED = {
  allergies_general: ['none'],
  allergies_medications: ['none'],
  medications: ['none'],
  conditions: ['none'],
};

let application: TestApplication;
let page: Page;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application.stop());
beforeEach(async () => {
  await application.control('reset');
  for (const name of ['Elena', 'Noah', 'Lily']) arrangeHealthRecord(name, ANSWERED);
  person('Elena').timezone = NEW_YORK;
});
afterEach(() => application.closeAll());

const world = () => application.service.world;
const person = (name: string) => world().users.find(({ first_name }) => first_name === name) as User;
const newestVisit = () => world().visits.all().at(-1) as Visit;
const documentOf = ({ vault_id, health_doc_id }: Visit) => world().vault.read(vault_id, health_doc_id);

function arrangeHealthRecord(name: string, phh: object) {
  const { vault_vault_id, vault_health_doc_id } = person(name);
  world().vault.write(vault_vault_id, vault_health_doc_id, { insurance: { no_insurance: true }, phh });
}

const arrangeVisit = (name: string, more: Pick<Visit, 'state'> & Partial<Visit>) =>
  addVisit(
    world(),
    { patient: person(name), practiceID: 12, visitTypeID: GENERAL, providerID: person('Amara').id, ...more },
    { reason: { name: 'reason', label: 'What brings you in today?', response: 'Cough' } },
  );

const inDays = (days: number) => moment().add(days, 'days').startOf('hour').toISOString();

async function countRequests(end: string): Promise<number> {
  const answer = await fetch(`http://localhost:${application.service.port}/_test/requests`);
  return ((await answer.json()) as { path: string }[]).filter(({ path }) => path.endsWith(end)).length;
}

/** Until that page has slid in. */
const arriveAt = (name: string) =>
  page.waitForFunction((wanted) => globalThis.app?.store.getState().ui.currentRoute?.page === wanted, name);

const tap = (testID: string | RegExp) => page.getByTestId(testID).filter({ visible: true }).first().tap();
const tapText = (text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).last().tap();
const webUI = () => page.frameLocator('iframe[title=Rareze]');
const tapInWebUI = (name: string | RegExp) => webUI().getByRole('link', { name }).tap();

const pressDeviceBack = () => page.evaluate(() => history.back());
const failOnce = (fault: Fault) => application.control('faults', { times: 1, ...fault });

async function signIn(device: BrowserContextOptions = {}) {
  const viewport = { width: 412, height: 915 };
  const context = await application.browser.newContext({
    viewport,
    hasTouch: true,
    timezoneId: NEW_YORK,
    ...device,
  });
  page = await context.newPage();
  await page.goto(application.address());
  await page.getByTestId('email').fill('patient@example.test');
  await page.getByTestId('password').fill(PASSWORD);
  await tap('loginButton');
}

async function beginRequest(patient: string) {
  await arriveAt('UpcomingVisitPage');
  await tap('homeRequestVisit');
  await tapInWebUI(patient);
  await arriveAt('VisitTypePage');
  await tap('selectVisitTypeRow0');
}

async function giveReason(reason: string) {
  await arriveAt('VisitDetailsPage');
  await page.getByTestId('question1').fill(reason);
  await tap('next');
}

test('a patient asks to be seen now, waits in the call, and answers the survey afterwards', async () => {
  arrangeHealthRecord('Elena', { ...ANSWERED, allergies_general: [], conditions: [] });
  await signIn();
  await beginRequest('Elena Marsh');
  await arriveAt('SelectProviderPage');
  await failOnce({ path: '/visits.json', isCarriedOut: true });
  await tap('seeNow0');

  // What is typed outlasts the back button.
  await arriveAt('VisitDetailsPage');
  await page.getByTestId('question1').fill('It’s my niño’s cough');
  await pressDeviceBack();
  await arriveAt('SelectProviderPage');
  const reasonOnFile = () => documentOf(newestVisit())?.['reason'];
  await expect.poll(reasonOnFile, PATIENCE).toMatchObject({ response: 'It’s my niño’s cough' });
  await tap('seeNow0');
  await arriveAt('VisitDetailsPage');
  expect(await countRequests('/visits.json')).toBe(1);

  // Continue waits for a photo on its way, and the page stays when that fails.
  const upload = new Promise<Route>((resolve) => void page.route('**/blobs*', resolve, { times: 1 }));
  await tap('uploadAttachment');
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tapText('Select from library')]);
  await chooser.setFiles(PHOTO);
  const held = await upload;
  await Promise.all([page.waitForResponse((answer) => answer.request().method() === 'PATCH'), tap('next')]);
  await held.fulfill({ status: 503 });
  await page.getByText('Unable to add attachment').waitFor();
  await tap('next');

  await arriveAt('GeneralAllergiesQuestionPage');
  await tapText('Yes');
  await arriveAt('GeneralAllergiesPage');
  await page.getByTestId('listInput').fill('Peanuts');
  await tap('saveChanges');
  await arriveAt('MedicalConditionsQuestionPage');
  // What was answered before never shows, and a second yes keeps the list.
  const shown = await page.evaluate(() =>
    globalThis.app.navigationService.getHistory().map((route) => route.page),
  );
  expect(shown.filter((name) => name.startsWith('Medication'))).toEqual([]);
  await tap('mobileNavBack');
  await arriveAt('GeneralAllergiesPage');
  await tap('mobileNavBack');
  await arriveAt('GeneralAllergiesQuestionPage');
  await tapText('Yes');
  await arriveAt('GeneralAllergiesPage');
  await page.getByTestId('PeanutsRemove').waitFor();
  await tap('saveChanges');
  await arriveAt('MedicalConditionsQuestionPage');
  await tapText('No');

  await webUI().getByText('It’s my niño’s cough').waitFor();
  expect(await webUI().getByRole('link', { name: 'Edit: Time' }).count()).toBe(0);
  await tapInWebUI('Cancel');
  await tapText('No');
  await tapInWebUI('Submit');
  await arriveAt('VideoChatPage');
  const visit = newestVisit();
  expect(visit).toMatchObject({ state: 'submitted', patient_id: person('Elena').id });
  expect(await countRequests('create_terms_agreement')).toBe(1);
  const { vault_vault_id, vault_health_doc_id } = person('Elena');
  expect(world().vault.read(vault_vault_id, vault_health_doc_id)?.['phh']).toEqual({
    ...ANSWERED,
    allergies_general: ['Peanuts'],
  });

  transition(world(), person('Amara'), visit, 'initiate');
  transition(world(), person('Amara'), visit, 'end');
  await arriveAt('VisitSurveyPage');
  await tap('rating4');
  await failOnce({ path: '/select_patient', status: 502 });
  await tap('next');
  await webUI().getByText('Who is this visit for?').waitFor();
  await pressDeviceBack();
  await arriveAt('UpcomingVisitPage');
  expect(visit['visit_survey']).toMatchObject([
    { name: 'provider', response: 4 },
    { response: null },
    { response: null },
  ]);
});

test('in Spanish, from Tokyo: a child is booked at a New York time beyond the next change of the clocks', async () => {
  Object.assign(person('Elena'), { locale: 'es', has_overridden_timezone: true });
  const month = moment.tz(NEW_YORK).startOf('month').add(2, 'months').date(20);
  while (month.isDST() === moment.tz(NEW_YORK).isDST()) month.add(1, 'month');
  const steps = month.diff(moment.tz(NEW_YORK).startOf('month'), 'months');
  await signIn({ locale: 'es-MX', timezoneId: 'Asia/Tokyo' });
  await beginRequest('Noah Marsh');
  await arriveAt('SelectProviderPage');
  await tap('scheduleVisit0');
  await arriveAt('ScheduleVisitPage');
  // The answer for the first month comes last, and the steps don't wait for the spinner.
  await failOnce({ path: '/appointment_times', delay: 1500 });
  for (let step = 0; step < steps; step += 1)
    await page.getByTestId('calendarNextMonth').dispatchEvent('click');
  await tap('calendarDay20');
  const slot = page.getByTestId(/^timeSlot/).nth(3);
  const caption = await slot.innerText();
  await slot.tap();
  await tap('next');
  await giveReason('Dolor de oído');

  await webUI().getByText(caption).waitFor();
  await tapInWebUI('Enviar');
  await arriveAt('UpcomingVisitPage');
  const visit = newestVisit();
  expect(visit).toMatchObject({ state: 'scheduled', patient_id: person('Noah').id });
  expect(moment.tz(visit.scheduled_at, NEW_YORK).format('YYYY-MM-DD h:mm A z')).toBe(
    `${month.format('YYYY-MM-DD')} ${caption}`,
  );
  await page.getByText('Noah Marsh').filter({ visible: true }).first().waitFor();
});

test('an unfinished request is taken up, survives a failed submission, and no link from outside submits it', async () => {
  for (const booked of world().visits.where(({ state }) => state === 'scheduled')) booked.state = 'canceled';
  const visit = arrangeVisit('Noah', { state: 'unsubmitted' });
  await signIn();
  await webUI().getByText('Cough').waitFor();
  await page.goto(
    application.address(`r?command=navigate&flow=nuvSubmitVisit&nuv=true&force=true&visitID=${visit.id}`),
  );
  await tapInWebUI('Edit: Patient');
  arrangeHealthRecord('Lily', { ...ANSWERED, medications: [] });
  await tapInWebUI('Lily Marsh');
  await arriveAt('MedicationsQuestionPage');
  await tapText('No');
  await webUI().getByText('Cough').waitFor();
  expect(await countRequests('create_terms_agreement')).toBe(0);

  await page.goto(application.address());
  await tapInWebUI('Edit: Reason for visit');
  await giveReason('Fever');
  await failOnce({ path: '/transition/submit', status: 503 });
  await tapInWebUI('Submit');
  await tap('backToReview');
  await failOnce({ path: '/cancel_visit', status: 503 });
  await tapInWebUI('Cancel');
  await tapText('Yes');
  await tap('backToReview');
  // Neither a way back that fails at first nor a lost answer keeps the patient from the call.
  await failOnce({ path: '/sign_in.json', status: 503 });
  await failOnce({ path: '/transition/submit', isCarriedOut: true });
  await tapInWebUI('Submit');
  await arriveAt('VideoChatPage');
  expect(visit).toMatchObject({ state: 'submitted', patient_id: person('Lily').id });
  expect(documentOf(visit)?.['reason']).toMatchObject({ response: 'Fever' });
});

test('booked visits are moved, confirmed and canceled, each the one that was chosen', async () => {
  const moved = arrangeVisit('Noah', { state: 'scheduled', scheduled_at: inDays(4) });
  const booked = { state: 'scheduled', scheduled_at: inDays(5), needs_patient_confirmation: true } as const;
  const confirmed = arrangeVisit('Lily', { ...booked, check_in_at: inDays(-1) });
  // The service announces the time now, and not while the patient looks at the home page.
  passTime(application.service.world);
  await signIn();
  await arriveAt('UpcomingVisitPage');
  await tap('scheduledCheckinModalDismissButton');
  await tap('checkInVisit2');
  await giveReason('Cough');
  await arriveAt('ScheduleVisitPage');
  await tap('next');
  await webUI().getByText('Lily Marsh').waitFor();
  expect(
    await webUI()
      .getByRole('link', { name: /Edit: (Patient|Visit Type|Provider)/ })
      .count(),
  ).toBe(0);
  await tapInWebUI('Submit');
  await arriveAt('UpcomingVisitPage');

  await tap('rescheduleVisit1');
  await arriveAt('ScheduleVisitPage');
  await tap('calendarNextMonth');
  await tap('calendarDay20');
  await tap(/^timeSlot/);
  await tap('next');
  await webUI().getByText('Noah Marsh').waitFor();
  await tapInWebUI('Submit');
  await arriveAt('UpcomingVisitPage');
  expect(confirmed).toMatchObject({ ...booked, needs_patient_confirmation: false });
  expect(moment.tz(moved.scheduled_at, NEW_YORK).date()).toBe(20);

  await tap('cancelVisit2');
  await tap('cancelButton');
  await page.getByRole('radio').first().tap();
  await tap('submitButton');
  await expect.poll(() => documentOf(moved)?.['cancel_details'], { timeout: 30_000 }).toBeDefined();
  await expect
    .poll(() => [confirmed.state, moved.state], { timeout: 30_000 })
    .toEqual(['scheduled', 'canceled']);
});

test('a type without a choice of provider makes one visit, also when it is chosen again', async () => {
  for (const id of [GENERAL, SKIN])
    Object.assign(world().visitTypes.get(id) ?? {}, { force_first_available: true });
  Object.assign(person('Elena'), { card: { id: 1, last4: '4242', kind: 'Visa' } });
  await signIn();
  await beginRequest('Elena Marsh');
  await giveReason('Rash');
  await tapInWebUI('Edit: Visit Type');
  await arriveAt('VisitTypePage');
  await tap('selectVisitTypeRow1');
  await webUI().getByText('Skin visit').waitFor();
  await webUI().getByText('$45.00').waitFor();
  expect(await countRequests('/visits.json')).toBe(1);
  expect(newestVisit()).toMatchObject({ visit_type_id: SKIN, prefers_first_available: true });
});
