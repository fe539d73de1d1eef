/*
 * Checks one weekly block against single moments: before it starts, in later weeks, across a clock
 * change, on a day taken out and around its last day. Each row may change the block by its fourth
 * entry.
 */
import { expect, test } from 'vitest';
import type { ScheduleBlock } from '@/api';
import { isScheduledAsAvailable } from './scheduled-availability';

/** Wednesdays from 9 to 17 in New York, where the clocks change on March 10. */
const series: ScheduleBlock = {
  available: true,
  begin_datetime: '2030-02-27T09:00:00-05:00',
  end_datetime: '2030-02-27T17:00:00-05:00',
  repeat: true,
  exceptions: ['2030-03-20'],
  extrapolated_end_at: '2030-03-27',
};

// The clock change is the hard case. Two weeks after February 27 the block must start at
// 09:00-04:00. Counting 14 times 24 hours would give 10:00-04:00 and miss the row at 09:10. The
// last day itself still counts, and the week after it does not.
test.each<[string, string, boolean, Partial<ScheduleBlock>?]>([
  ['in the first week', '2030-02-27T10:00:00-05:00', true],
  ['a week before', '2030-02-20T10:00:00-05:00', false],
  ['a week later', '2030-03-06T16:59:00-05:00', true],
  ['a week later, for a block that does not repeat', '2030-03-06T10:00:00-05:00', false, { repeat: false }],
  ['a week later, for appointments alone', '2030-03-06T10:00:00-05:00', false, { available: false }],
  ['on the next day', '2030-03-07T10:00:00-05:00', false],
  ['after the clock change', '2030-03-13T09:10:00-04:00', true],
  ['after the clock change, when the hours are over', '2030-03-13T17:10:00-04:00', false],
  ['on a day that was taken out', '2030-03-20T10:00:00-04:00', false],
  ['on the last day', '2030-03-27T10:00:00-04:00', true],
  ['after the last day', '2030-04-03T10:00:00-04:00', false],
])('a provider is on call by a weekly block %s: %s, %s', (_, now, expected, changes = {}) => {
  // The zone and the moment are both given, so the result does not depend on the clock or the zone
  // of the machine.
  const practice = { id: 1, timezone: 'America/New_York' };
  expect(isScheduledAsAvailable([{ ...series, ...changes }], practice, Date.parse(now))).toBe(expected);
});
