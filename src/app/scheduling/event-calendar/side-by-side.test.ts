/*
 * Runs shareColumn on lists of start times and writes each share as left+width. In the ten-minute
 * case, 9:20 reuses the lane of 9:00, since 20 minutes have passed, giving '0+0.5'.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { shareColumn } from './side-by-side';

test.each([
  ['visits of a quarter of an hour', ['9:00', '9:15', '9:30'], ['0+1', '0+1', '0+1']],
  ['visits of ten minutes', ['9:00', '9:10', '9:20', '9:30'], ['0+0.5', '0.5+0.5', '0+0.5', '0.5+0.5']],
  ['two at one time, and a later one', ['9:00', '9:00', '9:20'], ['0+0.5', '0.5+0.5', '0+1']],
])('none of %s hides another', (_, times, expected) => {
  const events = times.map((time) => ({ start: moment(time, 'H:mm') }));
  expect(shareColumn(events).map(({ left, width }) => `${left}+${width}`)).toEqual(expected);
});
