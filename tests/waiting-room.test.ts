// A provider's day: who waits, finding them, and what is done with their visits.
import type { Page, Route } from 'playwright-core';
import { afterAll, afterEach, beforeAll, describe, expect, test, vi } from 'vitest';
import type { Visit } from '../service/records';
import { transition } from '../service/visits/states';
import { PASSWORD, TestApplication } from './application';

type View = 'phone' | 'desktop';

declare global {
  /** The sounds that the application was asked to play. */
  var played: unknown[];
}

const SOON = { timeout: 20_000 };

// Some tests lead two people through many screens, which is slow on a busy machine.
vi.setConfig({ testTimeout: 180_000 });

let application: TestApplication;

beforeAll(async () => {
  application = await TestApplication.start();
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

const world = () => application.service.world;
const person = (name: string) => world().users.find(({ first_name }) => first_name === name)!;
const waitingVisitOf = (name: string) =>
  world().visits.find(({ state, patient_id }) => state === 'submitted' && patient_id === person(name).id)!;
const documentOf = ({ vault_id, health_doc_id }: Visit) => world().vault.read(vault_id, health_doc_id);
const endDanielsVisit = () =>
  transition(world(), person('Daniel'), world().visits.find(({ state }) => state === 'active')!, 'end');
const savedView = (name: string) =>
  world()
    .own('filter_views')
    .find((view) => view['name'] === name);

const text = (page: Page, wanted: string) =>
  page.getByText(wanted, { exact: true }).filter({ visible: true }).last();
const press = (page: Page, testID: string) =>
  page.getByTestId(testID).filter({ visible: true }).last().click();
const pressButton = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last().click();
const tick = (page: Page, name: string) => page.getByRole('checkbox', { name }).click();
const arriveAt = (page: Page, name: string) =>
  page.waitForFunction((wanted) => app.store.getState().ui.currentRoute?.page === wanted, name);
const lists = (page: Page, ...names: string[]) =>
  expect
    .poll(() => page.getByText(/^(George|Sofia|Elena|Hannah|Marcus) \w+$/).allInnerTexts(), SOON)
    .toEqual(names.map((name) => person(name).full_name));

async function enter(name: string, view: View): Promise<Page> {
  const desktop = { path: '?view=desktop', viewport: { width: 1280, height: 800 } };
  const page = await application.open({ person: name, ...(view === 'desktop' && desktop) });
  await page.getByTestId('email').waitFor();
  await page.evaluate(
    async (credentials) => {
      globalThis.played = [];
      Object.defineProperty(app, 'playSound', { value: (sound: unknown) => played.push(sound) });
      await app.login(credentials);
    },
    { email: `${name}@example.test`, password: PASSWORD },
  );
  await page.waitForFunction(() =>
    app.pusher
      ?.allChannels()
      .some(({ name, subscribed }) => subscribed && name.endsWith('_notification_channel')),
  );
  return page;
}

async function openWaitingRoom(view: View, name = 'provider'): Promise<Page> {
  const page = await enter(name, view);
  await lists(page, 'George', 'Sofia');
  await text(page, 'Waiting room (2)').waitFor();
  return page;
}

async function requestVisit(): Promise<Page> {
  const { vault_vault_id, vault_health_doc_id } = person('Elena');
  const phh = {
    allergies_general: ['none'],
    allergies_medications: ['none'],
    medications: ['none'],
    conditions: ['none'],
  };
  world().vault.write(vault_vault_id, vault_health_doc_id, { insurance: { no_insurance: true }, phh });
  const page = await enter('patient', 'phone');
  const pressInWebUI = (name: string) =>
    page.frameLocator('iframe[title=Rareze]').getByRole('link', { name }).click();
  await press(page, 'homeRequestVisit');
  await pressInWebUI('Elena Marsh');
  await arriveAt(page, 'VisitTypePage');
  await press(page, 'selectVisitTypeRow0');
  await arriveAt(page, 'SelectProviderPage');
  await press(page, 'seeNow0');
  await arriveAt(page, 'VisitDetailsPage');
  await page.getByTestId('question1').fill('A dry cough');
  await press(page, 'next');
  await pressInWebUI('Submit');
  return page;
}

async function closeFilters(page: Page, view: View): Promise<void> {
  await (view === 'phone'
    ? text(page, 'Done')
    : text(page, 'PATIENT DETAILS').or(text(page, 'Patient Details'))
  ).click();
  await page.getByTestId('viewFilter').waitFor({ state: 'detached' });
}

describe.each<View>(['phone', 'desktop'])('%s', (view) => {
  test('a request appears in the list and the count, with a sound, and its visit is started', async () => {
    const page = await openWaitingRoom(view);
    await page.evaluate(() => played.splice(0));
    await requestVisit();
    await lists(page, 'George', 'Sofia', 'Elena');
    await text(page, 'Waiting room (3)').waitFor();
    expect(await page.evaluate(() => played)).toEqual(['audio/visit-appears-notification-sound.mp3']);
    if (view === 'desktop') expect(await page.getByTestId('waitingRoomCount').innerText()).toBe('5');

    const visit = waitingVisitOf('Elena');
    await press(page, 'joinVisit2');
    await page.locator('[data-route-flow=visit]').waitFor();
    // A visit that was started is pending until both sides are on the call page.
    await expect.poll(() => world().visits.get(visit.id)?.state, SOON).toBe('active');
  });

  test('filters hold across tabs, are saved as a view, and are cleared for good', async () => {
    const page = await openWaitingRoom(view);
    await press(page, 'filtersButton');
    await tick(page, 'Arrived');
    await pressButton(page, 'New View');
    await page.getByRole('textbox', { name: 'View Name' }).fill(' New arrivals ');
    await pressButton(page, 'Save View');
    await text(page, 'Rename View').waitFor();
    // Closed within the pause before a save.
    await tick(page, 'Default View');
    await closeFilters(page, view);
    await expect
      .poll(() => savedView('New arrivals'), SOON)
      .toMatchObject({ default: true, data: { patient_statuses: ['arrived'] } });
    await lists(page, 'Sofia');
    await text(page, 'Waiting room (1/2)').waitFor();

    await press(page, 'impendingSegmentTab');
    await text(page, 'Sorry, there are no patients that match your search criteria.').waitFor();
    await press(page, 'waitingSegmentTab');
    await lists(page, 'Sofia');

    await press(page, 'filtersButton');
    await press(page, 'chooseView');
    await text(page, 'Ready for me').click();
    await lists(page, 'George');
    await pressButton(page, 'Clear Filters');
    await closeFilters(page, view);
    await lists(page, 'George', 'Sofia');
    expect(await page.evaluate(() => JSON.stringify({ ...sessionStorage }))).not.toContain('arrived');

    await page.getByRole('textbox', { name: 'Search' }).fill('reyes');
    await lists(page, 'Sofia');
  });

  test('a visit is declined with a reason, which is stored', async () => {
    const page = await openWaitingRoom(view);
    const visit = waitingVisitOf('Sofia');
    await press(page, 'cancelVisit1');
    await press(page, view === 'phone' ? 'cancelButton' : 'confirmModalConfirm');
    await text(page, 'I am no longer available').click();
    await press(page, view === 'phone' ? 'submitButton' : 'visitCancelReasonModalSubmit');
    await text(page, 'Waiting room (1)').waitFor();
    await lists(page, 'George');
    await expect
      .poll(() => documentOf(visit)?.['cancel_details'], SOON)
      .toMatchObject({ reason: 'I am no longer available', initiator_role: 'provider' });
  });
});

test('a phone opens a waiting visit’s details, and takes its provider off call', async () => {
  const page = await openWaitingRoom('phone');
  await text(page, 'Sofia Reyes').click();
  await text(page, 'Itchy rash on both arms').waitFor();
  await text(page, 'Back').click();
  await arriveAt(page, 'WaitingRoomPage');
  await pressButton(page, 'Menu');
  await page.getByRole('switch').click();
  await expect.poll(() => person('Amara').is_available, SOON).toBe(false);
});

test('while a visit is being started, a press on another row calls nobody else', async () => {
  const page = await openWaitingRoom('phone');
  const [george, sofia] = [waitingVisitOf('George'), waitingVisitOf('Sofia')];
  const held = new Promise<Route>((resolve) => page.route(`**/visits/${george.id}/transition/*`, resolve));
  await press(page, 'joinVisit0');
  const start = await held;
  await press(page, 'joinVisit1');
  await text(page, 'Sofia Reyes').click();
  await start.continue();
  await text(page, 'Waiting for George Tanaka to join the call.').waitFor();
  expect([george.state, sofia.state]).toEqual(['pending', 'submitted']);
});

test('a reassigned visit moves to the colleague’s list', async () => {
  endDanielsVisit();
  const [page, colleague] = await Promise.all([openWaitingRoom('desktop'), enter('provider2', 'phone')]);
  await text(colleague, 'There are no patients waiting at the moment.').waitFor();
  await press(page, 'reassignVisit0');
  await page.getByRole('dialog').getByText('Daniel Whitlock').click();
  await pressButton(page, 'Assign');
  await press(page, 'patientReassignedSuccessfullyModalConfirm');
  await lists(page, 'Sofia');
  await text(page, 'Waiting room (1)').waitFor();
  await lists(colleague, 'George');
  await text(colleague, 'Waiting room (1)').waitFor();
});

test('an owner narrows the room to a provider, and a tab that was never opened keeps its count true', async () => {
  const page = await openWaitingRoom('desktop', 'owner');
  await text(page, 'In visit (1)').waitFor();
  endDanielsVisit();
  await text(page, 'In visit').waitFor();
  await press(page, 'filtersButton');
  await page.getByRole('menuitem').or(page.getByRole('option')).filter({ hasText: 'Priya Raman' }).click();
  await text(page, 'Waiting room (0/2)').waitFor();
  await page.getByRole('checkbox', { name: 'Priya Raman', checked: true }).waitFor();
});

test('the side bar follows the selected visit, and what is written in it stays with its patient', async () => {
  const page = await openWaitingRoom('desktop');
  const sideBar = page.getByTestId('sideBar');
  const [george, sofia] = [waitingVisitOf('George'), waitingVisitOf('Sofia')];
  await text(page, 'Sofia Reyes').click();
  await sideBar.getByText('Itchy rash on both arms').waitFor();
  await press(page, 'chartSideBarTab');
  await sideBar.getByRole('textbox', { name: 'Objective', exact: true }).fill('Pale, pulse 88');
  await text(page, 'George Tanaka').click();
  await page.getByTestId('sideBarHeader').getByText('George Tanaka').waitFor();
  await expect.poll(() => JSON.stringify(documentOf(sofia)), SOON).toContain('Pale, pulse 88');
  expect(await sideBar.getByRole('textbox', { name: 'Objective', exact: true }).inputValue()).toBe('');

  await press(page, 'eprescribeSideBarTab');
  await press(page, 'addMedicationSupply');
  await press(page, 'favPrescriptionIcon');
  await page.getByText('Use 1 Capsule twice a day.').click();
  const saved = page.waitForRequest(
    (request) => request.method() === 'POST' && request.url().endsWith('/prescriptions'),
  );
  await page.locator('[data-testid=saveRX]:not([aria-disabled=true])').click();
  expect((await saved).url() + (await saved).postData()).toContain(String(george.id));
  await sideBar.getByText('Ready for Submission').waitFor();
  expect(JSON.stringify(documentOf(george))).not.toContain('Pale');

  await press(page, 'eprescribeSideBarTab');
  await sideBar.waitFor({ state: 'hidden' });
});

test('during a call the active tab collapses the side bar, and any tab expands it and shows', async () => {
  const page = await openWaitingRoom('desktop');
  const sideBar = page.getByTestId('sideBar');
  await press(page, 'joinVisit0');
  await arriveAt(page, 'VideoChatPage');
  await sideBar.getByText('Dizzy since this morning').waitFor();
  await press(page, 'visitDetailsSideBarTab');
  await page.getByTestId('sideBarHeader').waitFor({ state: 'hidden' });
  await press(page, 'multipartySideBarTab');
  await sideBar.getByText('Attendees', { exact: true }).waitFor();
});

test('a booked visit is started early, and the history tab opens a past one and its summary', async () => {
  const page = await openWaitingRoom('desktop');
  await press(page, 'impendingSegmentTab');
  await lists(page, 'Elena', 'Hannah');
  await press(page, 'visitRowMoreLess0');
  await text(page, 'Start Visit').click();
  await pressButton(page, 'Confirm');
  await page.getByText('Your patient was notified to join the visit.').waitFor();
  await page.getByTestId('joinVisit0').waitFor();
  await press(page, 'waitingSegmentTab');

  await press(page, 'visitHistoryTab');
  await text(page, 'Hannah Cole').click();
  await page.getByTestId('sideBar').getByText('Cough that will not go away').waitFor();
  await page.getByTestId('chartBadge').waitFor();
  expect(await page.title()).toBe('Rareze | Visit History');
  const downloaded = page.waitForResponse(/\/summary/);
  await press(page, 'downloadVisit0');
  expect((await downloaded).headers()['content-type']).toContain('pdf');
  await press(page, 'waitingRoomTab');
  await page.getByTestId('sideBar').waitFor({ state: 'hidden' });
  await lists(page, 'George', 'Sofia');
});
