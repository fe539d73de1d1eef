import type { Emitter } from '@/framework';
import { getModelID, type Reference, type Store, type User, type Visit } from '@/store';
import { now } from '@/utils';
import { isSharingScreen } from '../tiles/participant';
import { readSignal } from './signals';
import { TalkingDetector } from './talking-detector';
import type {
  AudioLevelEvent,
  SessionEvent,
  SignalSender,
  StreamEvent,
  VideoSession,
  VideoSignal,
  VideoStream,
} from './video-types';

/** A text as it came through the room. */
export interface MessageEvent {
  message: string;
  sender: SignalSender;
}

/**
 * Keeps what the video events say of the running call: its room, who is in it with which tracks, and who talks.
 * The answered operations become the application's.
 */
export function createVideoSessionManager(app: Pick<Emitter, 'emit'> & { getStore(): Store }) {
  /** The application is in one room at a time. */
  let session: VideoSession | undefined;
  const streams = new Map<string, VideoStream>();
  const detector = new TalkingDetector();

  function emit(eventName: string, payload?: unknown): boolean {
    switch (eventName) {
      case 'videoSessionConnected':
        session = (payload as SessionEvent).session;
        break;
      case 'videoSessionDisconnected':
        session = undefined;
        for (const streamId of [...streams.keys()]) removeStream(streamId);
        break;
      case 'videoSessionStreamCreated':
        addStream((payload as StreamEvent).stream);
        break;
      case 'videoSessionStreamDestroyed':
        removeStream((payload as StreamEvent).stream.streamId);
        emit('videoSubscriberDisconnected', payload);
        break;
      case 'videoPublisherStreamCreated':
        emit('videoSessionStreamCreated', payload);
        break;
      case 'videoPublisherStreamDestroyed':
        emit('videoSessionStreamDestroyed', payload);
        break;
      case 'videoPublisherAudioLevel':
      case 'videoSubscriberAudioLevel':
        handleAudioLevel(payload as AudioLevelEvent);
        break;
      case 'videoSessionSignal':
        return handleSignal(payload as MessageEvent);
    }
    return Boolean(app.emit(eventName, payload));
  }

  function addStream(stream: VideoStream): void {
    stream.creationTime ??= now();
    streams.delete(stream.streamId);
    streams.set(stream.streamId, stream);
  }

  function removeStream(streamId: string): void {
    detector.forget(streamId);
    streams.delete(streamId);
  }

  function handleAudioLevel({ trackSid, audioLevel }: AudioLevelEvent): void {
    const stream = getStreamBySID(trackSid);
    const change = stream && detector.hear(stream.streamId, audioLevel, now());
    if (!change) return;
    emit('videoSessionTalkingStreamChanged', {
      stream: streams.get(change.now),
      _stream: streams.get(change.before ?? ''),
    });
  }

  /** Only a signal that can be trusted reaches the listeners. */
  function handleSignal({ message, sender }: MessageEvent): boolean {
    const { selectors, getState } = app.getStore();
    const visit = selectors.getVisit(getState(), session?.visitID);
    const read = readSignal(message, sender, visit?.preferred_physician_id);
    if ('signal' in read) return Boolean(app.emit('videoSessionSignal', { data: read.signal, sender }));
    console.warn(`Invalid signal received: ${read.problem}`);
    return false;
  }

  function sendSignal<S extends VideoSignal>(
    to: VideoSession | undefined,
    eventName: S['eventName'],
    data: S['data'],
  ): boolean {
    if (!to?._ref) return false;
    const { selectors, getState } = app.getStore();
    const initiatorUser = data.initiatorUser ?? selectors.getCurrentUserID(getState());
    const message = JSON.stringify({ eventName, initiatorUser, data: { ...data, initiatorUser } });
    to._ref.sendString(message);
    to.sendLocalMessage?.({ message });
    return true;
  }

  function getStreams(visit?: Reference<Visit>): VideoStream[] {
    const visitID = getModelID(visit);
    return [...streams.values()].filter((stream) => !visitID || stream.visitID === visitID);
  }

  function getStreamBySID(trackSid: string, visit?: Reference<Visit>): VideoStream | undefined {
    return getStreams(visit).find(
      ({ audioTracks, videoTracks }) =>
        Object.hasOwn(audioTracks, trackSid) || Object.hasOwn(videoTracks, trackSid),
    );
  }

  const getStream = (visit: Reference<Visit>, stream: VideoStream | string | undefined) =>
    getStreams(visit).find(
      ({ streamId }) => streamId === (typeof stream === 'object' ? stream.streamId : stream),
    );

  return {
    /** Emits a video event, and answers whether anybody listened. */
    videoSessionManagerEmit: emit,
    /** Also to one's own listeners. False, and nothing is sent, while the room isn't connected. */
    videoSessionManagerSendSignal: sendSignal,
    videoSessionManagerGetVideoSessionByVisit: (visit: Reference<Visit>) =>
      session?.visitID === getModelID(visit) ? session : undefined,
    /** One's own is among them. Without a visit, those of all visits. */
    videoSessionManagerGetStreams: getStreams,
    videoSessionManagerGetStream: getStream,
    videoSessionManagerGetStreamByID: (streamId: string) => streams.get(streamId),
    videoSessionManagerGetStreamBySID: (trackSid: string) => getStreamBySID(trackSid),
    videoSessionManagerGetSIPStreams: (visit: Reference<Visit>) => getStreams(visit).filter(({ sip }) => sip),
    videoSessionManagerGetScreenShareStreams: (visit: Reference<Visit>) =>
      getStreams(visit).filter(isSharingScreen),
    videoSessionManagerGetUserByTrackID: (visit: Reference<Visit>, trackSid: string) =>
      getStreamBySID(trackSid, visit)?.userID,
    videoSessionManagerGetTalkingStream: (visit: Reference<Visit>) =>
      getStream(visit, detector.findLoudest()),
    /** Of several, the one that shares its screen. */
    videoSessionManagerGetStreamForUser(
      visit: Reference<Visit>,
      user: Reference<User>,
      includeSIP = false,
      identity?: string | null,
    ) {
      const own = getStreams(visit).filter(
        (stream) =>
          stream.userID === getModelID(user) &&
          (!identity || stream.identity === identity) &&
          (includeSIP || !stream.sip),
      );
      return own.find(isSharingScreen) ?? own.at(0);
    },
  };
}

export type VideoSessionManager = ReturnType<typeof createVideoSessionManager>;
