import { noe } from '@/utils';
import type { Visit } from '../records/visits';

export const VISIT_STATES = {
  UNSUBMIT: 'unsubmitted',
  UNSCHEDULED: 'unscheduled',
  SUBMITTED: 'submitted',
  SUBMIT: 'submit',
  SCHEDULED: 'scheduled',
  IMPENDING: 'impending',
  PENDING: 'pending',
  ACTIVE: 'active',
  COMPLETED: 'completed',
  CANCELED: 'canceled',
  UNPRESCRIBED: 'unprescribed',
} as const;

/** A visit, or the name of its state. */
type Subject = Pick<Visit, 'state'> | string | null | undefined;

const stateTest = (pattern: RegExp) => (visit: Subject) =>
  pattern.test(String((typeof visit === 'string' ? visit : visit?.state) ?? ''));

export const isVisitUnsubmitted = stateTest(/^unsubmitted$/i);
export const isVisitUnscheduled = stateTest(/^unscheduled$/i);
export const isVisitPendingSubmission = stateTest(/^(unsubmitted|unscheduled)$/i);
export const isVisitSubmitted = stateTest(/^(submitted|submit)$/i);
export const isVisitPending = stateTest(/^(submitted|submit|pending)$/i);
export const isVisitPatientWaiting = stateTest(/^(submitted|submit|impending)$/i);
export const isVisitScheduled = stateTest(/^scheduled$/i);
export const isVisitImpending = stateTest(/^impending$/i);
/** Has an appointment, whose time is still to come or has just come. */
export const isVisitBooked = stateTest(/^(scheduled|impending)$/i);
export const isVisitActive = stateTest(/^active$/i);
export const isVisitActiveOrPending = stateTest(/^(active|pending)$/i);
export const isVisitPaid = stateTest(/^paid$/i);
export const isVisitComplete = stateTest(/^(completed|unprescribed|paid|canceled)$/i);
/** Held, that is complete but not canceled. */
export const isHistoricalVisit = stateTest(/^(unprescribed|paid|completed)$/i);
export const isVisitCanceled = stateTest(/canceled$/i);
export const isVisitExpired = stateTest(/expired$/i);
/** Canceled, or its time has passed. */
export const isVisitCalledOff = stateTest(/(canceled|expired)$/i);
/** Held or called off: it can't be joined any more. */
export const isVisitOver = (visit: Subject) => isVisitComplete(visit) || isVisitCalledOff(visit);

const isOpenState = stateTest(/^(unsubmitted|unscheduled|submitted|submit|confirmed|pending|active)$/i);

/** True for a state that leads nowhere else; an absent state counts as one. */
export const isVisitEndedState = (state: string | null | undefined) => !isOpenState(state);

/** The patient still has to check in, and the time for it has come, or the provider has started early. */
export const canCheckIn = (visit: Visit, now = Date.now()): boolean =>
  Boolean(visit.needs_patient_confirmation) &&
  (isVisitImpending(visit) || Date.parse(visit.check_in_at ?? '') < now);

export function isVisitPatientInVisit(visit: Visit | null | undefined): boolean {
  return visit?.scheduled_at ? visit.state === VISIT_STATES.SUBMITTED : isVisitActiveOrPending(visit);
}

export const isVisitSigned = (visit: Visit | null | undefined) => !noe(visit?.signed_at);
