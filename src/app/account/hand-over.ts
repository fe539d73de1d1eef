import { isPatientUser, type User } from '@/store';

/** Where the web UI shows that screen of a person's account. */
export const accountPath = (user: User | undefined, segment: string) =>
  `${isPatientUser(user) ? 'patient' : 'provider'}/my_account/${segment}`;
