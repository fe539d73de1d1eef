/*
 * Checks that visit times are written in the zone given to `handleTZUpdateForUser`, while the
 * stubbed `TZ` plays the device's zone.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { handleTZUpdateForUser } from '@/store';
import { formatDayAndTime, formatForStaff } from './visit-texts';

afterEach(() => {
  handleTZUpdateForUser(null);
  vi.unstubAllEnvs();
});

test("an appointment reads in the account's time zone, not the device's", () => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  handleTZUpdateForUser('America/New_York');
  expect(formatDayAndTime('2031-03-05T20:45:00Z', 'MMM D')).toBe('Mar 5 at 3:45 pm');
});

// 20:45 UTC is 15:45 in New York. Los Angeles then shows 12:45, so the zone is named; Toronto
// shows 15:45 too, so it is left out.
test.each([
  ['America/Los_Angeles', 'Mar 5, 2031 3:45 PM (EST)'],
  ['America/Toronto', 'Mar 5, 2031 3:45 PM'],
])('at a computer in %s, staff from New York read %s', (zone, expected) => {
  vi.stubEnv('TZ', zone);
  handleTZUpdateForUser('America/New_York');
  expect(formatForStaff('2031-03-05T20:45:00Z')).toBe(expected);
});
