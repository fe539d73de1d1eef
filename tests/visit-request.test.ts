// A patient asks for a visit, books one, and changes what they have booked.

import moment from 'moment-timezone';
import type { BrowserContextOptions, Route } from 'playwright-core';
import { beforeEach, expect, test } from 'vitest';
import type { Visit } from '../service/records';
import type { Fault } from '../service/test-controls';
import { passTime } from '../service/visits/clock';
import { changeState, transition } from '../service/visits/states';
import { NOTHING_TO_REPORT } from './application';
import { runFreshApplication } from './fixture';
import { PHOTO } from './journeys/see-me-now-steps';
import { beginRequest, choosePatient, chooseVisitType, giveReason, goOn } from './journeys/shared-steps';
import { Person, type PersonOptions } from './person';
import { goTo, listens } from './shortcuts';

/**
 * The zone of both Elena's account and the browser, unless a test gives the browser another.
 * Expected dates are worked out in it, whatever zone the tests run in.
 */
const NEW_YORK = 'America/New_York';
const [GENERAL, SKIN] = [41, 42];
const JUNIPER = 15;
const [ELENA, NOAH, LILY] = ['Elena Marsh', 'Noah Marsh', 'Lily Marsh'];

const application = await runFreshApplication();
/**
 * Set by signIn, or by a test that opens a person itself. The helpers below act on whoever was
 * assigned last, so they can't be used before that.
 */
let patient: Person;

// With these answers given, nobody is led through the health questions on the way to what a test
// is about. A test that wants a question asked opens it again by passing empty lists.
beforeEach(() => {
  for (const name of [ELENA, NOAH, LILY]) application.answerHealthQuestions(name);
  application.user(ELENA).timezone = NEW_YORK;
});

/**
 * Reads the service's records at the moment of the call, and takes the last one to be the newest.
 * Call it only after a request has been made.
 */
const newestVisit = () => application.world.visits.all().at(-1)!;

/**
 * Each arranged visit has the reason "Cough" in its document. Tests look for that word in the web
 * UI to know that the review of this request is on show.
 */
const arrangeVisit = (name: string, visit: Pick<Visit, 'state'> & Partial<Visit>) =>
  application.arrangeVisit(name, visit, {
    reason: { name: 'reason', label: 'What brings you in today?', response: 'Cough' },
  });

/** Cancels all bookings: without one, the sign-in leads to the request that was begun. */
function cancelBookings(): void {
  // Only booked visits are touched, so an unfinished request arranged before or after this call
  // stays as it is. It has to run before the sign-in, which decides where the patient lands.
  for (const visit of application.world.visits.where(({ state }) => state === 'scheduled'))
    visit.state = 'canceled';
}

/**
 * Rounded down to the full hour: at 14:37, inDays(4) is 14:00 four days from now, and inDays(-1)
 * is 14:00 yesterday.
 */
const inDays = (days: number) => moment().add(days, 'days').startOf('hour').toISOString();

/**
 * The fault is spread last, so it could set its own number of times. Not each one is an error:
 * with delay the answer is late, and with isCarriedOut the work is done but its answer is lost.
 */
const failOnce = (fault: Fault) => application.control('faults', { times: 1, ...fault });
const pressDeviceBack = () => patient.page.evaluate(() => history.back());
const tapInWebUI = (name: string) => patient.press(patient.webUI.getByRole('link', { name }));

/**
 * The settings are spread after the default zone, so a test can put the device elsewhere, as the
 * one from Tokyo does. Whatever must be in place before the first page loads, such as a route,
 * goes into prepare.
 */
async function signIn(settings: BrowserContextOptions = {}, prepare?: PersonOptions['prepare']) {
  patient = await Person.open(application, 'patient', {
    settings: { timezoneId: NEW_YORK, ...settings },
    prepare,
  });
  await patient.signIn();
}

/**
 * Expects to pass from the choice of patient straight to the type of visit. A page that came
 * between the two would make it fail.
 */
async function askFor(name: string, visitType = 'General visit') {
  await beginRequest(patient);
  await choosePatient(patient, name);
  await chooseVisitType(patient, visitType);
}

async function explain(reason: string) {
  await giveReason(patient, reason);
  await goOn(patient);
}

