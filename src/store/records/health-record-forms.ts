/*
 * Keeps the health record forms in a table keyed by practice and reads from them the answers that
 * a question offers. The key is computed by getHealthRecordFormID both when a form is stored and
 * when it is looked up, so the two sides agree only while they share that function. The selectors
 * for the current practice pass it on to the general ones.
 */
import { getCurrentPractice, getPractice } from '../core/people';
import { NONE } from '../group-records';
import { getHealthRecordFormID } from '../helpers/record-ids';
import { mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToKeys } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { Practice } from './practices';

/** The questions that a practice asks about a patient's health. */
export interface HealthRecordForm
  extends Fields<{
    id: ID;
    questions: { name: string; options?: unknown[] | null }[];
  }> {
  practice_id: number;
}

/**
 * The key comes from a function and not from the form's own id, so a form can be found by its
 * practice alone.
 */
export const template = {
  health_record_forms: _actionNameAlias(
    'healthRecordForms',
    mapPayloadToKeys<HealthRecordForm>(getHealthRecordFormID),
  ),
};

export const getHealthRecordForms = createSelector('data.health_record_forms', (forms) => mapToArray(forms));

/**
 * Only practice_id is passed to the key function, so the key must not come to depend on any other
 * field of the form. The practice is resolved first, and its id may be undefined.
 */
export const getPracticeHealthRecordForm = (state: StoreState, practice: Reference<Practice>) =>
  recordAt(
    state.data.health_record_forms,
    getHealthRecordFormID({ practice_id: getPractice(state, practice)?.id }),
  );

export const getCurrentPracticeHealthRecordForm = (state: StoreState) =>
  getPracticeHealthRecordForm(state, getCurrentPractice(state));

/** The answers that a question of the form offers. */
export const getPracticeHealthRecordFormOption = (
  state: StoreState,
  practice: Reference<Practice>,
  question: string,
) =>
  getPracticeHealthRecordForm(state, practice)?.questions?.find(({ name }) => name === question)?.options ??
  NONE;

/**
 * The question must equal the form's `name` exactly. A missing practice, form, question or list of
 * options ends in NONE, so a caller can go through the result without a check.
 */
export const getCurrentPracticeHealthRecordFormOption = (state: StoreState, question: string) =>
  getPracticeHealthRecordFormOption(state, getCurrentPractice(state), question);
