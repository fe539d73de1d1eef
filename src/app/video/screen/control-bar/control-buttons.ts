/*
 * Supplies the data behind the call's control bar: for each handler name, the event id, test id,
 * icon, tooltip and optional colour of one button. The table's keys are the prop names the bar
 * accepts, and the bar draws the entries for which it was given a function. The two states of one
 * control, such as `enableMic` and `disableMic`, are separate entries, so whoever passes the
 * handlers chooses which one shows. The order of the keys is the order on screen.
 */
import type { TermKey } from '@/language';

export interface ControlButton {
  /**
   * Also serves as the test id where `testID` is left out: `enableVideo` uses its event id for
   * both, while `hideStats` is found as `disableInsightsButton`.
   */
  eventID: string;
  /** Where it differs from the event's id. */
  testID?: string;
  icon: string;
  /**
   * A key to translate, not finished text: the bar looks it up as it draws.
   */
  tooltip: TermKey;
  /** Marks a state that the person should not forget: muted or sharing. */
  toggled?: 'red' | 'yellow';
}

/** Every button of the bar by the name of its handler, in the order in which they stand. */
export const CONTROL_BUTTONS = {
  hideStats: {
    eventID: 'disableInsights',
    testID: 'disableInsightsButton',
    icon: 'fal-fa-lightbulb-on',
    tooltip: 'video_insights',
    toggled: 'red',
  },
  showStats: {
    eventID: 'enableInsights',
    testID: 'enableInsightsButton',
    icon: 'fal-fa-lightbulb-on',
    tooltip: 'video_insights',
  },
  enableVideo: {
    eventID: 'enableVideo',
    icon: 'fas-fa-video-slash',
    tooltip: 'enable_video',
    toggled: 'red',
  },
  disableVideo: { eventID: 'disableVideo', icon: 'fas-fa-video', tooltip: 'disable_video' },
  blockedVideo: { eventID: 'blockedVideo', icon: 'fak-fa-video-blocked', tooltip: 'blocked_video_tooltip' },
  enableMic: {
    eventID: 'enableMicrophone',
    icon: 'fas-fa-microphone-slash',
    tooltip: 'enable_audio',
    toggled: 'red',
  },
  disableMic: { eventID: 'disableMicrophone', icon: 'fas-fa-microphone', tooltip: 'disable_audio' },
  blockedMic: {
    eventID: 'blockedMicrophone',
    icon: 'fak-fa-mic-blocked',
    tooltip: 'blocked_microphone_tooltip',
  },
  flipCamera: { eventID: 'flipCamera', icon: 'fal-fa-camera-rotate', tooltip: 'flip_camera' },
  startScreenShare: {
    eventID: 'startScreenShare',
    testID: 'startScreenShareButton',
    icon: 'screen-share',
    tooltip: 'share_screen',
  },
  pauseScreenShare: {
    eventID: 'pauseScreenShare',
    testID: 'pauseScreenShareButton',
    icon: 'fas-fa-circle-pause',
    tooltip: 'pause_screen_sharing',
    toggled: 'yellow',
  },
  resumeScreenShare: {
    eventID: 'resumeScreenShare',
    testID: 'resumeScreenShareButton',
    icon: 'fas-fa-circle-play',
    tooltip: 'resume_screen_sharing',
    toggled: 'yellow',
  },
  startSip: { eventID: 'enableSIP', icon: 'fal-fa-phone', tooltip: 'call_patient' },
  disconnectSip: {
    eventID: 'disconnectSIP',
    testID: 'disconnectSip',
    icon: 'fal-fa-phone',
    tooltip: 'end_phone_call',
  },
  refreshPatient: {
    eventID: 'resetPatientConnection',
    testID: 'refreshPatient',
    icon: 'fal-fa-sync',
    tooltip: 'refresh_patient',
  },
  refreshPatientDisabled: {
    eventID: 'resetPatientConnectionDisabled',
    testID: 'refreshPatientDisabled',
    icon: 'fal-fa-sync',
    tooltip: 'refresh_patient',
  },
  requeuePatient: { eventID: 'requeuePatient', icon: 'fas-fa-reply', tooltip: 'requeue_patient' },
  endCall: { eventID: 'endCall', icon: 'fas-fa-phone-hangup', tooltip: 'end_call' },
  moreButton: { eventID: 'buttonBarMore', icon: 'fal-fa-ellipsis-vertical', tooltip: 'more' },
} satisfies Record<string, ControlButton>;

/**
 * The exact names survive because the table uses `satisfies`; annotated as a `Record<string,
 * ControlButton>`, it would reduce this type to plain `string`.
 */
export type ControlName = keyof typeof CONTROL_BUTTONS;

/**
 * `Object.keys` is typed as `string[]`, hence the cast. Textual keys come out in the order they
 * were written, so moving an entry in the table moves its button.
 */
export const CONTROL_NAMES = Object.keys(CONTROL_BUTTONS) as ControlName[];
