import { Component, createRef, useEffect, useRef } from 'react';
import { appState } from '../app-state';
import { createSignal } from '../signal';
import { Capture } from './capture';
import {
  FULL_AUDIO_LEVEL,
  type MediaTrack,
  type StatsReport,
  type TrackStats,
  type VideoLibrary,
} from './library';
import { facesUser, type PlayedTrack, playTrack } from './play-track';
import { RoomConnection, type RoomHandlers, type TrackEvent } from './room-connection';

/** The `audioLevel` of the loudest sound in the native view's statistics. */
export const NATIVE_AUDIO_LEVEL = 1e9;

export interface NativeVideoViewProps {
  loadLibrary(): Promise<VideoLibrary>;
  handlers: RoomHandlers;
  onStatsReceived(report: StatsReport[]): void;
  /** The camera or the microphone could not be opened, and is off. */
  onDeviceError(kind: 'audio' | 'video', error: unknown): void;
}

export interface NativeConnectOptions {
  accessToken: string;
  roomName: string;
  enableNetworkQualityReporting: boolean;
  dominantSpeakerEnabled: boolean;
}

/** The phone has one camera at a time, which any number of views may show. */
let shownCamera: MediaTrack | undefined;
const cameraChanges = createSignal<void>();

/**
 * The phone's room: it owns camera and microphone, and plays everybody's sound. It joins with both off, and releases
 * them when the room is left. Pictures stand in the tiles, one's own as a `NativeCameraView`.
 */
export class NativeVideoView extends Component<NativeVideoViewProps> {
  readonly #speakers = createRef<HTMLDivElement>();
  readonly #sounds = new Map<string, PlayedTrack>();
  readonly #microphone = new Capture('audio', () => this.props.loadLibrary(), {
    onError: (error) => this.props.onDeviceError('audio', error),
  });
  readonly #camera = new Capture('video', () => this.props.loadLibrary(), {
    onError: (error) => this.props.onDeviceError('video', error),
    onTrack(track) {
      shownCamera = track;
      cameraChanges.emit();
    },
  });
  #connection?: RoomConnection;
  #ownSid?: string;
  #stopFollowingApp?: () => void;
  #facingMode: 'user' | 'environment' = 'user';

  connect(options: NativeConnectOptions): void {
    this.disconnect();
    const { handlers, loadLibrary } = this.props;
    this.#connection = new RoomConnection({
      ...handlers,
      onRoomDidConnect: (room) => {
        this.#ownSid = room.localParticipant.sid;
        handlers.onRoomDidConnect(room);
      },
      onRoomDidDisconnect: (event) => {
        this.#release();
        handlers.onRoomDidDisconnect(event);
      },
      onParticipantAddedAudioTrack: (event) => {
        this.#play(event);
        handlers.onParticipantAddedAudioTrack?.(event);
      },
      onParticipantRemovedAudioTrack: (event) => {
        this.#silence(event.track.trackSid);
        handlers.onParticipantRemovedAudioTrack?.(event);
      },
    });
    void this.#connection.connect(loadLibrary(), options.accessToken, {
      name: options.roomName,
      networkQuality: options.enableNetworkQualityReporting && { local: 1, remote: 1 },
      dominantSpeaker: options.dominantSpeakerEnabled,
    });
  }

  disconnect(): void {
    this.#connection?.disconnect();
  }

  /** Answers once through `onStatsReceived`, unless the room is left first. */
  getStats(): void {
    const connection = this.#connection;
    void connection
      ?.getStats()
      .catch(() => [])
      .then((report) => connection.isConnected && this.props.onStatsReceived(report.map(withNativeLevels)));
  }

  sendString(text: string): void {
    this.#connection?.sendString(text);
  }

  /** Also counts while the camera is off, and across connections. */
  flipCamera(): void {
    this.#facingMode = this.#facingMode === 'user' ? 'environment' : 'user';
    void this.#camera.set({ constraints: { facingMode: this.#facingMode } });
  }

  /** A camera that is off is released, so that its light goes out. */
  setLocalVideoEnabled(enabled: boolean): void {
    const on = enabled && this.#connection?.isConnected === true;
    void this.#camera.set({ on, constraints: { facingMode: this.#facingMode } });
  }

  /**
   * Muted, the microphone is open and silent: opening it later would cut off the first word, and a phone's browser may
   * end a call in the background that records nothing.
   */
  setLocalAudioEnabled(enabled: boolean): void {
    void this.#microphone.set({ on: this.#connection?.isConnected === true, enabled });
  }

  publishLocalVideo(): void {
    void this.#camera.set({ publishTo: this.#connection });
  }

  unpublishLocalVideo(): void {
    void this.#camera.set({ publishTo: undefined });
  }

  publishLocalAudio(): void {
    void this.#microphone.set({ publishTo: this.#connection });
  }

  unpublishLocalAudio(): void {
    void this.#microphone.set({ publishTo: undefined });
  }

  override componentDidMount(): void {
    this.#stopFollowingApp = appState.onChange((state) => {
      if (state === 'active') this.#resume();
    });
  }

  override componentWillUnmount(): void {
    this.#stopFollowingApp?.();
    this.disconnect();
  }

  override render() {
    return <div ref={this.#speakers} hidden />;
  }

  #play({ participant, track: { trackSid, media } }: TrackEvent): void {
    const speakers = this.#speakers.current;
    if (participant.sid === this.#ownSid || !media || !speakers) return;
    this.#silence(trackSid);
    this.#sounds.set(trackSid, playTrack(media, speakers, { identity: participant.identity }));
  }

  /** A phone silences an application in the background, and doesn't play on by itself. */
  #resume(): void {
    for (const { element } of this.#sounds.values()) {
      element.pause();
      element.play().catch((error) => console.error('A participant could not be heard again:', error));
    }
  }

  #silence(trackSid: string): void {
    this.#sounds.get(trackSid)?.stop();
    this.#sounds.delete(trackSid);
  }

  #release(): void {
    for (const trackSid of [...this.#sounds.keys()]) this.#silence(trackSid);
    for (const device of [this.#camera, this.#microphone])
      void device.set({ on: false, publishTo: undefined });
  }
}

function withNativeLevels(report: StatsReport): StatsReport {
  const scale = (track: TrackStats) => ({
    ...track,
    audioLevel: track.audioLevel && Math.round((track.audioLevel / FULL_AUDIO_LEVEL) * NATIVE_AUDIO_LEVEL),
  });
  return {
    ...report,
    localAudioTrackStats: report.localAudioTrackStats.map(scale),
    remoteAudioTrackStats: report.remoteAudioTrackStats.map(scale),
  };
}

/** Fills its parent with what the phone's camera sees, whether or not that is being sent. */
export function NativeCameraView() {
  const frame = useRef<HTMLDivElement>(null);
  useEffect(() => {
    let played: PlayedTrack | undefined;
    const show = () => {
      played?.stop();
      played =
        shownCamera &&
        playTrack(shownCamera, frame.current!, {
          fit: 'cover',
          mirror: facesUser(shownCamera),
          identity: 'self',
        });
    };
    show();
    const stopFollowing = cameraChanges.add(() => frame.current && show());
    return () => {
      stopFollowing();
      played?.stop();
    };
  }, []);
  return <div ref={frame} style={{ position: 'absolute', inset: 0 }} />;
}
