/*
 * Looks up the users on either side of a visit. Both names of each id are tried, the stored one
 * first, because a visit that is being requested carries patientID and providerID instead.
 */
import { type Reference, recordAt } from '../read-table';
import type { StoreState } from '../state';
import { visitOf } from '../visit-of';
import type { Visit } from './visits';

/** Present or not: a child may have no e-mail address. */
export function getVisitPatient(state: StoreState, visit: Reference<Visit>) {
  const { patient_id, patientID } = visitOf(state, visit) ?? {};
  return recordAt(state.data.users, patient_id || patientID);
}

export function getVisitProvider(state: StoreState, visit: Reference<Visit>) {
  const { preferred_physician_id, providerID } = visitOf(state, visit) ?? {};
  return recordAt(state.data.users, preferred_physician_id || providerID);
}