test('a patient asks to be seen now, waits in the call, and answers the survey afterwards', async () => {
  // Leaves two questions open, allergies and conditions. The others stay answered, so their pages
  // must not turn up in between.
  application.answerHealthQuestions(ELENA, { allergies_general: [], conditions: [] });
  await signIn();
  await askFor(ELENA);
  await patient.reaches('SelectProviderPage');
  await patient.press('seeNow0');

  // Back asks about what is typed, and the next press takes up the same visit.
  await patient.reaches('VisitDetailsPage');
  await patient.paste('question1', 'It’s my');
  await pressDeviceBack();
  await patient.press('confirmModalConfirm');
  await patient.reaches('SelectProviderPage');
  await patient.press('seeNow0');
  await patient.reaches('VisitDetailsPage');
  await patient.paste('question1', 'It’s my niño’s cough');
  // "See now" has been pressed twice, but only one visit was created: the second press found the
  // first one's visit.
  expect(await application.countRequests('/visits.json')).toBe(1);

  // Continue waits for a photo on its way, and the page stays when that fails.
  const upload = new Promise<Route>((resolve) => void patient.page.route('**/blobs*', resolve, { times: 1 }));
  await patient.press('uploadAttachment');
  await patient.upload(patient.text('Select from library'), PHOTO);
  // Resolves once the upload has been sent. The route is neither continued nor answered yet, so
  // the photo stays on its way until it is fulfilled below.
  const held = await upload;
  // The wait for the PATCH is in place before Next is pressed. Its answer shows that the text was
  // saved while the photo was still pending.
  await Promise.all([
    patient.page.waitForResponse((answer) => answer.request().method() === 'PATCH'),
    patient.press('next'),
  ]);
  await held.fulfill({ status: 503 });
  await patient.sees('Unable to add attachment');
  await patient.press('buttonCloseToast');
  // The first press led to no other page, as the photo failed. Only this second one goes on.
  await patient.press('next');

  await patient.reaches('GeneralAllergiesQuestionPage');
  await patient.pressText('Yes');
  await patient.reaches('GeneralAllergiesPage');
  await patient.paste('listInput', 'Peanuts');
  await patient.press('saveChanges');
  await patient.reaches('MedicalConditionsQuestionPage');
  // What was answered before never shows, and a second yes keeps the list.
  const shown = await patient.page.evaluate(() =>
    app.navigationService.getHistory().map((route) => route.page),
  );
  // Compared with an empty list rather than by length, so that a failure names the pages that
  // shouldn't have been there.
  expect(shown.filter((name) => name.startsWith('Medication'))).toEqual([]);
  // Back goes from the conditions to the list of allergies, and once more to the question of
  // whether there are any.
  await patient.press('mobileNavBack');
  await patient.reaches('GeneralAllergiesPage');
  await patient.press('mobileNavBack');
  await patient.reaches('GeneralAllergiesQuestionPage');
  await patient.pressText('No');
  await patient.sees('This answer removes what is listed: Peanuts.');
  // Declining keeps the list, which is why Peanuts can still be removed on the page that the
  // second Yes opens.
  await patient.press('confirmModalDeny');
  await patient.pressText('Yes');
  await patient.reaches('GeneralAllergiesPage');
  await patient.finds('PeanutsRemove');
  await patient.press('saveChanges');
  await patient.reaches('MedicalConditionsQuestionPage');
  await patient.pressText('No');

  await patient.webUI.getByText('It’s my niño’s cough').waitFor();
  // count() doesn't wait, so the review must have been seen first, as it was in the line before. A
  // visit for now has no time to edit.
  expect(await patient.webUI.getByRole('link', { name: 'Edit: Time' }).count()).toBe(0);
  await tapInWebUI('Cancel');
  // The No answers whether to cancel, so the request stays and can be submitted.
  await patient.pressText('No');
  await tapInWebUI('Submit');
  await patient.reaches('VideoChatPage');
  // The service's own record and not a copy for the test: the transitions below are applied to it,
  // and the survey is read from it at the end.
  const visit = newestVisit();
  expect(visit).toMatchObject({ state: 'submitted', patient_id: application.user(ELENA).id });
  expect(await application.countRequests('create_terms_agreement')).toBe(1);
  // An exact comparison of the whole history. Apart from the allergy added on the way, nothing may
  // differ from having nothing to report.
  expect(application.healthRecordOf(ELENA)?.['phh']).toEqual({
    ...NOTHING_TO_REPORT,
    allergies_general: ['Peanuts'],
  });

  // No provider's browser takes part. The visit is begun and ended in the service itself, and the
  // patient's page must follow.
  transition(application.world, application.user('provider'), visit, 'initiate');
  transition(application.world, application.user('provider'), visit, 'end');
  await patient.reaches('VisitSurveyPage');
  // Several questions offer this rating, and only the first is answered. The survey is therefore
  // expected to hold one 4 and two empty responses.
  await patient.press(patient.all('rating4').first());
  // Set before Next is pressed, because the page that follows is the one to be hit. It must appear
  // although its first answer is an error.
  await failOnce({ path: '/select_patient', status: 502 });
  await patient.press('next');
  await patient.webUI.getByText('Who is this visit for?').waitFor();
  await pressDeviceBack();
  await patient.reaches('UpcomingVisitPage');
  // Back doesn't leave the application while the next page is on its way.
  await failOnce({ path: '/select_patient', delay: 2000 });
  await beginRequest(patient);
  // The frame is there at once, while the page inside is held back for two seconds. Back is
  // pressed in that gap.
  await patient.page.locator('iframe[title=Rareze]').waitFor();
  await pressDeviceBack();
  await patient.webUI.getByText('Who is this visit for?').waitFor();
  expect(visit['visit_survey']).toMatchObject([
    { name: 'provider', response: 4 },
    { response: null },
    { response: null },
  ]);
});

