import moment, { type Moment } from 'moment-timezone';
import type { ScheduleBlock } from '@/api';
import { atMinute, DAY_FORMAT, minuteOfDay, sameDayIn } from '../week/week';

/** Minutes of one row of the grid. */
export const SLOT_MINUTES = 15;

/** The names of the three time zones that a provider's week is seen in. */
export interface Zones {
  /** The zone of the grid, and of the times that are typed. */
  display: string;
  /** The provider's zone, whose offset is written into a block's instants. */
  provider: string;
  /** The practice's zone. A block lies within one of its days, and a series keeps its clock time there. */
  block: string;
}

/** A stretch of time in the display zone. The end is the first instant after it: midnight for the end of a day. */
export interface Span {
  start: Moment;
  end: Moment;
}

/** One occurrence of a record, as the grid shows it. A block that is being drawn has a record without an id. */
export interface Block extends Span {
  key: string;
  record: ScheduleBlock;
  /** How many weeks after the first of its series it takes place. */
  week: number;
}

export type BlockFlags = Pick<ScheduleBlock, 'available' | 'schedulable' | 'repeat'>;

/** The end as it is shown: for midnight, the last moment of the day before. */
export const formatBlockEnd = (end: Moment) =>
  minuteOfDay(end) === 0 ? end.clone().startOf('day').subtract(1, 'millisecond') : end.clone();

/** The end of a stored block: 23:59, or a time one second short of a minute, means the next minute. */
function readBlockEnd(end: Moment): Moment {
  const isShort = end.second() === 59 || minuteOfDay(end) === 1439;
  return isShort ? end.clone().startOf('minute').add(1, 'minute') : end;
}

/** "9:00 AM - 10:30 AM" */
export const getBlockDisplayTime = ({ start, end }: Span) =>
  `${start.format('LT')} - ${formatBlockEnd(end).format('LT')}`;

/** The day by which the service knows an occurrence, which is the same in whatever zone the grid is shown. */
export const getOccurrenceDate = ({ start }: Span, zones: Zones) =>
  start.clone().tz(zones.block).format(DAY_FORMAT);

/** The first occurrence of a record, in the block zone. */
function getBlockISOTimes(record: ScheduleBlock, zones: Zones): Span | undefined {
  const { date, begin_datetime, end_datetime, begin_time, end_time } = record;
  if (!date) return undefined;
  const read = (instant: string | null | undefined, time: string | null | undefined) =>
    moment.tz(instant ?? `${date}T${time}`, moment.ISO_8601, zones.provider).tz(zones.display);
  const start = read(begin_datetime, begin_time).tz(zones.block);
  const end = readBlockEnd(read(end_datetime, end_time)).tz(zones.block);
  return start.isValid() && end.isValid() ? { start, end } : undefined;
}

function takesPlace(record: ScheduleBlock, block: Span, zones: Zones, now: Moment): boolean {
  const day = getOccurrenceDate(block, zones);
  const { exceptions, extrapolated_end_at: until } = record;
  const last = until ? moment.tz(until, zones.block) : now.clone().tz(zones.block).day(6);
  return day <= last.format(DAY_FORMAT) && !exceptions?.includes(day);
}

/** Every occurrence that reaches into the week from that Sunday on: single blocks, then those of series. */
export function listWeekBlocks(
  records: readonly ScheduleBlock[],
  sunday: Moment,
  zones: Zones,
  now = moment(),
): Block[] {
  const weekEnd = sunday.clone().add(1, 'week');
  const listOccurrences = (record: ScheduleBlock, index: number): Block[] => {
    const first = getBlockISOTimes(record, zones);
    if (!first) return [];
    // Where clocks change on different days, an occurrence can move across either end of the week.
    const near = sunday.diff(first.start, 'weeks');
    return (record.repeat ? [near - 1, near, near + 1, near + 2].filter((week) => week >= 0) : [0])
      .map((week) => ({
        key: `${record.id ?? `unsaved${index}`}-${week}`,
        record,
        week,
        start: first.start.clone().add(week, 'weeks').tz(zones.display),
        end: first.end.clone().add(week, 'weeks').tz(zones.display),
      }))
      .filter((block) => block.start.isBefore(weekEnd) && block.end.isAfter(sunday))
      .filter((block) => !record.repeat || takesPlace(record, block, zones, now));
  };
  return records.toSorted((a, b) => Number(!!a.repeat) - Number(!!b.repeat)).flatMap(listOccurrences);
}

