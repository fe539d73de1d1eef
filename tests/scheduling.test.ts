// Keeping availability, and booking, moving and canceling visits in it.

import moment from 'moment-timezone';
import { beforeEach, expect, test } from 'vitest';
import { changeState } from '../service/visits/states';
import { runFreshApplication } from './fixture';
import type { Person } from './person';
import { enter, listens } from './shortcuts';

/**
 * New York is an hour ahead of Chicago. With two different zones, a time worked out in the
 * practice's zone instead of the provider's comes out an hour wrong and fails the comparisons
 * below.
 */
const PRACTICE_ZONE = 'America/New_York';
const PROVIDER_ZONE = 'America/Chicago';

/**
 * One application serves all tests of this file, so visits and blocks that a test leaves behind
 * are there for the next. Tests that count or compare whole lists therefore clear them first or
 * remember what was there.
 */
const application = await runFreshApplication();

// Sets the zones anew each time, as the world outlives a single test and the first one picks
// another zone in the account pages.
beforeEach(() => {
  for (const practice of application.world.practices.all()) practice['timezone'] = PRACTICE_ZONE;
  Object.assign(application.user('provider'), { timezone: PROVIDER_ZONE, has_overridden_timezone: true });
});

/**
 * The tab is awaited so that callers can press things at once, without racing the first load after
 * the sign-in.
 */
async function sitDown(): Promise<Person> {
  const provider = await enter(application, 'provider', { device: 'desktop' });
  await provider.finds('waitingRoomTab');
  return provider;
}

/** Does the work, and answers the request that it made, once the grid has been loaded again. */
async function written(person: Person, work: () => Promise<unknown>) {
  // Listening begins before the work does; a quick answer would otherwise be over before anyone
  // waited for it.
  const reloaded = person.page.waitForResponse(/schedule_blocks/);
  // The list is evaluated from left to right, so the wait for the request is in place when
  // `work()` starts.
  const [request] = await Promise.all([person.page.waitForRequest(/calendar_blocks/), work()]);
  await reloaded;
  // The new blocks may have arrived before they are drawn. A drag that began earlier could grab a
  // block at its old place.
  await person.page.locator('[data-testid=availabilityCalendarWeek] [aria-busy=false]').waitFor();
  // A deletion is told by its query, a new or changed block by its body. Without a body
  // `postDataJSON()` gives null, and `block` is then undefined.
  return { query: new URL(request.url()).search, block: request.postDataJSON()?.calendar_block };
}

/** Moves the mouse to the top of a cell, where it is on screen now. Sunday is day 1. */
async function pointAt(person: Person, day: number, hour: number, pixelsDown = 2): Promise<void> {
  // Cells are quarters of an hour counted from 1: 7 o'clock is block 29, 7:15 is 30 and 7:30 is
  // 31. `hour` must therefore be a multiple of 0.25. The box is null for a cell that isn't
  // rendered, and its place is relative to the viewport, so scrolling has to come first.
  const box = (await person.page.getByTestId(`day${day}Block${hour * 4 + 1}`).boundingBox())!;
  // Several steps make the browser report moves along the way, as a hand would, and not a single
  // jump. A negative `pixelsDown` ends up in the cell above.
  await person.page.mouse.move(box.x + box.width * 0.6, box.y + pixelsDown, { steps: 3 });
}

/**
 * Each point is a day and an hour, and the start may add pixels. Where both points are the same,
 * this amounts to a click.
 */
async function drag(person: Person, from: [number, number, number?], to: [number, number]): Promise<void> {
  // Brings 7 o'clock to the middle, since the mouse reaches only what is on screen. The hours used
  // here, 6:30 to 8, lie close around it.
  await person.page.getByTestId('day1Block29').evaluate((node) => node.scrollIntoView({ block: 'center' }));
  await pointAt(person, ...from);
  await person.page.mouse.down();
  await pointAt(person, ...to);
  await person.page.mouse.up();
}

