import { type ID, type Method, path, type RoutePath } from '../engines';

/** A time at which a provider takes visits, as the availability calendar has it. */
export interface ScheduleBlock {
  /** A new block has none. */
  id?: ID | null;
  /** YYYY-MM-DD */
  date?: string | null;
  /** HH:mm:ss, in the calendar's time zone. */
  begin_time?: string | null;
  end_time?: string | null;
  /** With its offset from UTC. */
  begin_datetime?: string | null;
  end_datetime?: string | null;
  /** For visits without an appointment. */
  available?: boolean | null;
  /** For appointments. */
  schedulable?: boolean | null;
  /** Every week. */
  repeat?: boolean | null;
  offset?: number | string | null;
  /** Days on which a repeated block is left out. */
  exceptions?: string[] | null;
  /** The last day of a repeated block. */
  extrapolated_end_at?: string | null;
  /** Attached by the service, and never sent to it. */
  integration?: object | null;
  start?: unknown;
  end?: unknown;
}

const METHODS = { create: 'POST', update: 'PUT', delete: 'DELETE' } as const satisfies Record<string, Method>;

/**
 * The request that creates, updates or deletes a block. A practice keeps either calendar blocks or, as all
 * once did, schedule blocks of each member. To delete one takes its id, and the query that says how much of it.
 */
export function buildScheduleRequest(
  block: ScheduleBlock | ID,
  useCalendarBlocks: boolean | null | undefined,
  providerID: ID,
  practiceID: ID,
  action: keyof typeof METHODS,
  query = '',
) {
  const content = typeof block === 'object' ? block : undefined;
  const id = content ? content.id : (block as ID);
  const list = useCalendarBlocks
    ? path`/practices/${practiceID}/calendar_blocks`
    : path`/practices/${practiceID}/members/${providerID}/schedule_blocks`;
  const url = action === 'create' ? list : list + path`/${id}` + query;
  return {
    API_VERSION: useCalendarBlocks ? (3 as const) : (2 as const),
    method: METHODS[action],
    // Joined from safe parts.
    url: url as RoutePath,
    data:
      content &&
      (useCalendarBlocks
        ? { calendar_block: toCalendarBlock(content, providerID) }
        : { schedule_block: content }),
  };
}

function toCalendarBlock(block: ScheduleBlock, providerID: ID) {
  const { begin_time, end_time, date, start, end, ...rest } = block;
  return {
    ...rest,
    user_id: providerID,
    full_day: false,
    separation_count: 0,
    ...(block.repeat ? { repeat_duration: 'weekly' } : {}),
  };
}

/** Without scheduling a practice has no use for blocks that take appointments. */
export const getFilteredBlocks = <B extends ScheduleBlock>(
  blocks: readonly B[],
  isSchedulingEnabled: boolean,
) => blocks.filter((block) => isSchedulingEnabled || !block.schedulable);
