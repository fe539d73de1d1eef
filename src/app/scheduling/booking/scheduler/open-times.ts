import moment, { type Moment } from 'moment-timezone';
import { getDateInEntityTimezone, type User } from '@/store';

/** What to ask for the open times from that instant to the end of its month. */
export const getLookupSpan = (base: Moment, provider: User) => ({
  fromDate: (getDateInEntityTimezone(provider, base.clone()) ?? base.clone()).subtract(1, 'second'),
  dateSpan: base.clone().endOf('month').diff(base, 'days') + 1,
});

export const listTimesIn = (times: readonly string[], date: Moment | undefined, unit: 'day' | 'month') =>
  date ? times.filter((time) => date.isSame(time, unit)) : [];

/** The numbers of the month's days that have an open time. */
export const listOpenDays = (times: readonly string[], month: Moment | undefined) => [
  ...new Set(listTimesIn(times, month, 'month').map((time) => moment(time).date())),
];

/** Replaces one month's times. Other months keep theirs, since the chosen day may lie in one of them. */
export const replaceMonth = (known: readonly string[], month: Moment, found: readonly string[]) => [
  ...known.filter((time) => !month.isSame(time, 'month')),
  ...listTimesIn(found, month, 'month'),
];
