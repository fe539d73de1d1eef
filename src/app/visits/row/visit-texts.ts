import moment from 'moment';
import { langTerm } from '@/language';
import type { User, Visit } from '@/store';

/** "Mar 5 at 3:45 pm", with the day in the given format; empty without a time. */
export function formatDayAndTime(time: string | null | undefined, dayFormat: string): string {
  if (!time) return '';
  const when = moment(time);
  return langTerm('date_at_time_no_brackets', {
    date: when.format(dayFormat),
    time: when.format('h:mm a'),
  });
}

/** "Mar 5, 2031 3:45 PM"; names the account's time zone while the device's clock shows another time. */
export function formatForStaff(time: string): string {
  const when = moment(time);
  const isOnDevice = when.utcOffset() === -when.toDate().getTimezoneOffset();
  return when.format(isOnDevice ? 'lll' : 'lll (z)');
}

/** "Bruno Delgado · Thu, Mar 5 at 3:45 pm": a parent may have a visit for each child. */
export const describeAppointment = (patient: User | undefined, { scheduled_at }: Visit): string =>
  [patient?.full_name, formatDayAndTime(scheduled_at, 'ddd, MMM D')].filter(Boolean).join(' · ');