// The calendar is shown in Los Angeles time while expectations are computed in Chicago time. The
// block drawn in the first week repeats weekly, and the steps that follow look at it from later
// weeks, so each expected date counts from the Sunday of the week then on screen.
test('a provider draws, repeats, moves, stretches and deletes availability across a clock change', async () => {
  for (const { id } of application.world.own('schedule_blocks').all())
    application.world.own('schedule_blocks').remove(id);
  const provider = await sitDown();
  await provider.page.getByText('Dr. Amara Osei').first().click();
  await provider.pressText('My Account');
  await provider.press('availabilitySection');
  await provider.press('availabilityCalendarTimeZone');
  await provider.pressText(/Los Angeles/);

  // The week before the next one that begins with a clock change.
  const sunday = moment.tz(PROVIDER_ZONE).day(0).startOf('day');
  const area = provider.page.getByTestId('availabilityCalendarWeek');
  /** Goes on, and waits until the grid has scrolled to that hour. */
  const step = async (weeks: number, hour: number) => {
    // This changes `sunday` in place. `time` and `offsetIn` read it, so the same arguments mean
    // another date after each step.
    sunday.add(weeks, 'weeks');
    // Back to the top first, or the check below could pass on the position left over from the
    // previous week.
    await area.evaluate((node) => node.scrollTo(0, 0));
    for (let week = 0; week < weeks; week += 1) await provider.press('availabilityCalendarNextWeek');
    // A quarter of an hour is 19 pixels high, so 6 o'clock is at 6 * 4 * 19 = 456. The empty week
    // is expected to open at 6, and weeks with a block at the hour where that block begins.
    await expect.poll(() => area.evaluate((node) => node.scrollTop)).toBe(hour * 4 * 19);
  };
  const offsetIn = (days: number) => sunday.clone().add(days, 'days').utcOffset();
  let weeks = 1;
  // Compares the offsets at midnight of a Sunday and of the Monday after it; they differ only if
  // the clocks change on that Sunday. The loop ends with `weeks` at the week before it, and at
  // least 1, so that the block is drawn in a future week.
  while (offsetIn(weeks * 7 + 7) === offsetIn(weeks * 7 + 8)) weeks += 1;
  await step(weeks, 6);
  // Takes an hour as the Los Angeles grid shows it and adds the two hours by which Chicago is
  // ahead: `time(2, 7)` is Tuesday, 9:00 in Chicago. Both zones change their clocks on the same
  // Sunday, so the two hours hold on either side of it. `clone` keeps `sunday` as it is.
  const time = (days: number, hour: number) =>
    sunday
      .clone()
      .add(days, 'days')
      .hour(hour + 2);

  // Day 3 is Tuesday. The pointer stops at the top of the 7:30 cell, which makes the block end at
  // 7:30.
  await drag(provider, [3, 7], [3, 7.5]);
  await provider.press('eventWindowSave');
  await provider.reads('Put me on call or allow scheduled visits required.');
  await provider.pressText('Allow scheduled visits');
  await provider.pressText('Repeat weekly');
  // Collected only from here on, after the refused save, so that the list shows what the double
  // click alone sends.
  const sent: string[] = [];
  provider.page.on(
    'request',
    (request) => request.url().includes('calendar_blocks') && sent.push(request.method()),
  );
  // Two quick clicks must create one block, not two.
  const added = await written(provider, () => provider.control('eventWindowSave').dblclick());
  expect(sent).toEqual(['POST']);
  expect(added.block).toMatchObject({
    begin_datetime: time(2, 7).format(),
    end_datetime: time(2, 7).minute(30).format(),
    ...{ available: false, schedulable: true, repeat: true },
  });

  // The clocks have changed in between, and the repeated block must still begin at 7 on the wall
  // clock.
  await step(1, 7);
  const moved = await written(provider, () => drag(provider, [3, 7], [5, 6.5]));
  // The block was dragged in the second week, but what is sent is the beginning of the whole
  // series: three days before this Sunday is Thursday of the first week. 6:30 on the grid is 8:30
  // in Chicago, with the offset from before the clock change.
  expect(moved.block.begin_datetime).toBe(time(-3, 6).minute(30).format());
  // Five pixels above the 7:00 cell is the lower edge of a block that now runs from 6:30 to 7:00.
  // Pulling it to 7:15 changes the end alone and leaves 45 minutes.
  const stretched = await written(provider, () => drag(provider, [5, 7, -5], [5, 7.25]));
  expect(stretched.block.end_datetime).toBe(time(-3, 7).minute(15).format());

  const remove = async (choice: string) => {
    // A press and release on the same spot opens the block instead of moving it.
    await drag(provider, [5, 6.5], [5, 6.5]);
    await provider.press('eventWindowDelete');
    await provider.press('confirmModalConfirm');
    const { query } = await written(provider, () => provider.pressText(choice));
    await provider.seesNoMore('availabilityCalendarTimeBlock-0');
    // The same dialog is opened again later, so it has to be gone before the next removal looks
    // for its texts.
    await provider.text(choice).waitFor({ state: 'detached' });
    return query;
  };
  // Day 4 after this Sunday is the Thursday of the third week; only that one event goes.
  await step(1, 6.5);
  expect(await remove('Delete only this event')).toContain(
    `date_to_remove=${time(4, 7).format('YYYY-MM-DD')}`,
  );
  // Two weeks on is the fifth week, which leaves the event of the fourth in place.
  await step(2, 6.5);
  expect(await remove('Delete all future events')).toContain(`_from=${time(4, 7).format('YYYY-MM-DD')}`);

  const request = {
    ...{
      practiceID: application.user('provider').practice_ids[0]!,
      providerID: application.user('provider').id,
    },
    ...{ visitTypeID: application.world.visitTypes.all()[0]!.id, duration: 15, days: 60, offset: '+0000' },
    date: time(-35, 0).toISOString(),
  };
  const offered = await provider.page.evaluate(
    (given) => app.rarezeAPI('getProviderSchedule', given),
    request,
  );
  // Counted from the fifth Sunday, -24, -17 and -3 are the Thursdays of weeks one, two and four.
  // Missing are -10, deleted alone, and 4, from which the rest was deleted. 45 minutes hold three
  // visits of 15, at 6:30, 6:45 and 7:00; `minute(60)` rolls over to the next hour.
  expect(offered).toEqual(
    [-24, -17, -3].flatMap((day) => [30, 45, 60].map((minute) => time(day, 6).minute(minute).toISOString())),
  );
});

