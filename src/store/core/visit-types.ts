/*
 * Finds visit types and the settings that apply to them. The lists all start from `getVisitTypes`
 * and keep its order, while single records are looked up by the id behind a reference. Which type
 * is current depends on the session first and on the loaded table second. `getVisitTypePreference`
 * joins these paths: it settles a type and a provider, finds the membership between them and reads
 * the setting from both records.
 */
import { isBlank } from '@/utils';
import { groupRecords } from '../group-records';
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import type { Practice } from '../records/practices';
import type { User } from '../records/users';
import type { VisitTypeMembership } from '../records/visit-type-memberships';
import type { VisitType, VisitTypeSettings } from '../records/visit-types';
import type { Visit } from '../records/visits';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { getCurrentPractice, getPractice } from './people';
import { getCurrentVisit, getCurrentVisitProviderID, getVisit } from './visits';

export const getVisitType = (state: StoreState, visitType: Reference<VisitType>) =>
  recordAt(state.data.visit_types, getModelID(visitType));

/** Those with available providers first, each group by name; capitals come before small letters. */
export const getVisitTypes = createSelector('data.visit_types', (visitTypes) => {
  // The digit in front decides before the name does: an available "Zoo" ranks as "0Zoo" and comes
  // before an unavailable "Ant", which is "1Ant".
  const rank = ({ has_available_providers, name }: VisitType) => (has_available_providers ? '0' : '1') + name;
  // Equal ranks give 0, which leaves them in table order.
  return mapToArray(visitTypes).sort((a, b) => (rank(a) < rank(b) ? -1 : Number(rank(a) > rank(b))));
});

export const getPublishedVisitTypes = createSelector(getVisitTypes, (visitTypes) =>
  visitTypes.filter((visitType) => visitType.status === 'published'),
);

/**
 * Without a practice the answer is an empty list, not the types of every practice.
 */
const ofPractice = (visitTypes: VisitType[], practice: Practice | undefined) =>
  practice ? visitTypes.filter((visitType) => visitType.practice_id === practice.id) : [];

export const getPracticeVisitTypes = createSelector(
  getVisitTypes,
  (state: StoreState, practice: Reference<Practice>) => getPractice(state, practice),
  ofPractice,
);

export const getCurrentPracticeVisitTypes = createSelector(getVisitTypes, getCurrentPractice, ofPractice);

/** The visit type chosen for a new visit, else that of the session's visit, else the only one there is. */
export function getCurrentVisitType(state: StoreState): VisitType | undefined {
  const { currentVisitTypeID, visit } = state.data.session;
  // `||` rather than `??`: an empty or zero id counts as no choice and lets the visit's type
  // through.
  const wanted = currentVisitTypeID || visit.visitTypeID;
  // An id that is set ends the search, whether or not its record is loaded. The single type below
  // is used just where the session names none.
  if (wanted) return getVisitType(state, wanted);
  const [only, ...others] = getVisitTypes(state);
  // A type without a `practice_id`, or a session without a practice, doesn't count as elsewhere.
  const practice = getCurrentPractice(state);
  // An appointment elsewhere brings its own type along.
  const isElsewhere = practice && only?.practice_id && only.practice_id !== practice.id;
  // With current practice 1 and a single type of practice 2 the answer is `undefined`. An empty
  // table passes the length test as well, but `only` is `undefined` then.
  return others.length === 0 && !isElsewhere ? only : undefined;
}

export const getCurrentVisitTypeID = (state: StoreState) => getCurrentVisitType(state)?.id;

export function getVisitTypeFromVisit(state: StoreState, visit: Reference<Visit>): VisitType | undefined {
  // `getVisit` also answers a record that isn't stored, so a visit still being put together works
  // here. Its type may be under either of the two field names, and `visit_type_id` goes first.
  const stored = getVisit(state, visit);
  return getVisitType(state, stored?.visit_type_id || stored?.visitTypeID);
}

export const getVisitTypeIDFromVisit = (state: StoreState, visit: Reference<Visit>) =>
  getVisitTypeFromVisit(state, visit)?.id;

export const getVisitTypeFromCurrentVisit = (state: StoreState) =>
  getVisitTypeFromVisit(state, getCurrentVisit(state));

export const getVisitTypeIDFromCurrentVisit = (state: StoreState) => getVisitTypeFromCurrentVisit(state)?.id;

export const getVisitTypeMemberships = createSelector('data.visit_type_memberships', (memberships) =>
  mapToArray(memberships),
);

/**
 * The result is a function from a visit type's id to its memberships, which is why the selector
 * below makes two calls in a row.
 */
const membershipsByVisitType = createSelector(getVisitTypeMemberships, (memberships) =>
  groupRecords(memberships, ({ visit_type_id }) => visit_type_id),
);

export const getVisitTypeMembershipsForVisitType = (state: StoreState, visitType: Reference<VisitType>) =>
  membershipsByVisitType(state)(getModelID(visitType));

export function getVisitTypeMembershipFromVisitTypeAndProvider(
  state: StoreState,
  visitType: Reference<VisitType>,
  provider: Reference<User>,
): VisitTypeMembership | undefined {
  const providerID = getModelID(provider);
  // Without this, a membership that has no `user_id` would match a provider that isn't known.
  if (providerID === undefined) return undefined;
  return getVisitTypeMembershipsForVisitType(state, visitType).find(({ user_id }) => user_id === providerID);
}

/** What every visit type and membership has of its own, and no setting. */
const IDENTITY = ['id', 'practice_id', 'status', 'name', 'description', 'user_id', 'visit_type_id'];

/** A visit type's setting, which the provider's membership may override. */
export function getVisitTypePreference<Name extends string, Fallback = undefined>(
  state: StoreState,
  name: Name,
  fallback?: Fallback,
  provider?: Reference<User>,
  visitType?: Reference<VisitType>,
): Name extends keyof VisitTypeSettings ? NonNullable<VisitTypeSettings[Name]> | Fallback : unknown;
/**
 * The membership's value goes before the type's, and a blank one counts as not set: with a blank
 * value in the membership and 30 in the type the answer is 30. The fallback comes last.
 */
export function getVisitTypePreference(
  state: StoreState,
  name: string,
  fallback?: unknown,
  provider?: Reference<User>,
  visitType?: Reference<VisitType>,
): unknown {
  // Both records have these fields, so without this check a membership's own `id` or `status`
  // would be answered as if it were a setting.
  if (!name || IDENTITY.includes(name)) return fallback;
  // The type of the visit at hand goes before the one chosen in the session; the latter serves
  // where there is no visit yet.
  const type = getVisitType(
    state,
    getModelID(visitType) ?? getVisitTypeIDFromCurrentVisit(state) ?? getCurrentVisitTypeID(state),
  );
  // With no provider given and none on the current visit there is no membership, and the type
  // alone decides.
  const membership = getVisitTypeMembershipFromVisitTypeAndProvider(
    state,
    type,
    getModelID(provider) ?? getCurrentVisitProviderID(state),
  );
  const values = [membership, type].map((record) => (record as Record<string, unknown> | undefined)?.[name]);
  return values.find((value) => !isBlank(value)) ?? fallback;
}
