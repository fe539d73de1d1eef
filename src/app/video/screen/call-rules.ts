import {
  type ID,
  isVisitActive,
  isVisitActiveOrPending,
  isVisitCalledOff,
  isVisitComplete,
  isVisitPending,
  isVisitScheduled,
  isVisitSubmitted,
  isVisitUnscheduled,
  type Visit,
  type VisitAttendee,
} from '@/store';
import type { ModeratorUpdate, VideoStream } from '../session/video-types';
import { isSharingScreen } from '../tiles/participant';
import type { ControlName } from './control-bar/control-buttons';

type Standing = Pick<Visit, 'state' | 'preferred_physician_id' | 'completed_at'>;

/** Whether two readings of a visit agree in all that the call reacts to. */
export const standsAlike = (one: Standing | undefined, other: Standing | undefined) =>
  (['state', 'preferred_physician_id', 'completed_at'] as const).every(
    (name) => (one?.[name] ?? null) === (other?.[name] ?? null),
  );

type VisitChange =
  | 'handedOver'
  | 'active'
  | 'canceled'
  | 'completed'
  | 'pending'
  | 'backInQueue'
  | 'received'
  | 'waiting'
  | 'rescheduled'
  | 'other';

/** What a change of the visit means to the viewer; nothing when neither its state nor its provider changed. */
export function readVisitChange(
  visit: Standing,
  previous: Standing | undefined,
  viewerID: ID | undefined,
): VisitChange | undefined {
  const [provider, formerProvider] = [visit.preferred_physician_id, previous?.preferred_physician_id];
  if (visit.state === previous?.state && provider === formerProvider) return undefined;
  // A waiting visit that is given to a provider who is in its call: they begin it in the waiting room.
  const isGiven = Boolean(provider && formerProvider) && provider !== formerProvider;
  if (isGiven && isVisitSubmitted(visit) && provider === viewerID) return 'received';
  const isOpen = isVisitActive(visit) || isVisitPending(visit);
  if (isGiven && isOpen) return 'handedOver';
  if (isVisitActive(visit)) return 'active';
  if (isVisitCalledOff(visit)) return 'canceled';
  if (isVisitComplete(visit)) return 'completed';
  if (isVisitUnscheduled(visit) || (isVisitScheduled(visit) && isVisitSubmitted(previous)))
    return 'rescheduled';
  if (!isVisitSubmitted(visit)) return isVisitPending(visit) ? 'pending' : 'other';
  return isVisitActiveOrPending(previous) ? 'backInQueue' : 'waiting';
}

interface Attention {
  pinnedUserIdentity: ID | null;
  talkingUserIdentity: ID | null;
  providerID: ID | undefined;
  patientID: ID | undefined;
}

/** Who fills the screen. Of a person who is in the call twice the later connection counts: the other may be dead. */
export function chooseMainStream(
  streams: readonly VideoStream[],
  attention: Attention,
): VideoStream | undefined {
  return (
    streams.find(({ identity }) => identity === attention.pinnedUserIdentity) ??
    streams.find(isSharingScreen) ??
    streams.find(({ identity }) => identity === attention.talkingUserIdentity) ??
    streams.findLast(({ userID }) => userID === attention.providerID) ??
    streams.findLast(({ userID }) => userID === attention.patientID) ??
    streams[0]
  );
}

/** The attendee's record after the moderator has muted or unmuted some of their connections. */
export function applyModeratorMute(
  attendee: VisitAttendee,
  { value, targetUsers }: Pick<ModeratorUpdate, 'value' | 'targetUsers'>,
): VisitAttendee {
  const named = targetUsers.flatMap(({ userID, identity }) =>
    userID === attendee.user_id && identity ? [identity] : [],
  );
  const others = (attendee.moderatorMuteAudioIdentities ?? []).filter(
    (identity) => !named.includes(identity),
  );
  const identities = value ? [...others, ...named] : others;
  return { ...attendee, moderatorMuteAudio: identities.length > 0, moderatorMuteAudioIdentities: identities };
}

export interface ControlSituation {
  visit: Pick<Visit, 'state'> | undefined;
  currentUserAttendee: Partial<VisitAttendee> | undefined;
  isMobileView: boolean;
  isProvider: boolean;
  isAttendee: boolean;
  hasPermissions: boolean;
  hidePatientEndCall: boolean;
  isAlone: boolean;
  refreshingPatient: boolean;
  sipEnabled: boolean;
  sipActive: boolean;
  enableVideoInsightsOverlay: boolean;
  videoInsightsPaneActive: boolean;
}

/** The buttons that the viewer gets. On a phone the provider's own actions stand in the menu instead. */
export function chooseControls(now: ControlSituation): ControlName[] {
  const { muteVideo, muteAudio, screenShare, screenSharePaused } = now.currentUserAttendee ?? {};
  const isActive = isVisitActive(now.visit);
  const hasProviderTools = now.isProvider && !now.isMobileView;
  const sharing = screenSharePaused ? 'resumeScreenShare' : 'pauseScreenShare';
  const devices: (ControlName | false)[] = now.hasPermissions
    ? [
        muteVideo ? 'enableVideo' : 'disableVideo',
        muteAudio ? 'enableMic' : 'disableMic',
        now.isMobileView && !muteVideo && 'flipCamera',
      ]
    : ['blockedVideo', 'blockedMic'];
  const controls: (ControlName | false)[] = [
    now.enableVideoInsightsOverlay && (now.videoInsightsPaneActive ? 'hideStats' : 'showStats'),
    ...devices,
    isActive && !now.isAttendee && !now.isMobileView && (screenShare ? sharing : 'startScreenShare'),
    hasProviderTools && now.sipEnabled && isActive && (now.sipActive ? 'disconnectSip' : 'startSip'),
    hasProviderTools && (now.refreshingPatient ? 'refreshPatientDisabled' : 'refreshPatient'),
    hasProviderTools && isVisitActiveOrPending(now.visit) && 'requeuePatient',
    // A patient whose provider is gone has no other way out.
    isActive && (now.isAlone || !now.hidePatientEndCall) && 'endCall',
    'moreButton',
  ];
  return controls.filter((name) => name !== false);
}
