import type { Moment } from 'moment';

export interface DateRange {
  startDate?: Moment | null;
  endDate?: Moment | null;
  /** Without limits: the two dates only stand for that. */
  allTime?: boolean;
}

/** How an owner marks and limits the days of a month. */
export interface DayMarks {
  /** Numbers of days in the month that shows. */
  highlightedDates?: readonly (number | string | Moment)[];
  /** Weekdays to highlight; 0 is Sunday. */
  recurringDates?: readonly number[];
  selectedDates?: readonly (Moment | string | null | undefined)[];
  range?: DateRange | null;
  allowPastDate?: boolean;
  allowFutureDate?: boolean;
}

/** What is true of one day in the grid of a month. */
export function getDayFacts(day: Moment, month: Moment, now: Moment, marks: DayMarks) {
  const { highlightedDates = [], recurringDates = [], selectedDates = [] } = marks;
  const { startDate, endDate } = marks.range ?? {};
  const isDay = (other: Moment | string | null | undefined) => Boolean(other) && day.isSame(other, 'day');
  const inMonth = day.isSame(month, 'month');
  return {
    inMonth,
    today: isDay(now),
    rangeEdge: isDay(startDate) || isDay(endDate),
    inRange: Boolean(startDate && endDate && day.isBetween(startDate, endDate, 'day', '[]')),
    highlighted: inMonth && (highlightedDates.includes(day.date()) || recurringDates.includes(day.day())),
    selected: selectedDates.some(isDay),
    disabled:
      (marks.allowPastDate === false && day.isBefore(now, 'day')) ||
      (marks.allowFutureDate === false && day.isAfter(now, 'day')),
  };
}
