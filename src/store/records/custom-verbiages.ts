import { getCurrentPractice, getPractice } from '../core/people';
import { mapToArray, type Reference } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { Practice } from './practices';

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

export const getCustomVerbiages = createSelector('data.custom_verbiages', (verbiages) =>
  mapToArray(verbiages),
);

export const getPracticeCustomVerbiages = createSelector(
  getCustomVerbiages,
  (state: StoreState, practice: Reference<Practice>) => getPractice(state, practice)?.id,
  (verbiages, id) =>
    verbiages.filter((verbiage) => verbiage.owner_type === 'Practice' && verbiage.owner_id === id),
);

export const getCurrentPracticeCustomVerbiages = (state: StoreState) =>
  getPracticeCustomVerbiages(state, getCurrentPractice(state));

export function getPracticeCustomVerbiage(
  state: StoreState,
  practice: Reference<Practice>,
  name: string,
): string | undefined {
  const found = getPracticeCustomVerbiages(state, practice).find((verbiage) => verbiage.name === name);
  return found?.content || found?.default || undefined;
}

export const getCurrentPracticeCustomVerbiage = (state: StoreState, name: string) =>
  getPracticeCustomVerbiage(state, getCurrentPractice(state), name);