test('staff book a visit, move it, find it by week, month and day, and cancel it', async () => {
  const provider = await sitDown();
  await provider.press('appointmentsTab');
  // Remembers the visit objects that exist already, so that `booked` finds the first one added
  // since, and undefined until there is one.
  const known = new Set(application.world.visits.all());
  const booked = () => application.world.visits.all().find((visit) => !known.has(visit));
  const day = moment.tz(PROVIDER_ZONE).add(2, 'days');
  const slots = provider.page.getByTestId(/^timeSlot/);

  await Promise.all([
    provider.page.waitForResponse((answer) =>
      `${answer.url()} ${answer.request().postData()}`.includes('Marcus'),
    ),
    provider.paste('scheduleAppointmentPatient', 'Marcus'),
  ]);
  await provider.pressText('Marcus Lee');
  await provider.page.getByRole('menu').getByText('General visit').click();
  await provider.press('state');
  await provider.pressText('Alaska');
  await provider.press('locOverrideModalConfirmButton');
  await provider.page
    .getByRole('menu')
    .getByText(/Amara Osei/)
    .click();
  // Two days from now may lie in the next month, while the calendar opens on the current one.
  if (!day.isSame(moment(), 'month')) await provider.press('calendarNextMonth');
  await provider.press(`calendarDay${day.date()}`);
  // The caption is kept to compare it later with the time stored for the visit, zone included.
  const caption = await slots.nth(4).innerText();
  await slots.nth(4).click();

  // Booking needs a document stored before the appointment is made. This fails that first request
  // once, and no visit may come of it.
  await provider.page.route(/\/vaults\/.*\/documents$/, (route) => route.fulfill({ status: 500, json: {} }), {
    times: 1,
  });
  await provider.press('scheduleAppointment');
  await provider.page.getByRole('alert').first().waitFor();
  expect(booked()).toBeUndefined();
  // The visit is made, the answer is lost, and so is the look at what became of it.
  await application.control('faults', { path: 'make_appointment', isCarriedOut: true, times: 1 });
  // The two lookaheads accept the parameters in either order.
  const look = /\/visits\?(?=.*patient_id)(?=.*status=scheduled)/;
  await provider.page.route(look, (route) => route.fulfill({ status: 503, json: {} }), { times: 1 });
  const looked = provider.page.waitForResponse(look);
  // Counted before the press whose answer is lost. The press after it must succeed without another
  // request to book, so the total grows by one and the patient doesn't get two visits.
  const attempts = await application.countRequests('make_appointment.json');
  await provider.press('scheduleAppointment');
  await looked;
  await provider.press('scheduleAppointment');
  await provider.reads('Visit successfully scheduled.');
  expect(await application.countRequests('make_appointment.json')).toBe(attempts + 1);
  const firstTime = booked()!.scheduled_at;
  const scheduledAt = () => moment.tz(booked()?.scheduled_at, PROVIDER_ZONE).format('L LT z');
  expect(scheduledAt()).toBe(`${day.format('L')} ${caption}`);

  await provider.pressText('Marcus Lee');
  await provider.press('appointmentSideBarTab');
  await provider.reads('Alaska (Override)');
  await provider.press('editAppointment');
  await provider.press('scheduleAppointmentTime');
  // Two slots after the first choice, so the move can be seen in the stored time.
  const later = await slots.nth(6).innerText();
  await slots.nth(6).click();
  // It is moved, and every answer that says so is lost.
  await application.control('faults', { path: '/scheduling/appointments/', isCarriedOut: true });
  await provider.press('scheduleAppointment');
  await provider.reads('Visit has been successfully updated.');
  await application.clearFaults();
  expect([scheduledAt(), booked()?.['patient_location']]).toEqual([`${day.format('L')} ${later}`, 'AK']);

  // A colleague puts it back while the form is open, and no live update tells of that.
  await provider.press('editAppointment');
  // Set directly in the world, without `changeState`, so the open page isn't told. The next press
  // must warn and leave the colleague's time alone.
  booked()!.scheduled_at = firstTime;
  await provider.press('scheduleAppointment');
  await provider.sees('This visit has been moved to');
  expect(scheduledAt()).toBe(`${day.format('L')} ${caption}`);
  const countMoves = async () => (await application.requests('/scheduling/appointments')).length;
  // Counted after the warning, so that only what the second press sends is measured.
  const moves = await countMoves();
  await provider.press('scheduleAppointment');
  await expect.poll(countMoves).toBe(moves + 1);
  await provider.finds('editAppointment');
  expect(scheduledAt()).toBe(`${day.format('L')} ${caption}`);

  await provider.press('calView');
  const event = provider.page.getByTestId(`event${booked()?.id}`);
  // The day may fall into the next week, depending on when the test runs.
  if (!day.isSame(moment(), 'week')) await provider.press('eventCalendarNext');
  await event.waitFor();
  // Another person moves the visit.
  booked()!.scheduled_at = day.clone().hour(18).minute(45).toISOString();
  // The state stays the same, but this call is what lets the open calendar hear of the new time.
  changeState(application.world, booked()!, 'scheduled');
  await event.getByText('6:45 PM').waitFor();
  await provider.press('calendarModeMonth');
  await event.click();
  await event.getByText(/Marcus Lee/).click();
  await provider.press('cancelAppointment');
  await provider.press('confirmModalConfirm');
  await provider.page.getByRole('radio').first().click();
  await provider.press('visitCancelReasonModalSubmit');
  await expect.poll(() => booked()?.state).toBe('canceled');
  await event.waitFor({ state: 'detached' });
});

