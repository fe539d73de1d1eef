// What a local room and the local service say to each other over their socket, as JSON.

/** A track as its owner tells the others of it. */
export interface TrackNotice {
  /** Unique among those of its owner. */
  id: number;
  kind: 'audio' | 'video' | 'data';
  name: string;
  enabled: boolean;
}

export interface RoomMember {
  sid: string;
  identity: string;
  tracks: TrackNotice[];
}

/** What two browsers exchange to reach each other. The service passes it on unread. */
export type PeerSignal = { description: RTCSessionDescriptionInit } | { candidate: RTCIceCandidateInit };

export type ToService =
  | { type: 'join'; token: string; room: string; tracks: TrackNotice[] }
  | { type: 'tracks'; tracks: TrackNotice[] }
  | { type: 'signal'; to: string; signal: PeerSignal };

export type FromService =
  | { type: 'joined'; sid: string; identity: string; members: RoomMember[] }
  | { type: 'arrived'; member: RoomMember }
  | { type: 'left'; sid: string }
  | { type: 'tracks'; sid: string; tracks: TrackNotice[] }
  | { type: 'signal'; from: string; signal: PeerSignal }
  /** A test decides a member's network quality; null gives it back to the measurement. */
  | { type: 'quality'; sid: string; level: number | null }
  /** Every few seconds, so that a dead line is noticed. */
  | { type: 'alive' }
  /** The last message of a socket. The codes are those of the video service. */
  | { type: 'refused'; code: number; message: string };
