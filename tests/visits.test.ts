// Looking back at visits, being called to one, and going on and off call.
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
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

async function enter(person: 'patient' | 'provider', view: 'phone' | 'desktop' = 'phone'): Promise<Page> {
  const desktop = { path: '?view=desktop', viewport: { width: 1280, height: 800 } };
  const page = await application.open({ person, ...(view === 'desktop' && desktop) });
  await page.waitForFunction(() => globalThis.app?.isAppReady());
  const credentials = { email: `${person}@example.test`, password: PASSWORD };
  await page.evaluate((given) => globalThis.app.login(given), credentials);
  await page.waitForFunction(() =>
    globalThis.app.pusher
      ?.allChannels()
      .some(({ name, subscribed }) => subscribed && name.endsWith('_notification_channel')),
  );
  return page;
}

const text = (page: Page, wanted: string) =>
  page.getByText(wanted, { exact: true }).filter({ visible: true }).last();
const isOn = (page: Page, name: string) => page.locator(`[data-route-page=${name}]`).waitFor();

async function openHistory(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Menu' }).last().click();
  await text(page, 'Visit History').click();
  await isOn(page, 'VisitHistoryPage');
}

async function downloadsSummary(page: Page, caption: string): Promise<void> {
  const downloaded = page.waitForResponse(/\/summary/);
  await text(page, caption).click();
  expect((await downloaded).headers()['content-type']).toContain('pdf');
}

test('a patient opens a child’s past visit, then their own, and its summary', async () => {
  const page = await enter('patient');
  await openHistory(page);
  await text(page, 'Noah Marsh').click();
  await text(page, 'Ear ache').waitFor();
  await text(page, 'Back').click();
  await text(page, 'Dr. Priya Raman').click();
  await text(page, 'A mole that has changed').waitFor();
  await downloadsSummary(page, 'Download');
});

test('a provider opens a past visit’s summary and details, and returns to the waiting room', async () => {
  const page = await enter('provider');
  await openHistory(page);
  await text(page, 'Hannah Cole').click();
  await isOn(page, 'VisitSummaryPage');
  await downloadsSummary(page, 'Download Summary');
  await text(page, 'Visit Details').click();
  await text(page, 'Cough that will not go away').waitFor();
  await text(page, 'Back').click();
  await text(page, 'Return to Waiting Room').click();
  await isOn(page, 'WaitingRoomPage');
});

test('a search narrows the history, and the side bar of a past visit leaves with the page', async () => {
  const page = await enter('patient', 'desktop');
  await page.evaluate(() => void globalThis.app.navigateTo({ flow: 'visitHistory', reset: true }));
  await text(page, 'Dr. Priya Raman').waitFor();
  const search = page.getByRole('textbox', { name: 'Search' });
  await search.fill('Nobody');
  await search.press('Enter');
  await text(page, 'Sorry, there are no visits that match your search criteria').waitFor();
  await search.fill('');
  await text(page, 'Dr. Priya Raman').click();
  await page.getByTestId('sideBar').getByText('A mole that has changed').waitFor();
  await page.evaluate(() => void globalThis.app.navigateTo({ flow: 'patientHome', reset: true }));
  await page.getByTestId('sideBar').waitFor({ state: 'hidden' });
});

test('a patient is asked to join when the time has come, and enters the visit', async () => {
  const page = await enter('patient');
  // The past visit stays in the session.
  await openHistory(page);
  await text(page, 'Noah Marsh').click();
  await text(page, 'Ear ache').waitFor();
  await page.getByRole('button', { name: 'Menu' }).last().click();
  await page.getByTestId('sideMenuItem-UpcomingVisitPage').click();
  await isOn(page, 'UpcomingVisitPage');
  await application.control('advance', { minutes: 3 * 24 * 60 });
  await page.getByText('You have a scheduled visit in Harbor Family Health').waitFor();
  const begun = page.waitForResponse(/transition\/begin_impending/);
  await page.getByTestId('patientStartVisitModalConfirmButton').click();
  expect((await begun).ok()).toBe(true);
  await page.locator('[data-route-flow=visit]').waitFor();
});

test('the switch takes a provider off call, and goes back when the service refuses', async () => {
  const page = await enter('provider', 'desktop');
  const toggle = page.getByRole('switch', { name: 'On call' });
  const isAvailable = () =>
    page.evaluate(async () => (await globalThis.app.rarezeAPI('getUser', {}))?.current_user?.is_available);

  await application.control('faults', {
    path: 'toggle_availability',
    status: 422,
    body: { errors: ['Not now'] },
    times: 1,
  });
  await toggle.click();
  await page.getByText('Not now').waitFor();
  await text(page, 'ON CALL').waitFor();
  expect(await isAvailable()).toBe(true);

  await page.getByRole('button', { name: 'Close' }).last().click();
  await toggle.click();
  await text(page, 'UNAVAILABLE').waitFor();
  await expect.poll(isAvailable, { timeout: 15_000 }).toBe(false);
});

test('going off call against the calendar is asked about first', async () => {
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
  const page = await enter('provider', 'desktop');
  await page.waitForFunction(() => {
    const { selectors, getState } = globalThis.app.store;
    return selectors.getCurrentUser(getState())?.schedulability?.schedule_blocks?.length === 1;
  });
  const toggle = page.getByRole('switch', { name: 'On call' });
  await toggle.click();
  await page.getByTestId('confirmModalDeny').click();
  await text(page, 'ON CALL').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await toggle.click();
  await page.getByTestId('confirmModalConfirm').click();
  await page.getByTestId('availabilityWarning').waitFor();
});
