/*
 * Mounts small pages that carry the visit mixins and drives them as a person would, to check how
 * visits are started, canceled, joined and announced. Each test signs in through `world`, which
 * holds the store and the service's answers: `world.routes` sets what a request answers, and
 * `world.calls`, `world.said()` and `world.navigateTo` show what came of it. `open` and
 * `openPatient` set `world` and return the mounted page, so they must run before a route is
 * changed. After each test the world is closed.
 */
import { act, createRef } from 'react';
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import { findByText, pass, press, pressKey, type } from '@/app/kit/for-tests';
import { componentFactory } from '@/framework';
import { holdSession, platformForTests } from '@/platform';
import type { DrawerResult, User } from '@/store';
import { createResolvable, initializeCustomValidators } from '@/utils';
import { GlobalStateHandler } from '../alerts/global-state-handler/global-state-handler';
import { ScheduledVisitAlertModal } from '../alerts/scheduled-visit-alert-modal';
import { Drawers } from '../drawers/drawers';
import { PATIENT, PROVIDER, refuse, signIn, VISIT, type World } from '../for-tests';
import '../modals';
import { LazyLoading } from './lazy-loading';
import { VideoChatActions } from './video-chat-actions';
import { needsLocationConfirmation, VisitActions } from './visit-actions';

/**
 * A page with the drawers mixed in. It renders nothing but them, and gathers what the cancel
 * drawer reports so that tests can count the reports.
 */
const ProviderPage = componentFactory(
  'ProviderPage',
  ({ Parent }) =>
    class ProviderPage extends Parent {
      readonly results: DrawerResult[] = [];

      override onCancelVisitDrawerResult(result: DrawerResult) {
        this.results.push(result);
      }

      override render() {
        return this.renderDrawers();
      }
    },
  { mixins: [VideoChatActions, Drawers, LazyLoading] },
);
/**
 * Has the visit actions but not the `Drawers` mixin, so questions that could be asked in a drawer
 * have to appear in a modal here.
 */
const PatientPage = componentFactory('PatientPage', ({ Parent }) => class PatientPage extends Parent {}, {
  mixins: [VisitActions],
});

const BOOKED = { ...VISIT, scheduled_at: '2031-03-05T15:45:00' };
/**
 * How `BOOKED` must read on screen: the patient's name, then 15:45 written as 3:45 pm.
 */
const APPOINTMENT = 'Elena Marsh · Wed, Mar 5 at 3:45 pm';

let world: World;
beforeAll(initializeCustomValidators);
// `world` is still undefined when the first test fails before it has signed in, hence the optional
// call.
afterEach(() => world?.close());

/**
 * Signs in before it renders, since the page reads from the signed-in world. The ref is filled
 * once `show` is done, which is why `current` can be asserted at the end.
 */
async function open(user: User = PROVIDER, view: 'phone' | 'desktop' = 'desktop') {
  world = await signIn(user, view);
  const page = createRef<InstanceType<typeof ProviderPage>>();
  await world.show(<ProviderPage ref={page} />);
  await pass();
  return page.current!;
}

/** Runs what a press would, and waits for it. */
const run = <T,>(action: () => T) => act(async () => action());
/**
 * Unlike `run`, doesn't wait for the action's own promise. An action that asks a question stays
 * pending until a dialog is answered, so waiting for it here would block the test before it could
 * press anything.
 */
const start = async (action: () => unknown) => {
  await act(async () => void action());
  await pass();
};
/**
 * The steps that were sent to the service, in order; an empty list means that no visit was asked
 * to change.
 */
const transitions = () => world.calls('updateVisitState').map((props) => (props as { state: string }).state);

// The session is held open by a promise that the test controls. No request for the PDF may go out
// before that promise resolves, or the summary could lack the latest notes.
it('a summary is asked for once the notes that were typed a moment ago are stored', async () => {
  const page = await open();
  const isStored = createResolvable<void>();
  void holdSession(isStored);
  await start(() => page.downloadVisitSummary(VISIT));
  expect(world.calls('downloadVisitSummaryPDF')).toEqual([]);
  await run(() => isStored.resolve());
  await vi.waitFor(() => expect(world.calls('downloadVisitSummaryPDF')).toHaveLength(1));
});

