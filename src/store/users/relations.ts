import { isBlank } from '@/utils';
import { isPatientOrAttendeeUser, isProviderUser } from '../helpers/user-roles';
import type { User } from '../records/users';
import type { VisitTypeMembership } from '../records/visit-type-memberships';
import type { VisitType } from '../records/visit-types';
import type { Visit } from '../records/visits';
import type { Store } from '../screen-store';
import type { ID } from '../template';

type MaybeUser = User | null | undefined;

/** The account that answers for a user: the creator of a dependant, else the user's own. */
export const getGuarantorID = (user: MaybeUser) => (user?.is_dependent ? user.creator_user_id : user?.id);

/** Whose address and number reach a user: those of a child are the parent's. */
export const getContactPerson = (user: MaybeUser) => (user?.is_dependent ? user.creator : user);

/** A parent, their children, and these among themselves. */
export function areOfOneFamily(one: MaybeUser, other: MaybeUser): boolean {
  const guarantorID = getGuarantorID(one);
  return guarantorID != null && guarantorID === getGuarantorID(other);
}

export const getDependentID = (user: MaybeUser) => (user?.is_dependent ? user.id : undefined);

/** People change their own data and that of the dependants they created. */
export function canUserModifyData(target: MaybeUser, actor: MaybeUser): boolean {
  if (!target?.id || !actor?.id) return false;
  return target.id === actor.id || (target.is_dependent === true && target.creator_user_id === actor.id);
}

/** Whether a provider is a main one of a visit type: as their membership says, else as the visit type does. */
export function isMainProvider(
  memberships: readonly VisitTypeMembership[] | null | undefined,
  provider: MaybeUser,
  visitType: VisitType | null | undefined,
): boolean {
  const membership = provider && memberships?.find(({ user_id }) => user_id === provider.id);
  if (!membership) return false;
  return Boolean(isBlank(membership.main_provider) ? visitType?.main_provider : membership.main_provider);
}

/** Whether the user is in that visit just now. */
export function isUserOnline(user: MaybeUser, visitID: ID | null | undefined): boolean {
  const { visit_id, status } = user?.live_status ?? {};
  return visitID != null && visit_id === visitID && (status === 'present' || status === 'in_visit');
}

/** A visit that was only written down belongs to the provider who did so. */
export function canChartVisit(user: MaybeUser, visit: Visit | null | undefined, enabled: boolean): boolean {
  if (!enabled) return false;
  if (visit?.kind === 'quick_entry' && visit.preferred_physician_id !== user?.id) return false;
  return isProviderUser(user);
}

/** Whether the signed-in patient must first choose a place that the practice serves. */
export function isPatientLocationBlocked(store: Store): boolean {
  const state = store.getState();
  const user = store.selectors.getMasterUser(state);
  return (
    isPatientOrAttendeeUser(user) &&
    Boolean(user?.is_location_blocked) &&
    !store.selectors.isLocationSelected(state)
  );
}
