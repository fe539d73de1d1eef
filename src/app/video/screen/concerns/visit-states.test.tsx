/*
 * Runs the call screen's handling of visit changes against an application with a store, while the
 * service and the page are mocks. A test opens a call as one viewer, plays the service's events
 * into the store, and settles the mocked answers by hand where the order of event and answer
 * matters. It then checks the screen's state, the open dialogs and the page's callbacks. The
 * function that closes the application is shared by the tests and replaced each time a call is
 * opened, so a test opens one call and leaves the closing to the hook.
 */
import { act, createRef } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { findByText, pass, press, pressKey, showInApplication, until } from '@/app/kit/for-tests';
import { componentFactory } from '@/framework';
import { dateRecord, type Visit } from '@/store';
import { createResolvable } from '@/utils';
import { CallCore } from '../call-core';
import { VisitStates } from './visit-states';

const [PATIENT, PROVIDER, COLLEAGUE, GUEST, NEWCOMER, VISIT] = [1, 2, 3, 4, 5, 9];
/**
 * NEWCOMER has no record here; the test that needs one adds it after the visit has changed hands.
 */
const USERS = [
  { id: PATIENT, role: 'patient' },
  { id: PROVIDER, role: 'physician' },
  { id: COLLEAGUE, role: 'physician' },
  { id: GUEST, role: 'attendee' },
] as const;

/** The screen's behaviour without its pictures. */
const Screen = componentFactory(
  'Screen',
  ({ Parent }) =>
    class Screen extends Parent {
      override render() {
        return null;
      }
    },
  { parent: CallCore, mixins: [VisitStates] },
);

let close: () => Promise<void>;
afterEach(() => close());

/**
 * Fills the store with users, a visit and one allowed guest, then shows the screen as the given
 * viewer sees it. The visit is active unless the caller passes another state.
 */
async function openCall(viewer: number, visit: Partial<Visit> = {}, view: 'phone' | 'desktop' = 'desktop') {
  const frame = await showInApplication(undefined, { view });
  // Assigned before the rest of the set-up, so the application is closed even if a later step
  // throws.
  close = frame.close;
  const service = {
    updateVisitState: vi.fn(),
    updatePreferedPhysician: vi.fn(),
    getVisit: vi.fn(),
    removeVisitAttendee: vi.fn(),
    logVisitEvent: vi.fn(),
  };
  Object.assign(frame.app, {
    getAPI: () => ({ rarezeAPI: service }),
    initializePusher() {},
    mediaStatsManagerLogCtrlEvent() {},
    videoSessionManagerGetStreams: () => [],
    popAllToasts() {},
    keepAliveHeartbeat() {},
    toggleSideBar() {},
    mediaStatsManagerLogClientInfo() {},
    on() {},
    off() {},
  });
  const store = frame.store;
  // Plays an event from the service: it carries the id and the changed fields alone, and the tests
  // count on the other fields of the visit staying as they were. The pass afterwards lets the
  // screen's own follow-up work run.
  const change = async (changes: Partial<Visit>) => {
    await act(() => store.multiDispatchUpdate({ data: { visits: [{ id: VISIT, ...changes }] } }));
    await pass();
  };
  // The reschedule prompt is due after 0.05 seconds, that is 50 ms, which the waits of 100 and 200
  // in the tests below outlast.
  await store.multiDispatchUpdate({
    data: {
      users: USERS.map((user) => ({ ...user, email: `${user.id}@example.test` })),
      visit_types: [{ id: 5, timing_reschedule_prompt_interval_seconds: 0.05 }],
      visit_attendees: [{ id: 7, visit_id: VISIT, user_id: GUEST, status: 'allowed' }],
      session: { masterUserID: viewer, currentUserID: viewer, visit: { visitID: VISIT } },
    },
  });
  // The visit is in the store before the screen mounts, so its first state is where the screen
  // starts from and not a change that it reacts to.
  await change({
    state: 'active',
    patient_id: PATIENT,
    preferred_physician_id: PROVIDER,
    visit_type_id: 5,
    ...visit,
  });
  const page = {
    onError: vi.fn(),
    onCompleteVisit: vi.fn(),
    onCancelVisit: vi.fn(),
    onRequeueVisit: vi.fn(),
    onVisitRescheduled: vi.fn(),
  };
  const reference = createRef<InstanceType<typeof Screen>>();
  await frame.show(<Screen ref={reference} visitID={VISIT} {...page} />);
  // The reference is filled because showing the screen has been awaited.
  return { screen: reference.current!, service, page, change, app: frame.app, store };
}

