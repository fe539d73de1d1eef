import { afterEach, expect, test, vi } from 'vitest';
import { handleTZUpdateForUser } from '@/store';
import { formatDayAndTime } from './visit-texts';

afterEach(() => {
  handleTZUpdateForUser(null);
  vi.unstubAllEnvs();
});

test.each([
  ['America/New_York', 'Mar 5 at 3:45 pm'],
  ['America/Los_Angeles', 'Mar 5 at 3:45 pm EST'],
])('an appointment of a New Yorker whose device is in %s: "%s"', (device, expected) => {
  vi.stubEnv('TZ', device);
  handleTZUpdateForUser('America/New_York');
  expect(formatDayAndTime('2031-03-05T20:45:00Z', 'MMM D')).toBe(expected);
});
