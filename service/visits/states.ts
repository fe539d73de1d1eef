import type { Segment, VisitState } from '../records';
import type { World } from '../world';

const COLLECTORS: Partial<Record<VisitState, Segment['collector']>> = {
  scheduled: 'impending',
  impending: 'impending',
  submitted: 'waiting',
  pending: 'active',
  active: 'active',
};

/** The part of the waiting room in which visits of this state are listed. */
export const segmentFor = (world: World, practiceID: number, state: VisitState): number | null =>
  world.segments.find(({ owner_id, collector }) => owner_id === practiceID && collector === COLLECTORS[state])
    ?.id ?? null;
