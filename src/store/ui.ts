import { isDebugMode } from '@/platform';
import { mapPayloadToKeys } from './record-table';
import type { Visit } from './records/visits';
import type { StoreState } from './state';
import { createReducer, type ID } from './template';

/** The parameters of the current intent or deep link, by name. */
export type IntentParams = Record<string, unknown>;

export interface CurrentRoute {
  flow?: string;
  page?: string;
  props?: Record<string, unknown>;
  force?: boolean;
  reset?: boolean;
}

const OF_ONE_VISIT = /^(requestVisit|scheduleVisit|confirmVisit|editVisit|preAuth|visit|nuv.+)$/;

/** Whether the flow's pages are those of one visit, from its request to its end. */
export const isFlowOfOneVisit = (flow = '') => OF_ONE_VISIT.test(flow);

export interface CallParticipant {
  identity: ID;
  networkQuality?: { level?: number | null } | null;
}

export type ConnectionStatus = 'DISCONNECTED' | 'CONNECTING' | 'CONNECTED';

export type DrawerType = 'geolocation' | 'videoMenu' | 'cancelVisit';

export interface DrawerParams {
  visit?: Visit;
}

/** What a drawer leaves as it closes. */
export interface DrawerResult {
  action: 'submit' | 'cancel' | 'continue';
  visit: Visit;
  drawerType: DrawerType;
}

function replaceIntentParams(this: IntentParams, params?: IntentParams | null): IntentParams {
  return { ...params };
}

function markUnderWay(this: readonly string[], subject: string, isUnderWay: boolean): readonly string[] {
  const others = this.filter((other) => other !== subject);
  return isUnderWay ? [...others, subject] : others;
}

export const template = {
  sideBarIsOpen: false as boolean,
  videoInsightsPaneActive: false as boolean,
  showSlideUpFullScreenDrawer: false as boolean,
  /** Set to the present time when every component must forget its cached properties and render again. */
  forceFullUpdateCounter: 0 as number,
  debugEnabled: isDebugMode(),
  intentParams: createReducer(replaceIntentParams, {}),
  currentRoute: null as CurrentRoute | null,
  appTransitionInfo: {
    time: null as number | null,
    since: null as number | null,
    from: null as unknown,
    to: null as unknown,
    mounted: false as boolean,
  },
  drawers: {
    params: null as DrawerParams | null,
    result: null as DrawerResult | null,
    type: null as DrawerType | null,
  },
  /** A route to return to later. */
  redirectBack: null as (CurrentRoute & { urlParams?: IntentParams }) | null,
  /** What the sign-in form held, for the page that sets up biometric sign-in. */
  authParams: null as Record<string, unknown> | null,
  /** The patient has chosen a location, which lifts the location block. */
  isLocationSelected: false as boolean,
  /** The writes that the service has not answered yet, by what they are about. */
  underWay: createReducer(markUnderWay, [] as readonly string[]),
  autoLoginDisabled: false as boolean,
  currentVisit: {
    connectionStatus: 'DISCONNECTED' as ConnectionStatus,
    hasAttemptedInitialConnection: false as boolean,
    willRetryConnectionUponFailure: false as boolean,
    participants: mapPayloadToKeys<CallParticipant>('identity'),
  },
};

export const getSceneIsMounted = (state: StoreState) => state.ui.appTransitionInfo.mounted;
export const getAuthParams = (state: StoreState) => state.ui.authParams;
export const isLocationSelected = (state: StoreState) => state.ui.isLocationSelected;
export const autoLoginDisabled = (state: StoreState) => state.ui.autoLoginDisabled;
export const isUnderWay = (state: StoreState, subject: string) => state.ui.underWay.includes(subject);
export const getIntentParams = (state: StoreState) => state.ui.intentParams;
export const getCurrentVisitConnectionStatus = (state: StoreState) => state.ui.currentVisit.connectionStatus;
export const getCurrentVisitHasAttemptedInitialConnection = (state: StoreState) =>
  state.ui.currentVisit.hasAttemptedInitialConnection;
export const getCurrentVisitWillRetryConnectionUponFailure = (state: StoreState) =>
  state.ui.currentVisit.willRetryConnectionUponFailure;
export const getVisibleDrawerType = (state: StoreState) => state.ui.drawers.type;
export const getDrawerParams = (state: StoreState) => state.ui.drawers.params;
export const getDrawerResult = (state: StoreState) => state.ui.drawers.result;
