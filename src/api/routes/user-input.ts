import type { MomentInput } from 'moment';
import type { User } from '@/store';
import { toCalendarDate } from './dates';

/** What a form gives for a user: any of the record's fields, in the form's own types. */
export type UserInput = Partial<Record<keyof User, unknown>>;

/** The input with its date of birth, when it has one, as the service takes it. */
export const withBirthDate = <T extends UserInput>(input: T): T =>
  input.dob ? { ...input, dob: toCalendarDate(input.dob as MomentInput) } : input;
