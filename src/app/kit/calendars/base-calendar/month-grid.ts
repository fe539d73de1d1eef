import type { Moment } from 'moment';

/** Weeks of seven days, each day at its start. */
export type MonthGrid = readonly (readonly Moment[])[];

/** The whole weeks that hold the date's month, in the date's time zone. */
export function buildMonthGrid(date: Moment): MonthGrid {
  const first = date.clone().startOf('month').startOf('week');
  const last = date.clone().endOf('month');
  const weeks: Moment[][] = [];
  for (const start = first; start.isBefore(last); start.add(1, 'week'))
    weeks.push(Array.from({ length: 7 }, (_, day) => start.clone().add(day, 'days').startOf('day')));
  return weeks;
}
