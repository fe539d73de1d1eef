// A provider's day: who waits, finding them, and what is done with their visits.
import type { Route } from 'playwright-core';
import { describe, expect, test } from 'vitest';
import { changeState, isBooked, transition } from '../service/visits/states';
import { runFreshApplication } from './fixture';
import {
  beginRequest,
  choosePatient,
  chooseProvider,
  chooseVisitType,
  giveReason,
  goOn,
  submitRequest,
} from './journeys/shared-steps';
import { type Person, VIEWS, type View } from './person';
import { enter, listens } from './shortcuts';

/**
 * It has to be `var`: a `let` or `const` declared here would not become a property of
 * `globalThis`, to which `recordSounds` assigns. This is a declaration for the type checker only;
 * the array itself exists in the browser page, not in the test process.
 */
declare global {
  /** The sounds that the application was asked to play. */
  var played: unknown[];
}

/**
 * These names serve twice, as keys for `application.user` and as the texts expected in the lists,
 * so they must match the pattern in `lists`.
 */
const [GEORGE, SOFIA, ELENA, HANNAH] = ['George Tanaka', 'Sofia Reyes', 'Elena Marsh', 'Hannah Cole'];

/**
 * The tests rely on the same opening state each time: `openWaitingRoom` expects George and Sofia
 * even after a test that declined Sofia's visit.
 */
const application = await runFreshApplication();

/**
 * Finds a visit only while it is submitted, so it must be called before the test starts or
 * declines that visit. The object returned is the one in the world, and later changes of state can
 * be read from it. Without a match the result is undefined in spite of the `!`, and the test fails
 * where it is first used.
 */
const waitingVisitOf = (name: string) =>
  application.world.visits.find(
    ({ state, patient_id }) => state === 'submitted' && patient_id === application.user(name).id,
  )!;

/**
 * Looks for the visit by state alone and acts as Daniel Whitlock, so it must be called while his
 * is the only active visit.
 */
function endDanielsVisit(): void {
  const { world } = application;
  transition(
    world,
    application.user('Daniel Whitlock'),
    world.visits.find(({ state }) => state === 'active')!,
    'end',
  );
}

/**
 * Undefined until a view with this name is stored, which is why the caller polls.
 */
const savedView = (name: string) =>
  application.world.own('filter_views').find((view) => view['name'] === name);

/**
 * Compares names, order and number at once, and retries until they agree: `lists(provider,
 * GEORGE)` keeps failing while Sofia is still shown. It looks at the whole page, so a name
 * standing alone in a side bar counts too, while one inside a longer sentence doesn't. Somebody
 * with another first name than these five would go unnoticed.
 */
const lists = ({ page }: Person, ...names: string[]) =>
  expect
    .poll(() => page.getByText(/^(George|Sofia|Elena|Hannah|Marcus) \w+$/).allInnerTexts())
    .toEqual(names);

/** Notes in `played` the sounds from now on. */
const recordSounds = ({ page }: Person) =>
  page.evaluate(() => {
    globalThis.played = [];
    // The replacement only notes what it is given, and nothing is played. It belongs to the loaded
    // page, so a reload would bring back the original function.
    Object.defineProperty(app, 'playSound', { value: (sound: unknown) => played.push(sound) });
  });

/**
 * Besides opening the page, this settles the starting point of the tests: George is row 0 and
 * Sofia row 1, on which ids such as `joinVisit0` and `cancelVisit1` depend.
 */
async function openWaitingRoom(view: View, name = 'provider'): Promise<Person> {
  const person = await enter(application, name, { device: view });
  await listens(person);
  await lists(person, GEORGE, SOFIA);
  await person.reads('Waiting room (2)');
  return person;
}

/**
 * Goes through the whole request as a second person with a page of their own, while the provider's
 * page stays open. The health answers are set before the patient enters.
 */
async function requestVisit(): Promise<void> {
  application.answerHealthQuestions(ELENA);
  const patient = await enter(application, 'patient');
  await beginRequest(patient);
  await choosePatient(patient, ELENA);
  await chooseVisitType(patient, 'General visit');
  await chooseProvider(patient, 'Amara Osei', 'seeNow');
  await giveReason(patient, 'A dry cough');
  await goOn(patient);
  await submitRequest(patient);
}

