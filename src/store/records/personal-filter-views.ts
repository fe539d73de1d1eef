import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias, type ID } from '../template';

export interface PersonalFilterView
  extends Fields<{
    /** Empty for a view of every practice. */
    practice_id: number;
    user_id: number;
    name: string;
    /** The waiting-room area. */
    area: string;
    default: boolean;
    /** Not saved yet. */
    ephemeral: boolean;
    data: { version?: number; provider_ids?: number[] | null; patient_statuses?: string[] | null };
  }> {
  /** The area's name for its default view. */
  id: ID;
}

export const template = {
  personal_filter_views: _actionNameAlias('personalFilterViews', mapPayloadToID<PersonalFilterView>()),
};
