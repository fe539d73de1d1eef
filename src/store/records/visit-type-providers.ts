/*
 * Narrows the general provider lists to those who serve a visit type, and picks the provider who
 * is free first. serving joins a list with the type's memberships, mainAmong keeps the main
 * providers of such a list, and ofCurrent fills in the current visit type. The exported selectors
 * are combinations of these three, and leastOccupied chooses one person from the lists of those
 * available now.
 */
import { getCurrentUser, getPractice } from '../core/people';
import {
  getCurrentVisitType,
  getPublishedVisitTypes,
  getVisitType,
  getVisitTypeMembershipsForVisitType,
  getVisitTypePreference,
} from '../core/visit-types';
import { isPatientUser } from '../helpers/user-roles';
import type { Reference } from '../read-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { isMainProvider } from '../users';
import {
  getAllAvailableNowProviders,
  getAllAvailableProviders,
  getAvailableNowProviders,
  getAvailableProviders,
  getProviders,
} from './providers';
import type { User } from './users';
import type { VisitType } from './visit-types';

/** Of a list of providers, those who serve a visit type. */
const serving = (getList: (state: StoreState) => readonly User[]) =>
  createSelector(
    getList,
    (state: StoreState, visitType: Reference<VisitType>) =>
      getVisitTypeMembershipsForVisitType(state, getVisitType(state, visitType)),
    (state: StoreState) => isPatientUser(getCurrentUser(state)),
    (providers, memberships, isForPatient) => {
      // Keyed by user_id for the lookups below; if a provider had two memberships for the type,
      // the later one would count.
      const byProvider = new Map(memberships.map((membership) => [membership.user_id, membership]));
      // Filtering keeps the order of the source list, which matters to leastOccupied, where the
      // earlier provider wins a tie.
      const serving = providers.filter(({ id }) => byProvider.has(id));
      if (!isForPatient) return serving;
      // A provider whom patients can't schedule stays in the list but is marked unavailable. The
      // flag is only ever lowered: one who is already unavailable stays so. Each provider is
      // copied, so the stored users aren't changed.
      return serving.map((provider) => ({
        ...provider,
        is_scheduling_available: Boolean(
          provider.is_scheduling_available && !byProvider.get(provider.id)?.unschedulable_for_patients,
        ),
      }));
    },
  );

/**
 * main_provider is a setting that a membership may override, so isMainProvider gets the
 * memberships along with the type.
 */
const mainAmong = (getList: (state: StoreState, visitType: Reference<VisitType>) => readonly User[]) =>
  createSelector(
    getList,
    (state: StoreState, visitType: Reference<VisitType>) => getVisitType(state, visitType),
    (state: StoreState, visitType: Reference<VisitType>) =>
      getVisitTypeMembershipsForVisitType(state, getVisitType(state, visitType)),
    (providers, visitType, memberships) =>
      providers.filter((provider) => isMainProvider(memberships, provider, visitType)),
  );

/** The same for the visit type that is current. */
const ofCurrent =
  (getList: (state: StoreState, visitType: Reference<VisitType>) => readonly User[]) => (state: StoreState) =>
    getList(state, getCurrentVisitType(state));

/**
 * These selectors are built once, when the module loads. Calling serving or mainAmong inside a
 * function would make a new selector each time, with no earlier result to reuse.
 * getVisitTypeProviders has to come before the line that passes it to mainAmong.
 */
export const getVisitTypeProviders = serving(getProviders);
export const getVisitTypeMainProviders = mainAmong(getVisitTypeProviders);
export const getVisitTypeAllAvailableProviders = serving(getAllAvailableProviders);
export const getVisitTypeAvailableProviders = serving(getAvailableProviders);
export const getVisitTypeAllAvailableNowProviders = serving(getAllAvailableNowProviders);
export const getVisitTypeAvailableNowProviders = serving(getAvailableNowProviders);

export const getCurrentVisitTypeProviders = ofCurrent(getVisitTypeProviders);
export const getCurrentVisitTypeMainProviders = ofCurrent(getVisitTypeMainProviders);
export const getCurrentVisitTypeAllAvailableProviders = ofCurrent(getVisitTypeAllAvailableProviders);
export const getCurrentVisitTypeAvailableProviders = ofCurrent(getVisitTypeAvailableProviders);
export const getCurrentVisitTypeAllAvailableNowProviders = ofCurrent(getVisitTypeAllAvailableNowProviders);
export const getCurrentVisitTypeAvailableNowProviders = ofCurrent(getVisitTypeAvailableNowProviders);

/** The first of those who are least occupied. */
const leastOccupied = (providers: readonly User[]): User | null =>
  providers.reduce<User | null>(
    (least, provider) =>
      least && (least.occupied_time ?? 0) <= (provider.occupied_time ?? 0) ? least : provider,
    null,
  );

/**
 * With occupied times of 20, 5 and 5 this gives the second provider. A missing time counts as 0,
 * and an empty list gives null.
 */
export const getFirstAvailableProvider = createSelector(
  getCurrentVisitTypeAvailableNowProviders,
  leastOccupied,
);
/**
 * The list is cut down to main providers before times are compared, so a main provider is chosen
 * even when someone else is less occupied.
 */
export const getFirstAvailableMainProvider = createSelector(
  ofCurrent(mainAmong(getVisitTypeAvailableNowProviders)),
  leastOccupied,
);

/** Whether patients must take the first provider who is available. */
export const shouldForceFirstAvailable = (state: StoreState) =>
  getCurrentVisitTypeAvailableNowProviders(state).length > 0 &&
  getVisitTypePreference(state, 'force_first_available', false);

/**
 * Reads the id stored on the visit type, so it can differ from what getFirstAvailableProvider
 * works out from the provider list.
 */
export const getVisitTypeFirstAvailableProviderID = (state: StoreState, visitType: Reference<VisitType>) =>
  getVisitType(state, visitType)?.first_available_provider;

/**
 * Relies on the flag that each visit type carries and doesn't look at the provider lists.
 */
export const getVisitTypesWithAvailableProviders = createSelector(getPublishedVisitTypes, (visitTypes) =>
  visitTypes.filter((visitType) => visitType.has_available_providers),
);

export const getCurrentVisitTypePracticeID = (state: StoreState) => getCurrentVisitType(state)?.practice_id;

export const getCurrentVisitTypePractice = (state: StoreState) =>
  getPractice(state, getCurrentVisitTypePracticeID(state));