test('in a practice without a survey, a parent comes home from the child’s visit as themselves', async () => {
  // With no survey to fill in, the end of the visit has to lead straight home.
  application.world.practices.get(12)!.visit_survey = null;
  // The end of today in New York can't have passed yet, at whatever hour the test runs, so Elena
  // has a booking ahead of her.
  arrangeVisit(ELENA, { state: 'scheduled', scheduled_at: moment.tz(NEW_YORK).endOf('day').toISOString() });
  const visit = arrangeVisit(NOAH, { state: 'submitted' });
  // Points the parent's account at the child's visit, so that signing in as Elena opens Noah's
  // call.
  application.user(ELENA).current_visit_id = visit.id;
  await signIn();
  await patient.reaches('VideoChatPage');
  // The transitions below happen in the service at once. A page that wasn't listening yet would
  // miss them and stay in the call.
  await listens(patient);
  for (const step of ['initiate', 'end'] as const)
    transition(application.world, application.user('provider'), visit, step);
  await patient.reaches('UpcomingVisitPage');
  const actingUser = () => app.store.selectors.getCurrentUserID(app.store.getState());
  // The visit was Noah's, but after it the application must act for Elena again.
  expect(await patient.page.evaluate(actingUser)).toBe(application.user(ELENA).id);
});

test('in Spanish, from Tokyo: a child is booked at a New York time beyond the next change of the clocks', async () => {
  // The overridden time zone makes New York count for her, although the device is set to Tokyo.
  Object.assign(application.user(ELENA), { locale: 'es', has_overridden_timezone: true });
  // Every month has a 20th, so adding months never shifts the day.
  const month = moment.tz(NEW_YORK).startOf('month').add(2, 'months').date(20);
  // Goes on until summer time differs from today's. In June the search starts at 20 August and
  // stops at 20 November; in January 20 March fits at once.
  while (month.isDST() === moment.tz(NEW_YORK).isDST()) month.add(1, 'month');
  // Counted from the first of this month, and cut to whole months: from 1 June to 20 November it
  // is 5, the number of presses that bring the calendar there.
  const steps = month.diff(moment.tz(NEW_YORK).startOf('month'), 'months');
  await signIn({ locale: 'es-MX', timezoneId: 'Asia/Tokyo' });
  await askFor(NOAH, 'Visita general');
  await patient.reaches('SelectProviderPage');
  // A screen reader reads the page out in that language.
  expect(await patient.page.locator('html').getAttribute('lang')).toBe('es');
  await patient.press('scheduleVisit0');
  await patient.reaches('ScheduleVisitPage');
  // The answer for the first month comes last, and the steps don't wait for the spinner.
  await failOnce({ path: '/appointment_times', delay: 1500 });
  // dispatchEvent fires the click without first waiting for the button to be clickable, so the
  // presses follow each other while months are still loading.
  for (let step = 0; step < steps; step += 1)
    await patient.page.getByTestId('calendarNextMonth').dispatchEvent('click');
  await patient.press('calendarDay20');
  const slot = patient.page.getByTestId(/^timeSlot/).nth(3);
  // Read before the tap, as it is needed twice: to find the time on the review, and to check what
  // was booked.
  const caption = await slot.innerText();
  await slot.tap();
  await patient.press('next');
  await explain('Dolor de oído');

  await patient.webUI.getByText(caption).waitFor();
  const visit = newestVisit();
  // Another time, chosen on another device, isn't the one that the patient reads.
  visit.scheduled_at = inDays(9);
  await tapInWebUI('Enviar');
  await patient.reaches('UpcomingVisitPage');
  expect(visit).toMatchObject({ state: 'scheduled', patient_id: application.user(NOAH).id });
  // The caption holds the zone as well, so for 20 November and "9:45 AM EST" both must match. A
  // time worked out with today's offset would be an hour off and fail.
  expect(moment.tz(visit.scheduled_at, NEW_YORK).format('YYYY-MM-DD h:mm A z')).toBe(
    `${month.format('YYYY-MM-DD')} ${caption}`,
  );
  await patient.sees(NOAH);
});

