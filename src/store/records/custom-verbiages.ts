import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias, type ID } from '../template';

/** A text of a practice or visit type that replaces the application's own. */
export interface CustomVerbiage
  extends Fields<{
    /** "Practice" or "VisitType". */
    owner_type: string;
    owner_id: number;
    name: string;
    content: string;
    default: string;
  }> {
  id: ID;
}

export const template = {
  custom_verbiages: _actionNameAlias('customVerbiages', mapPayloadToID<CustomVerbiage>()),
};
