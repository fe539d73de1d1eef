/*
 * Answers which filter views a person has for an area and which one filters it at the moment. The
 * list selectors narrow each other step by step: all views, then the saved ones, then those that
 * fit a practice, then those of one area. The functions after them look up single records by id
 * instead, because they also depend on the session's `selectedFilterViewID`, and the shown view
 * may be an unsaved one, which the lists leave out.
 */
import { sizeOf } from '@/utils';
import { getCurrentPracticeID } from '../core/people';
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, type ID } from '../template';
import type { Practice } from './practices';

export interface PersonalFilterView
  extends Fields<{
    /** Empty for a view of every practice. */
    practice_id: number;
    user_id: number;
    name: string;
    /** The waiting-room area. */
    area: string;
    default: boolean;
    /** Not saved yet. */
    ephemeral: boolean;
    data: { version?: number; provider_ids?: number[] | null; patient_statuses?: string[] | null };
  }> {
  /** The area's name for its default view. */
  id: ID;
}

export const template = {
  personal_filter_views: _actionNameAlias('personalFilterViews', mapPayloadToID<PersonalFilterView>()),
};

const getAllViews = createSelector('data.personal_filter_views', (views) => mapToArray(views));

export const getPersonalFilterViews = createSelector(getAllViews, (views) =>
  views.filter((view) => !view.ephemeral),
);

/**
 * A view without a practice fits whichever practice is asked for; `== null` covers both null and a
 * missing field.
 */
export const getPersonalFilterViewsForPractice = createSelector(
  getPersonalFilterViews,
  (_state: StoreState, practice: Reference<Practice>) => getModelID(practice),
  (views, practiceID) => views.filter(({ practice_id }) => practice_id == null || practice_id === practiceID),
);

export const getPersonalFilterViewsForCurrentPractice = (state: StoreState) =>
  getPersonalFilterViewsForPractice(state, getCurrentPracticeID(state));

export const getPersonalFilterViewsForPracticeAndArea = createSelector(
  getPersonalFilterViewsForPractice,
  (_state: StoreState, _practice: Reference<Practice>, area: string) => area,
  (views, area) => views.filter((view) => view.area === area),
);

export const getPersonalFilterViewsForCurrentPracticeAndArea = (state: StoreState, area: string) =>
  getPersonalFilterViewsForPracticeAndArea(state, getCurrentPracticeID(state), area);

/** What filters an area: the selected view, else the area's unsaved one. A view of another practice never does. */
export function getShownPersonalFilterView(
  state: StoreState,
  area: string,
  practice: Reference<Practice> = getCurrentPracticeID(state),
): PersonalFilterView | undefined {
  const practiceID = getModelID(practice);
  // The order decides: the selected view is tried before the record whose id is the area's name.
  // If view 8 is selected but belongs to "history", asking for "waiting" passes over it and tries
  // the record "waiting". A view without a practice is compared as if it had the requested one.
  return [state.data.session.selectedFilterViewID, area]
    .map((id) => recordAt(state.data.personal_filter_views, id))
    .find((view) => view?.area === area && (view.practice_id ?? practiceID) === practiceID);
}

export function getPersonalFilterViewFilterCountForPracticeAndArea(
  state: StoreState,
  practice: Reference<Practice>,
  area: string,
): number {
  const shown = getShownPersonalFilterView(state, area, practice);
  // Counts the single choices, not the kinds of filter: two providers and one status make 3.
  return sizeOf(shown?.data?.provider_ids) + sizeOf(shown?.data?.patient_statuses);
}

export const getPersonalFilterViewFilterCountForCurrentPracticeAndArea = (state: StoreState, area: string) =>
  getPersonalFilterViewFilterCountForPracticeAndArea(state, getCurrentPracticeID(state), area);

/**
 * Unlike `getShownPersonalFilterView`, this neither falls back to the unsaved view nor compares
 * the practice.
 */
export function getSelectedPersonalFilterViewForArea(state: StoreState, area: string) {
  const view = recordAt(state.data.personal_filter_views, state.data.session.selectedFilterViewID);
  return view?.area === area ? view : undefined;
}
