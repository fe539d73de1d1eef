import { SCREEN_TRACK_NAME } from '@/platform';
import { formatPhoneNumber, type Visit } from '@/store';
import type { VideoStream } from '../session/video-types';

/** Other people's telephone numbers show only their last four digits. */
export const maskPhoneNumber = (phone: string | null | undefined) => formatPhoneNumber(phone, { mask: 'X' });

/** The number of a participant who has joined by telephone. */
export const getDialledNumber = ({ identity }: VideoStream): string | undefined => identity.split(':sip:')[1];

export const hasLiveTrack = (tracks: VideoStream['audioTracks']) =>
  Object.values(tracks).some((track) => track.enabled);

export const isSharingScreen = ({ videoTracks }: VideoStream) =>
  Object.values(videoTracks).some(({ trackName, enabled }) => enabled && trackName === SCREEN_TRACK_NAME);

/** With two people in the call, each sees the other: a pin counts only from three on. */
export const canPin = (streams: readonly VideoStream[]) => streams.length > 2;

/** Those who have left stay among the visit's attendees, but not among the streams. */
export const hasGuests = (streams: readonly VideoStream[], visit: Visit | undefined) =>
  streams.some(({ userID }) => userID !== visit?.patient_id && userID !== visit?.preferred_physician_id);
