/*
 * Keeps two tables of insurance forms, manual and supported, both keyed by practice, and offers
 * the same five selectors for each. The selectors are written once in selectorsOf, which is called
 * with a table and the key function that goes with it. A lookup resolves the practice, computes
 * the key from its id and reads the form or its fields.
 */
import { getCurrentPractice, getPractice } from '../core/people';
import { NONE } from '../group-records';
import { getManualInsuranceFormID, getSupportedInsuranceFormID } from '../helpers/record-ids';
import { mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToKeys, type RecordTable } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { Practice } from './practices';

/** A practice's form for one kind of insurance. */
export interface InsuranceForm extends Fields<{ id: ID; fields: Record<string, unknown>[] }> {
  practice_id: number;
}

/**
 * Each table has its own key function, and the same one must be given to selectorsOf below, or
 * stored forms would be looked up under keys that they don't have.
 */
export const template = {
  manual_insurance_forms: _actionNameAlias(
    'manualInsuranceForms',
    mapPayloadToKeys<InsuranceForm>(getManualInsuranceFormID),
  ),
  supported_insurance_forms: _actionNameAlias(
    'supportedInsuranceForms',
    mapPayloadToKeys<InsuranceForm>(getSupportedInsuranceFormID),
  ),
};

/**
 * Takes the table as a function of the state because it runs once while the module loads, when
 * there is no state to read from.
 */
function selectorsOf(
  getTable: (state: StoreState) => RecordTable<InsuranceForm>,
  getFormID: typeof getManualInsuranceFormID,
) {
  // The key is built from practice_id alone, and that id is undefined when the practice isn't
  // found, so getFormID has to cope with both.
  const ofPractice = (state: StoreState, practice: Reference<Practice>) =>
    recordAt(getTable(state), getFormID({ practice_id: getPractice(state, practice)?.id }));
  // A practice without a form, or a form without fields, gives NONE and not undefined.
  const fieldsOfPractice = (state: StoreState, practice: Reference<Practice>) =>
    ofPractice(state, practice)?.fields ?? NONE;
  return {
    all: createSelector(getTable, (forms) => mapToArray(forms)),
    ofPractice,
    fieldsOfPractice,
    // The current practice is read at each call, so the answer follows a change of practice.
    ofCurrentPractice: (state: StoreState) => ofPractice(state, getCurrentPractice(state)),
    fieldsOfCurrentPractice: (state: StoreState) => fieldsOfPractice(state, getCurrentPractice(state)),
  };
}

/**
 * Destructuring gives the five selectors the names under which they are exported. A selector added
 * to selectorsOf stays out of reach until it is named here and in the block below.
 */
export const {
  all: getManualInsuranceForms,
  ofPractice: getPracticeManualInsuranceForm,
  fieldsOfPractice: getPracticeManualInsuranceFormFields,
  ofCurrentPractice: getCurrentPracticeManualInsuranceForm,
  fieldsOfCurrentPractice: getCurrentPracticeManualInsuranceFormFields,
} = selectorsOf((state) => state.data.manual_insurance_forms, getManualInsuranceFormID);

/**
 * The table and the key function must both be those of the supported forms; the types wouldn't
 * show a mix-up with the manual ones, as both tables hold the same kind of record.
 */
export const {
  all: getSupportedInsuranceForms,
  ofPractice: getPracticeSupportedInsuranceForm,
  fieldsOfPractice: getPracticeSupportedInsuranceFormFields,
  ofCurrentPractice: getCurrentPracticeSupportedInsuranceForm,
  fieldsOfCurrentPractice: getCurrentPracticeSupportedInsuranceFormFields,
} = selectorsOf((state) => state.data.supported_insurance_forms, getSupportedInsuranceFormID);
