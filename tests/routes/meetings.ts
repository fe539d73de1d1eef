/*
 * Builds the test cases around a visit in progress, chaining the call under test after helpers
 * that create the guest, link, chat session or file it needs. A case run as nobody can get a
 * second engine through `as`, so provider2 prepares the visit while the guest calls without a
 * session. The table comes from a function because the ids in `known` are 0 at import, and the
 * expected values copy them when the table is built. The test therefore builds it once for the
 * names and again inside each case, after the ids have been read.
 */
import { expect } from 'vitest';
import type { RarezeAPIEngine } from '@/api';
import { type Calls, done, known, picture, some } from './setup';

/**
 * Asks for the link and hands back just its token, which authorizeVisitAttendeeUser then sends
 * from an engine without a session. The engine is its only parameter, so
 * `as('provider2').then(newLink)` works without a wrapper.
 */
const newLink = async (api: RarezeAPIEngine) => {
  const clientURL = 'https://localhost/r/join';
  const answer = await api.getVisitShareableLink({ visitID: known.active, clientURL });
  // `new URL` throws on a relative link, which fails the case. For a link ending in `?token=abc`
  // the result is `abc`. Without that parameter `get` returns null, and `some` does not match
  // null, so the getVisitShareableLink case also notices a missing token.
  return new URL(answer!.data!.visit_link!).searchParams.get('token')!;
};

/** A guest who was invited to the visit in progress. */
const newAttendee = async (api: RarezeAPIEngine) => {
  const visitID = known.active;
  // The invitation has to be complete before the list is read, or the guest may not be in it yet.
  // Taking entry 0 below relies on this guest being the one attendee, as the `total: 1` of the
  // getVisitAttendees case also expects; the reset before each test keeps earlier guests out.
  await api.inviteVisitAttendee({ visitID, kind: 'email', target: 'guest@example.test' });
  const guest = (await api.getVisitAttendees({ visitID }))!.data.visit_attendees![0]!;
  // The keys are named so that the object can be passed or spread straight into the attendee
  // calls. `attendeeID` is the id of the attendee entry and `userID` that of the user behind it.
  // The removeVisitAttendee and getAttendeeInfo cases overwrite `attendeeID` with `userID`, so the
  // two must not be merged.
  return { visitID, attendeeID: guest.id, userID: guest.user_id! };
};

/**
 * Opens a chat session on the active visit for the cases that read, write or mark one. They need
 * its id, while the createChatSession case calls the operation directly to check the whole answer.
 */
const newChat = async (api: RarezeAPIEngine) =>
  (await api.createChatSession({ visitID: known.active }))!.chatSessionID!;

/**
 * Uploads the shared picture to the scheduled visit, which belongs to the patient who is signed in
 * for both cases that use this. The removal case passes the `blob_id` of the answer on as
 * `attachmentID`.
 */
const attach = async (api: RarezeAPIEngine) => {
  // The vault id and token come from the signed-in user's own record, so this has to finish before
  // the upload can be put together.
  const user = (await api.getUser())!.current_user!;
  return api.attachmentUpload({
    vaultAccessToken: user.vault_access_token!,
    vaultID: user.vault_vault_id!,
    userID: user.id,
    visitID: known.scheduled,
    attachment: picture,
  });
};

