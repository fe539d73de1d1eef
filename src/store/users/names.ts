import { langTerm } from '@/language';
import { DEFAULT_THUMB } from '@/utils';
import type { User } from '../records/users';
import { formatPhoneNumber } from './contact';

type MaybeUser = User | null | undefined;

export function getUserFullName(user: MaybeUser, withPrefix = false): string {
  const name = user?.full_name;
  if (!name || name === 'No Name') return langTerm('no_name');
  return (withPrefix && user.full_name_with_prefix) || name;
}

/** "Dr. Amara Osei", or the plain name of a person without a title. Empty without a user. */
export const getNameWithPrefix = (
  user: Pick<User, 'full_name' | 'full_name_with_prefix'> | null | undefined,
): string => user?.full_name_with_prefix || user?.full_name || '';

/** For a message that can be read while another patient is on the screen. */
export function nameFirst(message: string, patient: MaybeUser): string {
  const name = patient?.full_name;
  return !name || message.includes(name) ? message : `${name}: ${message}`;
}

/** A guest who was invited by telephone is stored under the name "attendee attendee". */
export const isNameless = (user: MaybeUser) => user?.full_name?.includes('attendee') === true;

/** The name, or for a guest without one the last digits of their telephone number. */
export const getAttendeeName = (user: MaybeUser): string =>
  (!isNameless(user) && user?.full_name) || formatPhoneNumber(user?.phone_cell, { mask: 'X' });

export type AvatarSize = 'medium' | 'thumb' | 'tiny';

/** The picture that the service gives to those who have none. */
const STOCK_PORTRAIT = /static\/apps\/img\/empty-portrait\.png$/;

/** The address of the user's picture. Without `useDefault`, nothing for those who have none of their own. */
export function getUserAvatar(size: AvatarSize, user: MaybeUser, useDefault?: true): string;
export function getUserAvatar(size: AvatarSize, user: MaybeUser, useDefault: boolean): string | undefined;
export function getUserAvatar(size: AvatarSize, user: MaybeUser, useDefault = true): string | undefined {
  const url = user?.[`${size}_url`];
  if (useDefault) return url || DEFAULT_THUMB;
  return url && !STOCK_PORTRAIT.test(url) ? url : undefined;
}

const avatarOf =
  (size: AvatarSize) =>
  (user: MaybeUser, useDefault = true) =>
    getUserAvatar(size, user, useDefault);

export const getMediumAvatar = avatarOf('medium');
export const getThumbAvatar = avatarOf('thumb');
export const getTinyAvatar = avatarOf('tiny');

/** The picture's address counts as true. */
export const doesUserHaveAvatar = (user: MaybeUser) => getUserAvatar('thumb', user, false);
