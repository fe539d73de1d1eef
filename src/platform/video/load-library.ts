import { toWireAddress } from '../page';
import { loadPart } from '../parts';
import type { VideoLibrary } from './library';

export interface VideoSettings {
  /** The socket of the local service's room. Without it, calls go through the video service. */
  localRoom?: string;
}

/** Neither library is loaded before a lobby or a call asks for it. */
export async function loadVideoLibrary({ localRoom }: VideoSettings = {}): Promise<VideoLibrary> {
  if (!localRoom) return loadTwilio();
  const { createLocalLibrary } = await loadPart(() => import('./local-room/library'));
  return createLocalLibrary(toWireAddress(localRoom));
}

async function loadTwilio(): Promise<VideoLibrary> {
  const { connect, createLocalAudioTrack, createLocalVideoTrack, LocalDataTrack, LocalVideoTrack } =
    await loadPart(() => import('twilio-video'));
  return {
    connect: (token, { tracks, ...options }) =>
      connect(token, { ...options, tracks: tracks.filter((track) => track instanceof LocalDataTrack) }),
    // The call follows the default microphone itself: the library's own way leaves one recording at each change.
    createLocalAudioTrack: (constraints) =>
      createLocalAudioTrack({ ...constraints, defaultDeviceCaptureMode: 'manual' }),
    createLocalVideoTrack,
    LocalDataTrack,
    LocalVideoTrack,
  };
}
