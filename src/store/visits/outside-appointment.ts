import moment, { type MomentInput } from 'moment';
import type { User } from '../records/users';
import type { ID } from '../template';

/** The provider's appointment in their own calendar at this time: null when there is none, nothing without a calendar. */
export function findOutsideAppointmentID(provider: User | undefined, at: MomentInput): ID | null | undefined {
  const { appointments, offset } = provider?.integration_schedulability ?? {};
  if (!appointments?.length) return undefined;
  const time = moment(at).utcOffset(offset ?? 0);
  const [date, start] = [time.format('MM/DD/YYYY'), time.format('HH:mm')];
  return appointments.find((item) => item.date === date && item.starttime === start)?.appointmentid ?? null;
}
