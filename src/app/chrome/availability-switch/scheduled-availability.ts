import moment from 'moment';
import type { ScheduleBlock } from '@/api';

/** Whether the provider's calendar has them available at that moment. Repeats of a block don't count. */
export const isScheduledAsAvailable = (
  blocks: readonly ScheduleBlock[] | null | undefined,
  now = moment.now(),
) =>
  (blocks ?? []).some(
    ({ available, begin_datetime, end_datetime }) =>
      available && Date.parse(begin_datetime ?? '') < now && now < Date.parse(end_datetime ?? ''),
  );