test('a patient who can’t be changed is told of, and a request that can’t be opened leaves nobody without a page', async () => {
  cancelBookings();
  arrangeVisit(NOAH, { state: 'unsubmitted' });
  const lily = application.user(LILY);
  // Kept to be put back. The first refusal is the service's own, because Lily doesn't belong to
  // the practice of this request.
  const practices = lily.practice_ids;
  // She belongs to Lakeside Clinic alone.
  lily.practice_ids = [13];
  await signIn();
  await tapInWebUI('Edit: Patient');
  await tapInWebUI(LILY);
  await patient.sees('Invalid parameters');
  await patient.press('alertModalConfirm');
  await patient.webUI.getByText('Cough').waitFor();
  // From here on Lily could be chosen, so the next refusal comes from the fault alone, with a
  // message of its own.
  lily.practice_ids = practices;

  await failOnce({ path: '/update_patient', status: 422, body: { errors: ['Not for her'] } });
  await tapInWebUI('Edit: Patient');
  await tapInWebUI(LILY);
  await patient.sees('Not for her');
  await patient.press('alertModalConfirm');
  // After a refusal the review must be back with the request as it was, and not an empty page.
  await patient.webUI.getByText('Cough').waitFor();

  await tapInWebUI('Edit: Patient');
  await patient.webUI.getByText('Who is this visit for?').waitFor();
  // Set directly and not through failOnce, so no limit of one answer is given.
  await application.control('faults', { path: '/providers/bulk_show', status: 503 });
  const asked = await application.countRequests('/providers/bulk_show');
  await tapInWebUI(LILY);
  // Waits until the application has really asked for the providers. Without this, the check below
  // could pass before the choice had any effect.
  await expect.poll(() => application.countRequests('/providers/bulk_show')).toBeGreaterThan(asked);
  await patient.webUI.getByText('Who is this visit for?').waitFor();
});

test('an unfinished request is taken up, survives a failed submission, and no link from outside submits it', async () => {
  cancelBookings();
  const visit = arrangeVisit(NOAH, { state: 'unsubmitted' });
  application.user(ELENA)['card'] = { id: 1, last4: '1111', kind: 'Visa' };
  await signIn();
  await patient.webUI.getByText('Cough').waitFor();
  // The address names the flow that submits, with force and the ID of a real request. All it may
  // do is show the review, where the patient can still be edited.
  await patient.page.goto(
    application.address(`r?command=navigate&flow=nuvSubmitVisit&nuv=true&force=true&visitID=${visit.id}`),
  );
  await tapInWebUI('Edit: Patient');
  // Opens one question for Lily before she is chosen, so the change of patient has to pass through
  // it on the way back to the review.
  application.answerHealthQuestions(LILY, { medications: [] });
  await tapInWebUI(LILY);
  await patient.reaches('MedicationsQuestionPage');
  await patient.pressText('No');
  await patient.webUI.getByText('Cough').waitFor();
  // A submission sends one such request, as the first test shows, so none at all means that the
  // link submitted nothing.
  expect(await application.countRequests('create_terms_agreement')).toBe(0);

  // Loads the application anew from its plain address, and the unfinished request must be found
  // again.
  await patient.page.goto(application.address());
  await tapInWebUI('Edit: Reason for visit');
  await explain('Fever');
  await failOnce({ path: '/transition/submit', status: 503 });
  // On the way back from the web UI the line breaks just as the session is taken up again.
  await patient.page.route(
    '**/sign_in.json',
    async (route) => {
      // The abort is set up only when the sign-in is asked for. Set up earlier, it could hit a
      // reading of the user that has nothing to do with the way back. Both routes work once, so
      // the next try gets through.
      await patient.page.route('**/current_user?*', (reading) => reading.abort(), { times: 1 });
      await route.continue();
    },
    { times: 1 },
  );
  await tapInWebUI('Submit');
  await patient.press('backToReview');
  // The provider has gone off duty since the request was begun, and others may take it.
  application.user('provider').is_available = false;
  // The service's bare error code must reach the patient as a sentence about the payment card.
  await failOnce({ path: '/transition/submit', status: 422, body: { errors: ['preauth-error'] } });
  await tapInWebUI('Submit');
  await patient.sees('The payment card for this visit was refused.');
  await patient.press('backToReview');
  // The cancellation fails as well, and has to leave a request that can still be submitted.
  await failOnce({ path: '/cancel_visit', status: 503 });
  await tapInWebUI('Cancel');
  await patient.pressText('Yes');
  await patient.press('backToReview');
  // Neither a way back that fails at first nor a lost answer keeps the patient from the call.
  await failOnce({ path: '/sign_in.json', status: 503 });
  // The service submits the visit, but the patient's device never hears of it. The call must open
  // all the same.
  await failOnce({ path: '/transition/submit', isCarriedOut: true });
  // Makes the request a day old just before the last submission, so its age may not keep the
  // patient from the call either.
  visit.created_at = inDays(-1);
  await tapInWebUI('Submit');
  await patient.reaches('VideoChatPage');
  // The request began as Noah's. Lily as its patient, and "Fever" as its reason, show that both
  // changes outlived the failures.
  expect(visit).toMatchObject({ state: 'submitted', patient_id: application.user(LILY).id });
  expect(application.documentOf(visit)?.['reason']).toMatchObject({ response: 'Fever' });
});

