import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias, type ID } from '../template';

export interface VisitAttendee
  extends Fields<{
    visit_id: number;
    user_id: number;
    /** "allowed", "waiting_for_permission", "removed" … */
    status: string;
    /** Set once the attendee has been let in. */
    allowed_at: string;
    user_agent: string;
    screenShare: boolean;
    screenSharePaused: boolean;
  }> {
  id: ID;
}

export const template = {
  visit_attendees: _actionNameAlias('visitAttendees', mapPayloadToID<VisitAttendee>()),
};
