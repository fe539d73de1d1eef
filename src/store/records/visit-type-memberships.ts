import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias } from '../template';
import type { VisitTypeSettings } from './visit-types';

/** A provider who serves a visit type, with the settings that differ for them. */
export interface VisitTypeMembership
  extends VisitTypeSettings,
    Fields<{
      visit_type_id: number;
      /** The provider. */
      user_id: number;
      unschedulable_for_patients: boolean;
    }> {
  id: number;
}

export const template = {
  visit_type_memberships: _actionNameAlias('visitTypeMemberships', mapPayloadToID<VisitTypeMembership>()),
};