test('words that were left on another device replace none in a visit that is over', async () => {
  cancelBookings();
  const visit = arrangeVisit(ELENA, { state: 'unsubmitted' });
  await signIn();
  await tapInWebUI('Edit: Reason for visit');
  // Typed but not sent with Next, so the words exist only on this device when the chart changes
  // elsewhere.
  await giveReason(patient, 'Cough and');
  await listens(patient);
  // The patient has gone on elsewhere, and the provider has written the complaint.
  const { vault_id, health_doc_id } = visit;
  // A copy of the whole document in which only the reason differs, since the write below takes a
  // full document.
  const chart = { ...application.documentOf(visit), reason: { name: 'reason', response: 'Bronchitis' } };
  application.world.vault.write(vault_id, health_doc_id, chart);
  // Comes after the write, so the provider's words are in the chart by the time the visit is
  // announced as over.
  changeState(application.world, visit, 'completed');
  // The label changes when the page has heard that the visit is over. Going on sooner would test
  // an ordinary save.
  await expect.poll(() => patient.control('visitDetailsBack').innerText()).toBe('Back');
  // Next still sends a PATCH. Its answer is awaited, because the document could be right merely
  // for not having been written to yet.
  const saving = patient.page.waitForResponse((answer) => answer.request().method() === 'PATCH');
  await goOn(patient);
  await saving;
  expect(application.documentOf(visit)?.['reason']).toMatchObject({ response: 'Bronchitis' });
});

test('a No removes no allergy that could not be read when it was asked about', async () => {
  cancelBookings();
  arrangeVisit(ELENA, { state: 'unsubmitted' });
  application.answerHealthQuestions(ELENA, { allergies_general: ['Peanuts'] });
  const path = `/documents/${application.user(ELENA).vault_health_doc_id}`;
  // Two switches that the route reads at each request: whether the vault is down, and whether the
  // patient has answered.
  let [isDown, isGiven] = [true, false];
  // Handed over as prepare, so the route is there before the sign-in first reads the document.
  await signIn({}, (page) =>
    page.route(`**${path}*`, async (route) => {
      // While the vault is down, each reading fails at once. Later ones are held until the No has
      // been given, and then go through to the service.
      if (isDown) return route.fulfill({ status: 500 });
      await expect.poll(() => isGiven).toBe(true);
      return route.fallback();
    }),
  );
  await patient.reaches('GeneralAllergiesQuestionPage');
  // The vault is back, and the answer is given before the list has come.
  isDown = false;
  // With a known list, No asks before it removes anything, as in the first test. Here the list is
  // unknown, so no such question can be put.
  await patient.pressText('No');
  // Releases the reading, so the list with Peanuts arrives only after the No.
  isGiven = true;
  await patient.webUI.getByText('Cough').waitFor();
  expect(application.healthRecordOf(ELENA)?.['phh']).toMatchObject({ allergies_general: ['Peanuts'] });
});

