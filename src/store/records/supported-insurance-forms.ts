import { getSupportedInsuranceFormID } from '../helpers/record-ids';
import { mapPayloadToKeys } from '../record-table';
import { _actionNameAlias } from '../template';
import type { InsuranceForm } from './manual-insurance-forms';

export const template = {
  supported_insurance_forms: _actionNameAlias(
    'supportedInsuranceForms',
    mapPayloadToKeys<InsuranceForm>(getSupportedInsuranceFormID),
  ),
};
