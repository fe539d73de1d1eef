import type { User } from '../records/users';

type MaybeUser = User | null | undefined;

/** A test whether a user has a role of their own, or in their primary practice, that matches. */
export function roleCheckerFactory(pattern: RegExp, extraTest: (user: User) => unknown = () => true) {
  return (user: MaybeUser): boolean => {
    if (!user) return false;
    const here = (user.roles ?? []).filter((role) => role?.practice_id === user.primary_practice_id);
    return [user, ...here].some(({ role }) => pattern.test(role ?? '')) && extraTest(user) === true;
  };
}

/** A test of a user's own role alone. */
export function primaryRoleCheckerFactory(pattern: RegExp) {
  return (user: MaybeUser): boolean => pattern.test(user?.role ?? '');
}

export const isAdminUser = primaryRoleCheckerFactory(/^(admin|superadmin|customeradmin|support)$/i);
export const isAdvocateUser = roleCheckerFactory(/^advocate$/i);
export const isGuarantorUser = roleCheckerFactory(/^patient$/i, (user) => user.is_dependent === false);
export const isDependentUser = roleCheckerFactory(/^patient$/i, (user) => user.is_dependent === true);
/** Staff whom the practice also treats are staff here: their screens show the patients that they work with. */
export const isPatientUser = roleCheckerFactory(/^patient$/i, ({ role }) =>
  /^(patient|attendee)?$/i.test(role ?? ''),
);
export const isSchedulerUser = primaryRoleCheckerFactory(/^scheduler$/i);
export const isProviderUser = roleCheckerFactory(/^physician$/i);
export const isOwnerUser = roleCheckerFactory(/^owner$/i);
export const isAttendeeUser = roleCheckerFactory(/^attendee$/i);
export const isAdminRoleUser = roleCheckerFactory(/^admin/i);
export const isVisitManagerUser = roleCheckerFactory(/^(visit_manager|owner)$/i);
/** Invited by telephone, under an address that the service made up. */
export const isPhoneAttendee = (user: MaybeUser): boolean =>
  user?.role === 'attendee' && Boolean(user.email?.startsWith('visit_attendee_'));
export const isPatientOrAttendeeUser = (user: MaybeUser) => isAttendeeUser(user) || isPatientUser(user);
