// Keeping availability, and booking, moving and canceling visits in it.
import moment from 'moment-timezone';
import type { Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test } from 'vitest';
import { changeState } from '../service/visits/states';
import { PASSWORD, TestApplication } from './application';

const PRACTICE_ZONE = 'America/New_York';
const PROVIDER_ZONE = 'America/Chicago';
const PATIENCE = { timeout: 15_000 };

let application: TestApplication;
const world = () => application.service.world;
const findUser = (name: string) =>
  world()
    .users.all()
    .find(({ email }) => email === `${name}@example.test`)!;

beforeAll(async () => {
  application = await TestApplication.start();
});
beforeEach(() => {
  for (const practice of world().practices.all()) practice['timezone'] = PRACTICE_ZONE;
  Object.assign(findUser('provider'), { timezone: PROVIDER_ZONE, has_overridden_timezone: true });
});
afterAll(() => application?.stop());
afterEach(async () => {
  await application.closeAll();
  await application.control('reset');
});

async function enter(): Promise<Page> {
  const viewport = { width: 1280, height: 800 };
  const page = await application.open({ person: 'provider', path: '?view=desktop', viewport });
  await page.waitForFunction(() => globalThis.app?.isAppReady());
  await page.evaluate((given) => globalThis.app.login(given), {
    email: 'provider@example.test',
    password: PASSWORD,
  });
  await page.getByTestId('waitingRoomTab').waitFor();
  return page;
}

const text = (page: Page, wanted: string | RegExp) =>
  page.getByText(wanted, { exact: true }).filter({ visible: true }).last();

/** Does the work, and answers the request that it made, once the grid has been loaded again. */
async function written(page: Page, work: () => Promise<unknown>) {
  const reloaded = page.waitForResponse(/schedule_blocks/);
  const [request] = await Promise.all([page.waitForRequest(/calendar_blocks/), work()]);
  await reloaded;
  await page.locator('[data-testid=availabilityCalendarWeek] [aria-busy=false]').waitFor();
  return { query: new URL(request.url()).search, block: request.postDataJSON()?.calendar_block };
}

/** Moves the mouse to the top of a cell, where it is on screen now. Sunday is day 1. */
async function pointAt(page: Page, day: number, hour: number, pixelsDown = 2): Promise<void> {
  const box = (await page.getByTestId(`day${day}Block${hour * 4 + 1}`).boundingBox())!;
  await page.mouse.move(box.x + box.width * 0.6, box.y + pixelsDown, { steps: 3 });
}

async function drag(page: Page, from: [number, number, number?], to: [number, number]): Promise<void> {
  await page.getByTestId('day1Block29').evaluate((node) => node.scrollIntoView({ block: 'center' }));
  await pointAt(page, ...from);
  await page.mouse.down();
  await pointAt(page, ...to);
  await page.mouse.up();
}

test('a provider draws, repeats, moves, stretches and deletes availability across a clock change', async () => {
  for (const { id } of world().own('schedule_blocks').all()) world().own('schedule_blocks').remove(id);
  const page = await enter();
  await page.getByText('Dr. Amara Osei').first().click();
  await text(page, 'My Account').click();
  await page.getByTestId('availabilitySection').click();
  await page.getByTestId('availabilityCalendarTimeZone').click();
  await text(page, /Los Angeles/).click();

  // The week before the next one that begins with a clock change.
  const sunday = moment.tz(PROVIDER_ZONE).day(0).startOf('day');
  const area = page.getByTestId('availabilityCalendarWeek');
  /** Goes on, and waits until the grid has scrolled to that hour. */
  const step = async (weeks: number, hour: number) => {
    sunday.add(weeks, 'weeks');
    await area.evaluate((node) => node.scrollTo(0, 0));
    for (let week = 0; week < weeks; week += 1)
      await page.getByTestId('availabilityCalendarNextWeek').click();
    await expect.poll(() => area.evaluate((node) => node.scrollTop), PATIENCE).toBe(hour * 4 * 19);
  };
  const offsetIn = (days: number) => sunday.clone().add(days, 'days').utcOffset();
  let weeks = 1;
  while (offsetIn(weeks * 7 + 7) === offsetIn(weeks * 7 + 8)) weeks += 1;
  await step(weeks, 6);
  const time = (days: number, hour: number) =>
    sunday
      .clone()
      .add(days, 'days')
      .hour(hour + 2);

  await drag(page, [3, 7], [3, 7.5]);
  await page.getByTestId('eventWindowSave').click();
  await text(page, 'Put me on call or allow scheduled visits required.').waitFor();
  await text(page, 'Allow scheduled visits').click();
  await text(page, 'Repeat weekly').click();
  const sent: string[] = [];
  page.on('request', (request) => request.url().includes('calendar_blocks') && sent.push(request.method()));
  const added = await written(page, () => page.getByTestId('eventWindowSave').dblclick());
  expect(sent).toEqual(['POST']);
  expect(added.block).toMatchObject({
    begin_datetime: time(2, 7).format(),
    end_datetime: time(2, 7).minute(30).format(),
    ...{ available: false, schedulable: true, repeat: true },
  });

  await step(1, 7);
  const moved = await written(page, () => drag(page, [3, 7], [5, 6.5]));
  expect(moved.block.begin_datetime).toBe(time(-3, 6).minute(30).format());
  const stretched = await written(page, () => drag(page, [5, 7, -5], [5, 7.25]));
  expect(stretched.block.end_datetime).toBe(time(-3, 7).minute(15).format());

  const remove = async (choice: string) => {
    await drag(page, [5, 6.5], [5, 6.5]);
    await page.getByTestId('eventWindowDelete').click();
    await page.getByTestId('confirmModalConfirm').click();
    const { query } = await written(page, () => text(page, choice).click());
    await page.getByTestId('availabilityCalendarTimeBlock-0').waitFor({ state: 'detached' });
    await text(page, choice).waitFor({ state: 'detached' });
    return query;
  };
  await step(1, 6.5);
  expect(await remove('Delete only this event')).toContain(
    `date_to_remove=${time(4, 7).format('YYYY-MM-DD')}`,
  );
  await step(2, 6.5);
  expect(await remove('Delete all future events')).toContain(`_from=${time(4, 7).format('YYYY-MM-DD')}`);

  const request = {
    ...{ practiceID: findUser('provider').practice_ids[0]!, providerID: findUser('provider').id },
    ...{ visitTypeID: world().visitTypes.all()[0]!.id, duration: 15, days: 60, offset: '+0000' },
    date: time(-35, 0).toISOString(),
  };
  const offered = await page.evaluate(
    (given) => globalThis.app.rarezeAPI('getProviderSchedule', given),
    request,
  );
  expect(offered).toEqual(
    [-24, -17, -3].flatMap((day) => [30, 45, 60].map((minute) => time(day, 6).minute(minute).toISOString())),
  );
});

