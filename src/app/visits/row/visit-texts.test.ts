import { afterEach, expect, test, vi } from 'vitest';
import { handleTZUpdateForUser } from '@/store';
import { formatDayAndTime } from './visit-texts';

afterEach(() => {
  handleTZUpdateForUser(null);
  vi.unstubAllEnvs();
});

test("an appointment reads in the account's time zone, not the device's", () => {
  vi.stubEnv('TZ', 'America/Los_Angeles');
  handleTZUpdateForUser('America/New_York');
  expect(formatDayAndTime('2031-03-05T20:45:00Z', 'MMM D')).toBe('Mar 5 at 3:45 pm');
});
