/*
 * Keeps the manual insurance forms in a table keyed by practice and reads a practice's form or its
 * fields from it. The path is practice, id, key, form, fields, and each selector builds on the one
 * before. Those for the current practice only supply the practice.
 */
import { getCurrentPractice, getPractice } from '../core/people';
import { NONE } from '../group-records';
import { getManualInsuranceFormID } from '../helpers/record-ids';
import { mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToKeys } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { Practice } from './practices';

/** A practice's form for one kind of insurance. */
export interface InsuranceForm extends Fields<{ id: ID; fields: Record<string, unknown>[] }> {
  practice_id: number;
}

/**
 * The key function used here is used again for the lookup below; if one changes alone, forms that
 * are in the table are no longer found.
 */
export const template = {
  manual_insurance_forms: _actionNameAlias(
    'manualInsuranceForms',
    mapPayloadToKeys<InsuranceForm>(getManualInsuranceFormID),
  ),
};

export const getManualInsuranceForms = createSelector('data.manual_insurance_forms', (forms) =>
  mapToArray(forms),
);

/**
 * Resolves the practice first, so the key is made from the id of the record in the store and not
 * from the reference that was passed in.
 */
export const getPracticeManualInsuranceForm = (state: StoreState, practice: Reference<Practice>) =>
  recordAt(
    state.data.manual_insurance_forms,
    getManualInsuranceFormID({ practice_id: getPractice(state, practice)?.id }),
  );

export const getCurrentPracticeManualInsuranceForm = (state: StoreState) =>
  getPracticeManualInsuranceForm(state, getCurrentPractice(state));

/**
 * Falls back to NONE, so the caller has a list even before a form has arrived.
 */
export const getPracticeManualInsuranceFormFields = (state: StoreState, practice: Reference<Practice>) =>
  getPracticeManualInsuranceForm(state, practice)?.fields ?? NONE;

export const getCurrentPracticeManualInsuranceFormFields = (state: StoreState) =>
  getPracticeManualInsuranceFormFields(state, getCurrentPractice(state));