/** What happens in a visit: invitations, calls, files and chat. */
export const meetingCalls = () =>
  ({
    getVisitShareableLink: ['provider2', (api) => newLink(api), some],
    notifyAttendee: ['provider2', (api) => newAttendee(api).then((guest) => api.notifyAttendee(guest)), done],
    authorizeVisitAttendeeUser: [
      'nobody',
      (api, as) =>
        as('provider2')
          .then(newLink)
          .then((token) => api.authorizeVisitAttendeeUser({ token, email: 'guest@example.test' })),
      { data: { success: true, visit_id: known.active } },
    ],
    inviteVisitAttendee: [
      'provider2',
      (api) => api.inviteVisitAttendee({ visitID: known.active, kind: 'sms', target: '2075550199' }),
      done,
    ],
    joinVisitAttendee: [
      'nobody',
      (api, as) =>
        as('provider2')
          .then(newAttendee)
          .then((guest) => api.joinVisitAttendee({ ...guest, email: 'guest@example.test', token: 'wrong' })),
      new Error('This invitation is not valid.'),
    ],
    requestPermissionAttendee: [
      'nobody',
      (api, as) =>
        as('provider2')
          .then(newAttendee)
          .then((guest) =>
            api.requestPermissionAttendee({
              visit_id: guest.visitID,
              membership_id: guest.attendeeID,
              token: 'wrong',
            }),
          ),
      new Error('You are not allowed to do this.'),
    ],
    allowVisitAttendee: [
      'provider2',
      (api) => newAttendee(api).then((guest) => api.allowVisitAttendee(guest)),
      done,
    ],
    removeVisitAttendee: [
      'provider2',
      (api) =>
        newAttendee(api).then((guest) => api.removeVisitAttendee({ ...guest, attendeeID: guest.userID })),
      done,
    ],
    getVisitAttendees: [
      'provider2',
      (api) => newAttendee(api).then((guest) => api.getVisitAttendees(guest)),
      { data: { visit_attendees: [{ visit_id: known.active }], users: some }, meta: { total: 1 } },
    ],
    getVisitParticipants: [
      'provider2',
      (api) => api.getVisitParticipants({ visitID: known.active }),
      { data: { users: [some, { id: known.provider2 }] } },
    ],
    denyAttendee: ['provider2', (api) => newAttendee(api).then((guest) => api.denyAttendee(guest)), done],
    permitAttendee: ['provider2', (api) => newAttendee(api).then((guest) => api.permitAttendee(guest)), done],
    getAttendeeInfo: [
      'provider2',
      (api) => newAttendee(api).then((guest) => api.getAttendeeInfo({ ...guest, attendeeID: guest.userID })),
      { attendee: { visit_id: known.active } },
    ],
    startSIPCall: ['provider2', (api) => api.startSIPCall({ visitID: known.active }), done],
    createCall: [
      'provider',
      (api) => api.createCall({ practiceID: known.practice, allowGuestPolicy: 'ask' }),
      { token: some },
    ],
    createRoom: [
      'provider',
      (api) => api.createRoom({ practiceID: known.practice }),
      expect.stringContaining('/ui/video/call/'),
    ],
    lobbyPretestCheck: [
      'patient',
      (api) => api.lobbyPretestCheck({ visitId: known.scheduled, client: 'chrome' }),
      { required: true, arrivalId: some },
    ],
    lobbyPretestOutcome: [
      'patient',
      (api) =>
        api.lobbyPretestCheck({ visitId: known.scheduled, client: 'chrome' }).then((arrival) =>
          api.lobbyPretestOutcome({
            visitId: known.scheduled,
            previsitArrivalId: arrival!.arrivalId!,
            isSuccessful: false,
          }),
        ),
      done,
    ],
    logVisitEvent: [
      'provider2',
      (api) => api.logVisitEvent({ visitID: known.active, type: 'error', data: { name: 'camera' } }),
      done,
    ],
    recordVisitNetworkQuality: [
      'provider2',
      (api) =>
        api.recordVisitNetworkQuality({ visitID: known.active, userID: known.provider2, qualityStats: {} }),
      done,
    ],
    recordMediaStats: ['provider2', (api) => api.recordMediaStats({ stats: [] }), done],
    saveVisitStats: [
      'provider',
      (api) => api.saveVisitStats({ visitID: known.completed, icdCodes: 2 }),
      done,
    ],
    attachmentUpload: ['patient', (api) => attach(api), { filename: 'me.png', blob_id: some }],
    removeVisitAttachment: [
      'patient',
      (api) =>
        attach(api).then((file) =>
          api.removeVisitAttachment({ visitID: known.scheduled, attachmentID: file!.blob_id }),
        ),
      done,
    ],
    createChatSession: [
      'provider2',
      (api) => api.createChatSession({ visitID: known.active }),
      { chatSession: { chat_sessionable_id: known.active }, data: { chat_records: [some, some] } },
    ],
    getChatSession: [
      'provider2',
      (api) => newChat(api).then((id) => api.getChatSession({ chatSessionID: id })),
      { data: { chat_records: [some, some] } },
    ],
    sendChatMessage: [
      'provider2',
      (api) => newChat(api).then((id) => api.sendChatMessage({ chatSessionID: id, message: 'Hello' })),
      { data: { chat_messages: [{ message: 'Hello' }] } },
    ],
    updateChatLastReadAt: [
      'provider2',
      (api) => newChat(api).then((id) => api.updateChatLastReadAt({ chatSessionID: id })),
      done,
    ],
  }) satisfies Calls;
