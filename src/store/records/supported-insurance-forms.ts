/*
 * Keeps the supported insurance forms in a table whose keys are computed from the form's practice,
 * and reads them back by practice. The lookups build on each other: a practice reference leads to
 * a key, the key to the form, and the form to its fields. The variants for the current practice
 * only fill in the reference.
 */
import { getCurrentPractice, getPractice } from '../core/people';
import { NONE } from '../group-records';
import { getSupportedInsuranceFormID } from '../helpers/record-ids';
import { mapToArray, type Reference, recordAt } from '../read-table';
import { mapPayloadToKeys } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias } from '../template';
import type { InsuranceForm } from './manual-insurance-forms';
import type { Practice } from './practices';

export const template = {
  supported_insurance_forms: _actionNameAlias(
    'supportedInsuranceForms',
    mapPayloadToKeys<InsuranceForm>(getSupportedInsuranceFormID),
  ),
};

export const getSupportedInsuranceForms = createSelector('data.supported_insurance_forms', (forms) =>
  mapToArray(forms),
);

/**
 * The key comes from the same function that files the records, so both must keep using it or forms
 * would no longer be found. A practice that can't be resolved passes an undefined practice_id.
 */
export const getPracticeSupportedInsuranceForm = (state: StoreState, practice: Reference<Practice>) =>
  recordAt(
    state.data.supported_insurance_forms,
    getSupportedInsuranceFormID({ practice_id: getPractice(state, practice)?.id }),
  );

export const getCurrentPracticeSupportedInsuranceForm = (state: StoreState) =>
  getPracticeSupportedInsuranceForm(state, getCurrentPractice(state));

/**
 * A practice without a form and a form without fields both give the shared NONE, so callers can't
 * tell the two apart here.
 */
export const getPracticeSupportedInsuranceFormFields = (state: StoreState, practice: Reference<Practice>) =>
  getPracticeSupportedInsuranceForm(state, practice)?.fields ?? NONE;

export const getCurrentPracticeSupportedInsuranceFormFields = (state: StoreState) =>
  getPracticeSupportedInsuranceFormFields(state, getCurrentPractice(state));
