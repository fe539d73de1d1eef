import { formatPhoneNumber, type User } from '@/store';
import type { VideoStream } from '../session/video-types';

/** Other people's telephone numbers show only their last four digits. */
export const maskPhoneNumber = (phone: string | null | undefined) => formatPhoneNumber(phone, { mask: 'X' });

/** A guest who was invited by telephone is stored under the name "attendee attendee". */
export const isNameless = (user: User | undefined) => user?.full_name?.includes('attendee') === true;

export const getParticipantName = (user: User | undefined) =>
  isNameless(user) ? maskPhoneNumber(user?.phone_cell) : (user?.full_name ?? '');

/** The number of somebody who takes part by telephone. */
export const getDialledNumber = ({ identity }: VideoStream): string | undefined => identity.split(':sip:')[1];

export const hasLiveTrack = (tracks: VideoStream['audioTracks']) =>
  Object.values(tracks).some((track) => track.enabled);

export const isSharingScreen = ({ videoTracks }: VideoStream) =>
  Object.values(videoTracks).some(({ trackName, enabled }) => enabled && trackName === 'screen');
