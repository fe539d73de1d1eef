import moment, { type Moment } from 'moment';
import { noe } from '@/utils';
import { getCurrentPractice, getCurrentUser, getCurrentUserID, getUser } from '../core/people';
import { getPatientScheduledVisits, getScheduledVisits, getVisit, getVisits } from '../core/visits';
import { getDisplayZone } from '../dates';
import { groupRecords } from '../group-records';
import { canCheckIn, isVisitComplete } from '../helpers/visit-states';
import { getModelID, type Reference, recordAt } from '../read-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { ID } from '../template';
import { getGuarantorAndDependents } from './accounts';
import type { User } from './users';
import type { VisitSegment } from './visit-segments';
import type { Visit } from './visits';

const allVisits = (state: StoreState) => getVisits(state);
const visitsThat = (test: (visit: Visit) => unknown) =>
  createSelector(allVisits, (visits) => visits.filter(test));
const inState = (...states: string[]) => visitsThat(({ state }) => state && states.includes(state));

const timeOf = (date: string | null | undefined) => (date && Date.parse(date)) || 0;

/** An argument by which a selector whose answer depends on the time computes again, once a minute. */
const presentMinute = () => Math.floor(Date.now() / 60_000);

// ---------------------------------------------------------------- scheduled

export interface VisitWithDetails extends Visit {
  start: Moment;
  end: Moment;
  patient: User | undefined;
  provider: User | undefined;
  /** Its start has passed. */
  completed: boolean;
}

const addDetails = createSelector(
  getScheduledVisits,
  'data.users',
  (_state: StoreState, _sorted: boolean, zone: string | undefined) => zone,
  (_state: StoreState, _sorted: boolean, _zone: string | undefined, minute: number) => minute,
  (visits, users): VisitWithDetails[] =>
    visits.map((visit) => {
      const start = moment(visit.scheduled_at);
      return {
        ...visit,
        start,
        end: moment(start).add(visit.estimated_duration_in_minutes ?? 15, 'minutes'),
        patient: recordAt(users, visit.patient_id),
        provider: recordAt(users, visit.preferred_physician_id),
        completed: start.isBefore(),
      };
    }),
);

export const getScheduledVisitsWithDetails = (state: StoreState, sorted = false) =>
  addDetails(state, sorted, getDisplayZone(), presentMinute());

export const getScheduledVisitRequiresPatientConfirmation = (state: StoreState) =>
  getScheduledVisits(state).find((visit) => visit.needs_patient_confirmation);

export const getCurrentUserScheduledVisitRequiresPatientConfirmation = (state: StoreState) =>
  getPatientScheduledVisits(state, getCurrentUserID(state)).find((visit) => visit.needs_patient_confirmation);

/** A missed visit stays in its state until it is canceled. After two hours it is no longer announced. */
const wasMissed = ({ scheduled_at }: Visit) => moment().diff(scheduled_at ?? undefined, 'hours') >= 2;

const visitsToCheckIn = createSelector(
  (state: StoreState) => getScheduledVisits(state),
  (_state: StoreState, minute: number) => minute,
  (visits) => visits.filter((visit) => canCheckIn(visit) && !wasMissed(visit)),
);

/** The visits for which it is time to check in. */
export const getScheduledCheckInVisit = (state: StoreState) => visitsToCheckIn(state, presentMinute());

/** The visit that its patient can join now. Where a check-in is needed, that comes first. */
export const getImpendingVisit = (state: StoreState) =>
  getScheduledVisits(state).find(
    (visit) => visit.state === 'impending' && !visit.needs_patient_confirmation && !wasMissed(visit),
  );

// ---------------------------------------------------------------- by state

/** Those in which a patient waits for the provider or talks with them. */
export const getVisitsUnderWay = inState('submitted', 'pending', 'active');
/** Those whose patient belongs to the family. A visit that one of them joined as a guest doesn't count. */
export const getFamilyVisitsUnderWay = createSelector(
  getVisitsUnderWay,
  getGuarantorAndDependents,
  (visits, family) => visits.filter(({ patient_id }) => family.some(({ id }) => id === patient_id)),
);
export const getSubmittedVisits = inState('submitted');
export const getSubmittedAndActiveVisits = inState(
  'submitted',
  'impending',
  'pending',
  'confirmed',
  'active',
);
export const getUpcomingVisits = inState(
  'submitted',
  'impending',
  'pending',
  'confirmed',
  'active',
  'scheduled',
);
export const getCanceledByVisits = visitsThat(
  ({ state, canceled_by }) => state === 'canceled' && !noe(canceled_by),
);

export const getSubmittedVisitsForCurrentUser = createSelector(
  getSubmittedVisits,
  getCurrentUserID,
  (visits, userID) => visits.filter((visit) => userID && visit.preferred_physician_id === userID),
);

/** Who has waited longest. */
export const getNextActiveVisit = createSelector(
  getSubmittedVisits,
  (visits) => visits.toSorted((a, b) => timeOf(a.created_at) - timeOf(b.created_at))[0],
);

/** Someone who waits in another practice than the one that is open. */
export function getNotCurrentPracticeSubmittedVisit(state: StoreState): Visit | undefined {
  const practice = getCurrentPractice(state);
  return (
    practice &&
    getSubmittedVisits(state).find(({ practice_id }) => practice_id && practice_id !== practice.id)
  );
}

// ---------------------------------------------------------------- by person and segment

export const getVisitHistory = visitsThat(isVisitComplete);

const historyByPatient = createSelector(getVisitHistory, (visits) =>
  groupRecords(
    visits.toSorted((a, b) => timeOf(b.completed_at) - timeOf(a.completed_at)),
    ({ patient_id }) => patient_id,
  ),
);

/** The latest first. */
export const getPatientVisitHistory = (state: StoreState, userID: ID | null | undefined) =>
  historyByPatient(state)(userID);

const visitsBySegment = createSelector(allVisits, (visits) =>
  groupRecords(visits, ({ current_segment_id }) => current_segment_id),
);

export const getVisitsBySegment = (state: StoreState, segment: Reference<VisitSegment>) =>
  visitsBySegment(state)(getModelID(segment));

export const getVisitsBySegmentForCurrentUser = createSelector(
  getVisitsBySegment,
  getCurrentUserID,
  (visits, userID) => visits.filter((visit) => userID && visit.preferred_physician_id === userID),
);

/** The patients of all visits, by their id. */
export const getPatientsFromVisits = createSelector(
  allVisits,
  'data.users',
  (visits, users): Record<ID, User | undefined> =>
    Object.fromEntries(
      visits.flatMap(({ patient_id }) => (patient_id ? [[patient_id, recordAt(users, patient_id)]] : [])),
    ),
);

/** The visit that a user is in. */
export const getUserVisit = (state: StoreState, userID: Reference<User>) =>
  getVisit(state, getUser(state, userID)?.current_visit_id);
export const getCurrentUserVisit = (state: StoreState) =>
  getVisit(state, getCurrentUser(state)?.current_visit_id);
