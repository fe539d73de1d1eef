/*
 * Derives the lists of providers from the users in the store, and from those the specialties on
 * offer. Each list starts from a broader one, so a change to `getAllProviders` reaches them all.
 * The `getAll…` variants keep the users that `filterEmptyUser` would drop; their counterparts pass
 * through `present`.
 */
import { getAllUsers, getPractices, getProvider } from '../core/people';
import { NONE } from '../group-records';
import { filterEmptyUser } from '../helpers/users';
import type { Reference } from '../read-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { Practice } from './practices';
import type { User } from './users';

const present = (users: readonly User[]) => users.filter(filterEmptyUser);

export const getAllProviders = createSelector(getAllUsers, (users) =>
  users.filter(({ role }) => role === 'physician'),
);
export const getProviders = createSelector(getAllProviders, present);
/**
 * Second names for the same two selectors, so both names share one remembered result.
 */
export { getAllProviders as getAllProvidersForCurrentUser, getProviders as getProvidersForCurrentUser };

/** Those who take visits now or scheduled ones. */
export const getAllAvailableProviders = createSelector(getAllProviders, (providers) =>
  providers.filter((provider) => provider.is_available || provider.is_scheduling_available),
);
export const getAvailableProviders = createSelector(getAllAvailableProviders, present);

export const getAllAvailableNowProviders = createSelector(getAllProviders, (providers) =>
  providers.filter((provider) => provider.is_available),
);
export const getAvailableNowProviders = createSelector(getAllAvailableNowProviders, present);

export const getProviderSchedulabilityBlocks = (state: StoreState, provider: Reference<User>) =>
  getProvider(state, provider)?.schedulability?.schedule_blocks ?? NONE;

export interface Specialty {
  name: string;
  practices: Practice[];
}

/** What the available providers are specialised in, each with the practices that offer it. */
export const getAvailableSpecialties = createSelector(
  getAvailableProviders,
  getPractices,
  (providers, practices) => {
    const specialties = new Map<string, Specialty>();
    for (const { specialty: name, primary_practice_id } of providers) {
      if (!name) continue;
      // Setting a name that the map already has keeps its place, so specialties come in the order
      // in which providers first mention them.
      const specialty = specialties.get(name) ?? { name, practices: [] };
      specialties.set(name, specialty);
      const practice = practices.find(({ id }) => id === primary_practice_id);
      // `includes` compares by identity, which works because the practices come from the one list.
      // A provider whose practice isn't in the store still contributes the specialty, with no
      // practice added.
      if (practice && !specialty.practices.includes(practice)) specialty.practices.push(practice);
    }
    return [...specialties.values()];
  },
);
