// Looking back at visits, being called to one, and going on and off call.
import moment from 'moment';
import { expect, test } from 'vitest';
import { transition } from '../service/visits/states';
import { runFreshApplication } from './fixture';
import type { Person, View } from './person';
import { enter, goTo, listens } from './shortcuts';

/**
 * The tests below all work through this one object: pages are entered with it, and its world,
 * users and faults are reached from it.
 */
const application = await runFreshApplication();

/**
 * Returns only once `listens` has resolved, so a test can change something on the service side
 * straight after and expect the page to show it.
 */
async function comeIn(name: string, device?: View): Promise<Person> {
  const person = await enter(application, name, { device });
  await listens(person);
  return person;
}

/**
 * Starts from any page that shows the Menu button, and resolves on the history page, so the caller
 * can press an entry at once.
 */
async function openHistory(person: Person): Promise<void> {
  await person.pressButton('Menu');
  await person.pressText('Visit History');
  await person.reaches('VisitHistoryPage');
}

/**
 * The wait for the response is set up before the press and awaited after it, because a quick
 * answer could otherwise pass before anyone looks for it. Only the content type is checked, not
 * the document itself. The caption is a parameter because patients press "Download" and providers
 * "Download Summary".
 */
async function downloadsSummary(person: Person, caption: string): Promise<void> {
  const downloaded = person.page.waitForResponse(/\/summary/);
  await person.pressText(caption);
  expect((await downloaded).headers()['content-type']).toContain('pdf');
}

test('a patient opens a child’s past visit and records, then a visit of their own, and its summary', async () => {
  // The answers are given before the patient enters, so that they are in place when the chart is
  // read.
  application.answerHealthQuestions('Noah Marsh', { allergies_general: ['Pollen'] });
  const patient = await comeIn('patient');
  await openHistory(patient);
  await patient.pressText('Noah Marsh');
  await patient.reads('Ear ache');
  // The signed-in user is the parent, Elena Marsh, so this tells whether the page has taken over
  // the child as its subject.
  expect(await patient.control('pageSubject').textContent()).toBe('Noah Marsh');
  await patient.pressText('Patient Details');
  await patient.pressText('General Allergies');
  await patient.reads('Pollen');
  // Three pages were opened on top of the history: the visit, the chart and the allergies. Each
  // Back must undo exactly one of them, in reverse order.
  for (const page of ['PatientChartPage', 'VisitInfoPage', 'VisitHistoryPage']) {
    await patient.pressText('Back');
    await patient.reaches(page);
  }
  // In the patient's history the child's visit is found by the child's name, and the parent's own
  // by the name of the doctor.
  await patient.pressText('Dr. Priya Raman');
  await patient.reads('A mole that has changed');
  await downloadsSummary(patient, 'Download');

  // The menu leads to the pages of whom it names: of the child, whose records are open, until the parent comes home.
  const searchPharmacy = async (name: string) => {
    await patient.pressButton('Menu');
    // The name is compared before the menu item is pressed, and again on the page it leads to, so
    // a menu and a page that disagree are told apart.
    expect(await patient.control('sideMenuUserName').textContent()).toBe(name);
    await patient.pressText('Pharmacy Search');
    await patient.reaches('PharmacySearchPage');
    expect(await patient.control('pageSubject').textContent()).toBe(name);
  };
  await openHistory(patient);
  await patient.pressText('Noah Marsh');
  await patient.pressText('Patient Details');
  await patient.reaches('PatientChartPage');
  await searchPharmacy('Noah Marsh');
  await patient.pressButton('Menu');
  // Pressed by its id and not by its caption. Arriving on this page ends the child's turn as
  // subject, which is why the next search expects Elena Marsh.
  await patient.press('sideMenuItem-UpcomingVisitPage');
  await patient.reaches('UpcomingVisitPage');
  await searchPharmacy('Elena Marsh');
});

