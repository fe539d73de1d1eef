import { toQueryString } from '@/utils';
import { answers, type ID, mainRoute, path } from '../engines';
import { translateGetUserResponse } from '../normalise';
import { buildScheduleRequest, type ScheduleBlock } from './schedule-request';

interface ProviderProps {
  practiceID: ID;
  providerID: ID;
}

/** Says whether the provider takes visits now. */
export const toggleProviderAvailability = mainRoute({
  require: ['providerID', 'practiceID'],
  request: ({ practiceID, providerID, available }: ProviderProps & { available?: boolean | null }) => ({
    method: 'POST',
    // Without a value the service switches to the opposite.
    url: path`/practices/${practiceID}/members/${providerID}/toggle_availability`,
    data: { availability: available == null ? undefined : available ? 'available' : 'unavailable' },
  }),
});

interface OpenTimesProps extends ProviderProps {
  /** The first day, as an instant in UTC. */
  date: string;
  /** How many days; 30 when not given. */
  days?: number | null;
  /** In minutes. */
  duration: number;
  visitTypeID: ID;
  /** The visit to be moved: its own time counts as open. */
  rescheduleVisitID?: ID | null;
  /** From UTC, such as "-0500". */
  offset: string;
}

/** The times at which a visit can be booked with the provider. */
export const getProviderSchedule = mainRoute({
  require: ['practiceID', 'providerID', 'date', 'duration', 'visitTypeID', 'offset'],
  request: (props: OpenTimesProps) => ({
    url: path`/practices/${props.practiceID}/members/${props.providerID}/appointment_times`,
    data: {
      begin_date: props.date,
      number_of_days: props.days || 30,
      visit_duration: props.duration,
      visit_type_id: props.visitTypeID,
      reschedule_visit_id: props.rescheduleVisitID,
      offset: props.offset,
    },
  }),
  mutator: (body) => (body as { times?: string[] }).times,
});

export const loadScheduledBlocks = mainRoute({
  require: ['practiceID', 'providerID'],
  request: ({ practiceID, providerID }: ProviderProps) => ({
    url: path`/practices/${practiceID}/providers/${providerID}/schedule_blocks`,
    API_VERSION: 3,
  }),
  mutator: answers<{ schedule_blocks?: ScheduleBlock[]; unschedulable_blocks?: ScheduleBlock[] }>(),
});

interface BlockProps extends ProviderProps {
  block: ScheduleBlock;
  useCalendarBlocks: boolean;
}

export const addScheduledBlock = mainRoute({
  require: ['practiceID', 'providerID', 'block', 'useCalendarBlocks'],
  request: ({ practiceID, providerID, block, useCalendarBlocks }: BlockProps) =>
    buildScheduleRequest(block, useCalendarBlocks, providerID, practiceID, 'create'),
  mutator: answers<{ schedule_block_id?: number }>(),
});

export const updateScheduledBlock = mainRoute({
  require: ['practiceID', 'providerID', 'block.id', 'useCalendarBlocks'],
  request: ({ practiceID, providerID, block, useCalendarBlocks }: BlockProps) =>
    buildScheduleRequest(block, useCalendarBlocks, providerID, practiceID, 'update'),
});

interface DeleteBlockProps extends ProviderProps {
  blockID: ID;
  useCalendarBlocks?: boolean | null;
  /** Of a repeated block: takes out the one on `date`. */
  onlySingleBlock?: boolean | null;
  /** Of a repeated block: takes out those from `date` on. */
  isRepeatingBlock?: boolean | null;
  date?: string | null;
}

export const deleteScheduledBlock = mainRoute({
  require: ['practiceID', 'providerID', 'blockID'],
  request({ practiceID, providerID, blockID, useCalendarBlocks, ...extent }: DeleteBlockProps) {
    const { onlySingleBlock, isRepeatingBlock, date } = extent;
    let part = {};
    if (isRepeatingBlock) part = { date_to_remove_from: date };
    else if (onlySingleBlock) part = { only_this_occurrence: true, date_to_remove: date };
    const query = toQueryString(part);
    return buildScheduleRequest(blockID, useCalendarBlocks, providerID, practiceID, 'delete', query);
  },
});

interface SearchMembersProps {
  practiceID: ID;
  limit: number;
  searchTerm?: string | null;
}

export const searchMembers = mainRoute({
  require: ['practiceID', 'limit'],
  request: ({ practiceID, limit, searchTerm }: SearchMembersProps) => ({
    method: 'PUT',
    url: path`/practices/${practiceID}/members/search`,
    data: { limit, search_term: searchTerm || undefined },
  }),
  mutator: translateGetUserResponse,
});
