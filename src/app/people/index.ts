// Showing, picking and editing one person.

export { profileIsIncomplete } from './profile-is-incomplete';
export { UserAvatar, type UserAvatarProps } from './user-avatar/user-avatar';
export { UserAvatarActions } from './user-avatar/user-avatar-actions';
export type { AvatarSize } from './user-avatar/user-avatar-styles';
export { UserCard, type UserCardProps } from './user-card/user-card';
