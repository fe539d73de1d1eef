import { noe } from '@/utils';
import type { User } from '../records/users';

/** A user without an e-mail address is a placeholder and counts as missing. */
export const filterEmptyUser = (user: User | null | undefined): User | undefined =>
  user && !noe(user.email) ? user : undefined;
