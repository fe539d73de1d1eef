import type { Visit } from '@/store';

/** Whether a visit may now belong to another list or count. Its state and its chat are shown from the store. */
export const hasChangedPlace = (visit: Visit, before: Visit): boolean =>
  visit.id !== before.id ||
  visit.preferred_physician_id !== before.preferred_physician_id ||
  visit.current_segment_id !== before.current_segment_id;
