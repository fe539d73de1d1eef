import moment, { type MomentInput } from 'moment';

const DAY = 'YYYY-MM-DD';

/** A moment as the visit routes take it, told in its own time zone: "14:05 -05:00" on "2024-03-09". */
export const toServiceTime = (time: MomentInput) => moment(time).format('HH:mm Z');
export const toServiceDay = (time: MomentInput) => moment(time).format(DAY);

/**
 * A day of the calendar as the service takes it. A time without a zone of its own is read by the device's
 * calendar: in the user's zone, which the date library otherwise assumes, a birthday may fall on the day before.
 */
export function toCalendarDate(value: MomentInput): string {
  if (moment.isMoment(value)) return value.format(DAY);
  const day = typeof value === 'string' ? moment(value, [DAY, 'MM/DD/YYYY'], true) : null;
  if (day?.isValid()) return day.format(DAY);
  const time = moment(value).local();
  return time.isValid() ? time.format(DAY) : String(value);
}