test('booked visits are moved, confirmed and canceled, each the one that was chosen', async () => {
  const moved = arrangeVisit(NOAH, { state: 'scheduled', scheduled_at: inDays(4) });
  // Shared with the check at the end of the test, so that what should stay unchanged is stated
  // once.
  const booked = { state: 'scheduled', scheduled_at: inDays(5), needs_patient_confirmation: true } as const;
  // Its check-in time passed yesterday, so the announcement is due as soon as the service's clock
  // is worked through.
  const confirmed = arrangeVisit(LILY, { ...booked, check_in_at: inDays(-1) });
  // The service announces the time now, and not while the patient looks at the home patient.
  passTime(application.world);
  await signIn();
  await patient.reaches('UpcomingVisitPage');
  await patient.press('scheduledCheckinModalDismissButton');
  await patient.press('checkInVisit2');
  await explain('Cough');
  await patient.reaches('ScheduleVisitPage');
  // The practice moves it just then.
  await listens(patient);
  // inDays gives full hours, so this is seven minutes past one: at 14:37 it comes out as 14:07 six
  // days from now.
  const movedTo = moment(inDays(6)).add(7, 'minutes').toISOString();
  confirmed.scheduled_at = movedTo;
  // The state stays the same. The call is made so that the service tells the page of the new time.
  changeState(application.world, confirmed, 'scheduled');
  // Waits until the store holds the new time. Otherwise the slot could be looked for among the old
  // ones.
  await patient.page.waitForFunction(
    ([id, time]) => app.store.selectors.getVisit(app.store.getState(), id)?.scheduled_at === time,
    [confirmed.id, movedTo] as const,
  );
  // It is no time that others could book.
  await patient.finds(new RegExp(`^timeSlot${moment.tz(movedTo, NEW_YORK).format('h:mm A')}`));
  await patient.press('next');
  await patient.webUI.getByText(LILY).waitFor();
  expect(await patient.webUI.getByRole('link', { name: /Edit: (Patient|Visit Type|Provider)/ }).count()).toBe(
    0,
  );
  // And once more while the patient reads the former time.
  const lastMovedTo = inDays(7);
  // Changed in the record alone, without changeState, so the page isn't told and still shows the
  // former time when Submit is pressed.
  confirmed.scheduled_at = lastMovedTo;
  await tapInWebUI('Submit');
  await patient.sees('has changed since you reviewed it');
  // The refused submission must not have confirmed a time that the patient never saw.
  expect(confirmed.needs_patient_confirmation).toBe(true);
  await patient.press('backToReview');
  // It is confirmed, and the other one moved, but the answer that says so is lost: another press does no harm.
  const submitTwice = async (path: string) => {
    // The first Submit is carried out but looks like a failure. The second one then meets a visit
    // that is changed already, and must lead home instead of to an error.
    await failOnce({ path, isCarriedOut: true });
    await tapInWebUI('Submit');
    await patient.press('backToReview');
    await tapInWebUI('Submit');
    await patient.reaches('UpcomingVisitPage');
  };
  await submitTwice('/confirm_scheduled_visit');

  await patient.press('rescheduleVisit1');
  await patient.reaches('ScheduleVisitPage');
  // The practice gives it to a colleague, who has other times.
  const { id: colleagueID } = application.user('Daniel Whitlock');
  await listens(patient);
  moved.preferred_physician_id = colleagueID;
  changeState(application.world, moved, 'scheduled');
  // Exactly one request for the colleague's times: the page has to ask for them, and only once.
  await expect.poll(() => application.countRequests(`/${colleagueID}/appointment_times`)).toBe(1);
  await patient.press('calendarNextMonth');
  await patient.press('calendarDay20');
  // Another day needs another time, whatever the store hears of meanwhile.
  await patient.page.evaluate(
    (id) => app.store.multiDispatchUpdate({ data: { visits: [{ id, vtime: 1 }] } }),
    moved.id,
  );
  // A day has been chosen but no time on it. The update from the store may not bring the former
  // time back and so enable Next.
  expect(await patient.control('next').isDisabled()).toBe(true);
  await patient.press(patient.all(/^timeSlot/).first());
  await patient.press('next');
  await patient.webUI.getByText(NOAH).waitFor();
  // The way back from the calendar drops the new time.
  await tapInWebUI('Edit: Time');
  // Leaves the calendar without a choice, so the visit has to be rescheduled from the start.
  await patient.press('visitDetailsBack');
  await patient.press('rescheduleVisit1');
  await patient.press('calendarNextMonth');
  await patient.press('calendarDay20');
  await patient.press(patient.all(/^timeSlot/).first());
  await patient.press('next');
  await submitTwice('/update_scheduled_visit_date');
  // The later keys win over those spread from booked: the time and the confirmation have changed,
  // and the rest must be as arranged.
  expect(confirmed).toMatchObject({
    ...booked,
    scheduled_at: lastMovedTo,
    needs_patient_confirmation: false,
  });
  // Only the day is compared, as whichever slot came first was taken.
  expect(moment.tz(moved.scheduled_at, NEW_YORK).date()).toBe(20);

  // The number is the visit's place in the list. Noah's was 1 before, but its new date, the 20th
  // of the next month, lies after Lily's in seven days, so it is 2 now.
  await patient.press('cancelVisit2');
  await patient.press('cancelButton');
  await patient.page.getByRole('radio').first().tap();
  await patient.press('submitButton');
  // The details are written to the visit's document, apart from its state, so each is waited for
  // on its own.
  await expect.poll(() => application.documentOf(moved)?.['cancel_details']).toBeDefined();
  // Both states are compared together: canceling Lily's visit instead of Noah's would fail here.
  await expect.poll(() => [confirmed.state, moved.state]).toEqual(['scheduled', 'canceled']);
});