describe('starting a visit', () => {
  // The service answers `next` to whatever it is sent, so the stored state tells whether an answer
  // was used: an impending visit ends as `next`, while one that is pending already sends nothing
  // and stays `pending`. All four rows must still enter the call.
  it.each([
    [PROVIDER, 'submitted', ['initiate'], 'next'],
    [PATIENT, 'impending', ['begin_impending'], 'next'],
    [PATIENT, 'pending', [], 'pending'],
    [PROVIDER, 'active', [], 'active'],
  ])('$0.role in $1 sends $2 and enters the call', async (user, state, sent, stored) => {
    const page = await open(user);
    await world.update({ visits: [{ id: 10, state }] });
    world.routes['updateVisitState'] = () => 'next';
    await run(() => page.startVisit(world.getVisit()!, user === PATIENT));
    expect([transitions(), world.getVisit()?.state]).toEqual([sent, stored]);
    expect(world.store.getState().data.session.visit.visitID).toBe(10);
    expect(world.navigateTo).toHaveBeenCalledWith({ flow: 'visit', reset: true });
  });

  // The store moves to `active` while the request is under way, and the answer `pending` comes
  // after it. `changeVisitState` compares the stored state with the one before the request and
  // drops the answer when they differ; otherwise the visit would step back.
  it('keeps a state that a live event brought meanwhile', async () => {
    const page = await open();
    world.routes['updateVisitState'] = async () => {
      await world.store.multiDispatchUpdate({ data: { visits: [{ id: 10, state: 'active' }] } });
      return 'pending';
    };
    await run(() => page.startVisit(VISIT));
    expect(world.getVisit()?.state).toBe('active');
  });

  // The service names visit 11 as the user's current one while visit 10 is being started. Nothing
  // may be sent and no page opened, and the message offers no action to press.
  it('is refused to whoever is in another visit', async () => {
    const page = await open();
    world.routes['getUser'] = () => ({ current_user: { current_visit_id: 11 } });
    await run(() => page.startVisit(VISIT));
    expect([transitions(), world.navigateTo.mock.calls]).toEqual([[], []]);
    expect(world.said()).toEqual(['error: You already have an active visit with a different patient']);
    expect(world.toasts[0]!.action).toBeUndefined();
  });

  // The request fails in both rows, and the visit is then read again as `pending`. What decides is
  // who holds it: with the provider's own id the step counts as done and the call is entered, with
  // 99 it belongs to someone else and an error is shown.
  it.each([
    ['enters the call when only the answer was lost', PROVIDER.id, 1],
    ['is refused when a colleague was faster', 99, 0],
  ])('%s', async (_, preferred_physician_id, calls) => {
    const page = await open();
    world.routes['updateVisitState'] = () => refuse();
    world.routes['getVisit'] = () => ({ visit: { ...VISIT, state: 'pending', preferred_physician_id } });
    await run(() => page.startVisit(VISIT));
    expect([world.navigateTo.mock.calls.length, world.said().length > 0]).toEqual([calls, calls === 0]);
  });

  // Here the step itself succeeds and only reading the visit type fails. The visit has begun by
  // then, so the message must carry an action that leads into it. Pressing it enters the session
  // without sending `initiate` a second time, and opens the visit page only if `navigate` was
  // true.
  it.each([
    ['from a list', true],
    ['after the last visit', false],
  ])('offers the way into a call that has begun %s, and could not be read whole', async (_, navigate) => {
    const page = await open();
    await world.update({ visits: [{ id: 10, visit_type_id: 5 }] });
    world.routes['updateVisitState'] = () => 'pending';
    world.routes['getVisitType'] = () => refuse('Offline');
    await run(() => page.startVisit(VISIT, false, navigate));
    expect(world.said()).toEqual(['info: Elena Marsh: Visit in Progress']);
    world.routes['getVisitType'] = () => undefined;
    const action = world.toasts[0]!.action!;
    await run(() => action.onPress!({ event: null, action, toast: null }));
    expect(world.navigateTo.mock.calls).toEqual(navigate ? [[{ flow: 'visit', reset: true }]] : []);
    expect(world.store.getState().data.session.visit.visitID).toBe(VISIT.id);
    expect(transitions()).toEqual(['initiate']);
  });

  // The session starts on one child, 8, while the visit belongs to the other, 9. The card page
  // works for the current user, so the session has to move to 9 before it opens. No message is
  // shown, because the page itself gives the reason.
  it('leads to the card page of the child whose visit lacks a card, and that page says why', async () => {
    const page = await open(PATIENT);
    const [noah, lily] = [8, 9].map((id) => ({ ...PATIENT, id, is_dependent: true }));
    await world.update({ users: [noah, lily], session: { currentUserID: noah!.id } });
    world.routes['updateVisitState'] = () => refuse('no-card-on-file');
    await run(() => page.startVisit({ ...VISIT, state: 'impending', patient_id: lily!.id }, true));
    expect([world.said(), world.navigateTo.mock.calls]).toEqual([[], [[{ flow: 'preAuth' }]]]);
    expect(world.store.getState().data.session.currentUserID).toBe(lily!.id);
  });

  // The same refusal that sends a patient to the card page gives a provider only a message, as
  // `changeVisitState` rewords card errors when the step is `initiate`.
  it('asks no provider for a card when that of their patient was refused', async () => {
    const page = await open();
    world.routes['updateVisitState'] = () => refuse('preauth-error');
    await run(() => page.startVisit(VISIT));
    expect(world.navigateTo).not.toHaveBeenCalled();
    expect(world.said()[0]).toContain('The payment card for this visit was refused.');
  });
});

