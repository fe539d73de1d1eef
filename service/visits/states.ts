/*
 * Holds the rules by which a visit moves from state to state, and carries the moves out. A
 * transition is looked up in TRANSITIONS, checked against the person and then the state, prepared
 * by its entry in PREPARATIONS, and handed to changeState. That writes state, segment and times,
 * settles the current visits of the people concerned and then announces the change. changeState
 * checks nothing itself, so whoever calls it directly must already know that the move is right.
 */
import { both } from '../core/language';
import { forbidden, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import { cardOf } from '../people';
import { tellVisit } from '../realtime/announce';
import type { Segment, User, Visit, VisitState } from '../records';
import { isProvider, ownsVisit, worksAt } from '../rights';
import type { World } from '../world';

/**
 * States without an entry, such as unscheduled or completed, belong to no part of the waiting
 * room: segmentFor finds no segment with their collector and gives null.
 */
const COLLECTORS: Partial<Record<VisitState, Segment['collector']>> = {
  scheduled: 'impending',
  impending: 'impending',
  submitted: 'waiting',
  pending: 'active',
  active: 'active',
};

/** The part of the waiting room in which visits of this state are listed. */
export const segmentFor = (world: World, practiceID: number, state: VisitState): number | null =>
  world.segments.find(({ owner_id, collector }) => owner_id === practiceID && collector === COLLECTORS[state])
    ?.id ?? null;

interface Transition {
  from: VisitState[];
  to: VisitState;
  /** Without it, everybody who takes part may do it. */
  by?: 'provider' | 'staff';
}

/**
 * The states before anybody has started the visit. It has to stand above TRANSITIONS, which
 * spreads it while the module loads.
 */
const OPEN: VisitState[] = ['unsubmitted', 'unscheduled', 'scheduled', 'impending', 'submitted'];

/** The patient is still filling in the request. */
export const isBeingRequested = ({ state }: Visit) => state === 'unsubmitted' || state === 'unscheduled';

export const isBooked = ({ state }: Visit) => state === 'scheduled' || state === 'impending';

export const hasEnded = ({ state }: Visit) => ['completed', 'canceled', 'paid'].includes(state);

/**
 * "satisfies" checks each entry against Transition but keeps the literal keys, from which
 * TransitionName is made.
 */
export const TRANSITIONS = {
  submit: { from: ['unsubmitted', 'unscheduled'], to: 'submitted' },
  schedule: { from: ['unscheduled'], to: 'scheduled' },
  begin_impending: { from: ['impending', 'scheduled'], to: 'submitted' },
  initiate: { from: ['submitted', 'impending', 'scheduled'], to: 'pending', by: 'provider' },
  requeue: { from: ['pending', 'active'], to: 'submitted', by: 'staff' },
  reschedule: { from: ['scheduled', 'impending', 'submitted'], to: 'unscheduled' },
  end: { from: ['pending', 'active'], to: 'completed' },
  cancel: { from: [...OPEN, 'pending', 'active'], to: 'canceled' },
  charge: { from: ['completed'], to: 'paid', by: 'staff' },
} satisfies Record<string, Transition>;

export type TransitionName = keyof typeof TRANSITIONS;

/** Moves a visit on, if its state and the person allow it, and tells the other side. */
export function transition(world: World, user: User, visit: Visit, name: TransitionName): VisitState {
  // The annotation widens the entry to Transition, so that "by" can be read from entries that
  // don't have it, too.
  const { from, to, by }: Transition = TRANSITIONS[name];
  assertAllowed(world, user, visit, by);
  const isUnderWay = visit.state === 'pending' || visit.state === 'active';
  // Must come before the check for a repeated move: on a pending visit, a second provider's
  // initiate would otherwise return as if it had succeeded. The same provider may repeat it while
  // the visit is pending; once it is active, the state check below refuses it.
  if (name === 'initiate' && isUnderWay && visit.preferred_physician_id !== user.id) {
    throw new Refusal(
      422,
      both('Another provider has already started this visit.', 'Otro proveedor ya inició esta visita.'),
    );
  }
  // Both sides may end a visit at the same moment.
  if (visit.state === to) return to;
  // A visit that is already in the target state has returned above. So ending a completed visit
  // again succeeds, while canceling it is refused as already ended.
  if (!from.includes(visit.state)) {
    throw hasEnded(visit)
      ? new Refusal(422, 'This visit has already ended.', 'visit-already-ended')
      : new Refusal(
          422,
          both(
            `A visit that is ${visit.state} can't do this: ${name.replace('_', ' ')}.`,
            'Esto ya no es posible en el estado actual de la visita.',
          ),
        );
  }
  // Runs before changeState, and each preparation that can refuse does so before it writes. A
  // refusal thus leaves the visit as it was.
  PREPARATIONS[name]?.(world, user, visit);
  changeState(world, visit, to, {
    initiator_id: user.id,
    ...(name === 'requeue' && { requeued_by: user.id }),
  });
  return to;
}

function assertAllowed(world: World, user: User, visit: Visit, by: Transition['by']): void {
  const isStaff = worksAt(user, visit.practice_id);
  // Staff of the visit's practice may make each move that isn't kept for providers; for those they
  // must be a provider in that same practice.
  if (isStaff && (by !== 'provider' || isProvider(user, visit.practice_id))) return;
  // Any value of "by" shuts out the owner of the visit, who may therefore not initiate, requeue or
  // charge.
  if (!by && ownsVisit(world, user, visit)) return;
  throw forbidden();
}

/** What a transition needs, and what it leaves on the visit besides its state. */
const PREPARATIONS: Partial<Record<TransitionName, (world: World, user: User, visit: Visit) => void>> = {
  // The time must already be on the visit; this move only checks that it is there.
  schedule: (_world, _user, visit) => {
    if (!visit.scheduled_at)
      throw new Refusal(422, both('Please choose a time first.', 'Primero elija una hora.'));
  },
  begin_impending: (world, user, visit) => {
    const type = world.visitTypes.get(visit.visit_type_id);
    // A card is asked for only when a patient makes the move and the visit type has a default
    // price above 0. A visit type that isn't found counts as free.
    const needsCard = (type?.billing_default_price_cents ?? 0) > 0 && user.role === 'patient';
    if (needsCard && !cardOf(world, visit.patient_id)) throw new Refusal(422, 'no-card-on-file');
  },
  initiate: (world, user, visit) => {
    const current = world.visits.get(user.current_visit_id);
    // A provider talks in one visit at a time, but a current visit that is this very one is no
    // obstacle.
    if (current && current.id !== visit.id) {
      throw new Refusal(
        422,
        'You already have an active visit with a different patient.',
        'provider-already-has-active-visit',
      );
    }
    // Has to be set before changeState, because settleCurrentVisits finds the provider by this
    // field.
    visit.preferred_physician_id = user.id;
    visit.prefers_first_available = false;
  },
  requeue: (_world, user, visit) => {
    visit['last_requeued_by'] = user.id;
  },
  reschedule: (_world, _user, visit) => {
    visit.scheduled_at = null;
    // changeState fills submitted_at only when it is empty, so without this the waiting time would
    // go on counting from the first submission.
    visit.submitted_at = null;
  },
  cancel: (_world, user, visit) => {
    visit['canceled_by'] = user.id;
  },
};

/** Sets the new state with the times and the people's current visits that follow from it. */
export function changeState(world: World, visit: Visit, to: VisitState, event: Fields = {}): void {
  // Read before both are overwritten, since the announcement names the old state and segment.
  const { state: from_state, current_segment_id: previous_segment_id } = visit;
  const now = new Date().toISOString();
  visit.state = to;
  visit.current_segment_id = segmentFor(world, visit.practice_id, to);
  // A time that is there stays: a visit that is requeued keeps its first submission, and one that
  // becomes active again its first start.
  if (to === 'submitted') visit.submitted_at ??= now;
  if (to === 'active') {
    visit.started_at ??= now;
    visit['confirmed_at'] ??= now;
  }
  if (to === 'completed' || to === 'canceled') {
    visit.completed_at = now;
    visit['finished_at'] = now;
    // In whole seconds from the first start: 10:00:00.000 to 10:12:30.400 gives 750. A visit that
    // ends without having started gets null, not 0.
    visit['duration_seconds'] = visit.started_at
      ? Math.round((Date.parse(now) - Date.parse(visit.started_at)) / 1000)
      : null;
  }
  // Done before the announcement, so that the people's current visits are already settled when the
  // others hear of the change.
  settleCurrentVisits(world, visit);
  tellVisit(world, visit, 'visitStateChanged', {
    from_state,
    to_state: to,
    submitted_at: visit.submitted_at,
    platforms: visit['platforms'],
    ...(visit.current_segment_id !== previous_segment_id && {
      segment_id: visit.current_segment_id,
      previous_segment_id,
    }),
    ...event,
  });
}

/** A patient's current visit is the one they wait in or talk in, a provider's the one they talk in. */
export function settleCurrentVisits(world: World, visit: Visit): void {
  const talking = visit.state === 'pending' || visit.state === 'active';
  // Includes talking, so a patient keeps the visit as their current one from pending or submitted
  // through to the end.
  const waiting = talking || visit.state === 'submitted';
  const patient = world.users.get(visit.patient_id);
  const settle = (person: User | undefined, isIn: boolean) => {
    if (!person) return;
    if (isIn) person.current_visit_id = visit.id;
    else if (person.current_visit_id === visit.id) person.current_visit_id = null;
  };
  settle(patient, waiting);
  settle(world.users.get(patient?.creator_user_id), waiting);
  // Looks at whoever still points to this visit. People who aren't providers keep it while it
  // waits or runs; a provider keeps it here only as an attendee with the status "allowed".
  for (const person of world.users.where(({ current_visit_id }) => current_visit_id === visit.id)) {
    const isGuest = world.attendees.find(
      ({ visit_id, user_id, status }) =>
        visit_id === visit.id && user_id === person.id && status === 'allowed',
    );
    settle(person, waiting && (!isProvider(person) || Boolean(isGuest)));
  }
  // Must come after the loop, which takes the visit from a provider who isn't an allowed attendee.
  // The visit's own provider gets it back here while it is pending or active.
  settle(world.users.get(visit.preferred_physician_id), talking);
}
