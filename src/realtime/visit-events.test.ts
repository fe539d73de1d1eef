/*
 * Checks how pushed visit events and reconnections change the store, the API calls and the
 * questions put to a patient. A test opens a practice channel for one user, replaces entries in
 * `answers` to steer what the API returns, sends events and moves a fake clock on with `settle`.
 * It then looks at the stored visit, the recorded calls or the modals. Some tests add a user
 * channel on the same application, since both must share their loads and their order.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { APIError } from '@/api';
import { createResolvable } from '@/utils';
import { standIn } from '@/utils/for-tests';
import {
  asChannel,
  CHILD,
  createTestApplication,
  noClient,
  PATIENT,
  PROVIDER,
  TestChannel,
} from './for-tests';
import { PracticeChannel } from './practice-channel';
import { UserChannel } from './user-channel';

/**
 * The low `vtime` lets a test tell a write from none: a stored change leaves a greater one.
 */
const VISIT = { id: 10, obfuscated_id: 'v10', patient_id: 2, practice_id: 9, state: 'submitted', vtime: 1 };
/**
 * The three staff members differ in role, and their ids 5, 6 and 7 are what tests pass to `open`
 * to see through their eyes.
 */
const NURSE = { id: 5, email: 'n@x.test', role: 'advocate' };
const MANAGER = { id: 6, email: 'm@x.test', role: 'owner' };
const SCHEDULER = { id: 7, email: 's@x.test', role: 'scheduler' };

/**
 * `userID` decides who is signed in, and so which events concern them. All six people are stored
 * whoever that is; a test that needs an unknown person uses another id, such as 8 or 99.
 */
function open(userID: number, visits: object[] = [VISIT]) {
  const users = [PROVIDER, PATIENT, CHILD, NURSE, MANAGER, SCHEDULER];
  const world = createTestApplication(userID, { visits, users });
  const channel = new TestChannel('north_notification_channel');
  // Not kept in a variable: the constructor binds the handlers to the test channel, and `send`
  // reaches them through it.
  new PracticeChannel(asChannel(channel), channel.name, noClient, world.app);
  return { ...world, channel };
}

