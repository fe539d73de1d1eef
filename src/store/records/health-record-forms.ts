import { getHealthRecordFormID } from '../helpers/record-ids';
import { type Fields, mapPayloadToKeys } from '../record-table';
import { _actionNameAlias, type ID } from '../template';

/** The questions that a practice asks about a patient's health. */
export interface HealthRecordForm
  extends Fields<{
    id: ID;
    questions: { name: string; options?: unknown[] | null }[];
  }> {
  practice_id: number;
}

export const template = {
  health_record_forms: _actionNameAlias(
    'healthRecordForms',
    mapPayloadToKeys<HealthRecordForm>(getHealthRecordFormID),
  ),
};
