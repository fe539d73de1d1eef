import dates from 'moment-timezone';
import { number, text } from '../core/input';
import { invalid, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import type { Visit } from '../records';
import type { World } from '../world';
import { hasEnded } from './states';

const MINUTE = 60_000;

/** The moment written as date "YYYY-MM-DD" and time "HH:mm Z", or nothing without a time. */
export function readMoment(data: Fields): string | undefined {
  const [time = '', offset = ''] = text(data['time']).split(' ');
  if (time === '') return undefined;
  const moment = new Date(`${text(data['date'])}T${time}:00${offset}`);
  if (Number.isNaN(moment.getTime())) throw invalid('The date or the time could not be read.');
  return moment.toISOString();
}

/** From the first of two days, "MM/DD/YYYY", to the end of the second, as texts that compare with times. */
export function readDays(first: unknown, last: unknown, zone?: string | null): [from: string, until: string] {
  const read = (day: unknown, days: number) => {
    const time = dates(new Date(text(day))).add(days, 'days');
    return time.isValid()
      ? (zone && dates.tz.zone(zone) ? time.tz(zone, true) : time).toISOString()
      : undefined;
  };
  return [read(first, 0) ?? '', read(last, 1) ?? '~'];
}

export const readDuration = (data: Fields): number =>
  number(data['estimated_duration_in_minutes'] ?? data['duration_quantity']) ?? 15;

/** The provider's other visits that overlap the span. */
export function isTaken(
  world: World,
  providerID: unknown,
  begin: number,
  minutes: number,
  visit?: Visit,
): boolean {
  return world.visits.all().some((other) => {
    if (other.id === visit?.id || other.preferred_physician_id !== providerID) return false;
    if (!other.scheduled_at || hasEnded(other)) return false;
    const start = Date.parse(other.scheduled_at);
    const end = start + (other.estimated_duration_in_minutes ?? 15) * MINUTE;
    return start < begin + minutes * MINUTE && begin < end;
  });
}

/** Gives the visit its time, unless the provider has another one then. */
export function setTime(world: World, visit: Visit, data: Fields): void {
  const moment = readMoment(data);
  if (!moment) throw invalid('Please choose a time.');
  const minutes = readDuration(data);
  if (isTaken(world, visit.preferred_physician_id, Date.parse(moment), minutes, visit)) {
    throw new Refusal(422, 'This time has just been taken.', 'visit-schedule-already-taken');
  }
  visit.scheduled_at = moment;
  visit.estimated_duration_in_minutes = minutes;
}
