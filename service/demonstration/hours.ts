import type { User } from '../records';
import type { World } from '../world';

const OPENS = '09:00:00';
const CLOSES = '17:00:00';

/** The offset of this machine's clock, such as "-05:00": opening hours look right where they are looked at. */
function localOffset(): string {
  const minutes = -new Date().getTimezoneOffset();
  const two = (value: number) => String(Math.floor(value)).padStart(2, '0');
  return `${minutes < 0 ? '-' : '+'}${two(Math.abs(minutes) / 60)}:${two(Math.abs(minutes) % 60)}`;
}

/** Open every day of the week, so that there are always free times. */
export function addHours(world: World, ...providers: User[]): void {
  const offset = localOffset();
  // Days count by this machine's clock, too: west of UTC, yesterday's hours could otherwise be today's.
  const localNow = Date.now() - new Date().getTimezoneOffset() * 60_000;
  for (const { id: user_id } of providers) {
    for (let back = 1; back <= 7; back += 1) {
      const begin = new Date(localNow - back * 24 * 60 * 60_000);
      const date = begin.toISOString().slice(0, 10);
      world.own('schedule_blocks').add({
        user_id,
        date,
        day: ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'][begin.getUTCDay()],
        begin_time: OPENS,
        end_time: CLOSES,
        begin_datetime: `${date}T${OPENS}${offset}`,
        end_datetime: `${date}T${CLOSES}${offset}`,
        offset: offset.replace(':', ''),
        available: true,
        schedulable: true,
        repeat: true,
        repeat_duration: 'weekly',
        exceptions: [],
        extrapolated_end_at: new Date(Date.now() + 365 * 24 * 60 * 60_000).toISOString(),
        integration: null,
      });
    }
  }
}