test('whoever takes up a request after its time chooses another from this month on', async () => {
  cancelBookings();
  // Sixty days back, so the calendar would open on a past month if it went by the request's own
  // time.
  arrangeVisit(NOAH, { state: 'unscheduled', scheduled_at: inDays(-60) });
  await signIn();
  await patient.reaches('ScheduleVisitPage');
  await patient.reads(moment.tz(NEW_YORK).format('MMMM'));
  // The old time may not count as a choice, so there is no going on before a new one is picked.
  expect(await patient.control('next').isDisabled()).toBe(true);
});

test('a request that was begun at another practice is taken up there, and only when its patient wants to', async () => {
  const { world } = application;
  // Opens a new person on each call, because the two halves of the test each need a sign-in of
  // their own.
  const family = () => Person.open(application, 'family');
  const { id: visitTypeID } = world.visitTypes.find(({ practice_id }) => practice_id === JUNIPER)!;
  arrangeVisit('Mateo Delgado', {
    state: 'unsubmitted',
    practice_id: JUNIPER,
    visit_type_id: visitTypeID,
    preferred_physician_id: application.user('clinician').id,
  });
  // The family still has bookings in this half, so the request isn't opened by itself. It waits in
  // the menu until somebody resumes it.
  patient = await family();
  await patient.signIn();
  await patient.pressButton('Menu');
  await patient.press('resumeVisit');
  await patient.reads('Mateo Delgado · Juniper Children’s Clinic');

  // Mateo's request is unsubmitted and so isn't canceled. With no bookings left, the second
  // sign-in goes straight into it.
  cancelBookings();
  patient = await family();
  await patient.signIn();
  await patient.reaches('GeneralAllergiesQuestionPage');
  await patient.pressButton('Menu');
  await patient.press('switchPractice');
  await patient.press('practiceSelect');
  await patient.pressText('Harbor Family Health');
  await patient.press('practiceSelectContinue');
  // After the switch a new request begins at the chosen practice, and the one at the other
  // practice doesn't follow.
  await patient.webUI.getByText('Who is this visit for?').waitFor();
});

test('a child is asked for at their own practice while a parent has chosen one that they don’t belong to', async () => {
  // beforeEach answers only for the three Marshes, so Bruno's questions have to be answered here.
  application.answerHealthQuestions('Bruno Delgado');
  patient = await Person.open(application, 'family');
  await patient.signIn();
  await patient.reaches('UpcomingVisitPage');
  // Switches within the running page, so the parent's choice is in force when the request for
  // Bruno begins.
  await patient.page.evaluate((id) => app.changePractice({ id, handle: 'juniper' }), JUNIPER);
  await beginRequest(patient);
  await choosePatient(patient, 'Bruno Delgado');
  await chooseVisitType(patient, 'General visit');
  await patient.press('seeNow0');
  await patient.reaches('VisitDetailsPage');
  // The ID tells the types apart where a name might not: it must be the type of Bruno's own
  // practice and not one of Juniper's.
  expect(newestVisit()).toMatchObject({
    patient_id: application.user('Bruno Delgado').id,
    visit_type_id: GENERAL,
  });
});

