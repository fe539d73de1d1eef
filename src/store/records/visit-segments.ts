import { type Fields, mapPayloadToID } from '../record-table';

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
