import { act } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { componentFactory, Events } from '@/framework';
import { NativeVideoView, platformForTests } from '@/platform';
import type { StorePayload } from '@/store';
import { createCallServices } from './call-services';
import { TwilioVideoSessionView } from './session-view';
import { VideoEvents } from './video-events';
import type { SignalEvent, StreamEvent } from './video-types';

const [PROVIDER, PATIENT] = [
  { sid: 'PA1', identity: '1_a' },
  { sid: 'PA2', identity: '2_b' },
];
const visit = (id: number, state: string) => ({ id, state, patient_id: 2, preferred_physician_id: 1 });

let heard: string[];
let closeFrame: () => Promise<void>;

const Listener = componentFactory(
  'Listener',
  ({ Parent }) =>
    class Listener extends Parent {
      override construct() {
        super.construct();
        this.videoEventsSubscribeTo(['session', 'subscriber']);
      }
      onVideoSessionStreamCreated({ userID }: StreamEvent) {
        heard.push(`came ${userID}`);
      }
      onVideoSubscriberDisconnected({ userID }: StreamEvent) {
        heard.push(`left ${userID}`);
      }
      onVideoSessionSignal({ data }: SignalEvent) {
        heard.push(data.eventName);
      }
    },
  { mixins: [VideoEvents] },
);

/** Carries the events in place of the application. */
const Bus = componentFactory('Bus', ({ Parent }) => class Bus extends Parent {}, { mixins: [Events] });

/** The patient's phone, with a native view that only notes what it is asked. */
async function setUp(state: string, userAgent?: string) {
  const { app, store, show, close } = await showInApplication();
  platformForTests.use({ device: { view: 'phone', userAgent } });
  closeFrame = close;
  const bus = new Bus({});
  const application = Object.assign(app, {
    emit: bus.emit,
    on: bus.on,
    off: bus.off,
    getConfig: () => ({}),
    getConfigManager: () => undefined,
  });
  const services = createCallServices({ ...application, getStore: () => store, rarezeAPI: app.rarezeAPI });
  Object.assign(app, services);

  const sending = { audio: false, video: false };
  const view = NativeVideoView.prototype;
  const connect = vi.spyOn(view, 'connect').mockImplementation(() => undefined);
  const sendString = vi.spyOn(view, 'sendString').mockImplementation(() => undefined);
  vi.spyOn(view, 'publishLocalAudio').mockImplementation(() => Object.assign(sending, { audio: true }));
  vi.spyOn(view, 'unpublishLocalAudio').mockImplementation(() => Object.assign(sending, { audio: false }));
  vi.spyOn(view, 'publishLocalVideo').mockImplementation(() => Object.assign(sending, { video: true }));
  vi.spyOn(view, 'unpublishLocalVideo').mockImplementation(() => Object.assign(sending, { video: false }));
  const disconnect = vi.spyOn(view, 'disconnect').mockImplementation(() => undefined);

  const wait = (milliseconds: number) =>
    act(async () => void (await vi.advanceTimersByTimeAsync(milliseconds)));
  const update = async (payload: StorePayload) => {
    void store.multiDispatchUpdate(payload);
    await wait(10);
  };
  vi.useFakeTimers();
  await update({
    data: {
      users: [1, 2].map((id) => ({ id, email: `${id}@example.test` })),
      visits: [visit(7, state)],
      session: { currentUserID: 2, visit: { visitID: 7 } },
    },
  });
  let session!: TwilioVideoSessionView;
  const showRoom = (sessionID: string) =>
    show(
      <>
        <Listener />
        <TwilioVideoSessionView
          sessionInfo={{ sessionID, token: `for ${sessionID}` }}
          ref={(shown: TwilioVideoSessionView | null) => {
            session = shown ?? session;
          }}
        />
      </>,
    );
  await showRoom('room 7');
  const room = () => session.getSessionEventHandlers();
  const allow = async () => {
    services.videoSessionManagerEmit('videoPublisherHasPermissions');
    await wait(1000);
  };
  const enter = async () => {
    await allow();
    room().onRoomDidConnect({
      localParticipant: { ...PATIENT, signalingRegion: '' },
      participants: [PATIENT, PROVIDER],
      mediaRegion: '',
    });
    await wait(10);
  };
  const status = () => store.getState().ui.currentVisit.connectionStatus;
  return {
    store,
    services,
    session,
    room,
    connect,
    disconnect,
    sendString,
    sending,
    status,
    wait,
    update,
    allow,
    enter,
    show,
    showRoom,
  };
}

