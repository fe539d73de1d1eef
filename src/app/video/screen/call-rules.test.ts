/*
 * Checks the pure rules by which the call screen decides, mostly with tables: how a change of the
 * visit reads to one viewer, which stream fills the screen, how moderator mutes add up and which
 * buttons appear. Small builders make just enough of a visit or a stream for a rule to work on.
 * Only the mute test carries its result from step to step, so the order of its steps matters.
 */
import { expect, test } from 'vitest';
import type { VideoStream } from '../session/video-types';
import {
  applyModeratorMute,
  type ControlSituation,
  chooseControls,
  chooseMainStream,
  readVisitChange,
} from './call-rules';

/**
 * The stream builder below reads the user from the leading digit of a name, so `1_b` is the
 * patient's only while PATIENT is 1.
 */
const [PATIENT, PROVIDER, COLLEAGUE, GUEST] = [1, 2, 3, 4];
/**
 * An explicit null makes a visit without a provider; leaving the argument out gives PROVIDER.
 */
const visit = (state: string, preferred_physician_id: number | null = PROVIDER) => ({
  state,
  preferred_physician_id,
});

// Columns: the visit before, the visit after, the viewer, the reading. In the `received` row the
// provider of a submitted visit goes from 3 to 2 and the viewer is 2. In the `pending` row the
// former provider is null, so nothing was handed over.
test.each([
  [visit('active'), visit('active'), PATIENT, undefined],
  [undefined, visit('Active'), PATIENT, 'active'],
  [visit('submitted', null), visit('pending'), PATIENT, 'pending'],
  [visit('active'), visit('submitted', COLLEAGUE), PATIENT, 'handedOver'],
  [visit('active'), visit('completed', COLLEAGUE), PROVIDER, 'completed'],
  [visit('pending'), visit('provider_canceled'), PATIENT, 'canceled'],
  [undefined, visit('expired'), PATIENT, 'canceled'],
  [visit('active'), visit('paid'), GUEST, 'completed'],
  [visit('active'), visit('submitted'), PATIENT, 'backInQueue'],
  [visit('active'), visit('submitted'), PROVIDER, 'backInQueue'],
  [visit('submitted', COLLEAGUE), visit('submitted'), PROVIDER, 'received'],
  [undefined, visit('submitted'), PROVIDER, 'waiting'],
  [visit('impending'), visit('submitted'), PATIENT, 'waiting'],
  [visit('submitted'), visit('unscheduled'), PATIENT, 'rescheduled'],
  [visit('submitted'), visit('scheduled'), PATIENT, 'rescheduled'],
  [undefined, visit('scheduled'), PATIENT, 'other'],
])('from %o to %o means to user %i: %s', (previous, next, viewer, change) => {
  // The rule takes the new visit first, the reverse of the table's order.
  expect(readVisitChange(next, previous, viewer)).toBe(change);
});

/** "2_a" is a connection of user 2; with "+" it shares a screen, with ":sip:" it is a telephone. */
const stream = (name: string): VideoStream => ({
  sid: name,
  streamId: name,
  identity: name,
  userID: Number.parseInt(name, 10),
  sip: name.includes(':sip:'),
  visitID: 9,
  audioTracks: {},
  dataTracks: {},
  videoTracks: name.endsWith('+') ? { s: { trackSid: 's', trackName: 'screen', enabled: true } } : {},
});