/**
 * The record of a block that is given another time, and maybe other flags. A series takes the new weekday and
 * time from its first week on.
 */
export function updateBlock(block: Block, span: Span, zones: Zones, flags?: BlockFlags): ScheduleBlock {
  const { record, week } = block;
  const toFirstWeek = (time: Moment) => time.clone().tz(zones.block).subtract(week, 'weeks');
  const start = toFirstWeek(span.start);
  const end = toFirstWeek(span.end);
  if (Object.values(zones).some((zone) => minuteOfDay(end.clone().tz(zone)) === 0)) end.subtract(1, 'second');

  const toInstant = (time: Moment) => time.clone().tz(zones.provider).format('YYYY-MM-DDTHH:mm:ssZ');
  return {
    ...record,
    ...flags,
    date: start.format(DAY_FORMAT),
    begin_time: start.format('HH:mm:ss'),
    end_time: end.format('HH:mm:ss'),
    begin_datetime: toInstant(start),
    end_datetime: toInstant(end),
    offset: start.format('ZZ'),
    exceptions: record.exceptions ?? [],
  };
}

/**
 * Whether a text without AM and PM can be misread: "9 - 5" would become 5 to 9 in the morning. "09:00 - 17:00" is
 * clear.
 */
const isUnclear = (text: string) =>
  moment.localeData().longDateFormat('LT').endsWith('A') &&
  text.split('-').some((time) => !/[ap]/i.test(time)) &&
  !/(^|[\s-])(0\d|1[3-9]|2\d)(\d\d)?(?!\d)/.test(text);

/**
 * The span of a typed "9:00 AM - 10:30 AM" on the block's day; nothing for a text that names none. A time that is the
 * block's own stays that instant: in the night when clocks go back, an hour comes twice.
 */
export function readTimeRange(text: string, block: Span): Span | undefined {
  if (isUnclear(text)) return undefined;
  const times = text.split('-', 2).map((part) => moment.utc(part.trim(), 'LT'));
  if (times.length < 2 || times.some((time) => !time.isValid())) return undefined;
  const [from = 0, typedEnd = 0] = times.map(minuteOfDay);
  let to = typedEnd === 0 || typedEnd === 1439 ? 1440 : typedEnd;
  // A block that runs past midnight in the display zone has an end that reads earlier than its start.
  if (to < from && !formatBlockEnd(block.end).isSame(block.start, 'day')) to += 1440;
  if (to === from) return undefined;
  const find = (own: Moment, minutes: number) => {
    const time = atMinute(block.start, minutes);
    return time.isSame(own, 'day') && minuteOfDay(time) === minuteOfDay(own) ? own : time;
  };
  return { start: find(block.start, Math.min(from, to)), end: find(block.end, Math.max(from, to)) };
}

export const blockTimesDiffer = (a: Span, b: Span) => !a.start.isSame(b.start) || !a.end.isSame(b.end);

export const blockWithinSameDay = ({ start, end }: Span, zone: string) =>
  start
    .clone()
    .tz(zone)
    .isSame(formatBlockEnd(end.clone().tz(zone)), 'day');

/** The other blocks that fill at least one whole slot of this one. */
export function findBlockConflicts(block: Block, blocks: readonly Block[]): Block[] {
  const slot = SLOT_MINUTES * 60_000;
  return blocks.filter(({ record, start, end }) => {
    const from = Math.max(Math.ceil(+start / slot), Math.floor(+block.start / slot));
    const to = Math.min(Math.floor(+end / slot), Math.ceil(+block.end / slot));
    return from < to && (record.id == null || record.id !== block.record.id);
  });
}

/** Which halves of the column the conflicts take. */
export const getConflictTypesAggregate = (conflicts: readonly Block[]) => ({
  available: conflicts.some(({ record }) => record.available),
  schedulable: conflicts.some(({ record }) => record.schedulable),
});

/** When the block zone's day begins, on the display zone's clock. */
export const getDayStart = (day: Moment, zones: Zones) => sameDayIn(day, zones.block).tz(zones.display);