// The stored visit is pending with provider 99, so both decisions must fail before anything is
// sent.
it.each([
  ['entered', (page: InstanceType<typeof ProviderPage>) => page.startVisit(world.getVisit()!)],
  ['called off', (page: InstanceType<typeof ProviderPage>) => page.endVisitAndGoHome(VISIT)],
])('the call that a colleague has begun meanwhile is not %s', async (_, decide) => {
  const page = await open();
  await world.update({ visits: [{ id: 10, state: 'pending', preferred_physician_id: 99 }] });
  // An action may reject as well as show its message; the rejection is swallowed so that the
  // checks below still run.
  await run(() => decide(page).catch(() => undefined));
  expect([transitions(), world.navigateTo.mock.calls]).toEqual([[], []]);
  // Compared as sets, so the test holds whether the message is shown once or several times, but
  // not when it is missing or joined by another.
  expect(new Set(world.said())).toEqual(new Set(['error: Another provider has already started this visit.']));
});

// A refused `allowVisitAttendee` must reach the caller as a rejection and leave the stored status
// alone. The denial that follows succeeds and is stored as `removed`.
it('an answer to a guest that fails is a failure, and leaves the guest waiting', async () => {
  const page = await open();
  const attendee = { id: 5, visit_id: 10, user_id: 7, status: 'waiting_for_permission' };
  const status = () => world.store.selectors.getAteendeeMembership(world.store.getState(), 5)?.status;
  await world.update({ visit_attendees: [attendee] });
  world.routes['allowVisitAttendee'] = () => refuse();
  await run(() => expect(page.runNamedAction('attendeeRequestAllow', { attendee })).rejects.toThrow());
  expect(status()).toBe('waiting_for_permission');
  await run(() => page.runNamedAction('attendeeRequestDeny', { attendee }));
  // The request names the guest by the user id 7, not by the id 5 of the membership record.
  expect([status(), world.calls('removeVisitAttendee')]).toEqual([
    'removed',
    [{ visitID: 10, attendeeID: 7 }],
  ]);
});

describe('canceling with the dialogs', () => {
  // Goes as far as the list of reasons: the question names the patient, and `Yes` leads on. The
  // route is set first, since the cancellation is sent once a reason is submitted.
  async function askForReason() {
    const page = await open();
    world.routes['updateVisitState'] = () => 'canceled';
    await start(() => page.cancelVisit(VISIT));
    findByText('Elena Marsh');
    await press('Yes');
  }

  // While the first question is open, a second call answers false at once instead of opening
  // another dialog. Escape settles the first call with false, after which a new question can open,
  // and exactly one modal is there.
  it('can be asked for again after Escape', async () => {
    const page = await open();
    const answered = vi.fn();
    await start(() => page.cancelVisit(VISIT).then(answered));
    expect(await page.cancelVisit(VISIT)).toBe(false);
    await pressKey('Escape');
    await pass();
    expect(answered).toHaveBeenCalledWith(false);
    await start(() => page.cancelVisit(VISIT));
    expect(world.app.getModals()).toHaveLength(1);
  });

  // Submitting with nothing chosen, or with `Other` and no text, must send nothing. Only after
  // text is typed does `cancel` go out and the text get saved as the reason.
  it('cancels nothing without a reason, and stores one that was typed', async () => {
    await askForReason();
    await press('Submit');
    findByText('Please select a reason.');
    await press('Other');
    await press('Submit');
    expect(transitions()).toEqual([]);
    await type(document.querySelector('[role=dialog] input')!, 'A fire drill');
    await press('Submit');
    await vi.waitFor(() =>
      expect(world.saveDocument).toHaveBeenCalledWith({
        cancel_details: { reason: 'A fire drill', initiator_id: 1, initiator_role: 'provider' },
      }),
    );
    expect([transitions(), world.getVisit()?.state]).toEqual([['cancel'], 'canceled']);
  });

  // The visit is canceled before its reason is saved, so a failed save leaves a canceled visit and
  // an open dialog. Submitting again must repeat only the save: one `cancel`, two calls of
  // `saveDocument`.
  it('cancels once, however often the reason fails to be stored', async () => {
    await askForReason();
    world.saveDocument.mockImplementationOnce(() => refuse());
    await press('I am no longer available');
    await press('Submit');
    await vi.waitFor(() =>
      expect(world.said()).toEqual(['error: We could not save the reason for canceling this visit.']),
    );
    await pass();
    await press('Submit');
    await vi.waitFor(() => expect(world.app.getModals()).toEqual([]));
    expect([transitions(), world.saveDocument.mock.calls.length]).toEqual([['cancel'], 2]);
  });

  // Going home removes the modals and unmounts the page, here in the middle of the flow. Saving
  // the reason must not depend on either still being mounted.
  it('stores the reason although the way home has taken the modal away', async () => {
    await askForReason();
    world.navigateTo.mockImplementation(async () => {
      world.app.popAllModals();
      await world.show(null);
    });
    await press('I am no longer available');
    await press('Submit');
    await vi.waitFor(() => expect(world.saveDocument).toHaveBeenCalledOnce());
  });
});

