/*
 * Answers questions about the people in the store: who is a patient, who depends on whom, whose
 * identity awaits verification and what part the current user has in the current visit. Nothing is
 * stored here; each selector derives its result from the users, the practice and the visits. The
 * master user and the current user can differ, so it matters which of them a selector starts from.
 */
import { get } from '@/utils';
import { getCurrentPractice, getCurrentUser, getMasterUser, getUser, getUsers } from '../core/people';
import { getCurrentVisit, getVisit } from '../core/visits';
import { groupRecords, NONE } from '../group-records';
import { isAttendeeUser } from '../helpers/user-roles';
import { type Reference, recordAt } from '../read-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { User } from './users';
import type { Visit } from './visits';

/**
 * Only an id: it may name a user whose record isn't there, and then getSelectedUser gives
 * undefined.
 */
export const getSelectedUserID = (state: StoreState) => state.data.session.selectedUserID;
/** Present or not. */
export const getSelectedUser = (state: StoreState) => recordAt(state.data.users, getSelectedUserID(state));

export const getPatients = createSelector(getUsers, (users) =>
  users.filter(({ role }) => role === 'patient'),
);

/**
 * A user of any other role counts as absent, so callers needn't check the role again.
 */
export function getPatient(state: StoreState, patient: Reference<User>): User | undefined {
  const user = getUser(state, patient);
  return user?.role === 'patient' ? user : undefined;
}

export const isUserAPatient = (state: StoreState, user: Reference<User>) => Boolean(getPatient(state, user));
export const isCurrentUserAPatient = (state: StoreState) => getCurrentUser(state)?.role === 'patient';
export const isCurrentUserAPhysician = (state: StoreState) => getCurrentUser(state)?.role === 'physician';

/**
 * A dependant belongs to the account that created it. The flag must be exactly true: a patient
 * with null or no flag is left out.
 */
const dependentsByGuarantor = createSelector(getPatients, (patients) =>
  groupRecords(
    patients.filter((patient) => patient.is_dependent === true),
    ({ creator_user_id }) => creator_user_id,
  ),
);

/** Those of the current user when no user is given. */
export const getDependents = (state: StoreState, user?: Reference<User>) =>
  dependentsByGuarantor(state)((user ? getUser(state, user) : getCurrentUser(state))?.id);

/** The signed-in account and its dependants, also while it acts for one of them. */
export const getGuarantorAndDependents = createSelector(
  getMasterUser,
  (state: StoreState) => getDependents(state, getMasterUser(state)),
  (guarantor, dependents) => (guarantor ? [guarantor, ...dependents] : []),
);

/** Another patient than the given one, or false. */
export function getNextPatient(state: StoreState, patient: Reference<User>): User | false {
  // A reference that doesn't lead to a patient gives false, even when the store has other
  // patients.
  const present = getPatient(state, patient);
  if (!present) return false;
  // Ids are compared as strings, so that 7 and "7" are the same patient.
  return getPatients(state).find(({ id }) => String(id) !== String(present.id)) ?? false;
}

/** The visit's patient, present or not. */
export const getPatientFromVisit = (state: StoreState, visit: Reference<Visit>) =>
  recordAt(state.data.users, getVisit(state, visit)?.patient_id);

/**
 * The current user's providers come first and duplicates are dropped: [3, 5] and the master user's
 * [5, 8] give [3, 5, 8].
 */
export const getCurrentUserPrimaryProviderIDs = createSelector(
  (state: StoreState) => getCurrentUser(state)?.preferred_provider_ids,
  (state: StoreState) => getMasterUser(state)?.preferred_provider_ids,
  (own, ofMaster) => [...new Set([...(own ?? []), ...(ofMaster ?? [])])],
);

export const getUserConfigEnablement = (state: StoreState, key: string, fallback?: unknown) =>
  get(getCurrentUser(state)?.enablement_configs, key, fallback);

/**
 * The same constant stands in whenever there are no questions, so the result doesn't change from
 * call to call.
 */
export const getCurrentPracticeMiscQuestions = (state: StoreState) =>
  getCurrentPractice(state)?.misc_questions?.questions ?? NONE;

// ---------------------------------------------------------------- identity verification

const awaitsIntegration = (user: User) => Boolean(user.pending_integration?.id);
/**
 * The wider test, applied to the current user alone. A dependant counts only with a pending
 * integration, so has_mfa_data by itself doesn't put one on the list.
 */
const needsVerification = (user: User) => Boolean(user.has_mfa_data) || awaitsIntegration(user);

/** Whose identity is to be verified: the current user and their dependants. */
export const getUsersForMFA = createSelector(
  getCurrentUser,
  (state: StoreState) => getDependents(state),
  (user, dependents) => [
    ...(user && needsVerification(user) ? [user] : []),
    ...dependents.filter(awaitsIntegration),
  ],
);
/**
 * The current user comes before any dependant; undefined when nobody is waiting.
 */
export const getFirstUserForMFA = (state: StoreState) => getUsersForMFA(state)[0];
/**
 * True also when only a dependant is waiting, unlike isCurrentUserMFARequired, which looks at the
 * current user alone.
 */
export const isMFARequired = (state: StoreState) => getUsersForMFA(state).length > 0;
export function isCurrentUserMFARequired(state: StoreState): boolean {
  const user = getCurrentUser(state);
  return user !== undefined && needsVerification(user);
}

// ---------------------------------------------------------------- parts in the current visit

/** Neither the patient nor the provider of the current visit; undefined without a user or a visit. */
function isOutsider(state: StoreState): boolean | undefined {
  const [user, visit] = [getCurrentUser(state), getCurrentVisit(state)];
  // A visit without a provider can't match on that side. For provider 9 and patient 2, user 4
  // gives true and user 2 gives false.
  return user && visit && user.id !== visit.preferred_physician_id && user.id !== visit.patient_id;
}

export const isCurrentUserAParticipant = (state: StoreState) => {
  const outsider = isOutsider(state);
  // Undefined has to be told apart from false here: without a user or a visit nobody takes part,
  // while the visit's own patient or provider still counts if they have an attendee's role.
  return outsider !== undefined && (outsider || isAttendeeUser(getCurrentUser(state)));
};

/**
 * Stricter than the above: the role is needed, and the visit's own patient and provider never
 * count.
 */
export const isCurrentUserAnAttendee = (state: StoreState) =>
  isOutsider(state) === true && isAttendeeUser(getCurrentUser(state));
