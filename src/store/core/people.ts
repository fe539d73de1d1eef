import { filterEmptyUser } from '../helpers/users';
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import type { Practice } from '../records/practices';
import type { User } from '../records/users';
import { createSelector } from '../selector';
import type { StoreState } from '../state';

export const getAllUsers = createSelector('data.users', (users) => mapToArray(users));
export const getUsers = createSelector(getAllUsers, (users) => users.filter(filterEmptyUser));

export const getUser = (state: StoreState, user: Reference<User>) =>
  filterEmptyUser(recordAt(state.data.users, getModelID(user)));

export const getCurrentUserID = (state: StoreState) => state.data.session.currentUserID;
export const getCurrentUser = (state: StoreState) => getUser(state, getCurrentUserID(state));

export const getMasterUserID = (state: StoreState) => state.data.session.masterUserID;
/** The signed-in account, present or not. */
export const getMasterUser = (state: StoreState) => recordAt(state.data.users, getMasterUserID(state));

export function getProvider(state: StoreState, provider: Reference<User>): User | undefined {
  const user = getUser(state, provider);
  return user?.role === 'physician' ? user : undefined;
}

export const getPractices = createSelector('data.practices', (practices) => mapToArray(practices));

/** The stored practice; a record that isn't stored is answered itself. */
export function getPractice(state: StoreState, practice: Reference<Practice>): Practice | undefined {
  const stored = recordAt(state.data.practices, getModelID(practice));
  return stored ?? (typeof practice === 'object' && practice ? practice : undefined);
}

/**
 * The chosen practice. A parent who acts for a child who doesn't belong to it works with the child's own, unless the
 * whole family is new to it: its terms count them all in.
 */
export function getCurrentPracticeID(state: StoreState) {
  const chosen = state.data.session.currentPracticeID;
  const { is_dependent, practice_ids, primary_practice_id } = getCurrentUser(state) ?? {};
  const isParentThere = chosen && getMasterUser(state)?.practice_ids?.includes(chosen);
  const isElsewhere = is_dependent && isParentThere && practice_ids && !practice_ids.includes(chosen);
  return isElsewhere ? (primary_practice_id ?? practice_ids[0]) : chosen || primary_practice_id;
}

export const getCurrentPractice = (state: StoreState) =>
  recordAt(state.data.practices, getCurrentPracticeID(state));

export const getUserPracticeID = (state: StoreState, user: Reference<User>) =>
  getUser(state, user)?.primary_practice_id;

export const getPrimaryPractice = (state: StoreState, user: Reference<User>) =>
  recordAt(state.data.practices, getUserPracticeID(state, user));

/** @alias */
export const getUserPractice = getPrimaryPractice;

export const getUserTargetPractice = (state: StoreState, user: Reference<User>) =>
  recordAt(state.data.practices, getUser(state, user)?.target_practice_id);