describe('a patient’s scheduled visit', () => {
  // Seeds a scheduled visit whose location is `ME`, which the location question later spells out
  // as Maine. `view` matters because some flows differ between phone and desktop.
  async function openPatient(view: 'phone' | 'desktop') {
    world = await signIn(PATIENT, view, [{ ...VISIT, state: 'scheduled', patient_location: 'ME' }]);
    const page = createRef<InstanceType<typeof PatientPage>>();
    await world.show(<PatientPage ref={page} />);
    return page.current!;
  }

  it('is named with its patient and time before it is canceled', async () => {
    const page = await openPatient('desktop');
    await start(() => page.askCancelVisitReason(BOOKED));
    expect(document.body.textContent).toContain(APPOINTMENT);
  });

  // The reason is saved only once the service has canceled the visit. After a refusal the visit
  // stays `scheduled`, and no reason may be left behind for it.
  it('stays, without a reason, when the service refuses to cancel it', async () => {
    const page = await openPatient('desktop');
    world.routes['cancelVisit'] = () => refuse();
    await start(() => page.askCancelVisitReason(VISIT));
    await press('Yes');
    await press('I waited too long for my provider');
    await press('Submit');
    await vi.waitFor(() => expect(world.said()).toEqual(['error: Refused']));
    expect([world.getVisit()?.state, world.saveDocument.mock.calls]).toEqual(['scheduled', []]);
  });

  // The cancel request fails, but reading the visit again shows it as `canceled`. That counts as
  // success, so no error is shown.
  it('is canceled when only the answer is lost', async () => {
    const page = await openPatient('phone');
    world.routes['cancelVisit'] = () => refuse();
    world.routes['getVisit'] = () => ({ visit: { ...VISIT, state: 'canceled' } });
    await run(() => page.cancelScheduledVisit(VISIT));
    await vi.waitFor(() => expect(world.getVisit()?.state).toBe('canceled'));
    expect([world.said(), world.saveDocument.mock.calls]).toEqual([[], []]);
  });

  // The cancellation stands on its own: failing to refresh the list afterwards neither brings the
  // visit back nor shows an error.
  it('is canceled although the list can’t be read again', async () => {
    const page = await openPatient('desktop');
    world.routes['getScheduledVisitsForPatients'] = () => refuse();
    await run(() => page.runDataAction('cancelScheduledVisit', VISIT));
    expect([world.getVisit()?.state, world.said()]).toEqual(['canceled', []]);
  });

  // `No, cancel my visit` is an answer with an effect: it sends the cancellation for visit 10
  // rather than just closing the question.
  it('asks for the location in a modal on a page without drawers', async () => {
    const page = await openPatient('phone');
    await start(() => page.specifyLocation(world.getVisit()!));
    findByText('Are you currently in the state of Maine?');
    await press('No, cancel my visit');
    expect(world.calls('cancelVisit')).toEqual([{ visitID: 10 }]);
  });

  // A visit created 48 hours ago is past the 24 hours after which the location is asked for again,
  // so joining from the reminder takes two answers: `Yes` there, and then the confirmation. The
  // call opens only after the second.
  it('is confirmed on the way from a reminder into the call', async () => {
    const page = await openPatient('desktop');
    const created_at = new Date(Date.now() - 48 * 60 * 60_000).toISOString();
    await world.update({ visits: [{ id: 10, state: 'impending', created_at }] });
    await start(() => page.pushModal(<ScheduledVisitAlertModal visit={world.getVisit()} />));
    await press('Yes');
    await pass(500);
    await press('Yes, proceed with visit');
    await pass();
    expect(world.navigateTo).toHaveBeenCalledWith({ flow: 'visit', reset: true });
  });

  // `changePractice` reports `unwanted` when the patient has moved on, and then the call must stay
  // closed. With `failed` the visit is joined all the same, since only the change of practice went
  // wrong.
  it('is joined although its practice could not be entered, but not when the patient has gone on', async () => {
    const page = await openPatient('phone');
    const changePractice = vi.fn(async () => 'unwanted');
    Object.assign(world.app, { changePractice });
    await run(() => page.changePracticeAndJoinVisit(world.getVisit()!));
    expect(world.navigateTo).not.toHaveBeenCalled();
    changePractice.mockResolvedValue('failed');
    await run(() => page.changePracticeAndJoinVisit(world.getVisit()!));
    expect(world.navigateTo).toHaveBeenCalledWith({ flow: 'visit', reset: true });
  });

  // The limit of 24 hours is inclusive: 1439 minutes are too few, 1440 are enough. The clock runs
  // on between creating the date and the check, which can only add to the age, and the first row
  // has a full minute to spare.
  it.each([
    [23 * 60 + 59, false],
    [24 * 60, true],
  ])('booked %i minutes ago needs the location again: %s', async (minutes, expected) => {
    await openPatient('phone');
    const created_at = new Date(Date.now() - minutes * 60_000).toISOString();
    expect(needsLocationConfirmation({ ...VISIT, created_at })).toBe(expected);
  });
});

