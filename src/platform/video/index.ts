// The call: the video library behind one interface, and what uses it on the phone and in a browser.
export { meterAudio } from './audio-meter';
export { browserDevices, isMediaDevicesAvailable, type MediaDevice } from './browser-devices';
export { Capture } from './capture';
export {
  type AudioCodec,
  type ConnectOptions,
  type LocalMediaTrack,
  type MediaTrack,
  type RoomError,
  SCREEN_TRACK_NAME,
  type StatsReport,
  type TrackKind,
  type TrackStats,
  type VideoCodec,
  type VideoLibrary,
} from './library';
export { loadVideoLibrary, type VideoSettings } from './load-library';
export type { FromService, PeerSignal, RoomMember, TrackNotice } from './local-room/protocol';
export { NATIVE_AUDIO_LEVEL, NativeCameraView, NativeVideoView } from './native-video-view';
export { facesUser, type PictureOptions, type PlayedTrack, playTrack } from './play-track';
export {
  type ParticipantEvent,
  type ParticipantRecord,
  RoomConnection,
  type RoomHandlers,
  type RoomRecord,
  type TrackEvent,
  type TrackRecord,
} from './room-connection';
