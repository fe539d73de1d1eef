/*
 * Checks the filter for outside calendars against a present that is passed in, so that the result
 * doesn't depend on the day of the run.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { listOutsideTimes } from './provider-actions';

test('an outside calendar offers what is left of today, without the time that the visit has', () => {
  const now = moment('2031-05-06T12:00');
  // Dropped are yesterday, the minute before noon, the visit's own 14:00 and the text that is no
  // date; 12:00 stays, as the present minute still counts.
  const slots = ['05/05/2031 15:00', '05/06/2031 11:59', '05/06/2031 12:00', '05/06/2031 14:00', 'soon ?'];
  const appointments = [...slots, '05/06/2031 15:00', '05/07/2031 15:00'].map((slot, appointmentid) => {
    const [date = '', starttime = ''] = slot.split(' ');
    return { appointmentid, date, starttime };
  });
  const calendar = { appointments, offset: now.format('ZZ') };
  const times = listOutsideTimes(calendar, moment('2031-05-06T14:00').toISOString(), now);
  expect(times).toEqual(['12:00', '15:00'].map((time) => `2031-05-06T${time}${now.format('Z')}`));
});
