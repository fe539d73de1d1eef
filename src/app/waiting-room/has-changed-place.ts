import type { Visit } from '@/store';

/** What the service goes by when it says who belongs to a list, and in which order. */
const DECIDING = ['id', 'preferred_physician_id', 'current_segment_id', 'scheduled_at'] as const;

/** Whether a visit may now stand in another list or place. Its state and its chat are shown from the store. */
export const hasChangedPlace = (visit: Visit, before: Visit): boolean =>
  DECIDING.some((name) => visit[name] !== before[name]);