beforeEach(() => {
  // Has to happen before a channel is opened, so that its delays run on the fake clock.
  vi.useFakeTimers();
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});
afterEach(() => {
  // Undone after each test, so that neither the fake clock nor the muted console leaks into the
  // next one.
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * The async variant lets promises settle between timers, which a chain of load, write and delay
 * needs. The default of 50 ms does for an event without a delay; tests that expect a question to
 * the patient wait 600.
 */
const settle = (milliseconds = 50) => vi.advanceTimersByTimeAsync(milliseconds);

describe('whom an event concerns', () => {
  // Visit 77 isn't stored, so an event that concerns the user shows itself by a `getVisit` call.
  // Patient 4 is none of the stored people.
  const event = { visit_id: 77, patient_id: 4, to_state: 'submitted' };
  // The last column says whether the visit is read. For a provider the state before counts, too:
  // with `provider_id` 1, going to `unscheduled` from `unsubmitted` is ignored, but from
  // `scheduled` it is read.
  test.each([
    ['a patient: a visit of somebody else', 2, event, false],
    ['a patient: a visit without a patient', 2, { ...event, patient_id: null }, false],
    ['a patient: a visit of a dependant', 2, { ...event, patient_id: 3 }, true],
    ['a provider: a visit for another one', 1, { ...event, provider_id: 8 }, false],
    ['a provider: a visit for whoever is free', 1, { ...event, provider_id: null }, true],
    ['a provider: their own', 1, { ...event, provider_id: 1 }, true],
    [
      'a provider: a request to them that is given up unsent',
      1,
      { ...event, provider_id: 1, from_state: 'unsubmitted', to_state: 'canceled' },
      false,
    ],
    [
      'a provider: a time with them that is wished for, but not booked',
      1,
      { ...event, provider_id: 1, from_state: 'unsubmitted', to_state: 'unscheduled' },
      false,
    ],
    [
      'a provider: an appointment of theirs that is put off',
      1,
      { ...event, provider_id: 1, from_state: 'scheduled', to_state: 'unscheduled' },
      true,
    ],
    ['an owner: a visit for anybody', 6, { ...event, provider_id: 8 }, true],
    ['a scheduler: a visit for anybody', 7, { ...event, provider_id: 8 }, true],
  ])('%s', async (_, userID, data, isRead) => {
    const { app, channel } = open(userID);
    channel.send('visitStateChanged', data);
    await settle();
    // Looks for this one route, as other calls say nothing about whom the event concerns.
    expect(app.rarezeAPI.mock.calls.some(([route]) => route === 'getVisit')).toBe(isRead);
  });

  test('a parent who acts for a child: their own visit', async () => {
    const { app, store, channel } = open(2);
    // The session now acts as child 3 while the account is still that of parent 2. An event for
    // patient 2 must get through all the same.
    void store.multiDispatchUpdate({ data: { session: { currentUserID: 3 } } });
    await settle();
    channel.send('visitStateChanged', { ...event, patient_id: 2 });
    await settle();
    expect(app.rarezeAPI).toHaveBeenCalledWith('getVisit', { visitID: 77 });
  });
});

describe('a stored visit', () => {
  // Each event is partial, and absent differs from null: `segment_id: null` clears the stored 4,
  // while an event without `segment_id` keeps it. In the same way `submitted_at` stays `then` when
  // the event doesn't name it.
  test.each([
    ['its first call', { to_state: 'active' }, { state: 'active', confirmed_at: expect.any(String) }],
    ['no part of the waiting room', { segment_id: null }, { current_segment_id: null, state: 'submitted' }],
    [
      'nothing said of the part',
      { patient_status: 'arrived' },
      { current_segment_id: 4, patient_status: 'arrived' },
    ],
    ['no time of submission', { to_state: 'pending' }, { submitted_at: 'then' }],
    [
      'another provider took it',
      { to_state: 'pending', preferred_physician_id: 1, initiator_id: 1 },
      { preferred_physician_id: 1, last_requeued_by: 1 },
    ],
  ])('takes over %s', async (_, event, expected) => {
    // Seen by the nurse, with a part and a time of submission already stored, so that a wrongly
    // cleared field would show.
    const { channel, getVisit } = open(5, [{ ...VISIT, current_segment_id: 4, submitted_at: 'then' }]);
    channel.send('visitStateChanged', { visit_id: 10, obfuscated_id: 'v10', ...event });
    await settle();
    expect(getVisit(10)).toMatchObject(expected);
    // The fixture starts at 1, so a greater value proves that the write stamped the visit anew.
    expect(getVisit(10)!.vtime).toBeGreaterThan(1);
  });

  test('takes over an event also when its patient cannot be read', async () => {
    // Patient 99 isn't among the stored users and the read fails, yet the new state must not be
    // lost with it.
    const { channel, answers, getVisit } = open(5, [{ ...VISIT, patient_id: 99 }]);
    answers['getVisit'] = () => Promise.reject(new Error('no network'));
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'completed' });
    await settle();
    expect(getVisit(10)!.state).toBe('completed');
  });

  test('a provider who loads slowly does not bring back a state that is over', async () => {
    const { channel, answers, getVisit, getUser } = open(5);
    // Held open by hand, so that both events come in while provider 8 is still loading.
    const provider = createResolvable<unknown>();
    answers['getProvidersBulk'] = () => provider;
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'active', preferred_physician_id: 8 });
    channel.send('visitSegmentChanged', { visit_id: 10, to_state: 'completed', preferred_physician_id: 8 });
    await settle();
    // Only now can whatever waited for the provider go on. If the first event then wrote its own
    // state, `active` would replace the later `completed`.
    provider.resolve({ data: { users: [{ id: 8, email: 'q@x.test', role: 'physician' }] } });
    await settle();
    expect(getVisit(10)).toMatchObject({ state: 'completed', preferred_physician_id: 8 });
    expect(getUser(8)).toBeDefined();
  });

  test('that somebody moves gets its new time, and the patient is no longer asked to begin it', async () => {
    // The stored date is the old one and the event brings none, so the 9th can only come from the
    // answer to `getVisit`.
    const { channel, answers, closeModal, getVisit } = open(2, [{ ...VISIT, scheduled_at: '2031-05-06' }]);
    const moved = { ...VISIT, state: 'scheduled', scheduled_at: '2031-05-09' };
    answers['getVisit'] = () => ({ visit: moved, data: { visits: [moved] } });
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'impending' });
    // Long enough for the question to appear; without it there would be nothing for the next event
    // to close.
    await settle(600);
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'scheduled' });
    await settle();
    expect(getVisit(10)).toMatchObject({ state: 'scheduled', scheduled_at: '2031-05-09' });
    expect(closeModal).toHaveBeenCalledOnce();
  });

  test('keeps its state when an earlier event comes after it', async () => {
    const { channel, answers, getVisit } = open(5);
    const visit = { ...VISIT, state: 'active' };
    answers['getVisit'] = () => ({ visit, data: { visits: [visit] } });
    // The two arrive in reverse: the second ends in `pending`, the very state from which the first
    // one started. The visit must therefore stay `active`.
    channel.send('visitStateChanged', { visit_id: 10, from_state: 'pending', to_state: 'active' });
    channel.send('visitStateChanged', { visit_id: 10, from_state: 'submitted', to_state: 'pending' });
    await settle();
    expect(getVisit(10)!.state).toBe('active');
  });

  test('that a parent has passed to their child is the child’s for a provider who holds it', async () => {
    const { store, channel, answers } = open(1);
    // The session keeps its own `patientID` beside the visit, still 2 here. It has to follow the
    // visit to 3, or the provider would go on seeing the parent.
    void store.multiDispatchUpdate({ data: { session: { visit: { visitID: 10, patientID: 2 } } } });
    const passed = { ...VISIT, patient_id: 3 };
    answers['getVisit'] = () => ({ visit: passed, data: { visits: [passed] } });
    channel.send('visitStateChanged', { visit_id: 10, patient_id: 3, to_state: 'submitted' });
    await settle();
    expect(store.selectors.getCurrentVisitPatient(store.getState())).toMatchObject({ id: 3 });
  });

  const ALERT = 'ScheduledVisitAlertModal';
  // Three ways in which a question loses its point: the visit is canceled, it expires, or the
  // patient has moved on to `pending`.
  test.each([
    { question: ALERT, event: { to_state: 'canceled', initiator_id: 1 } },
    { question: ALERT, event: { to_state: 'expired' } },
    { question: 'ScheduledVisitCheckInModal', event: { to_state: 'pending' } },
  ])('$event.to_state, it is no longer asked about by a $question', async ({ question, event }) => {
    const { app, channel, closeModal } = open(2, [
      { ...VISIT, needs_patient_confirmation: question !== ALERT },
    ]);
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'impending' });
    await settle(600);
    expect(app.pushModal).toHaveBeenCalledWith(
      question,
      expect.objectContaining({ visit: expect.anything() }),
    );
    channel.send('visitStateChanged', { visit_id: 10, ...event });
    await settle();
    // The modal was pushed by the first event, so the one call to close it belongs to the second.
    expect(closeModal).toHaveBeenCalledOnce();
  });

  // `state` is that of visit 10, and `held` says which visit the session has in hand. Holding
  // visit 10 while it is `submitted` or `active` keeps the question about visit 11 away; an
  // `expired` or `unsubmitted` one doesn't. Holding visit 11 itself matters only while it is being
  // edited.
  test.each([
    { place: 'at home', held: 10, state: 'expired', times: 1 },
    { place: 'at home', held: 10, state: 'unsubmitted', times: 1 },
    { place: 'at home', held: 10, state: 'submitted', times: 0 },
    { place: 'at home', held: 10, state: 'active', times: 0 },
    { place: 'at home', held: 11, state: 'scheduled', times: 1 },
    { place: 'in a request', flow: 'requestVisit', held: 10, state: 'unsubmitted', times: 1 },
    { place: 'moving it', flow: 'editVisit', held: 11, state: 'scheduled', times: 0 },
  ])(
    'a patient $place, with visit $held in hand that is $state, is asked $times time(s) to begin visit 11',
    async ({ flow = 'patientHome', held, state, times }) => {
      // Visit 11 is `scheduled` in every row; only visit 10 takes the state from the table.
      const { app, channel, store, route } = open(2, [
        { ...VISIT, state },
        { ...VISIT, id: 11, obfuscated_id: 'v11', state: 'scheduled' },
      ]);
      route.flow = flow;
      void store.multiDispatchUpdate({ data: { session: { visit: { visitID: held } } } });
      channel.send('visitStateChanged', { visit_id: 11, to_state: 'impending' });
      await settle(600);
      expect(app.pushModal).toHaveBeenCalledTimes(times);
    },
  );

  // Both changes fall between the event and the question, so the conditions have to be checked
  // again when the delay is over, not just when the event arrives.
  test.each([
    [
      'is on the way to a call',
      (world: ReturnType<typeof open>) => Object.assign(world.route, { flow: 'visitRoom' }),
    ],
    [
      'has begun it elsewhere',
      ({ channel }: ReturnType<typeof open>) =>
        channel.send('visitSegmentChanged', { visit_id: 10, to_state: 'active' }),
    ],
  ])('nobody is asked to begin it who %s', async (_, change) => {
    const world = open(2);
    world.channel.send('visitStateChanged', { visit_id: 10, to_state: 'impending' });
    // Short of the delay: the question must still be pending here, or the change would come too
    // late to prevent it.
    await settle(100);
    change(world);
    await settle(600);
    expect(world.app.pushModal).not.toHaveBeenCalled();
  });

  // `DUE` says only that the time to check in has come, without a state; `START` moves the visit
  // to `impending`.
  const DUE = ['visitCheckInTime', {}] as const;
  const START = ['visitStateChanged', { to_state: 'impending' }] as const;
  // Order matters: `DUE` then `START` asks twice, as the start is a new reason to ask. `START`
  // then `DUE` asks once, as does a repeated `DUE`.
  test.each([
    { who: 'is at home', events: [DUE, DUE], times: 1 },
    { who: 'is checking in already', flow: 'confirmVisit', events: [DUE, START], times: 0 },
    { who: 'has canceled', state: 'canceled', events: [DUE], times: 0 },
    { who: 'sees the visit start early', events: [START], times: 1 },
    { who: 'sees the visit start before that time comes', events: [START, DUE], times: 1 },
    { who: 'put it off until the visit starts', events: [DUE, START], times: 2 },
  ])(
    'a patient who $who is asked to check in $times time(s)',
    async ({ flow = 'patientHome', state = 'scheduled', events, times }) => {
      const world = open(2, [{ ...VISIT, state, needs_patient_confirmation: true }]);
      const { app, channel, store } = world;
      world.route.flow = flow;
      // As if each question had been closed again. A repeat must then be held back by what was
      // asked before, not by a modal that is still open.
      app.isModalActive = () => false;
      // Their home page keeps the visit that they have looked at.
      store.multiDispatchUpdate({ data: { session: { visit: { visitID: 10 } } } });
      for (const [name, event] of events) {
        channel.send(name, { visit_id: 10, patient_id: 2, ...event });
        await settle(600);
      }
      const asked = app.pushModal.mock.calls.map((call: unknown[]) => call[0]);
      // Compares names, not just the count, so a question of the other kind would fail, too. With
      // 0 times the list is empty.
      expect(asked).toEqual(Array(times).fill('ScheduledVisitCheckInModal'));
    },
  );
});

