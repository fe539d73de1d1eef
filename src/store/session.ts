import { getCurrentPractice, getCurrentUser, getUser } from './core/people';
import { getVisit } from './core/visits';
import { isProviderUser } from './helpers/user-roles';
import { isVisitScheduled } from './helpers/visit-states';
import { mapToArray } from './read-table';
import { mapPayloadToKeys } from './record-table';
import { getCurrentVisitAttachments, template as visit } from './records/session-visit';
import type { SessionChanges } from './screen-store';
import { createSelector } from './selector';
import type { StoreState } from './state';
import { _actionNameAlias, type ID } from './template';

/** A real-time channel that is wanted. */
export interface ChannelConnector {
  channel: string;
  channelType: 'general' | 'user' | 'practice' | 'chat';
}

/** A record of the practice that may be the user's, and where its owner can be reached. */
export interface IntegrationMatch {
  patientid?: ID;
  auth?: { email?: string | null; sms?: string | null; voice?: string | null } | null;
}

/** A sign-in that waits for the person to accept a practice's terms. Never stored or handed on. */
export interface CurrentUserAuthData {
  email?: string | null;
  password?: string | null;
  secure_authentication_token?: string | null;
}

const session = {
  card: null as Record<string, unknown> | null,
  currentlySelectedPatientID: null as number | null,
  currentlySelectedVisitID: null as number | null,
  currentlySelectedProviderID: null as number | null,
  /** The practice that the application works for. As long as there is none, it is the current user's primary one. */
  currentPracticeID: null as number | null,
  currentUserAuthData: null as CurrentUserAuthData | null,
  /** Whom the application acts for: the signed-in account or one of its dependants. */
  currentUserID: null as number | null,
  /** An opened visit has turned a parent to its patient. False once they have chosen that account. */
  actsForVisit: false as boolean,
  /** The visit type chosen for a new visit. */
  currentVisitTypeID: null as number | null,
  /** The signed-in account. */
  masterUserID: null as number | null,
  mfa: _actionNameAlias('MFA', {
    optionType: 'SMS' as string,
    data: {} as IntegrationMatch,
  }),
  needsInsuranceEligibilityCheck: false as boolean,
  notificationChannels: mapPayloadToKeys<ChannelConnector, ChannelConnector>('channel', (entry) => entry),
  resetPasswordToken: null as string | null,
  selectedChartingQuestionLabel: null as string | null,
  selectedChartingQuestionTemplateID: null as ID | null,
  selectedCoveragePlanName: null as string | null,
  selectedTradingPartner: null as unknown,
  selectedUserID: null as number | null,
  selectedVisitCaption: null as string | null,
  /** A personal filter view, or an area's name when its default view is meant. */
  selectedFilterViewID: null as ID | null,
  src: null as string | null,
  unlock: {
    optionType: 'SMS' as string,
    email: '' as string,
    data: {} as Record<string, unknown>,
  },
  /** This installation's instance, sent with media statistics. */
  deviceInstanceID: null as string | null,
  sessionScopes: [] as string[],
  visit,
};

export const template = { session };

/**
 * Adds to the changes whether the person has chosen the account that they act for now: they have, unless a visit of
 * another one brings it along.
 */
export function settlePerson({ data: { session } }: StoreState, changes: SessionChanges): SessionChanges {
  const { currentUserID, actsForVisit } = changes;
  if (currentUserID === undefined) return changes;
  const isChosen = currentUserID === session.currentUserID && !session.actsForVisit;
  return { ...changes, actsForVisit: Boolean(actsForVisit) && !isChosen };
}

export const getCurrentlySelectedPatientID = (state: StoreState) =>
  state.data.session.currentlySelectedPatientID;
export const getCurrentlySelectedPatient = (state: StoreState) =>
  getUser(state, getCurrentlySelectedPatientID(state));
export const getCurrentlySelectedVisitID = (state: StoreState) => state.data.session.currentlySelectedVisitID;

export const getSelectedChartingQuestionLabel = (state: StoreState) =>
  state.data.session.selectedChartingQuestionLabel;
export const getSelectedChartingQuestionTemplateID = (state: StoreState) =>
  state.data.session.selectedChartingQuestionTemplateID;
export const getSelectedCoveragePlanName = (state: StoreState) => state.data.session.selectedCoveragePlanName;
export const getSelectedTradingPartner = (state: StoreState) => state.data.session.selectedTradingPartner;
export const getSelectedVisitCaption = (state: StoreState) => state.data.session.selectedVisitCaption;
export const getSelectedFilterViewID = (state: StoreState) => state.data.session.selectedFilterViewID;
export const getDeviceInstanceID = (state: StoreState) => state.data.session.deviceInstanceID;
export const getCurrentSessionSrc = (state: StoreState) => state.data.session.src;
export const getCurrentSessionScopes = (state: StoreState) => state.data.session.sessionScopes;

export const getNotificationChannels = createSelector('data.session.notificationChannels', (channels) =>
  Object.values(channels).filter((channel) => channel !== undefined),
);
export const getNotificationChannelNames = createSelector(getNotificationChannels, (channels) =>
  channels.map(({ channel }) => channel),
);

/** What the side bar shows: the call, a visit, a patient, or nothing yet. */
export function getCurrentSidebarMode(state: StoreState, visitID?: ID | null) {
  const selected = visitID || getCurrentlySelectedVisitID(state);
  if (selected) {
    if (state.ui.currentRoute?.page === 'VideoChatPage') return 'active-visit';
    return isVisitScheduled(getVisit(state, selected)) ? 'scheduled' : 'visit';
  }
  return getCurrentlySelectedPatientID(state) ? 'patient' : 'unknown';
}

const PAGES_BY_AREA: Record<string, string | undefined> = {
  'waiting-room': 'WaitingRoomPage',
  patients: 'PatientsPage',
  'visit-history': 'VisitHistoryPage',
  appointments: 'SchedulerPage',
  'my-account': 'MyAccountPage',
};

/** The page that the side bar stands beside. */
export function getCurrentSidebarSubMode(state: StoreState): string | undefined {
  if (!isProviderUser(getCurrentUser(state))) return state.ui.currentRoute?.page;
  return PAGES_BY_AREA[String(state.ui.intentParams['areaMode'])];
}

/** Whether patients must be where the practice serves them. */
export function isLocationBlockingEnabled(state: StoreState): boolean {
  const practice = getCurrentPractice(state);
  if (practice?.always_geoblock) return true;
  const served = practice?.locations_served;
  return !served?.asterisk && (served?.state ?? []).length > 0;
}

/**
 * A copy of the session as `multiDispatchSet` takes it back: tables as lists, with the visit's attachments and
 * without the credentials of a sign-in that waits.
 */
export const getSessionForDispatch = createSelector(
  'data.session',
  getNotificationChannels,
  getCurrentVisitAttachments,
  ({ currentUserAuthData: _, ...session }, notificationChannels, attachments) => {
    const { prescription } = session.visit;
    return structuredClone({
      ...session,
      notificationChannels,
      visit: {
        ...session.visit,
        attachments,
        prescription: {
          ...prescription,
          savedPrescription: mapToArray(prescription.savedPrescription),
          submittedPrescription: mapToArray(prescription.submittedPrescription),
        },
      },
    });
  },
);
