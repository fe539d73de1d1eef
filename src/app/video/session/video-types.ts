import type { ParticipantRecord, RoomConnection, RoomRecord, TrackRecord } from '@/platform';
import type { ID } from '@/store';

/** What the service tells of a visit's room. */
export interface SessionInfo {
  /** The room's name. */
  sessionID: string;
  token: string;
  legacyVideo?: boolean | null;
  apiKey?: string;
  providerType?: string | null;
}

/** A visit's room. On the phone it is known before it has connected, and has no more than its ids until then. */
export interface VideoSession extends Partial<RoomRecord> {
  visitID: number | undefined;
  sessionID: string;
  /** What sends texts to the others in the room. */
  _ref?: { sendString(text: string): void };
  /** Hands a text to the own listeners, as if it had come through the room. */
  sendLocalMessage?(event: { message: string }): void;
  /** In a browser: where the own tile publishes its tracks. */
  connection?: RoomConnection;
}

type StreamTrack = TrackRecord;

/** One participant. A microphone or camera that is off has no track here. */
export interface VideoStream extends ParticipantRecord {
  /** New each time the participant joins. */
  streamId: string;
  userID: number;
  /** Takes part by telephone. */
  sip: boolean;
  visitID: number | undefined;
  /** Milliseconds since the epoch. */
  creationTime?: number;
  audioTracks: Record<string, StreamTrack>;
  videoTracks: Record<string, StreamTrack>;
  dataTracks: Record<string, StreamTrack>;
}

export interface ModeratorUpdate {
  initiatorUser?: number;
  property: string;
  value: boolean;
  targetUsers: { userID: number; identity?: string }[];
}

export interface ConnectionClosing {
  initiatorUser?: number;
  visitID: ID;
  /** The attendee's user id. */
  attendeeID: ID;
  connectionID?: string;
  /** What the provider has confirmed. */
  endsVisit?: boolean;
}

export type VideoSignal = { initiatorUser?: number } & (
  | { eventName: 'moderatorUpdateAttendeeProperty'; data: ModeratorUpdate }
  | { eventName: 'moderatorCloseAttendeeConnection' | 'sipCallStopped'; data: ConnectionClosing }
);

/** Who sent a signal, as the room knows it. */
export interface SignalSender {
  userID: number | undefined;
  sip: boolean;
}

export interface SessionEvent {
  session: VideoSession;
}

export interface StreamEvent {
  stream: VideoStream;
  userID: number;
}

export interface SignalEvent {
  data: VideoSignal;
  sender: SignalSender;
}

export interface AudioLevelEvent {
  /** From 0 to 1. */
  audioLevel: number;
  userID: number | undefined;
  trackSid: string;
  stream: { streamId: string; visitID: number | undefined };
}

export interface NetworkQualityEvent {
  /** From 0 (broken) to 5. */
  networkQualityLevel: number;
  userID: number;
  identity: string;
}

export interface SessionErrorEvent {
  message: string;
  code?: number;
}
