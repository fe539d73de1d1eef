import type { ComponentBase } from '@/framework';
import { loadVideoLibrary, type MediaTrack, meterAudio, type VideoSettings } from '@/platform';
import { get } from '@/utils';

export const CONNECTION_STATUS = {
  DISCONNECTED: 'DISCONNECTED',
  CONNECTING: 'CONNECTING',
  CONNECTED: 'CONNECTED',
} as const;

/** Milliseconds after a press on Reconnect in which a join that fails is tried again. */
export const RECONNECTION_ATTEMPT_TIMEOUT = 10_000;
/** Milliseconds between two such tries. */
export const REJOIN_ROOM_TIMEOUT = 2000;

interface HeldRoom {
  disconnect(): void;
}

/** Holds the room that the application is in, so that it can be left from anywhere. */
export const TwilioSession = {
  session: undefined as HeldRoom | undefined,

  replaceSession(room: HeldRoom): void {
    TwilioSession.session = room;
  },

  stopSession(): void {
    const room = TwilioSession.session;
    TwilioSession.session = undefined;
    room?.disconnect();
  },
};

/** The video library that the environment calls through. */
export const getVideoLibrary = (component: Pick<ComponentBase, 'getConfigManager'>) =>
  loadVideoLibrary(get<VideoSettings>(component.getConfigManager()?.getConfig(), 'services.video'));

/** Measures a track's level in a browser. Answers the function that ends it, or nothing where it can't be done. */
export const pollAudioLevel = (
  component: Pick<ComponentBase, 'getApp'>,
  track: MediaTrack,
  onLevel: (level: number) => void,
) =>
  meterAudio(track, onLevel, () =>
    component.getApp()?.mediaStatsManagerLogCtrlEvent({ event: 'audioContextNotStarted' }),
  );
