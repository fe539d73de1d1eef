/*
 * Checks that the zone data covers past and coming summers; without daylight saving time New York
 * would show 07:00.
 */
import moment from 'moment-timezone';
import { expect, it } from 'vitest';

it('knows when clocks change in past years and in the fifteen to come', () => {
  const now = new Date().getFullYear();
  for (const year of [1975, 2000, 2016, now + 2, now + 15]) {
    const summer = moment.utc(`${year}-07-01T12:00`).tz('America/New_York');
    expect(summer.format('YYYY HH:mm')).toBe(`${year} 08:00`);
  }
});
