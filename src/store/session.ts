import { mapPayloadToKeys } from './record-table';
import { template as visit } from './records/session-visit';
import { _actionNameAlias, type ID } from './template';

/** A real-time channel that is wanted. */
export interface ChannelConnector {
  channel: string;
  channelType: 'general' | 'user' | 'practice' | 'chat';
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
  /** The practice in use when the current user has no primary practice. */
  currentPracticeID: null as number | null,
  currentUserAuthData: null as CurrentUserAuthData | null,
  /** Whom the application acts for: the signed-in account or one of its dependants. */
  currentUserID: null as number | null,
  /** The visit type chosen for a new visit. */
  currentVisitTypeID: null as number | null,
  /** The signed-in account. */
  masterUserID: null as number | null,
  mfa: _actionNameAlias('MFA', {
    optionType: 'SMS' as string,
    data: {} as Record<string, unknown>,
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