test('staff book a visit, move it, find it by week, month and day, and cancel it', async () => {
  const page = await enter();
  await page.getByTestId('appointmentsTab').click();
  const known = new Set(world().visits.all());
  const booked = () =>
    world()
      .visits.all()
      .find((visit) => !known.has(visit));
  const day = moment.tz(PROVIDER_ZONE).add(2, 'days');
  const slots = page.getByTestId(/^timeSlot/);

  await Promise.all([
    page.waitForResponse((answer) => `${answer.url()} ${answer.request().postData()}`.includes('Marcus')),
    page.getByTestId('scheduleAppointmentPatient').fill('Marcus'),
  ]);
  await text(page, 'Marcus Lee').click();
  await page.getByRole('menu').getByText(world().visitTypes.all()[0]!.name).click();
  await page.getByTestId('state').click();
  await text(page, 'Alaska').click();
  await page.getByTestId('locOverrideModalConfirmButton').click();
  await page
    .getByRole('menu')
    .getByText(/Amara Osei/)
    .click();
  if (!day.isSame(moment(), 'month')) await page.getByTestId('calendarNextMonth').click();
  await page.getByTestId(`calendarDay${day.date()}`).click();
  const caption = await slots.nth(4).innerText();
  await slots.nth(4).click();

  await page.route(/\/vaults\/.*\/documents$/, (route) => route.fulfill({ status: 500, json: {} }), {
    times: 1,
  });
  await page.getByTestId('scheduleAppointment').click();
  await page.getByRole('alert').first().waitFor();
  expect(booked()).toBeUndefined();
  await page.getByTestId('scheduleAppointment').click();
  await text(page, 'Visit successfully scheduled.').waitFor();
  const scheduledAt = () => moment.tz(booked()?.scheduled_at, PROVIDER_ZONE).format('L LT z');
  expect(scheduledAt()).toBe(`${day.format('L')} ${caption}`);

  await text(page, 'Marcus Lee').click();
  await page.getByTestId('appointmentSideBarTab').click();
  await text(page, 'Alaska (Override)').waitFor();
  await page.getByTestId('editAppointment').click();
  await page.getByTestId('scheduleAppointmentTime').last().click();
  const later = await slots.nth(6).innerText();
  await slots.nth(6).click();
  await page.getByTestId('scheduleAppointment').last().click();
  await text(page, 'Visit has been successfully updated.').waitFor();
  expect([scheduledAt(), booked()?.['patient_location']]).toEqual([`${day.format('L')} ${later}`, 'AK']);

  await page.getByTestId('calView').click();
  const event = page.getByTestId(`event${booked()?.id}`);
  if (!day.isSame(moment(), 'week')) await page.getByTestId('eventCalendarNext').click();
  await event.waitFor();
  // Somebody else moves it.
  booked()!.scheduled_at = day.clone().hour(18).minute(45).toISOString();
  changeState(world(), booked()!, 'scheduled');
  await event.getByText('6:45 PM').waitFor();
  await page.getByTestId('calendarModeMonth').click();
  await event.click();
  await event.getByText(/Marcus Lee/).click();
  await page.getByTestId('cancelAppointment').click();
  await page.getByTestId('confirmModalConfirm').click();
  await page.getByRole('radio').first().click();
  await page.getByTestId('visitCancelReasonModalSubmit').click();
  await expect.poll(() => booked()?.state, PATIENCE).toBe('canceled');
  await event.waitFor({ state: 'detached' });
});

test('a provider books a follow-up during a call, for the patient of that call', async () => {
  const page = await enter();
  await text(page, 'George Tanaka').waitFor();
  await page.getByText('Join Visit').first().click();
  await page.getByTestId('inVisitSchedulerTab').click();
  await page.getByTestId('inVisitScheduleVisit').click();
  await page.getByTestId('scheduleAppointmentVisitType').click();
  await page.getByRole('menu').getByText(world().visitTypes.all()[0]!.name).click();
  await page
    .getByRole('menu')
    .getByText(/Amara Osei/)
    .click();
  await page.getByTestId('calendarNextMonth').click();
  await page.getByTestId('calendarDay15').click();
  await page
    .getByTestId(/^timeSlot/)
    .first()
    .click();
  await page.getByTestId('scheduleAppointment').click();
  await text(page, / 15, \d{4} /).click();
  await page.getByTestId('editAppointment').waitFor();
  expect(world().visits.all().at(-1)).toMatchObject({
    state: 'scheduled',
    patient_id: findUser('george.tanaka').id,
  });
});