describe('a visit that is not stored', () => {
  test('is read once for all channels, and what is told meanwhile comes after it', async () => {
    const { app, answers, channel, getVisit } = open(1, []);
    // Keeps the read open while further events arrive on top of it.
    const reading = createResolvable<unknown>();
    answers['getVisit'] = () => reading;
    const own = new TestChannel('user-1');
    new UserChannel(asChannel(own), own.name, noClient, app);
    // The same visit is announced on both channels, which share one application, and a single read
    // has to serve both.
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'submitted' });
    own.send('appointmentCreated', { visit_id: 10, to_state: 'submitted' });
    await settle();
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'pending' });
    channel.send('visitPhysicianChanged', { visit_id: 10, preferred_physician_id: 1, initiator_id: 5 });
    await settle();
    // The answer still says `submitted`. The two later events must be applied over it, which gives
    // `pending`, provider 1 and, from `initiator_id`, a `last_requeued_by` of 5.
    reading.resolve({ visit: VISIT, data: { visits: [VISIT] } });
    await settle();
    expect(app.rarezeAPI.mock.calls.filter(([route]) => route === 'getVisit')).toHaveLength(1);
    expect(getVisit(10)).toMatchObject({ state: 'pending', preferred_physician_id: 1, last_requeued_by: 5 });
  });
});

