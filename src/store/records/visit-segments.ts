import { getCurrentPracticeID, getCurrentUser, getUser } from '../core/people';
import { getModelID, mapToArray, type Reference } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { Practice } from './practices';
import type { User } from './users';

/** A tab of a practice's waiting room. */
export interface VisitSegment
  extends Fields<{
    name: string;
    order: number;
    /** "impending", "waiting" or "active". */
    collector: string;
    /** Role names joined by ":"; empty for every role. */
    roles: string;
    owner_type: string;
    /** Empty for a segment of every practice. */
    owner_id: number;
  }> {
  id: number;
}

export const template = { visit_segments: mapPayloadToID<VisitSegment>() };

export const getVisitSegments = createSelector('data.visit_segments', (segments) =>
  mapToArray(segments).map((segment) => ({ ...segment, caption: segment.name })),
);

export const getVisitSegmentsForPractice = createSelector(
  getVisitSegments,
  (_state: StoreState, practice: Reference<Practice>) => getModelID(practice),
  (segments, practiceID) =>
    segments.filter(
      ({ owner_type, owner_id }) =>
        owner_type === 'Practice' && (owner_id == null || owner_id === practiceID),
    ),
);

export const getVisitSegmentsForCurrentPractice = (state: StoreState) =>
  getVisitSegmentsForPractice(state, getCurrentPracticeID(state));

/** The segments for the roles that the user has, in whatever practice. */
export const getVisitSegmentsForPracticeAndUser = createSelector(
  getVisitSegmentsForPractice,
  (state: StoreState, _practice: Reference<Practice>, user: Reference<User>) => getUser(state, user),
  (segments, user) => {
    if (!user) return [];
    const held = new Set([user.role, ...(user.roles ?? []).map((role) => role?.role)]);
    return segments.filter(
      ({ roles }) => !roles || roles.split(':').some((role) => role !== '' && held.has(role)),
    );
  },
);

export const getVisitSegmentsForCurrentPracticeAndCurrentUser = (state: StoreState) =>
  getVisitSegmentsForPracticeAndUser(state, getCurrentPracticeID(state), getCurrentUser(state));

/** The segment in which patients wait for the signed-in person. */
export const getQueue = (state: StoreState) =>
  getVisitSegmentsForCurrentPracticeAndCurrentUser(state).find(({ collector }) => collector === 'waiting');