test('the summary shows only once the service has ended the visit', async () => {
  const { screen, service, page } = await openCall(PROVIDER);
  const end = async () => {
    await act(async () => screen.onEndVisit({ isUserAction: true, cancel: false }));
    await pass();
    await press('Yes');
  };
  // The first request fails and later ones succeed, so the same steps run twice with different
  // ends.
  service.updateVisitState.mockRejectedValueOnce(new Error('No answer')).mockResolvedValue('completed');
  await end();
  expect(page.onError).toHaveBeenCalledOnce();
  expect(screen.state).toMatchObject({ renderSummary: false, suspendVideoChat: false });
  // After a failure the visit is still open, so the poll has to go on. Once the end has succeeded
  // it stops, and the provider gets the summary while the page isn't told of a completion.
  expect(screen._isPolling).toBe(true);
  await end();
  expect(screen.state).toMatchObject({ renderSummary: true, suspendVideoChat: true });
  expect([screen._isPolling, page.onCompleteVisit.mock.calls]).toEqual([false, []]);
});

test('the page hears once of an end that the service reports before it answers', async () => {
  const { screen, service, page, change } = await openCall(PATIENT);
  // Settled by hand, so that the event can arrive between the request and its answer.
  const answer = createResolvable<string>();
  service.updateVisitState.mockReturnValue(answer);
  await act(async () => screen.finish({ isUserAction: true, cancel: false }));
  await change({ state: 'completed' });
  answer.resolve('completed');
  await pass();
  // Event and answer both report the end, yet there is one request and one call to the page.
  expect([service.updateVisitState.mock.calls.length, page.onCompleteVisit.mock.calls.length]).toEqual([
    1, 1,
  ]);
});

test.each(['provider_canceled', 'expired'])(
  'a patient leaves the call of a visit that is %s',
  async (state) => {
    // Starts from a waiting visit, so that the tested state reaches the screen as a change. The
    // end came from the service, so nothing may be sent back to it.
    const { service, page, change } = await openCall(PATIENT, { state: 'submitted' });
    await change({ state });
    expect([service.updateVisitState.mock.calls, page.onCancelVisit.mock.calls]).toEqual([[], [[false]]]);
  },
);

test('a provider who presses again while the service takes its time is asked once whether to requeue', async () => {
  const { screen, service } = await openCall(PROVIDER);
  const answer = createResolvable<undefined>();
  service.getVisit.mockReturnValue(answer);
  for (const _press of ['first', 'second']) {
    // The promise is dropped with void, because awaiting it inside act would block: it can't
    // settle before the answer that the test gives further down.
    await act(async () => void screen.reassignVisit());
    await pass();
  }
  answer.resolve(undefined);
  // One Cancel has to be enough. Had the second press opened a question of its own, a dialog would
  // still be there after the wait.
  await press('Cancel');
  await pass(500);
  expect(document.querySelectorAll('[role=dialog]')).toHaveLength(0);
});

test('a failure to end the visit is told no longer once it has ended all the same', async () => {
  const { screen, service, page, change } = await openCall(PATIENT);
  const closeMessage = vi.fn();
  // What onError returns is the means to take the message away again, so the screen has to keep it
  // until the visit ends.
  page.onError.mockReturnValue(closeMessage);
  service.updateVisitState.mockRejectedValue(new Error('No answer'));
  await act(async () => screen.finish({ isUserAction: true, cancel: false }));
  await pass();
  expect([page.onError.mock.calls.length, closeMessage.mock.calls.length]).toEqual([1, 0]);
  await change({ state: 'completed' });
  expect(closeMessage).toHaveBeenCalledOnce();
});

type Call = Awaited<ReturnType<typeof openCall>>;