test('a scheduler sees what others book, moves it, and keeps a colleague’s availability', async () => {
  const scheduler = await enter(application, 'scheduler', { device: 'desktop' });
  await scheduler.finds(/^rescheduleVisit/);
  // `count()` doesn't wait, so the line before first makes sure that the list has been drawn.
  expect(await scheduler.all(/^reassignVisit/).count()).toBe(0);

  await listens(scheduler);
  const time = moment.tz(PROVIDER_ZONE).add(4, 'days').hour(12).startOf('hour').toISOString();
  // The visit begins unscheduled and is scheduled by the next line, so that it reaches a page that
  // is already open.
  const visit = application.arrangeVisit('Marcus Lee', { state: 'unscheduled', scheduled_at: time });
  changeState(application.world, visit, 'scheduled');
  await scheduler.reads('Marcus Lee');
  // The latest appointment is the last one.
  await scheduler.press(/^rescheduleVisit/);
  await scheduler.press('editAppointment');
  await scheduler.press('scheduleAppointmentTime');
  await scheduler.press(scheduler.page.getByTestId(/^timeSlot/).first());
  await scheduler.press('scheduleAppointment');
  await scheduler.reads('Visit has been successfully updated.');
  expect(visit.scheduled_at).not.toBe(time);

  const colleague = application.user('provider2');
  const blocks = application.world.own('schedule_blocks');
  // With no old blocks left, the final comparison proves that exactly one was added, and that it
  // belongs to the colleague and not to the scheduler who drew it.
  for (const { id } of blocks.all()) blocks.remove(id);
  await scheduler.pressText('Ingrid Holm');
  await scheduler.pressText('My Account');
  await scheduler.press('availabilitySection');
  await scheduler.paste('availabilityCalendarSelectProvider', 'Whitlock');
  await scheduler.pressText(/Daniel Whitlock/);
  // Next week's Tuesday is still to come on whatever day the test runs.
  await scheduler.press('availabilityCalendarNextWeek');
  await drag(scheduler, [3, 7], [3, 8]);
  await scheduler.pressText('Allow scheduled visits');
  await written(scheduler, () => scheduler.press('eventWindowSave'));
  expect(blocks.all()).toMatchObject([{ user_id: colleague.id, schedulable: true }]);
});

