import type { VideoLibrary } from '../library';
import { LocalRoom } from './room';
import { CapturedTrack, MessageTrack, openDevice } from './tracks';

/** The video library of the local environment. `address` is the socket of the service that signals for it. */
export const createLocalLibrary = (address: string): VideoLibrary => ({
  connect: (token, { name, tracks }) => new LocalRoom().join(address, token, name, tracks),
  createLocalAudioTrack: async (constraints) => new CapturedTrack(await openDevice('audio', constraints)),
  createLocalVideoTrack: async (constraints) => new CapturedTrack(await openDevice('video', constraints)),
  LocalVideoTrack: CapturedTrack,
  LocalDataTrack: MessageTrack,
});
