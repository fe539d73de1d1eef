import { getManualInsuranceFormID } from '../helpers/record-ids';
import { type Fields, mapPayloadToKeys } from '../record-table';
import { _actionNameAlias, type ID } from '../template';

/** A practice's form for one kind of insurance. */
export interface InsuranceForm extends Fields<{ id: ID; fields: Record<string, unknown>[] }> {
  practice_id: number;
}

export const template = {
  manual_insurance_forms: _actionNameAlias(
    'manualInsuranceForms',
    mapPayloadToKeys<InsuranceForm>(getManualInsuranceFormID),
  ),
};