// Visit 13 isn't stored, so its rows need the read to have anything at all. Visit 10 is stored,
// but its events lack the new time or the `copay`, so it must be read as well. `vtime` is taken
// out of the expected visit because the store may stamp its own.
test.each([
  ['arrives', 'visitStateChanged', { ...VISIT, id: 13, state: 'submitted' }],
  ['is handed over', 'visitPhysicianChanged', { ...VISIT, id: 13, preferred_physician_id: 1 }],
  ['is moved', 'visitStateChanged', { ...VISIT, state: 'scheduled', scheduled_at: '2031-05-09' }],
  ['is paid', 'visitStateChanged', { ...VISIT, state: 'paid', copay: '20.00' }],
])('a visit that %s while it cannot be read is asked for again', async (_, event, { vtime, ...visit }) => {
  const { answers, channel, getVisit } = open(1);
  answers['getVisit'] = () => Promise.reject(new Error('no network'));
  channel.send(event, { visit_id: visit.id, patient_id: 2, provider_id: 1, to_state: visit.state });
  // Six seconds of failure, then an answer that works: the visit can only arrive if the question
  // is repeated within the next ten seconds.
  await settle(6000);
  answers['getVisit'] = () => ({ visit, data: { visits: [visit] } });
  await settle(10_000);
  expect(getVisit(visit.id)).toMatchObject(visit);
});

