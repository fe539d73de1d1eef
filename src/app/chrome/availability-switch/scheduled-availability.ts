import moment, { type MomentInput } from 'moment-timezone';
import type { ScheduleBlock } from '@/api';
import { getDisplayZone, type Practice, timezoneObjForEntity } from '@/store';

const DAY = 'YYYY-MM-DD';

/** Whether the provider's calendar has them available in the practice at that moment. */
export function isScheduledAsAvailable(
  blocks: readonly ScheduleBlock[] | null | undefined,
  practice: Practice | undefined,
  now = Date.now(),
): boolean {
  // A weekly block keeps its time on the practice's clock, and its days are those there.
  const zone = timezoneObjForEntity(practice)?.name ?? getDisplayZone() ?? moment.tz.guess();
  const read = (time: MomentInput) => moment.tz(time ?? null, zone);
  return (blocks ?? []).some((block) => {
    const { available, begin_datetime, end_datetime, repeat, exceptions, extrapolated_end_at: until } = block;
    const start = read(begin_datetime);
    const weeks = repeat ? Math.max(0, read(now).diff(start, 'weeks')) : 0;
    const day = start.add(weeks, 'weeks').format(DAY);
    const isLeftOut = repeat && (exceptions?.includes(day) || (until && day > read(until).format(DAY)));
    return available && !isLeftOut && moment(now).isBetween(start, read(end_datetime).add(weeks, 'weeks'));
  });
}