describe('the cancel drawer', () => {
  // Which drawer the store holds as open, or null when there is none.
  const openType = () => world.store.getState().ui.drawers.type;

  it('tells a patient whose visit it is, and when', async () => {
    const page = await open(PATIENT, 'phone');
    await start(() => page.showCancelVisitDrawer(BOOKED));
    findByText(APPOINTMENT);
  });

  // The first save is refused, so the drawer must stay open and the page hear nothing. Only the
  // second, successful save yields the single result and sets the drawer's type, params and result
  // back to null. The error from the first try isn't repeated.
  it('reports once, and only after the reason is stored', async () => {
    const page = await open(PROVIDER, 'phone');
    world.saveDocument.mockImplementationOnce(() => refuse());
    await start(() => page.showCancelVisitDrawer(VISIT));
    findByText('Elena Marsh');
    await press('Yes, Cancel Visit');
    await press('I am no longer available');
    await press('Submit');
    await vi.waitFor(() => expect(world.said()).toEqual(['error: Refused']));
    expect([page.results, openType()]).toEqual([[], 'cancelVisit']);
    await pass(80);
    await press('Submit');
    await vi.waitFor(() =>
      expect(world.store.getState().ui.drawers).toEqual({ type: null, params: null, result: null }),
    );
    expect(page.results).toEqual([{ action: 'submit', visit: VISIT, drawerType: 'cancelVisit' }]);
    expect(world.said()).toEqual(['error: Refused']);
  });

  // The save is held open while the person goes back, and finishes afterwards. A late success must
  // not be reported as a result, because the page would act on an answer that was withdrawn.
  it('keeps the visit when the question is left while the reason is being stored', async () => {
    const page = await open(PATIENT, 'phone');
    const isStored = createResolvable<void>();
    world.saveDocument.mockImplementationOnce(async (document) => {
      await isStored;
      return document;
    });
    await start(() => page.showCancelVisitDrawer(VISIT));
    await press('Yes, Cancel Visit');
    await press('I waited too long for my provider');
    await press('Submit');
    await run(() => platformForTests.pressBack());
    await run(() => isStored.resolve());
    await pass();
    expect(page.results).toEqual([]);
  });

  // Both ways out bypass the drawer's own buttons. The store must be cleared too, without a
  // result, or the drawer would still count as open there.
  it.each([
    ['the back button', () => run(() => platformForTests.pressBack())],
    ['leaving its page', () => world.show(null)],
  ])('is closed in the store too by %s', async (_, leave) => {
    const page = await open(PROVIDER, 'phone');
    await start(() => page.showCancelVisitDrawer(VISIT));
    await leave();
    expect([openType(), page.results]).toEqual([null, []]);
  });
});

