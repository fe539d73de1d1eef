import { isPatientUser, type User } from '@/store';

/** The path of an account page in the web UI. */
export const accountPath = (user: User | undefined, segment: string) =>
  `${isPatientUser(user) ? 'patient' : 'provider'}/my_account/${segment}`;
