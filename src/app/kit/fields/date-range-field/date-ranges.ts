import moment, { type Moment } from 'moment';
import type { TermKey } from '@/language';
import type { DateRange } from '../../calendars/monthly-calendar/day-facts';

export interface RangePreset {
  term: TermKey;
  testID: string;
  /** Days from today to the first and to the last day. */
  deltaStart?: number;
  deltaEnd?: number;
  /** The range reaches out to the start or the end of this. */
  startOf?: 'week' | 'month';
  endOf?: 'week';
  /** The days are picked on the calendar. */
  custom?: boolean;
  allTime?: boolean;
}

const TODAY: RangePreset = { term: 'today', testID: 'today' };

export const CUSTOM_RANGE: RangePreset = { term: 'custom_range', testID: 'customRange', custom: true };

export const ALL_TIME: RangePreset = {
  term: 'all_time',
  testID: 'allTime',
  allTime: true,
  deltaStart: -99_999,
  deltaEnd: 99_999,
};

export const PAST_PRESETS: readonly RangePreset[] = [
  TODAY,
  { term: 'yesterday', testID: 'yesterday', deltaStart: -1, deltaEnd: -1 },
  { term: 'this_week', testID: 'thisWeek', startOf: 'week' },
  { term: 'last_seven_days', testID: 'lastSevenDays', deltaStart: -6 },
  { term: 'this_month', testID: 'thisMonth', startOf: 'month' },
  { term: 'last_thirty_days', testID: 'lastThirtyDays', deltaStart: -29 },
  CUSTOM_RANGE,
];

export const FUTURE_PRESETS: readonly RangePreset[] = [
  TODAY,
  { term: 'tomorrow', testID: 'tomorrow', deltaStart: 1, deltaEnd: 1 },
  { term: 'this_week', testID: 'thisWeek', endOf: 'week' },
  { term: 'next_seven_days', testID: 'nextSevenDays', deltaEnd: 6 },
  { term: 'next_thirty_days', testID: 'nextThirtyDays', deltaEnd: 29 },
  CUSTOM_RANGE,
];

export function getPresetRange(preset: RangePreset, now: Moment = moment()): DateRange {
  const { deltaStart = 0, deltaEnd = 0, startOf = 'day', endOf = 'day', allTime } = preset;
  return {
    startDate: now.clone().add(deltaStart, 'days').startOf(startOf),
    endDate: now.clone().add(deltaEnd, 'days').endOf(endOf),
    ...(allTime && { allTime }),
  };
}

/** Both days whole, and those between, whichever comes first. */
export const spanDays = (one: Moment, other: Moment): DateRange => ({
  startDate: moment.min(one, other).clone().startOf('day'),
  endDate: moment.max(one, other).clone().endOf('day'),
});

/** "01/05/2021 - 01/20/2021", or one day alone. */
export function readRange(text: string, format: string): DateRange | undefined {
  const [first = '', last = first] = text.split('-');
  const [one, other] = [moment(first.trim(), format), moment(last.trim(), format)];
  return one.isValid() && other.isValid() ? spanDays(one, other) : undefined;
}

/** A range of one day is written as that day. `blank` stands for a missing end. */
export function writeRange(range: DateRange | null | undefined, format: string, blank = ''): string {
  const [start, end] = [range?.startDate?.format(format), range?.endDate?.format(format)];
  if (start && start === end) return start;
  return start || end || blank ? `${start ?? blank} - ${end ?? blank}`.trim() : '';
}
