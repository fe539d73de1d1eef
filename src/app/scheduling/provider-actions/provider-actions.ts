import moment, { type Moment } from 'moment';
import { mixinFactory } from '@/framework';
import type { ID, User, Visit } from '@/store';
import { noe } from '@/utils';

export interface ScheduleRequest {
  practiceID: ID;
  provider: User;
  /** Of the visit, in minutes. */
  duration: number;
  fromDate: Moment;
  /** In days. */
  dateSpan?: number | null;
  visitTypeID: ID;
  /** The visit that is being moved: its own time counts as open. */
  rescheduleVisitID?: ID | null;
}

const DEFAULT_SPAN = 45;

/** Looks up when a provider can be booked. */
export const ProviderActions = mixinFactory(
  'ProviderActions',
  ({ Parent }) =>
    class ProviderActions extends Parent<object, { visit?: Visit }> {
      /** The open start times, as texts with their offset. */
      async getScheduleAction({
        provider,
        fromDate,
        dateSpan,
        ...request
      }: ScheduleRequest): Promise<string[]> {
        const calendar = getOutsideCalendar(provider);
        if (calendar) return listOutsideTimes(calendar, this.getState('visit')?.scheduled_at);
        const times = await this.rarezeAPI('getProviderSchedule', {
          ...request,
          providerID: provider.id,
          days: dateSpan || DEFAULT_SPAN,
          date: fromDate.toISOString(),
          offset: fromDate.format('ZZ'),
        });
        return times ?? [];
      }
    },
);

const getOutsideCalendar = (provider: User | undefined) =>
  noe(provider?.integration_schedulability) ? undefined : provider?.integration_schedulability;

/** A calendar kept in an outside system offers what is left of today, without the visit's present time. */
export function listOutsideTimes(
  { appointments, offset }: NonNullable<User['integration_schedulability']>,
  presentTime: string | null | undefined,
  now = moment(),
): string[] {
  return (appointments ?? [])
    .map(({ date, starttime }) => moment(`${date} ${starttime} ${offset}`, 'MM/DD/YYYY HH:mm Z'))
    .filter((slot) => slot.isSame(now, 'day') && !slot.isBefore(now))
    .filter((slot) => !presentTime || !slot.isSame(presentTime, 'minute'))
    .map((slot) => slot.format('YYYY-MM-DDTHH:mmZ'));
}