test('events wait for the one that is under way, whatever becomes of it, and not for each other', async () => {
  const { channel, answers, app } = open(1, []);
  const first = createResolvable<unknown>();
  const slow = createResolvable<unknown>();
  // 11 and 12 stay open until the test settles them, and 12 never is; 13 gets undefined at once.
  answers['getVisit'] = ({ visitID }: { visitID: number }) => ({ 11: first, 12: slow })[visitID];
  const asked = () => app.rarezeAPI.mock.calls.map(([, props]) => (props as { visitID: number }).visitID);
  for (const visit_id of [11, 12, 13]) channel.send('visitStateChanged', { visit_id, to_state: 'submitted' });
  await settle();
  // Three events are in, but 12 and 13 wait for the one under way.
  expect(asked()).toEqual([11]);
  // A failure has to free the queue just as a success would. After it 13 is asked for although 12
  // has no answer yet, so these two don't wait for each other.
  first.reject(new Error('no network'));
  await settle();
  expect(asked()).toEqual([11, 12, 13]);
});

test('events take effect in the order they came, however long the loads before them take', async () => {
  const { app, channel, answers, getVisit } = open(1);
  const own = new TestChannel('user-1');
  new UserChannel(asChannel(own), own.name, noClient, app);
  // The load of 12 can't start before 50 ms and so ends after 2050 at the earliest. The
  // `completed` event at 1350 thus arrives while earlier work is still open.
  const delays: Record<number, number> = { 11: 400, 12: 2000 };
  answers['getVisit'] = ({ visitID }: { visitID: number }) =>
    new Promise((resolve) => setTimeout(resolve, delays[visitID]));
  // Starts a load on the other channel first, so the events 50 ms later meet work that their own
  // channel didn't begin.
  own.send('appointmentCreated', { visit_id: 11, to_state: 'submitted' });
  await settle();
  for (const visit_id of [11, 12]) channel.send('visitStateChanged', { visit_id, to_state: 'submitted' });
  channel.send('visitStateChanged', { visit_id: 10, to_state: 'active', preferred_physician_id: 1 });
  channel.send('visitPhysicianChanged', { visit_id: 10, preferred_physician_id: 8 });
  await settle(1300);
  channel.send('visitStateChanged', { visit_id: 10, to_state: 'completed' });
  await settle(3000);
  // Both values come from the latest event that names them: the state from the last one, provider
  // 8 from the one before.
  expect(getVisit(10)).toMatchObject({ state: 'completed', preferred_physician_id: 8 });
});

