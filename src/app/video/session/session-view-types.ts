import type { RoomError, RoomRecord } from '@/platform';
import type { Visit, VisitAttendee } from '@/store';
import type { VideoEventName } from './video-events';
import type { SessionInfo } from './video-types';

export interface SessionViewProps {
  sessionInfo: SessionInfo;
}

export interface SessionViewState {
  currentVisit: Visit | undefined;
  currentVisitID: number | undefined;
  currentUserID: number | undefined;
  currentUserAttendee: VisitAttendee | undefined;
  /** Nothing is sent into the room before. */
  isVisitActive: boolean;
  currentVisitWillRetryConnectionUponFailure: boolean;
  videoCodec: string;
  audioCodec: string;
  sessionID: string;
  hasAttemptedInitialConnection: boolean;
  renderInsightsOverlay: boolean;
}

/** What the concerns of the session view ask of the view itself. */
export interface SessionView {
  handleSessionEvent(eventName: VideoEventName, payload: object): void;
  onRoomDidConnect(room: RoomRecord): void;
  onRoomInterrupted(isInterrupted: boolean): void;
  onRoomDidDisconnect(): void;
  onRoomDidFailToConnect(failure: RoomError): void;
}
