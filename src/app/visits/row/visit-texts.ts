import moment from 'moment';
import { langTerm } from '@/language';

/** "Mar 5 at 3:45 pm", with the day in the given format; empty without a time. */
export function formatDayAndTime(time: string | null | undefined, dayFormat: string): string {
  if (!time) return '';
  const when = moment(time);
  return langTerm('date_at_time_no_brackets', { date: when.format(dayFormat), time: when.format('h:mm a') });
}