describe('after a break of the connection', () => {
  // Builds an answer for the list route, with the total that a reader of several pages needs;
  // `read` below shapes the answer for a single visit.
  const listing =
    (...visits: object[]) =>
    () => ({ data: { visits }, meta: { total_in_set: visits.length } });
  const read = (visit: object) => ({ visit, data: { visits: [visit] } });

  test('changed, ended and new visits are read, all others left alone', async () => {
    const ids = [10, 11, 12];
    const { app, answers, channel, getVisit } = open(
      1,
      ids.map((id) => ({ ...VISIT, id, obfuscated_id: `v${id}`, vtime: id })),
    );
    // Same shape and `vtime` as the stored visit of that id, so only a differing state marks a
    // change.
    const now = (id: number, state: string) => ({ ...VISIT, id, obfuscated_id: `v${id}`, state, vtime: id });
    answers['getVisits'] = listing(now(10, 'submitted'), now(11, 'submitted'), now(12, 'submitted'));
    // The first connection. The list matches the store, so the list itself is the only call.
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    expect(app.rarezeAPI).toHaveBeenCalledTimes(1);

    // Against the store, 10 is the same, 11 has changed, 12 is gone from the list and 13 is new. A
    // missing visit has to be read singly, since the list can't say how it ended.
    answers['getVisits'] = listing(now(10, 'submitted'), now(11, 'active'), now(13, 'submitted'));
    answers['getVisit'] = ({ visitID }: { visitID: number }) =>
      read(now(visitID, { 11: 'active', 12: 'canceled', 13: 'submitted' }[visitID]!));
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    expect([10, 11, 12, 13].map((id) => getVisit(id)?.state)).toEqual([
      'submitted',
      'active',
      'canceled',
      'submitted',
    ]);
    // Still the `vtime` it began with, so the unchanged visit wasn't written again.
    expect(getVisit(10)!.vtime).toBe(10);
  });

  test('a request that was taken up on another device, and is over, is no longer offered', async () => {
    const { answers, channel, getVisit } = open(2, [{ ...VISIT, state: 'unsubmitted' }]);
    // The empty list lacks the stored request. That alone must lead to a read, which then finds it
    // `completed`.
    Object.assign(answers, { getVisits: listing(), getVisit: () => read({ ...VISIT, state: 'completed' }) });
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    expect(getVisit(10)?.state).toBe('completed');
  });

  test('whoever began to wait before the first connection is read, too', async () => {
    const { app, answers, channel } = open(1);
    const waiting = (id: number, time: string, state = 'submitted') => ({
      ...VISIT,
      id,
      state,
      submitted_at: `2024-01-01T${time}:00Z`,
    });
    // Ids 20 to 28, submitted from 08:00 to 08:08, so the highest id has waited the shortest time.
    const many = Array.from({ length: 9 }, (_, index) => waiting(20 + index, `08:0${index}`));
    answers['getVisits'] = listing(VISIT, waiting(11, '09:00'), waiting(12, '09:30', 'scheduled'), ...many);
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    const asked = app.rarezeAPI.mock.calls.filter(([route]) => route === 'getVisit');
    // Visit 10 is stored and 12 is only `scheduled`, so neither is read. Of the ten that are left,
    // the five submitted last are read, newest first: 11 from 09:00, then 28 down to 25.
    expect(asked.map(([, props]) => props)).toEqual([11, 28, 27, 26, 25].map((visitID) => ({ visitID })));
  });

  test('an appointment that was booked for a patient before the first connection is read, too', async () => {
    // Nothing is stored for this patient. Unlike the provider in the test before, a patient needs
    // a `scheduled` visit read, too.
    const { answers, channel, getVisit } = open(2, []);
    const booked = { ...VISIT, state: 'scheduled', scheduled_at: '2031-05-06' };
    Object.assign(answers, { getVisits: listing(booked), getVisit: () => read(booked) });
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    expect(getVisit(10)?.state).toBe('scheduled');
  });

  test.each([
    ['the list', 'getVisits'],
    ['a visit', 'getVisit'],
  ])('without an answer to the question for %s it is asked again', async (_, route) => {
    const { answers, channel, getVisit } = open(1);
    const ended = { ...VISIT, state: 'canceled' };
    Object.assign(answers, { getVisits: listing(), getVisit: () => read(ended) });
    // The working answer is set aside and put back after the first failure, so the visit can only
    // end up `canceled` if the failed question is repeated.
    const answer = answers[route]!;
    answers[route] = () => Promise.reject(new Error('no network'));
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    answers[route] = answer;
    await settle(15_000);
    expect(getVisit(10)?.state).toBe('canceled');
  });

  test('many that have come are read in lists, and one that is refused is not asked for again', async () => {
    const { app, answers, channel, getVisit } = open(1);
    answers['getVisits'] = listing(VISIT);
    channel.send('pusher:subscription_succeeded');
    await settle(500);
    // Forgets the calls of the first connection, so that the counts below cover the second one
    // alone.
    app.rarezeAPI.mockClear();

    const all = Array.from({ length: 120 }, (_, index) => ({ ...VISIT, id: 10 + index, obfuscated_id: '' }));
    // Serves pages by `offset` and `limit`, and the full list when no limit is given. Visit 99 is
    // in the full list but drops out of smaller pages, so it is known to exist and yet has to be
    // asked for singly.
    answers['getVisits'] = ({ offset = 0, limit = 1000 }) => ({
      data: { visits: all.slice(offset, offset + limit).filter(({ id }) => id !== 99 || limit === 1000) },
      meta: { total_in_set: all.length },
    });
    const refusal = new APIError('No', standIn({ response: { status: 403 } }));
    answers['getVisit'] = () => Promise.reject(refusal);
    channel.send('pusher:subscription_succeeded');
    // Leaves ample time for repeats, so that one call for the refused visit means it was given up,
    // not that the next try was still to come.
    await settle(100_000);
    expect([getVisit(11), getVisit(129), getVisit(99)]).toEqual([
      expect.anything(),
      expect.anything(),
      undefined,
    ]);
    const asked = app.rarezeAPI.mock.calls.map(([route]) => route);
    expect(asked.filter((route) => route === 'getVisit')).toHaveLength(1);
    // 119 visits are new; read one by one they would need far more calls than this.
    expect(asked.length).toBeLessThan(10);
  });

  test('an event is newer than the list that was asked for before it', async () => {
    const { answers, channel, getVisit } = open(1);
    // The list is asked for first but answered last, after the event has made the visit `active`.
    const list = createResolvable<unknown>();
    answers['getVisits'] = () => list;
    channel.send('pusher:subscription_succeeded');
    await settle(300);
    channel.send('visitStateChanged', { visit_id: 10, to_state: 'active' });
    await settle();
    // Called at once, because the promise needs the answer itself and not the function that gives
    // it. It still holds the older `submitted`, which must not win.
    list.resolve(listing(VISIT)());
    await settle();
    expect(getVisit(10)!.state).toBe('active');
  });
});
