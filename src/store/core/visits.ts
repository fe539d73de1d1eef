/*
 * Reads visits from a table that holds each one under two keys. Lists are built on `getAllVisits`,
 * which drops the second key's entry so that no visit appears twice, while lookups of a single
 * visit can use either key. The current visit is known by the two ids in the session, and the
 * scheduled lists narrow the full list step by step.
 */
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import type { User } from '../records/users';
import type { Visit } from '../records/visits';
import { createSelector } from '../selector';
import type { StoreState } from '../state';

/** Each visit is stored under its id and its obfuscated id: only the first is listed. */
const getAllVisits = createSelector('data.visits', (visits) =>
  mapToArray(visits, (visit, key) => key === String(visit.id)),
);

export function getVisits(
  state: StoreState,
  filter?: ((visit: Visit, position: number) => boolean) | null,
): Visit[] {
  // Without a filter the caller gets the selector's own array, so it should be copied before it is
  // sorted or changed.
  const visits = getAllVisits(state);
  return filter ? visits.filter((visit, position) => filter(visit, position)) : visits;
}

/** The stored visit of an id, obfuscated id or record; a record that isn't stored is answered itself. */
export function getVisit(state: StoreState, visit: Reference<Visit>): Visit | undefined {
  const stored = recordAt(state.data.visits, getModelID(visit, 'obfuscated_id'));
  // `typeof null` is 'object' too, hence the second test. An id that finds nothing gives
  // `undefined`.
  return stored ?? (typeof visit === 'object' && visit ? visit : undefined);
}

export const getCurrentVisitID = (state: StoreState) => state.data.session.visit.visitID;
export const getCurrentVisitObfuscatedID = (state: StoreState) => state.data.session.visit.obfuscatedID;

export const getCurrentVisit = (state: StoreState) =>
  recordAt(state.data.visits, getCurrentVisitID(state)) ??
  recordAt(state.data.visits, getCurrentVisitObfuscatedID(state));

/**
 * `??` lets a `false` in the session stand against a `true` in the stored visit.
 */
export const getCurrentVisitPrefersFirstAvailable = (state: StoreState) =>
  state.data.session.visit.prefers_first_available ?? getCurrentVisit(state)?.prefers_first_available;

export const getCurrentVisitProviderID = (state: StoreState) =>
  getCurrentVisit(state)?.preferred_physician_id;

/**
 * Needs a visit with `scheduled_at`; the sorted list below takes its visits from one already
 * filtered for that.
 */
const startOf = (visit: Visit) => new Date(visit.scheduled_at!).valueOf();

const getScheduledInTableOrder = createSelector(getAllVisits, (visits) =>
  visits.filter(
    (visit) => visit.scheduled_at && (visit.state === 'scheduled' || visit.state === 'impending'),
  ),
);

/**
 * `toSorted` makes a copy. An in-place sort would also reorder the array that
 * `getScheduledInTableOrder` hands out.
 */
const getScheduledInTimeOrder = createSelector(getScheduledInTableOrder, (visits) =>
  visits.toSorted((a, b) => startOf(a) - startOf(b)),
);

export const getScheduledVisits = (state: StoreState, sorted?: boolean) =>
  sorted ? getScheduledInTimeOrder(state) : getScheduledInTableOrder(state);

export const getPatientScheduledVisits = createSelector(
  getScheduledInTimeOrder,
  (_state: StoreState, patient: Reference<User>) => getModelID(patient),
  (visits, patientID) => visits.filter((visit) => patientID != null && visit.patient_id === patientID),
);

/** The unfinished request that the patient takes up. */
export const getPendingSubmissionVisit = createSelector(getAllVisits, (visits) =>
  visits.find(({ state }) => state === 'unsubmitted' || state === 'unscheduled'),
);