// Each row gives a name, a view and a way to give up the cancellation. On a phone the question
// stands in a drawer, on a desktop in a dialog, so the ways differ.
test.each<[string, 'phone' | 'desktop', (call: Call) => Promise<unknown>]>([
  ['declined', 'desktop', () => press('No')],
  ['dismissed', 'desktop', () => pressKey('Escape')],
  ['closed with its drawer', 'phone', ({ screen }) => act(async () => screen.resetDrawers())],
  [
    'refused by the service',
    'phone',
    ({ screen }) => act(() => screen.closeDrawerWithResult({ action: 'submit', visit: screen.state.visit! })),
  ],
])(
  'after a cancellation that was %s, the provider’s own one still ends the call',
  async (_, view, giveUp) => {
    const call = await openCall(PATIENT, { state: 'submitted' }, view);
    // Matters to the row that submits the drawer; the others give up before a request is made.
    call.service.updateVisitState.mockRejectedValue(new Error('No answer'));
    await act(async () => call.screen.onEndVisit({ isUserAction: true, cancel: true }));
    await pass();
    await giveUp(call);
    await pass();
    expect(call.page.onCancelVisit).not.toHaveBeenCalled();
    await call.change({ state: 'canceled' });
    // Giving up must leave nothing behind that holds back a later cancellation: the page hears of
    // this one exactly once.
    expect(call.page.onCancelVisit.mock.calls).toEqual([[false]]);
  },
);

test('a cancellation that came while the patient was thinking it over counts after their No', async () => {
  const { screen, page, change } = await openCall(PATIENT, { state: 'submitted' });
  await act(async () => screen.onEndVisit({ isUserAction: true, cancel: true }));
  await change({ state: 'canceled' });
  // While the question is open the event is held back, and the No lets it through.
  expect(page.onCancelVisit).not.toHaveBeenCalled();
  await press('No');
  expect(page.onCancelVisit).toHaveBeenCalledOnce();
});

// The columns are the state before the poll, the event during it, the state that the poll brings
// and the state expected in the end. In the last row the poll starts at submitted, an event makes
// the visit active, the poll answers pending, and active stays.
test.each([
  ['brings an end that no event has told of', 'active', undefined, 'completed', 'completed'],
  ['does not revive a visit that ended meanwhile', 'pending', 'completed', 'active', 'completed'],
  ['does not take back a newer state', 'submitted', 'active', 'pending', 'active'],
])('the poll %s', async (_, before, meanwhile, answered, after) => {
  const { screen, service, change } = await openCall(PATIENT, { state: before });
  const answer = createResolvable<object>();
  service.getVisit.mockReturnValue(answer);
  // Built before the event, so it is the answer of an earlier moment.
  const visit = dateRecord({ ...screen.state.visit, state: answered });
  // Called directly instead of waiting five seconds for the timer. It reads the visit from the
  // store before its first await, so it compares the answer with the state from before the event.
  const poll = screen.updateVisitState();
  if (meanwhile) await change({ state: meanwhile });
  answer.resolve({ visit, data: { visits: [visit] } });
  await poll;
  await pass();
  expect(screen.state.visit?.state).toBe(after);
  // Without its time the patient isn't told who has canceled.
  if (!meanwhile) expect(screen.state.visit?.vtime).toBeGreaterThan(0);
});

test.each([
  ['at any time', false],
  ['while they themselves give it to another one, in vain', true],
])('a provider whose visit is given to a colleague %s leaves the room, and is told', async (_, isTrying) => {
  const { screen, service, page, change, store } = await openCall(PROVIDER);
  const answer = createResolvable<undefined>();
  // The refusal waits for the answer, so that the event about the new provider arrives while the
  // person's own request is still out.
  service.updatePreferedPhysician.mockImplementation(() => answer.then(() => Promise.reject('Forbidden')));
  if (isTrying)
    await act(async () => void screen.onAssignReassignProviderModal({ selectedProvider: { id: COLLEAGUE } }));
  // The visit goes to NEWCOMER, not to the COLLEAGUE whom the provider had picked, so the event
  // can't be the result of their own request.
  await change({ preferred_physician_id: NEWCOMER });
  answer.resolve(undefined);
  await pass();
  expect(screen.state).toMatchObject({ suspendVideoChat: true, visit: undefined });
  // The colleague's record comes after the event that names them.
  const users = [{ id: NEWCOMER, email: 'new@example.test', role: 'physician', full_name: 'Dr. Hart' }];
  await act(() => store.multiDispatchUpdate({ data: { users } }));
  await pass();
  findByText('Dr. Hart');
  await press('Okay');
  expect(page.onRequeueVisit).toHaveBeenCalled();
});