test('a provider opens a past visit’s summary and details, and returns to the waiting room', async () => {
  const provider = await comeIn('provider');
  await openHistory(provider);
  await provider.pressText('Hannah Cole');
  await provider.reaches('VisitSummaryPage');
  await downloadsSummary(provider, 'Download Summary');
  await provider.pressText('Visit Details');
  await provider.reads('Cough that will not go away');
  await provider.pressText('Back');
  await provider.pressText('Return to Waiting Room');
  await provider.reaches('WaitingRoomPage');
});

test('a search narrows the history, and the side bar of a past visit leaves with the page', async () => {
  const patient = await comeIn('patient', 'desktop');
  await goTo(patient, 'visitHistory');
  await patient.reads('Dr. Priya Raman');
  const search = patient.field('Search');
  // The search is carried out on Enter here. The term without matches comes first, so that the
  // entry found afterwards must have come back through the second search.
  await search.fill('Nobody');
  await search.press('Enter');
  await patient.reads('Sorry, there are no visits that match your search criteria');
  await search.fill('Raman');
  await search.press('Enter');
  await patient.pressText('Dr. Priya Raman');
  // Looked for inside the side bar, so that the same words elsewhere on the page would not count.
  await patient.page.getByTestId('sideBar').getByText('A mole that has changed').waitFor();
  // A patient reads the whole visit there, and is not asked to send it to another system.
  await patient.press('patientProfileSideBarTab');
  await patient.press(patient.button('Details'));
  await patient.pressText('A mole that has changed');
  await patient.reads('Chat was not utilized in this visit.');
  // `count` doesn't wait. The line read just before shows that the details have been drawn;
  // without it, a page still loading would also give 0.
  expect(await patient.button('Send to Records System').count()).toBe(0);
  await goTo(patient, 'patientHome');
  await patient.seesNoMore('sideBar');
  // Back in the history, one press opens the same visit.
  await goTo(patient, 'visitHistory');
  await patient.pressText('Dr. Priya Raman');
  await patient.finds('sideBar');
});

test('a patient is asked to join when the time has come, and finds back into a call that failed', async () => {
  const patient = await comeIn('patient');
  // The past visit stays in the session.
  await openHistory(patient);
  await patient.pressText('Noah Marsh');
  await patient.reads('Ear ache');
  await patient.pressButton('Menu');
  await patient.press('sideMenuItem-UpcomingVisitPage');
  await patient.reaches('UpcomingVisitPage');
  // 3 * 24 * 60 is 4320 minutes, three days, which brings the appointment close enough for the
  // patient to be asked.
  await application.control('advance', { minutes: 3 * 24 * 60 });
  await patient.sees('You have a scheduled visit in Harbor Family Health');
  // Set before the confirmation is pressed, so that the visit itself begins while the request for
  // the video session fails. The check on `begun` proves the first half of that.
  await application.control('faults', { path: 'get_video_session_info', status: 500 });
  const begun = patient.page.waitForResponse(/transition\/begin_impending/);
  await patient.press('patientStartVisitModalConfirmButton');
  expect((await begun).ok()).toBe(true);
  await patient.pressButton('Go to Home Page');
  await patient.press('rejoinVisit');
  await patient.reaches('VideoChatPage');

  // A request that fails during a reload doesn't sign the patient out.
  await application.control('faults', { path: 'current_user', status: 500, times: 1 });
  await patient.page.reload();
  await patient.reaches('VideoChatPage');

  // Nothing is left to come back to once the provider has ended it.
  await patient.pressButton('Go to Home Page');
  await patient.finds('rejoinVisit');
  // The reload gave the patient a new page, so listening has to be waited for again before the
  // service changes the visit.
  await listens(patient);
  const [visit] = application.world.visits.where(
    ({ state, patient_id }) => state === 'submitted' && patient_id === application.user('patient').id,
  );
  // The visit is still submitted here, so it is initiated before it is ended. `as const` keeps the
  // two words as literal types, which `transition` can take as steps.
  for (const step of ['initiate', 'end'] as const)
    transition(application.world, application.user('provider'), visit!, step);
  await patient.seesNoMore('rejoinVisit');
});