test('a scheduler of two practices is offered to reassign appointments in neither', async () => {
  const user = application.user('clinician');
  // The role is stored on the user and again for each practice, and both must agree before the
  // sign-in.
  for (const one of [user, ...user.roles]) one.role = 'scheduler';
  const scheduler = await enter(application, 'clinician', { device: 'desktop' });
  await scheduler.press('practiceSwitchButton');
  await scheduler.pressText('Juniper Children’s Clinic');
  // Waits for the second practice's list; an empty page would also count zero.
  await scheduler.reads('Mateo Delgado');
  expect(await scheduler.all(/^reassignVisit/).count()).toBe(0);
});

test('a provider books a follow-up during a call, for the patient of that call', async () => {
  const provider = await sitDown();
  await provider.reads('George Tanaka');
  await provider.page.getByText('Join Visit').first().click();
  await provider.press('inVisitSchedulerTab');
  const book = async (day: number) => {
    await provider.press('inVisitScheduleVisit');
    await provider.press('scheduleAppointmentVisitType');
    await provider.page.getByRole('menu').getByText('General visit').click();
    await provider.page
      .getByRole('menu')
      .getByText(/Amara Osei/)
      .click();
    // In the next month, the 15th and 16th both exist and lie ahead on any date.
    await provider.press('calendarNextMonth');
    await provider.press(`calendarDay${day}`);
    await provider.page
      .getByTestId(/^timeSlot/)
      .first()
      .click();
    await provider.press('scheduleAppointment');
  };
  await book(15);
  await provider.pressText(/ 15, \d{4} /);
  await provider.finds('editAppointment');
  const isBooked = { state: 'scheduled', patient_id: application.user('george.tanaka').id };
  expect(application.world.visits.all().at(-1)).toMatchObject(isBooked);

  // A sign-out right after the press waits until the visit is booked, which takes two requests.
  await provider.press('panelBack');
  const { length } = application.world.visits.all();
  // Holds up the first of the two requests for 1.5 seconds, so that the sign-out falls between
  // them.
  await application.control('faults', { path: '/documents', method: 'POST', lag: 1500, times: 1 });
  await book(16);
  // `void` drops the promise, so the test doesn't wait for the sign-out to finish.
  await provider.page.evaluate(() => void app.logout());
  // The slice holds only visits added since, so this asks for exactly one, complete and for the
  // right patient.
  await expect.poll(() => application.world.visits.all().slice(length)).toMatchObject([isBooked]);
});