test('a visit that is given to a colleague can’t be put back by a question that was open', async () => {
  const { screen, change } = await openCall(PROVIDER);
  await act(async () => void screen.reassignVisit());
  // The question opens some time after the call, and the event has to come while it is on the
  // page.
  await until(() => document.body.textContent?.includes('Requeue'));
  await change({ preferred_physician_id: NEWCOMER });
  await pass(500);
  // The lookup throws when the text is missing, so this proves that the question is gone. The next
  // line finds the notice that took its place.
  expect(() => findByText('Requeue')).toThrow();
  findByText('Okay');
});

test('a provider who puts the patient on hold leaves once the service has done it', async () => {
  const { screen, service, page, change } = await openCall(PROVIDER);
  const answer = createResolvable<string>();
  service.updateVisitState.mockReturnValue(answer);
  await act(async () => void screen.requeueVisit());
  await change({ state: 'submitted' });
  // The event alone doesn't let the provider go; the answer to their own request does.
  expect(page.onRequeueVisit).not.toHaveBeenCalled();
  answer.resolve('submitted');
  await pass();
  expect(page.onRequeueVisit).toHaveBeenCalledOnce();
  expect(screen.state.suspendVideoChat).toBe(true);
});

test.each([
  ['by the practice leaves the room, and the page is told', false, 1],
  ['by themselves is left to go on to the calendar', true, 0],
])('a waiting patient who is rescheduled %s', async (_, isOwn, told) => {
  const { screen, service, page, change } = await openCall(PATIENT, { state: 'submitted' });
  // This answer never settles, so the patient's own request is still out when the event comes.
  service.updateVisitState.mockReturnValue(createResolvable());
  if (isOwn) await act(async () => void screen.rescheduleVisit());
  await change({ state: 'unscheduled' });
  expect(page.onVisitRescheduled).toHaveBeenCalledTimes(told);
  expect(screen.state.suspendVideoChat).toBe(!isOwn);
});

test.each([
  ['is asked whether to reschedule', false],
  ['is not, where only the practice books that provider', true],
])('a patient whose provider is late %s', async (_, unschedulable_for_patients) => {
  // Begins before the waiting state, so that the move to submitted happens in front of the screen.
  const { screen, app, change, store } = await openCall(PATIENT, { state: 'impending' });
  const membership = { id: 8, visit_type_id: 5, user_id: PROVIDER, unschedulable_for_patients };
  await act(() => store.multiDispatchUpdate({ data: { visit_type_memberships: [membership] } }));
  await change({ state: 'submitted', scheduled_at: '2030-01-01T10:00:00Z' });
  expect(screen.state.active).toBe(true);
  // Longer than the 50 ms of the prompt, so a missing dialog means that none was due, not that the
  // test looked too early.
  await pass(200);
  expect(app.isModalActive()).toBe(!unschedulable_for_patients);
});

test.each(['pending', 'active'])('the question whether to cancel goes as the visit is %s', async (state) => {
  const { screen, page, change } = await openCall(PATIENT, { state: 'submitted' }, 'phone');
  await act(async () => screen.onEndVisit({ isUserAction: true, cancel: true }));
  await pass();
  // Makes sure that the question was open; otherwise its absence below would prove nothing.
  expect(screen.state.drawerType).toBe('cancelVisit');
  await change({ state });
  await pass();
  expect(screen.state.drawerType).toBeFalsy();
  // The dropped question must not swallow a later cancellation either.
  await change({ state: 'canceled' });
  expect(page.onCancelVisit).toHaveBeenCalledOnce();
});

test('the same question gives way where the provider had begun the visit and comes late', async () => {
  // The question is opened when the visit is already pending, so here it is the step to active
  // that has to remove it.
  const { screen, app, change } = await openCall(PATIENT, { state: 'pending' });
  await act(async () => screen.onEndVisit({ isUserAction: true, cancel: true }));
  expect(app.isModalActive()).toBe(true);
  await change({ state: 'active' });
  expect(app.isModalActive()).toBe(false);
});

