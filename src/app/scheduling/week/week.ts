import moment, { type Moment } from 'moment-timezone';

export const DAY_FORMAT = 'YYYY-MM-DD';

/** The Sunday that begins the date's week, in the date's own zone. */
export const startOfWeek = (date: Moment) => date.clone().day(0).startOf('day');

/** The same day of the calendar, beginning in another zone. */
export const sameDayIn = (date: Moment, zone: string) => moment.tz(date.format(DAY_FORMAT), zone);

/** What the clock reads, in minutes. On the day of a clock change that isn't the time since midnight. */
export const minuteOfDay = (time: Moment) => time.hour() * 60 + time.minute();

/** The time at which the day's clock reads so many minutes; 1440 is the midnight that ends it. */
export const atMinute = (day: Moment, minutes: number) =>
  day
    .clone()
    .startOf('day')
    .add(Math.floor(minutes / 1440), 'days')
    .hour(Math.floor((((minutes % 1440) + 1440) % 1440) / 60))
    .minute(((minutes % 60) + 60) % 60);

/** "Jan 5 - 11", "Jan 26 - Feb 1" */
export function describeWeek(date: Moment): string {
  const first = startOfWeek(date);
  const last = first.clone().add(6, 'days');
  return `${first.format('MMM D')} - ${last.format(first.month() === last.month() ? 'D' : 'MMM D')}`;
}

/** So many of a week's seven columns, as a share of its width. */
export const columns = (count: number) => `${(count * 100) / 7}%` as const;

/** A day as the filters of the scheduled visits take it. */
export const toFilterDay = (day: moment.MomentInput) => moment(day ?? undefined).format('MM/DD/YYYY');