/**
 * A phone has a Done button; in the other views a click on the patient details heading closes the
 * filters. That heading is accepted in either spelling. Resolves once the filters are gone, so the
 * list can be used again.
 */
async function closeFilters(person: Person, view: View): Promise<void> {
  await (view === 'phone'
    ? person.text('Done')
    : person.text('PATIENT DETAILS').or(person.text('Patient Details'))
  ).click();
  await person.seesNoMore('viewFilter');
}

describe.each(VIEWS)('%s', (view) => {
  test('a request appears in the list and the count, with a sound, and its visit is started', async () => {
    const provider = await openWaitingRoom(view);
    // Must come before the request, or the sound could be played before anything records it.
    await recordSounds(provider);
    await requestVisit();
    await lists(provider, GEORGE, SOFIA, ELENA);
    await provider.reads('Waiting room (3)');
    await expect
      .poll(() => provider.page.evaluate(() => played))
      .toEqual(['audio/visit-appears-notification-sound.mp3']);
    // This count is checked on the desktop only, and is a different figure from the 3 in the
    // heading of the list.
    if (view === 'desktop')
      await expect.poll(() => provider.control('waitingRoomCount').innerText()).toBe('5');

    // Taken before the visit is started, since `waitingVisitOf` no longer finds it afterwards.
    // Rows count from 0, so Elena, third in the list, is `joinVisit2`.
    const visit = waitingVisitOf(ELENA);
    await provider.press('joinVisit2');
    await provider.page.locator('[data-route-flow=visit]').waitFor();
    // A visit that was started is pending until both sides are on the call page.
    await expect.poll(() => application.world.visits.get(visit.id)?.state).toBe('active');
  });

  test('filters hold across tabs, are saved as a view, and are cleared for good', async () => {
    const provider = await openWaitingRoom(view);
    await provider.press('filtersButton');
    await provider.press(provider.page.getByRole('checkbox', { name: 'Arrived' }));
    await provider.pressButton('New View');
    // The spaces around the name are dropped on saving: the view is looked up below as "New
    // arrivals".
    await provider.field('View Name').fill(' New arrivals ');
    await provider.pressButton('Save View');
    // Shows that the view now exists, so the default box ticked next changes that view.
    await provider.reads('Rename View');
    // Closed within the pause before a save.
    await provider.press(provider.page.getByRole('checkbox', { name: 'Default View' }));
    await closeFilters(provider, view);
    await expect
      .poll(() => savedView('New arrivals'))
      .toMatchObject({ default: true, data: { patient_statuses: ['arrived'] } });
    await lists(provider, SOFIA);
    // One of the two waiting visits passes the filter, hence 1/2.
    await provider.reads('Waiting room (1/2)');

    await provider.press('impendingSegmentTab');
    // The filter set on the other tab applies here too, and none of the booked patients has
    // arrived.
    await provider.reads('Sorry, there are no patients that match your search criteria.');
    await provider.press('waitingSegmentTab');
    await lists(provider, SOFIA);

    await provider.press('filtersButton');
    await provider.press('chooseView');
    await provider.pressText('Ready for me');
    await lists(provider, GEORGE);
    await provider.pressButton('Clear Filters');
    await closeFilters(provider, view);
    await lists(provider, GEORGE, SOFIA);
    // Session storage would bring a filter back after a reload, so the cleared one must not be
    // left in it. The name "New arrivals" doesn't contain "arrived" and can't upset this check.
    expect(await provider.page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain(
      'arrived',
    );

    // The search ignores case, matches a last name, and needs no Enter here.
    await provider.field('Search').fill('reyes');
    await lists(provider, SOFIA);
  });

  test('a visit is declined with a reason, which is stored', async () => {
    const provider = await openWaitingRoom(view);
    // Found before the visit is declined, because afterwards it is no longer submitted.
    const visit = waitingVisitOf(SOFIA);
    await provider.press('cancelVisit1');
    // The steps are the same in each view, first confirming and then giving a reason, but a phone
    // has controls with other ids.
    await provider.press(view === 'phone' ? 'cancelButton' : 'confirmModalConfirm');
    await provider.pressText('I am no longer available');
    await provider.press(view === 'phone' ? 'submitButton' : 'visitCancelReasonModalSubmit');
    await provider.reads('Waiting room (1)');
    await lists(provider, GEORGE);
    // Polled, since the list may change before the reason is in the visit's document.
    await expect
      .poll(() => application.documentOf(visit)?.['cancel_details'])
      .toMatchObject({ reason: 'I am no longer available', initiator_role: 'provider' });
  });
});

test('a phone opens a waiting visit’s details, and takes its provider off call', async () => {
  // Within their hours they would be asked first.
  await application.control('faults', {
    path: 'schedule_blocks',
    status: 200,
    body: { schedule_blocks: [] },
  });
  const provider = await openWaitingRoom('phone');
  await provider.pressText(SOFIA);
  await provider.reads('Itchy rash on both arms');
  await provider.pressText('Back');
  await provider.reaches('WaitingRoomPage');
  await provider.pressButton('Menu');
  await provider.page.getByRole('switch').click();
  // Read from the service's own record, so a switch that only looks changed would not pass.
  await expect.poll(() => application.user('provider').is_available).toBe(false);
});

test('while a visit is being started, a press on another row calls nobody else', async () => {
  const provider = await openWaitingRoom('phone');
  const [george, sofia] = [waitingVisitOf(GEORGE), waitingVisitOf(SOFIA)];
  // The route handler only hands over the route and neither answers nor forwards it, so George's
  // start hangs until `continue` is called. That keeps the moment between press and answer open
  // for as long as the test needs.
  const held = new Promise<Route>((resolve) =>
    provider.page.route(`**/visits/${george.id}/transition/*`, resolve),
  );
  await provider.press('joinVisit0');
  // Once this resolves, the request is known to be under way, and the presses that follow really
  // fall within it.
  const start = await held;
  await provider.press('joinVisit1');
  await provider.pressText(SOFIA);
  await start.continue();
  await provider.reads('Waiting for George Tanaka to join the call.');
  // Both objects were found before the presses and show the present state. George's visit is
  // pending as the patient hasn't joined, and Sofia's hasn't moved.
  expect([george.state, sofia.state]).toEqual(['pending', 'submitted']);
});

test('a reassigned visit moves to the colleague’s list', async () => {
  endDanielsVisit();
  // The two enter side by side; the results come in the order of the array, whichever is ready
  // first.
  const [provider, colleague] = await Promise.all([
    openWaitingRoom('desktop'),
    enter(application, 'provider2'),
  ]);
  await listens(colleague);
  // The colleague's list is seen empty first, so George can only have got there through the
  // reassignment.
  await colleague.reads('There are no patients waiting at the moment.');
  await provider.press('reassignVisit0');
  await provider.page.getByRole('dialog').getByText('Daniel Whitlock').click();
  await provider.pressButton('Assign');
  await provider.press('patientReassignedSuccessfullyModalConfirm');
  await lists(provider, SOFIA);
  await provider.reads('Waiting room (1)');
  await lists(colleague, GEORGE);
  await colleague.reads('Waiting room (1)');
});

test('an owner narrows the room to a provider, and a tab that was never opened keeps its count true', async () => {
  const owner = await openWaitingRoom('desktop', 'owner');
  await owner.reads('In visit (1)');
  endDanielsVisit();
  await owner.reads('In visit');
  // The patient of an appointment arrives.
  const { world } = application;
  const { id } = application.user(ELENA);
  // Elena has a past visit as well, so the patient alone isn't enough to pick the appointment;
  // `isBooked` tells them apart.
  changeState(world, world.visits.find((one) => one.patient_id === id && isBooked(one))!, 'submitted');
  await owner.reads('Waiting room (3)');
  await owner.press('filtersButton');
  await owner.press('select-provider-text-field');
  await owner.press(owner.option('Priya Raman'));
  // None of the three waiting visits belongs to Priya Raman, and the total stays beside the
  // filtered count.
  await owner.reads('Waiting room (0/3)');
  // Tab only moves on from the list.
  await owner.page.keyboard.press('Tab');
  await owner.page.getByRole('checkbox', { name: 'Priya Raman', checked: true }).waitFor();
});

test('whoever goes over to another practice has their own view of its waiting room', async () => {
  const juniper = application.world.practices.find(({ handle }) => handle === 'juniper')!;
  // The view is tied to both a user and a practice, so it applies only when this clinician is in
  // this practice.
  const owner = { user_id: application.user('clinician').id, practice_id: juniper.id };
  const view = { name: 'Who is ready', default: true, data: { patient_statuses: ['ready'] } };
  // Stored before the clinician enters. As the default view it is applied without being chosen,
  // and its one status gives "Filters (1)".
  application.world.own('filter_views').add({ ...owner, ...view, area: 'waiting_room' });
  const clinician = await enter(application, 'clinician', { device: 'desktop' });
  await clinician.press('practiceSwitchButton');
  await clinician.press(`practice-switch-${juniper.id}`);
  await clinician.sees('Practice switched successfully');
  await clinician.reads('Filters (1)');
});

test('the side bar follows the selected visit, and what is written in it stays with its patient', async () => {
  const provider = await openWaitingRoom('desktop');
  const sideBar = provider.page.getByTestId('sideBar');
  const [george, sofia] = [waitingVisitOf(GEORGE), waitingVisitOf(SOFIA)];
  await provider.pressText(SOFIA);
  await sideBar.getByText('Itchy rash on both arms').waitFor();
  // George.
  await provider.reads('READY');
  await provider.press('chartSideBarTab');
  await sideBar.getByRole('textbox', { name: 'Objective', exact: true }).fill('Pale, pulse 88');
  // The patient is changed right after typing, with no save pressed. The note must still reach
  // Sofia's document, and George's field must be empty.
  await provider.pressText(GEORGE);
  await provider.page.getByTestId('sideBarHeader').getByText(GEORGE).waitFor();
  await expect.poll(() => JSON.stringify(application.documentOf(sofia))).toContain('Pale, pulse 88');
  expect(await sideBar.getByRole('textbox', { name: 'Objective', exact: true }).inputValue()).toBe('');

  await provider.press('eprescribeSideBarTab');
  await provider.press('addMedicationSupply');
  await provider.press('favPrescriptionIcon');
  await provider.pressText('Amoxicillin');
  // Set up before the press, and limited to a POST whose address ends in `/prescriptions`, so that
  // other requests don't satisfy it.
  const saved = provider.page.waitForRequest(
    (request) => request.method() === 'POST' && request.url().endsWith('/prescriptions'),
  );
  // The selector matches only once the button isn't marked as disabled, so the click waits for the
  // form to be ready.
  await provider.page.locator('[data-testid=saveRX]:not([aria-disabled=true])').click();
  // The visit's id may be in the address or in the body; joining the two accepts either.
  expect((await saved).url() + (await saved).postData()).toContain(String(george.id));
  await sideBar.getByText('Ready for Submission').waitFor();
  expect(JSON.stringify(application.documentOf(george))).not.toContain('Pale');

  // In the waiting room, pressing the tab that is already active closes the whole side bar.
  await provider.press('eprescribeSideBarTab');
  await sideBar.waitFor({ state: 'hidden' });

  await provider.pressText(SOFIA);
  await provider.page.getByTestId('sideBarHeader').getByText(SOFIA).waitFor();
  // The cancellation comes from the patient, on the service side, while the visit is selected. The
  // side bar has to close without a press by the provider.
  transition(application.world, application.user(SOFIA), sofia, 'cancel');
  await sideBar.waitFor({ state: 'hidden' });
  await lists(provider, GEORGE);
});

test('the side bar gives way again when a visit can’t be read', async () => {
  const provider = await openWaitingRoom('desktop');
  await provider.press('visitHistoryTab');
  // Set only after the waiting room and the history have loaded, so that what fails is the reading
  // of the chosen visit.
  await application.control('faults', { method: 'GET', path: '/documents/', status: 500 });
  await provider.pressText(HANNAH);
  await provider.sees('A system error occurred.');
  // Waiting for `hidden` is also met by an element that isn't there, so the error message is
  // awaited first.
  await provider.page.getByTestId('sideBar').waitFor({ state: 'hidden' });
});

test.each(VIEWS)(
  '%s: a provider who is also a patient of the practice works with their patient’s data, and not with their own',
  async (view) => {
    const user = application.user('provider');
    // Copies the first role and replaces only its name, so the rest of it, whatever it is tied to,
    // is the same for both roles. Done before entering, so that the session begins with both.
    user.roles = [...user.roles, { ...user.roles[0]!, role: 'patient' }];
    const provider = await openWaitingRoom(view);
    await provider.pressText(GEORGE);
    // A phone opens the patient's chart as a page of its own, while the other views show it in the
    // side bar, so arrival is recognised differently.
    if (view === 'phone') await provider.pressText('Patient Details');
    else await provider.page.getByTestId('sideBarHeader').getByText(GEORGE).waitFor();
    await (view === 'phone' ? provider.reaches('PatientChartPage') : provider.finds('eprescribeSideBarTab'));
    await provider.sees(GEORGE);
  },
);

test('a provider who was in their child’s visit with a colleague goes back to work from its survey', async () => {
  const parent = application.user('provider');
  // This is the visit that `endDanielsVisit` ends below, as both look for the active one. Its
  // patient is turned into the provider's child before the provider enters.
  const visit = application.world.visits.find(({ state }) => state === 'active')!;
  const child = application.world.users.get(visit.patient_id)!;
  Object.assign(child, { is_dependent: true, creator_user_id: parent.id });
  // With a current visit set, entering leads straight to the call page, and nothing has to be
  // pressed.
  parent.current_visit_id = visit.id;
  const provider = await enter(application, 'provider');
  await provider.reaches('VideoChatPage');
  await listens(provider);
  endDanielsVisit();
  await provider.reaches('VisitSurveyPage');
  await provider.press('next');
  await provider.reaches('WaitingRoomPage');
  await lists(provider, GEORGE, SOFIA);
});

test('a call begins also while the vault is away, and the patient’s answers come once it is back', async () => {
  const provider = await openWaitingRoom('desktop');
  // The fault begins once the list is loaded and lasts until it is cleared, so it covers both the
  // start of the call and the reload.
  await application.control('faults', { method: 'GET', path: '/documents/', status: 503 });
  await provider.press('joinVisit0');
  await provider.reaches('VideoChatPage');
  await provider.page.reload();
  await provider.reaches('VideoChatPage');
  const sideBar = provider.page.getByTestId('sideBar');
  await sideBar.getByText('We could not load this part of the health record.').waitFor();
  // Cleared before the retry, which would otherwise run into the same fault.
  await application.clearFaults();
  await sideBar.getByTestId('retry').click();
  await sideBar.getByText('Dizzy since yesterday').waitFor();
});

test('during a call the active tab collapses the side bar, and any tab expands it and shows', async () => {
  const provider = await openWaitingRoom('desktop');
  const sideBar = provider.page.getByTestId('sideBar');
  await provider.press('joinVisit0');
  await provider.reaches('VideoChatPage');
  await sideBar.getByText('Dizzy since yesterday').waitFor();
  // The details are already on show, so their tab is the active one, and pressing it collapses the
  // side bar. Pressing another tab then both expands it and changes its content.
  await provider.press('visitDetailsSideBarTab');
  await provider.seesNoMore('sideBarHeader');
  await provider.press('multipartySideBarTab');
  await sideBar.getByText('Attendees', { exact: true }).waitFor();
});

test('a booked visit is started early, and the history tab opens a past one and its summary', async () => {
  const provider = await openWaitingRoom('desktop');
  await provider.press('impendingSegmentTab');
  // The order matters for the ids that follow: Hannah is row 0, and Elena, whose visit is started,
  // is row 1.
  await lists(provider, HANNAH, ELENA);
  await provider.press('visitRowMoreLess1');
  await provider.pressText('Start Visit');
  await provider.pressButton('Confirm');
  await provider.sees('Your patient was notified to join the visit.');
  await provider.finds('joinVisit1');
  await provider.press('waitingSegmentTab');

  await provider.press('visitHistoryTab');
  // Hannah has a booked visit too. The complaint read in the side bar shows that the past one was
  // opened.
  await provider.pressText(HANNAH);
  await provider.page.getByTestId('sideBar').getByText('Cough that will not go away').waitFor();
  await provider.finds('chartBadge');
  // A title read once is a plain string that no assertion would retry, so it is polled until it
  // has changed.
  await expect.poll(() => provider.page.title()).toBe('Rareze | Visit History');
  const downloaded = provider.page.waitForResponse(/\/summary/);
  await provider.press('downloadVisit0');
  expect((await downloaded).headers()['content-type']).toContain('pdf');
  await provider.press('waitingRoomTab');
  // The names are compared only after the side bar has gone, since Hannah's in its header would be
  // counted as well.
  await provider.seesNoMore('sideBar');
  await lists(provider, GEORGE, SOFIA);
});