// Visits 11 and 12 both lack user 8, yet one request, made for visit 11, serves both. It is
// refused, so the next update asks again and gets the user; the update after that finds the user
// stored and asks nothing. That makes two requests in all. A user whose e-mail is null must count
// as found too, or the reading would go on.
it.each([
  ['provider', 'preferred_physician_id', 'n@x.test'],
  ['patient', 'patient_id', 'n@x.test'],
  ['patient without an e-mail address', 'patient_id', null],
])('a missing %s is read once for all their visits, and again after a failure', async (_, member, email) => {
  await open();
  world.routes['getVisitParticipants'] = () => refuse();
  await world.update({ visits: [11, 12].map((id) => ({ id, [member]: 8 })) });
  world.routes['getVisitParticipants'] = () => ({
    data: { users: [{ id: 8, full_name: 'Noah Marsh', email }] },
  });
  await world.update({ visits: [{ id: 12, state: 'active' }] });
  await world.update({ visits: [{ id: 12, state: 'completed' }] });
  expect(world.calls('getVisitParticipants')).toEqual([{ visitID: 11 }, { visitID: 11 }]);
});

/**
 * The parent's id is 98, the same as the `creator_user_id` that the test gives the patient, which
 * is what ties the two together.
 */
const PARENT = { ...PATIENT, id: 98, email: 'p@x.test', full_name: 'Rosa Marsh' };
// Each row gives who is signed in, the id that canceled, the expected messages and optional
// changes to the patient. The wording depends on the pair: for the provider, their own id reads as
// success, the patient's id names the patient, and 99 becomes another provider. A provider who has
// no part in the visit hears nothing.
it.each([
  [PATIENT, PATIENT.id, ['success: You have successfully canceled your visit.']],
  [PATIENT, 99, ['error: Your provider, Amara Osei, has canceled your visit.']],
  [PROVIDER, PROVIDER.id, ['success: You have successfully canceled your visit.']],
  [PROVIDER, PATIENT.id, ['error: Your patient, Elena Marsh, has canceled your visit.']],
  [PROVIDER, 99, ['error: Elena Marsh: Another provider has canceled your visit.']],
  [PARENT, 99, ['error: Elena Marsh: Your provider, Amara Osei, has canceled your visit.']],
  // Staff have no record of the parent who cancels for a child.
  [PROVIDER, 98, ['error: Your patient, Elena Marsh, has canceled your visit.'], { is_dependent: true }],
  [{ ...PROVIDER, id: 5, email: 'q@x.test' }, PATIENT.id, []],
])(
  'the $0.role is told once of a visit that $1 canceled',
  async (user, canceled_by, expected, patient: object = {}) => {
    world = await signIn(user);
    await world.update({ users: [user, { ...PATIENT, creator_user_id: 98, ...patient }] });
    await world.show(<GlobalStateHandler />);
    await world.update({ visits: [{ id: 10, state: 'canceled', canceled_by, vtime: 1 }] });
    // A later change to the same visit, still canceled, must not announce it again.
    await world.update({ visits: [{ id: 10, vtime: 2 }] });
    expect(world.said()).toEqual(expected);
  },
);

// Only the patient is told, and only once, although `pending` arrives twice and `active` follows
// it.
it.each([
  [PATIENT, ['info: Your provider is ready and waiting for you to join!']],
  [PROVIDER, []],
])('the $0.role waits elsewhere while the provider comes', async (user, expected) => {
  world = await signIn(user);
  await world.show(<GlobalStateHandler />);
  for (const state of ['submitted', 'pending', 'pending', 'active'])
    await world.update({ visits: [{ id: 10, state }] });
  expect(world.said()).toEqual(expected);
});

// Both visits are already canceled when they first reach the store, so no change to `canceled` was
// seen. The later update of visit 12 changes only its `vtime` and must stay silent as well.
it('a visit that was canceled long ago is no news when a list brings it, nor when its chat is read', async () => {
  world = await signIn(PROVIDER);
  await world.show(<GlobalStateHandler />);
  const old = { ...VISIT, id: 12, state: 'canceled', canceled_by: PATIENT.id };
  await world.update({ visits: [old, { ...old, id: 13 }] });
  await world.update({ visits: [{ id: 12, vtime: 2 }] });
  expect(world.said()).toEqual([]);
});
