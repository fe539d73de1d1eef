import type { TermKey } from '@/language';
import { isAdvocateUser, isSchedulerUser, roleCheckerFactory, type User } from '@/store';

/** In the order of their buttons, by the name that the parameter `areaMode` has for them. */
export const HOME_TABS = {
  'waiting-room': { term: 'waiting_room', icon: 'fal-fa-chalkboard-user', testID: 'waitingRoomTab' },
  patients: { term: 'patients', icon: 'fal-fa-user-friends', testID: 'patientsTab' },
  'visit-history': { term: 'visit_history', icon: 'fal-fa-history', testID: 'visitHistoryTab' },
  appointments: { term: 'scheduling', icon: 'fal-fa-calendar-alt', testID: 'appointmentsTab' },
  'new-patient': { term: 'new_patient', icon: 'fal-fa-user-plus', testID: 'newPatientTab' },
  'check-in': { term: 'check_in', icon: 'fal-fa-calendar-check', testID: 'checkInTab' },
  'my-account': { term: 'my_account', icon: 'fal-fa-calendar-alt', testID: 'myAccountTab' },
} as const satisfies Record<string, { term: TermKey; icon: string; testID: string }>;

export type HomeTabID = keyof typeof HOME_TABS;

export const HOME_TAB_IDS = Object.keys(HOME_TABS) as HomeTabID[];

const findHomeTab = (areaMode: unknown) => HOME_TAB_IDS.find((id) => id === areaMode);

const worksWithVisits = roleCheckerFactory(/^(physician|visit_manager|owner|\w*admin|support)$/i);
const schedules = roleCheckerFactory(/^scheduler$/i);

/** Whether the front desk is the person's home. One who also schedules has that tab beside it. */
export const isOnlyAdvocate = (user: User | undefined) =>
  isAdvocateUser(user) && !isSchedulerUser(user) && !worksWithVisits(user);

export function getFirstHomeTab(user: User | undefined): HomeTabID {
  if (isSchedulerUser(user)) return 'appointments';
  return isOnlyAdvocate(user) ? 'new-patient' : 'waiting-room';
}

/** The tab that `areaMode` leads this person to. Who works without the waiting room gets their first tab for it. */
export function chooseHomeTab(areaMode: unknown, user: User | undefined): HomeTabID | undefined {
  const tabID = findHomeTab(areaMode);
  return tabID === 'waiting-room' ? getFirstHomeTab(user) : tabID;
}

/** The tabs that have a button for this person. */
export function listHomeTabs(
  user: User | undefined,
  { isSchedulingEnabled, isMobilePlatform }: { isSchedulingEnabled: boolean; isMobilePlatform: boolean },
): HomeTabID[] {
  const seesVisits = !isSchedulerUser(user) && !isOnlyAdvocate(user);
  const shown: Record<HomeTabID, boolean> = {
    'waiting-room': seesVisits,
    patients: seesVisits,
    'visit-history': seesVisits,
    appointments: isSchedulingEnabled && (seesVisits || schedules(user)),
    'new-patient': isAdvocateUser(user),
    'check-in': isAdvocateUser(user) && !isMobilePlatform,
    // It is reached from the user's menu.
    'my-account': false,
  };
  return HOME_TAB_IDS.filter((id) => shown[id]);
}