test('a link to an appointment at another practice opens it there', async () => {
  const { id } = application.world.visits.find(
    ({ state, practice_id }) => state === 'scheduled' && practice_id === JUNIPER,
  )!;
  patient = await Person.open(application, 'family');
  await patient.signIn();
  await patient.reaches('UpcomingVisitPage');
  const link = `r?command=navigate&flow=editVisit&page=ScheduleVisitPage&visitID=${id}`;
  await patient.page.goto(application.address(link, 'family'));
  await patient.reaches('ScheduleVisitPage');
  // The pattern is tied to the end of the text, so the practice has to be the last thing the
  // heading names.
  await patient.reads(/ · Juniper Children’s Clinic$/);
});

test('a type without a choice of provider makes one visit, also when it is chosen again', async () => {
  for (const id of [GENERAL, SKIN])
    Object.assign(application.world.visitTypes.get(id) ?? {}, { force_first_available: true });
  Object.assign(application.user(ELENA), { card: { id: 1, last4: '4242', kind: 'Visa' } });
  // Twenty types that are no longer offered come before all others but one.
  const { visitTypes } = application.world;
  // The types are put in a new order: all but the general one are taken out, twenty copies named
  // "Former" with the IDs 100 to 119 are added, and the others are added again behind them.
  const others = visitTypes.where(({ id }) => id !== GENERAL);
  for (const { id } of others) visitTypes.remove(id);
  for (let count = 0; count < 20; count += 1)
    visitTypes.add({ ...others[0]!, id: 100 + count, name: 'Former' });
  for (const visitType of others) visitTypes.add(visitType);
  await signIn();
  await askFor(ELENA);
  await explain('Rash');
  await tapInWebUI('Edit: Visit Type');
  await patient.reaches('VisitTypePage');
  // Rows count from 0, so this is the twentieth. Scrolling there comes first because "Skin visit"
  // stands behind the former types.
  await patient.control('rowClick19').scrollIntoViewIfNeeded();
  await chooseVisitType(patient, 'Skin visit');
  await patient.webUI.getByText('Skin visit').waitFor();
  await patient.webUI.getByText('$45.00').waitFor();
  // The second choice of a type changed the visit that was there instead of creating another.
  expect(await application.countRequests('/visits.json')).toBe(1);
  expect(newestVisit()).toMatchObject({ visit_type_id: SKIN, prefers_first_available: true });

  // Another device makes it their son's while the patient reads it.
  Object.assign(newestVisit() ?? {}, { patient_id: application.user(NOAH).id });
  // The record has changed but the page hasn't been told, so Submit must be refused. Only after
  // the review has shown Noah does the same press go through.
  await tapInWebUI('Submit');
  await patient.sees('has changed since you reviewed it');
  await patient.press('backToReview');
  await patient.webUI.getByText(NOAH).waitFor();
  await tapInWebUI('Submit');
  await patient.reaches('VideoChatPage');
});

test('whoever has said where they are isn’t asked again, also after the web UI', async () => {
  // Some services keep the block for each request.
  const isBlocked = { get: () => true, set: () => undefined, enumerable: true };
  // The getter reports a block at all times and the setter drops what is written, so the service
  // can't clear it. The application has to remember by itself that the location was given.
  Object.defineProperty(application.user(ELENA), 'is_location_blocked', isBlocked);
  await signIn();
  await beginRequest(patient);
  await choosePatient(patient, ELENA);
  const locate = async () => {
    await patient.reaches('VerifyLocationPage');
    await patient.choose('stateSelect', 'Texas');
    await patient.tick('confirmCheckBox');
    await patient.press('continue');
  };
  // Longer than the 1000 ms in which the select must turn disabled, so that can be seen only while
  // the state is still being saved.
  await application.control('faults', { path: '/set_location_override', delay: 1500, times: 1 });
  await locate();
  // While it is being saved, no other state can be chosen.
  await expect.poll(() => patient.control('stateSelect').isDisabled(), { timeout: 1000 }).toBe(true);
  await patient.reaches('VisitTypePage');
  // Going back to the page on purpose lets the patient give the location again.
  await pressDeviceBack();
  await locate();
  await patient.reaches('VisitTypePage');

  await goTo(patient, 'patientHome');
  // askFor has no step for the location page, so it would get stuck if the patient were asked once
  // more.
  await askFor(ELENA);
  await patient.reaches('SelectProviderPage');
});