test('a child’s visit in another practice is joined although that practice can’t be read', async () => {
  const parent = await comeIn('family');
  await application.control('faults', { path: '/practices/', method: 'GET', status: 500, times: 1 });
  const mateo = application.user('Mateo Delgado').id;
  const { scheduled_at } = application.world.visits.find(({ patient_id }) => patient_id === mateo)!;
  // Leaves a little over 13 minutes before the visit. If it is 3000.6 minutes away, `diff` drops
  // the fraction and gives 3000, the clock moves 2987, and 13.6 minutes remain.
  await application.control('advance', { minutes: moment(scheduled_at).diff(moment(), 'minutes') - 13 });
  await parent.sees('Mateo Delgado, ');
  await parent.pressText('Yes');
  await parent.reaches('VideoChatPage');
  await parent.reads('Visit of Mateo Delgado');
  // Evaluated in the browser, where `app` is a global. The session must have moved to the practice
  // of the visit, although reading that practice failed once.
  expect(await parent.page.evaluate(() => app.store.getState().data.session.currentPracticeID)).toBe(12);
});

test('the switch takes a provider off call, and goes back when the service refuses', async () => {
  // Within their hours they would be asked first.
  await application.control('faults', {
    path: 'schedule_blocks',
    status: 200,
    body: { schedule_blocks: [] },
  });
  // Enters after the empty schedule has been set up, so the page never gets other blocks to ask
  // about.
  const provider = await comeIn('provider', 'desktop');
  const toggle = provider.page.getByRole('switch', { name: 'On call' });
  // Asks the service for the user instead of looking at the switch, so that what is shown and what
  // is stored can be compared.
  const isAvailable = () =>
    provider.page.evaluate(async () => (await app.rarezeAPI('getUser', {}))?.current_user?.is_available);

  // With `times: 1` only the first press is refused, and the second one below goes through without
  // the fault being cleared.
  await application.control('faults', {
    path: 'toggle_availability',
    status: 422,
    body: { errors: ['Not now'] },
    times: 1,
  });
  await toggle.click();
  await provider.sees('Not now');
  await provider.reads('ON CALL');
  expect(await isAvailable()).toBe(true);

  await provider.pressButton('Close');
  await toggle.click();
  await provider.reads('UNAVAILABLE');
  // Polled, because the caption may change before the service has stored the new value.
  await expect.poll(isAvailable).toBe(false);
});

test('going off call against the calendar is asked about first', async () => {
  // The block runs from 2000 to 2100, so whatever time the application takes as now falls inside
  // it.
  const block = {
    available: true,
    begin_datetime: '2000-01-01T00:00:00Z',
    end_datetime: '2100-01-01T00:00:00Z',
  };
  await application.control('faults', {
    path: 'schedule_blocks',
    status: 200,
    body: { schedule_blocks: [block] },
  });
  const provider = await comeIn('provider', 'desktop');
  // The question depends on the schedule, so the switch is pressed only after the one block has
  // reached the store. An earlier press could go through unasked.
  await provider.page.waitForFunction(() => {
    const { selectors, getState } = app.store;
    return selectors.getCurrentUser(getState())?.schedulability?.schedule_blocks?.length === 1;
  });
  const toggle = provider.page.getByRole('switch', { name: 'On call' });
  await toggle.click();
  await provider.press('confirmModalDeny');
  await provider.reads('ON CALL');
  // The dialog must be gone from the page before the next press, or its remains could cover the
  // switch or be taken for the new dialog.
  await provider.page.getByRole('dialog').waitFor({ state: 'detached' });
  await toggle.click();
  await provider.press('confirmModalConfirm');
  await provider.finds('availabilityWarning');
});
