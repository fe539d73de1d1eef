// What the call asks of a video library: the part of twilio-video that it uses, which the local room also has.

export interface VideoLibrary {
  /** Opens neither camera nor microphone. */
  connect(token: string, options: ConnectOptions & { tracks: LocalDataTrack[] }): Promise<Room>;
  createLocalAudioTrack(constraints?: MediaTrackConstraints): Promise<LocalMediaTrack>;
  createLocalVideoTrack(constraints?: MediaTrackConstraints): Promise<LocalMediaTrack>;
  LocalVideoTrack: new (track: MediaStreamTrack, options: { name: string }) => LocalMediaTrack;
  LocalDataTrack: new () => LocalDataTrack;
}

export type AudioCodec = 'isac' | 'opus' | 'PCMA' | 'PCMU';
export type VideoCodec = 'H264' | 'VP8' | 'VP9';

/** The local room reads only the name. */
export interface ConnectOptions {
  name: string;
  dominantSpeaker?: boolean;
  networkQuality?: boolean | { local: 1; remote: 1 };
  preferredAudioCodecs?: AudioCodec[];
  preferredVideoCodecs?: (VideoCodec | { codec: 'VP8'; simulcast: boolean })[];
  bandwidthProfile?: {
    video: { mode: 'grid'; trackSwitchOffMode: 'detected'; clientTrackSwitchOffControl: 'manual' };
  };
  notifyWarnings?: 'recording-media-lost'[];
}

/** The name by which everybody in a room knows a shared screen from a camera. */
export const SCREEN_TRACK_NAME = 'screen';

export type TrackKind = 'audio' | 'video' | 'data';

/** Sound or picture, one's own or that of another participant. */
export interface MediaTrack {
  readonly kind: 'audio' | 'video';
  readonly name: string;
  readonly isEnabled: boolean;
  readonly mediaStreamTrack: MediaStreamTrack;
  /** A new element that plays the track. */
  attach(): HTMLMediaElement;
  detach(element: HTMLMediaElement): unknown;
}

export interface LocalMediaTrack extends MediaTrack {
  /** A disabled track is silent or black. */
  enable(enabled?: boolean): unknown;
  /** Goes on with another device, published as before. */
  restart(constraints: MediaTrackConstraints): Promise<void>;
  /** Releases the device. */
  stop(): unknown;
  /** Also when the device is unplugged, or the browser ends the sharing. */
  on(event: 'stopped', listener: () => void): unknown;
}

export interface LocalDataTrack {
  readonly kind: 'data';
  readonly name: string;
  send(text: string): void;
}

export type LocalTrack = LocalMediaTrack | LocalDataTrack;
export type RemoteTrack = MediaTrack | { readonly kind: 'data'; readonly name: string };

export interface Publication {
  readonly kind: TrackKind;
  readonly trackSid: string;
  readonly trackName: string;
  readonly isTrackEnabled: boolean;
}

export interface RemotePublication extends Publication {
  /** Null until it can be played. */
  readonly track: RemoteTrack | null;
}

export interface Participant {
  readonly sid: string;
  readonly identity: string;
  /** From 0 (broken) to 5. */
  on(event: 'networkQualityLevelChanged', listener: (level: number) => void): unknown;
}

export interface RemoteParticipant extends Participant {
  readonly tracks: ReadonlyMap<string, RemotePublication>;
}

export interface LocalParticipant extends Participant {
  readonly signalingRegion: string;
  publishTrack(track: LocalTrack): Promise<Publication>;
  unpublishTrack(track: LocalTrack | MediaStreamTrack): unknown;
}

/** Has the video service's code for what went wrong, where there is one. */
export type RoomError = Error & { code?: number };

type TrackEvent = [track: RemoteTrack, publication: RemotePublication, participant: RemoteParticipant];

export type RoomEvents = {
  disconnected: [room: unknown, error?: RoomError];
  /** The library has lost the connection, and tries to get it back by itself. */
  reconnecting: [error?: RoomError];
  reconnected: [];
  dominantSpeakerChanged: [participant: RemoteParticipant | null];
  participantConnected: [participant: RemoteParticipant];
  participantDisconnected: [participant: RemoteParticipant];
  trackSubscribed: TrackEvent;
  trackUnsubscribed: TrackEvent;
  trackSwitchedOff: TrackEvent;
  trackSwitchedOn: TrackEvent;
  trackEnabled: [publication: RemotePublication, participant: RemoteParticipant];
  trackDisabled: [publication: RemotePublication, participant: RemoteParticipant];
  trackMessage: [data: string | ArrayBuffer, track: RemoteTrack, participant: RemoteParticipant];
  trackWarning: [name: string, publication: Publication];
  trackWarningsCleared: [publication: Publication];
};

export interface Room {
  readonly localParticipant: LocalParticipant;
  readonly participants: ReadonlyMap<string, RemoteParticipant>;
  readonly mediaRegion: string;
  disconnect(): unknown;
  getStats(): Promise<StatsReport[]>;
  on<E extends keyof RoomEvents>(event: E, listener: (...args: RoomEvents[E]) => void): unknown;
}

/** The `audioLevel` of the loudest sound in a library's statistics. */
export const FULL_AUDIO_LEVEL = 32_767;

interface Dimensions {
  width: number | null;
  height: number | null;
}

export interface TrackStats {
  trackSid: string;
  trackId?: string;
  /** Milliseconds since the epoch. */
  timestamp?: number;
  codec?: string | null;
  packetsSent?: number | null;
  packetsLost?: number | null;
  bytesSent?: number | null;
  bytesReceived?: number | null;
  /** In milliseconds, as is `jitter`. */
  roundTripTime?: number | null;
  jitter?: number | null;
  audioLevel?: number | null;
  frameRate?: number | null;
  dimensions?: Dimensions | null;
  captureDimensions?: Dimensions | null;
}

export interface StatsReport {
  localAudioTrackStats: TrackStats[];
  localVideoTrackStats: TrackStats[];
  remoteAudioTrackStats: TrackStats[];
  remoteVideoTrackStats: TrackStats[];
}
