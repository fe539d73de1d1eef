import { isAdminUser, isAttendeeUser, type User } from '@/store';

/** What is known once the service has answered a sign-in. */
export interface FirstPageFacts {
  user?: User;
  /** The account doesn't belong to the practice yet. */
  isOutsider?: boolean;
  isLocked?: boolean;
  isBrowserUnsupported?: boolean;
  isMobileView?: boolean;
  /** The person was asked to sign in on their way to a page. */
  isOnTheirWay?: boolean;
  /** The visit that they are in could not be read. */
  isVisitUnread?: boolean;
  /** A link or an address names a page. */
  hasPendingRoute?: boolean;
}

export type FirstPage =
  | 'consent'
  | 'notSupported'
  | 'unlock'
  | 'dashboard'
  | 'noDashboard'
  | 'wayBack'
  | 'visit'
  | 'pendingRoute'
  | 'home';

export function chooseFirstPage(facts: FirstPageFacts): FirstPage {
  const { user, isOnTheirWay, isVisitUnread } = facts;
  if (facts.isOutsider) return 'consent';
  if (facts.isBrowserUnsupported) return 'notSupported';
  if (facts.isLocked) return 'unlock';
  if (isAdminUser(user)) return facts.isMobileView ? 'noDashboard' : 'dashboard';
  // All others have a home page, which leads them on.
  if (isOnTheirWay && isAttendeeUser(user)) return 'wayBack';
  if (user?.current_visit_id && !isVisitUnread && !isOnTheirWay) return 'visit';
  return facts.hasPendingRoute ? 'pendingRoute' : 'home';
}
