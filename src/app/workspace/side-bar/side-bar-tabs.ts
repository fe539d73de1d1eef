/*
 * Decides which tabs the side bar offers and whether a visit's chart still waits for a signature.
 * listSideBarTabs first asks for the mode of the side bar: with nothing selected there are no
 * tabs, with a patient at most the profile, and otherwise each tab has a condition on the person,
 * the visit and the practice. SIDE_BAR_TABS gives the ids, their order, and the icon and term of
 * each button. Everything here reads the state and changes nothing.
 */
import moment from 'moment';
import type { TermKey } from '@/language';
import {
  areOfOneFamily,
  canChartVisit,
  isAttendeeUser,
  isHistoricalVisit,
  isPatientOrAttendeeUser,
  isPatientUser,
  isProviderUser,
  isVisitActive,
  type PreferenceName,
  type Selectors,
  type StoreState,
  type Visit,
} from '@/store';

/** In the order of their buttons. */
export const SIDE_BAR_TABS = {
  summary: { icon: 'fal-fa-file-medical', term: 'visit_details', testID: 'visitDetailsSideBarTab' },
  profile: { icon: 'fas-fa-user-circle', term: 'patient_profile', testID: 'patientProfileSideBarTab' },
  attachments: { icon: 'fal-fa-paperclip', term: 'attachments', testID: 'attachmentsSideBarTab' },
  chart: { icon: 'fal-fa-clipboard', term: 'chart', testID: 'chartSideBarTab' },
  eprescribe: { icon: 'fal-fa-prescription', term: 'eprescribe', testID: 'eprescribeSideBarTab' },
  payments: { icon: 'fal-fa-dollar-sign', term: 'payments', testID: 'paymentsSideBarTab' },
  scheduler: { icon: 'fal-fa-calendar-alt', term: 'appointment', testID: 'appointmentSideBarTab' },
  chat: { icon: 'fas-fa-comments', term: 'chat', testID: 'chatSideBarTab' },
  attendees: { icon: 'fas-fa-user-friends', term: 'attendees', testID: 'multipartySideBarTab' },
  inVisitScheduler: { icon: 'fal-fa-calendar-alt', term: 'appointment', testID: 'inVisitSchedulerTab' },
} as const satisfies Record<string, { icon: string; term: TermKey; testID: string }>;

export type SideBarTabID = keyof typeof SIDE_BAR_TABS;

/** The tabs that the signed-in person gets for what is selected. */
export function listSideBarTabs(state: StoreState, selectors: Selectors): SideBarTabID[] {
  const mode = selectors.getCurrentSidebarMode(state);
  if (mode === 'unknown') return [];
  const user = selectors.getCurrentUser(state);
  const isProvider = isProviderUser(user);
  const isAttendee = isAttendeeUser(user);
  // Someone who is both attendee and provider counts as a provider and keeps the profile.
  if (mode === 'patient') return isAttendee && !isProvider ? [] : ['profile'];

  const visit = selectors.getCurrentVisit(state);
  const isQuickEntry = visit?.kind === 'quick_entry';
  const isInCall = mode === 'active-visit';
  const patient = selectors.getCurrentVisitPatient(state);
  // Other patients can be invited, too.
  const isGuest = isAttendee || (isPatientUser(user) && !areOfOneFamily(user, patient));
  // A provider sees the record in any case. Anyone else loses summary and profile as a guest or on
  // a quick entry, so the patient of a quick entry is left with attachments and chat.
  const seesRecord = isProvider || !(isGuest || isQuickEntry);
  const isOn = (name: PreferenceName) => Boolean(selectors.getPracticePreferenceValue(state, name));
  const canSchedule = isOn('scheduling_enabled');
  // Values only need to be truthy or not. The type asks for a condition for each id, so a new tab
  // can't be added without deciding who sees it.
  const shown: Record<SideBarTabID, unknown> = {
    summary: seesRecord,
    profile: seesRecord,
    attachments: true,
    chart: canChartVisit(user, visit, isOn('charting_enabled')),
    eprescribe:
      seesRecord &&
      !isPatientUser(user) &&
      mode !== 'scheduled' &&
      selectors.getVisitEprescribeRequired(state),
    payments:
      isProvider &&
      (isHistoricalVisit(visit) || isVisitActive(visit)) &&
      selectors.canChargeCurrentVisit(state),
    scheduler:
      mode === 'scheduled' &&
      canSchedule &&
      !isQuickEntry &&
      !isPatientOrAttendeeUser(user) &&
      selectors.getCurrentSidebarSubMode(state) !== 'VisitHistoryPage',
    chat: selectors.getVisitTypePreference(
      state,
      'chat_enabled',
      false,
      visit?.preferred_physician_id,
      visit?.visit_type_id,
    ),
    attendees: isInCall,
    inVisitScheduler: isInCall && canSchedule && !selectors.isCurrentUserAParticipant(state),
  };
  // The order comes from the keys of SIDE_BAR_TABS, not from the conditions above, which may be
  // rearranged freely.
  return (Object.keys(SIDE_BAR_TABS) as SideBarTabID[]).filter((id) => shown[id]);
}

/**
 * Compared with whole hours, so the chart stays due until 49 hours have passed: after 48 hours and
 * 55 minutes the difference is cut to 48 and still counts, after 49 hours it doesn't.
 */
const HOURS_TO_SIGN = 48;

/**
 * A missing completion time must reach moment as undefined, which it reads as now: the difference
 * is 0 and the chart is due. Null would give an invalid date, and the comparison would be false.
 */
export const isChartDue = (visit: Visit | undefined): boolean =>
  isHistoricalVisit(visit) &&
  !visit?.signed_at &&
  moment().diff(visit?.completed_at ?? undefined, 'hours') <= HOURS_TO_SIGN;