// In the fourth row `4_a` is both pinned and talking but has no stream, so the choice falls
// through to the provider's `2_a`.
test.each([
  ['the pinned one before a shared screen', ['2_a+', '4_a'], '4_a', null, '4_a'],
  ['a shared screen before whoever talks', ['4_a', '1_a+'], null, '4_a', '1_a+'],
  ['whoever talks before the provider', ['2_a', '4_a'], null, '4_a', '4_a'],
  ['the provider when the pinned one has left', ['1_a', '2_a'], '4_a', '4_a', '2_a'],
  ['the later of one person’s two connections', ['4_a', '1_a', '1_b'], null, null, '1_b'],
  ['a guest who is alone', ['4_a'], null, null, '4_a'],
  ['whoever talks on the telephone', ['2_a', '4:sip:1'], null, '4:sip:1', '4:sip:1'],
])('the screen shows %s', (_, names, pinnedUserIdentity, talkingUserIdentity, shown) => {
  const attention = { pinnedUserIdentity, talkingUserIdentity, providerID: PROVIDER, patientID: PATIENT };
  expect(chooseMainStream(names.map(stream), attention)?.identity).toBe(shown);
});

test('a moderator mutes and unmutes each connection of a person on its own', () => {
  // The repeated mute must not list `4_a` twice. Unmuting `4_a` leaves `4_b` in the list, so the
  // person counts as muted until the last step empties it.
  const steps = [
    [true, '4_a', ['4_a']],
    [true, '4_a', ['4_a']],
    [true, '4_b', ['4_a', '4_b']],
    [false, '4_a', ['4_b']],
    [false, '4_b', []],
  ] as const;
  let attendee = applyModeratorMute({ id: 7, user_id: GUEST }, { value: true, targetUsers: [] });
  for (const [value, identity, muted] of steps) {
    // The patient is named in each message too, and `1_a` must not get into the guest's record.
    const targetUsers = [
      { userID: PATIENT, identity: '1_a' },
      { userID: GUEST, identity },
    ];
    attendee = applyModeratorMute(attendee, { value, targetUsers });
    expect(attendee).toMatchObject({
      moderatorMuteAudio: muted.length > 0,
      moderatorMuteAudioIdentities: muted,
    });
  }
});

const ON_A_PHONE: ControlSituation = {
  visit: visit('active'),
  currentUserAttendee: {},
  isMobileView: true,
  isProvider: false,
  isAttendee: false,
  hasPermissions: true,
  hidePatientEndCall: false,
  isAlone: false,
  refreshingPatient: false,
  sipEnabled: true,
  sipActive: false,
  enableVideoInsightsOverlay: false,
  videoInsightsPaneActive: false,
};
const AT_A_DESK = { isMobileView: false, isProvider: true };

// The lists omit `moreButton`, which is appended in the check. With `muteVideo` the second row
// loses `flipCamera`; the pending visit has no screen sharing, `startSip` or `endCall`, which need
// an active one.
test.each<[Partial<ControlSituation>, string]>([
  [{ isProvider: true }, 'disableVideo disableMic flipCamera endCall'],
  [{ currentUserAttendee: { muteVideo: true, muteAudio: true } }, 'enableVideo enableMic endCall'],
  [{ hasPermissions: false, hidePatientEndCall: true }, 'blockedVideo blockedMic'],
  [{ hasPermissions: false, hidePatientEndCall: true, isAlone: true }, 'blockedVideo blockedMic endCall'],
  [
    { isMobileView: false, isAttendee: true, enableVideoInsightsOverlay: true },
    'showStats disableVideo disableMic endCall',
  ],
  [{ ...AT_A_DESK, visit: visit('pending') }, 'disableVideo disableMic refreshPatient requeuePatient'],
  [AT_A_DESK, 'disableVideo disableMic startScreenShare startSip refreshPatient requeuePatient endCall'],
  [
    {
      ...AT_A_DESK,
      sipActive: true,
      refreshingPatient: true,
      currentUserAttendee: { screenShare: true, screenSharePaused: true },
    },
    'disableVideo disableMic resumeScreenShare disconnectSip refreshPatientDisabled requeuePatient endCall',
  ],
])('%o has the controls %s', (situation, controls) => {
  // Joining the names checks their order too. The spread is shallow, so a row's attendee replaces
  // the base one whole.
  expect(chooseControls({ ...ON_A_PHONE, ...situation }).join(' ')).toBe(`${controls} moreButton`);
});
