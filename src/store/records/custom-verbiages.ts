/*
 * Finds the texts that a practice or a visit type has set in place of the application's own. All
 * verbiages share one table and are grouped by a key made of the owner's type and id. Each lookup
 * resolves the owner first, takes its group and then, if one text is wanted, searches the group by
 * name. Practice and visit type are looked up separately: neither falls back to the other.
 */
import { getCurrentPractice, getPractice } from '../core/people';
import { getCurrentVisitType, getVisitType } from '../core/visit-types';
import { groupRecords } from '../group-records';
import { mapToArray, type Reference } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { Practice } from './practices';
import type { VisitType } from './visit-types';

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

/**
 * Both parts are needed in the key, since a practice and a visit type may have the same id:
 * owner_type "Practice" with owner_id 4 gives "Practice:4", apart from "VisitType:4".
 */
const verbiagesByOwner = createSelector(getCustomVerbiages, (verbiages) =>
  groupRecords(verbiages, ({ owner_type, owner_id }) => `${owner_type}:${owner_id}`),
);

/**
 * If a name occurs twice in a group, the first one counts.
 */
const textOf = (verbiages: readonly CustomVerbiage[], name: string): string | undefined => {
  const found = verbiages.find((verbiage) => verbiage.name === name);
  // `||` makes an empty content give way to the default, and an empty default to undefined.
  // Content "" with default "Visit" gives "Visit"; with both empty the caller gets undefined, as
  // for an unknown name.
  return found?.content || found?.default || undefined;
};

/**
 * The prefix must match the stored owner_type exactly, including its capital. If the practice
 * isn't found, the key becomes "Practice:undefined", which no record with an owner id can match.
 */
export const getPracticeCustomVerbiages = (state: StoreState, practice: Reference<Practice>) =>
  verbiagesByOwner(state)(`Practice:${getPractice(state, practice)?.id}`);

export const getCurrentPracticeCustomVerbiages = (state: StoreState) =>
  getPracticeCustomVerbiages(state, getCurrentPractice(state));

export const getPracticeCustomVerbiage = (state: StoreState, practice: Reference<Practice>, name: string) =>
  textOf(getPracticeCustomVerbiages(state, practice), name);

export const getCurrentPracticeCustomVerbiage = (state: StoreState, name: string) =>
  textOf(getCurrentPracticeCustomVerbiages(state), name);

/**
 * The same lookup with the other prefix, so a change to the form of the key has to be made here,
 * in the practice's selector and in the grouping together.
 */
export const getVisitTypeCustomVerbiages = (state: StoreState, visitType: Reference<VisitType>) =>
  verbiagesByOwner(state)(`VisitType:${getVisitType(state, visitType)?.id}`);

export const getCurrentVisitTypeCustomVerbiages = (state: StoreState) =>
  getVisitTypeCustomVerbiages(state, getCurrentVisitType(state));

export const getVisitTypeCustomVerbiage = (
  state: StoreState,
  visitType: Reference<VisitType>,
  name: string,
) => textOf(getVisitTypeCustomVerbiages(state, visitType), name);

export const getCurrentVisitTypeCustomVerbiage = (state: StoreState, name: string) =>
  textOf(getCurrentVisitTypeCustomVerbiages(state), name);