test('each connection of a guest is removed once, and again after a failure', async () => {
  const { screen, service } = await openCall(PROVIDER);
  // Of the three requests for the first connection, the first fails, the second is sent again and
  // succeeds, and the third is skipped. With the second connection that makes three calls.
  service.removeVisitAttendee.mockRejectedValueOnce(new Error('No answer'));
  for (const connectionID of ['first', 'first', 'first', 'second'])
    await screen.closeAttendeeConection({ visitID: VISIT, attendeeID: GUEST, connectionID });
  expect(service.removeVisitAttendee.mock.calls.map(([{ connectionID }]) => connectionID)).toEqual([
    'first',
    'first',
    'second',
  ]);
});

// The columns are the removal, the users with a stream in the room, and how often the visit is
// ended.
test.each([
  ['the patient leaves it to the guest who is there', { attendeeID: PATIENT }, [PATIENT, PROVIDER, GUEST], 0],
  ['the patient ends it after the guest has left', { attendeeID: PATIENT }, [PATIENT, PROVIDER], 1],
  [
    'the patient doesn’t end it where the guest left during the question about one connection',
    { attendeeID: PATIENT, endsVisit: false },
    [PATIENT, PROVIDER],
    0,
  ],
  ['a guest never ends it', { attendeeID: GUEST }, [PATIENT, PROVIDER, GUEST], 0],
])('to remove from a call without a list of guests: %s', async (_, removal, present, ends) => {
  const { screen, service, app, store } = await openCall(PROVIDER);
  // Moves the guest's record to another visit, so that who is present can be told from the streams
  // alone.
  await act(() => store.multiDispatchUpdate({ data: { visit_attendees: [{ id: 7, visit_id: 0 }] } }));
  // An identity joins user and connection: for the patient, whose id is 1, it is 1_a, which
  // matches the connection a that is removed below.
  const streams = present.map((userID) => ({ userID, identity: `${userID}_a`, streamId: `${userID}` }));
  Object.assign(app, { videoSessionManagerGetStreams: () => streams });
  await act(() => screen.closeAttendeeConection({ visitID: VISIT, connectionID: 'a', ...removal }));
  // Either the connection is removed or the visit is ended, never both: with ends at 1 there are 0
  // removals, with 0 there is 1.
  expect(service.removeVisitAttendee).toHaveBeenCalledTimes(1 - ends);
  expect(service.updateVisitState).toHaveBeenCalledTimes(ends);
});

test.each(['pending', 'active'])(
  'a patient whose provider is late is offered another time, until the visit is %s',
  async (state) => {
    const { change, app } = await openCall(PATIENT, {
      state: 'submitted',
      scheduled_at: '2030-01-01T10:00:00Z',
    });
    await pass(100);
    await pass();
    await press("I'll wait");
    // Waiting was chosen, so after another interval of 50 ms the prompt has to be back.
    await pass(100);
    expect(app.isModalActive()).toBe(true);
    await change({ state });
    // Lets one more interval go by, so that a prompt which was merely closed and not called off
    // would show up again.
    await pass(100);
    expect(app.isModalActive()).toBe(false);
  },
);

test('a parent who waits with one child is told once another child’s provider has come', async () => {
  const { app, change, store } = await openCall(PATIENT, { state: 'submitted' });
  const [pushToast, closeToast] = [vi.fn(), vi.fn()];
  Object.assign(app, { pushToast: pushToast.mockReturnValue(closeToast) });
  // Visit 10 has the same patient id as the open one, as a second child's visit under one parent
  // would.
  const tell = (state: string) =>
    act(() => store.multiDispatchUpdate({ data: { visits: [{ id: 10, patient_id: PATIENT, state }] } }));
  // The other visit is first seen waiting, which is no news; the move to pending afterwards is.
  await tell('submitted');
  await pass();
  expect(pushToast).not.toHaveBeenCalled();
  await tell('pending');
  await pass();
  expect(pushToast).toHaveBeenCalledWith(
    expect.objectContaining({ action: expect.objectContaining({ caption: 'Join Visit' }) }),
  );
  // The parent's own call has begun, so the offer to join the other visit is taken away.
  await change({ state: 'active' });
  expect(closeToast).toHaveBeenCalledOnce();
});