beforeEach(() => {
  heard = [];
  for (const name of ['warn', 'error'] as const) vi.spyOn(console, name).mockImplementation(() => undefined);
});

afterEach(async () => {
  vi.useRealTimers();
  await closeFrame();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

it('sends nothing before the visit is active, and then what the person and the provider allow', async () => {
  const { sending, update, enter } = await setUp('pending');
  const choose = (choice: object) => update({ data: { visit_attendees: [{ id: 'patient:7', ...choice }] } });
  await choose({ muteVideo: true });
  await enter();
  expect(sending).toEqual({ audio: false, video: false });
  await update({ data: { visits: [visit(7, 'active')] } });
  expect(sending).toEqual({ audio: true, video: false });
  await choose({
    muteVideo: false,
    moderatorMuteAudio: true,
    moderatorMuteAudioIdentities: ['2_other_device'],
  });
  expect(sending).toEqual({ audio: true, video: true });
  await choose({ moderatorMuteAudioIdentities: [PATIENT.identity] });
  expect(sending).toEqual({ audio: false, video: true });
  await update({ data: { visits: [visit(7, 'submitted')] } });
  expect(sending).toEqual({ audio: false, video: false });
});

it.each([
  ['an Android device', 'Linux; Android 14; K', false, false],
  ['a large tablet, which gives itself out for a computer', 'X11; Linux x86_64', true, false],
  ['a tab at a desk', 'X11; Linux x86_64', false, true],
])(
  'goes on with the sound in the background of %s, and films only at a desk',
  async (_name, system, hasTouchAlone, video) => {
    vi.stubGlobal('matchMedia', (query: string) => ({ matches: hasTouchAlone && /coarse/.test(query) }));
    platformForTests.setAppState('background');
    const { sending, enter } = await setUp('active', `Mozilla/5.0 (${system}) Chrome/130.0.0.0`);
    await enter();
    expect(sending).toEqual({ audio: true, video });
    platformForTests.setAppState('active');
    expect(sending).toEqual({ audio: true, video: true });
    platformForTests.setAppState('background');
    expect(sending).toEqual({ audio: true, video });
  },
);

it("leaves the last patient's room with their visit, and joins again only with the next one's token", async () => {
  const { session, connect, disconnect, update, enter, showRoom, wait } = await setUp('active');
  await enter();
  await update({ data: { visits: [visit(8, 'active')], session: { visit: { visitID: 8 } } } });
  expect(disconnect).toHaveBeenCalledOnce();
  session.joinRoom();
  await showRoom('room 8');
  await wait(1000);
  expect(connect.mock.calls.map(([{ accessToken }]) => accessToken)).toEqual(['for room 7', 'for room 8']);
});

it('knows who is in the room and which tracks they have, and forgets it all with the connection', async () => {
  const { store, services, room, enter, allow, connect, status, wait } = await setUp('active');
  await enter();
  await allow();
  expect([connect.mock.calls.length, status()]).toEqual([1, 'CONNECTED']);

  const guest = { sid: 'PA3', identity: '3:sip:2075550142' };
  room().onRoomParticipantDidConnect({ participant: guest });
  room().onParticipantAddedVideoTrack?.({
    participant: PROVIDER,
    track: { trackSid: 'S', trackName: 'screen', enabled: true },
  });
  expect(services.videoSessionManagerGetScreenShareStreams(7)).toMatchObject([
    { userID: 1, streamId: 'PA1' },
  ]);
  expect(services.videoSessionManagerGetUserByTrackID(7, 'S')).toBe(1);
  expect(services.videoSessionManagerGetStreamForUser(7, 3)).toBeUndefined();
  expect(services.videoSessionManagerGetStreamForUser(7, 3, true)?.sip).toBe(true);
  room().onRoomParticipantDidDisconnect({ participant: guest });
  expect(store.selectors.getCurrentVisitConnections(store.getState())).toHaveLength(2);

  room().onRoomDidDisconnect({});
  await wait(10);
  expect(heard).toEqual(['came 2', 'came 1', 'came 3', 'left 3']);
  expect(status()).toBe('DISCONNECTED');
  expect(services.videoSessionManagerGetStreams()).toEqual([]);
  expect(store.selectors.getCurrentVisitConnections(store.getState())).toEqual([]);
});

it('leaves nobody alone with somebody who has joined again before their earlier connection went', async () => {
  const { store, room, enter } = await setUp('active');
  await enter();
  room().onRoomParticipantDidConnect({ participant: { ...PROVIDER, sid: 'PA3' } });
  room().onRoomParticipantDidDisconnect({ participant: PROVIDER });
  const connections = () => store.selectors.getCurrentVisitConnections(store.getState()).map(({ id }) => id);
  expect(connections()).toEqual([PATIENT.identity, PROVIDER.identity]);
  room().onRoomParticipantDidDisconnect({ participant: { ...PROVIDER, sid: 'PA3' } });
  expect(connections()).toEqual([PATIENT.identity]);
});

it("takes a signal by the room's word on its sender, and sends none before the room has connected", async () => {
  const { services, room, allow, enter, sendString } = await setUp('active');
  const data = { initiatorUser: 1, visitID: 7, attendeeID: 2 };
  const send = () =>
    services.videoSessionManagerSendSignal(
      services.videoSessionManagerGetVideoSessionByVisit(7),
      'sipCallStopped',
      data,
    );
  await allow();
  expect(send()).toBe(false);
  await enter();
  heard = [];
  // An echo of the patient's own signal counts as theirs, whichever sender it names.
  expect(send()).toBe(true);
  const [[message]] = sendString.mock.calls as [[string]];
  room().onDataTrackMessageReceived({ message, participant: { sid: 'PA3', identity: '3_c' } });
  expect(heard).toEqual([]);
  room().onDataTrackMessageReceived({ message, participant: PROVIDER });
  expect(heard).toEqual(['sipCallStopped']);
});

it('tries a failed join again only while the store says so, and never once it is gone', async () => {
  const { room, connect, allow, status, update, wait, session, show } = await setUp('active');
  const fail = async () => {
    room().onRoomDidFailToConnect(new Error('refused'));
    await wait(2000);
  };
  await allow();
  await fail();
  expect([connect.mock.calls.length, status()]).toEqual([1, 'DISCONNECTED']);

  await update({ ui: { currentVisit: { willRetryConnectionUponFailure: true } } });
  session.joinRoom();
  await fail();
  expect([connect.mock.calls.length, status()]).toEqual([3, 'CONNECTING']);

  room().onRoomDidFailToConnect(new Error('refused'));
  await show(null);
  await wait(5000);
  expect([connect.mock.calls.length, status()]).toEqual([3, 'DISCONNECTED']);
});

it('is disconnected, with a way to reconnect, when the native view throws', async () => {
  const { store, connect, allow, wait } = await setUp('active');
  connect.mockImplementation(() => {
    throw new Error('broken');
  });
  await allow();
  await wait(10);
  expect(store.getState().ui.currentVisit).toMatchObject({
    connectionStatus: 'DISCONNECTED',
    hasAttemptedInitialConnection: true,
  });
});
