/*
 * Searches and reads providers, and publishes or withdraws the profile of a user. Both reads give
 * users in the shape that `mutateUserResponse` makes. The bulk read also turns "not found" into an
 * empty list, which takes two steps that depend on each other: the check of the response lets a
 * 404 pass, and the mutator then replaces its body.
 */
import { get } from '@/utils';
import { type ID, mainRoute, path, validateNetworkResponse } from '../engines';
import { mutateUserResponse, type UserResponse } from '../normalise';

interface SearchProvidersProps {
  practiceID?: ID | null;
  search?: string | null;
  offset?: number | null;
  limit?: number | null;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
}

export const searchProviders = mainRoute({
  // Practice 1 narrows the search to `/practices/1/providers/search`; without a practice it runs
  // over `/providers/search`.
  request: ({ practiceID, search, offset, limit, fields }: SearchProvidersProps) => ({
    method: 'PUT',
    url: practiceID ? path`/practices/${practiceID}/providers/search` : path`/providers/search`,
    API_VERSION: 3,
    data: { search_term: search, offset, limit, fields: fields ? { patient: fields } : undefined },
  }),
  mutator: mutateUserResponse,
});

interface GetProvidersProps {
  providerIDs: readonly ID[];
  practiceID?: ID | null;
  isLite?: boolean | null;
  includeWaitingData?: boolean | null;
}

export const getProvidersBulk = mainRoute({
  require: ['providerIDs'],
  request: ({ providerIDs, practiceID, isLite, includeWaitingData }: GetProvidersProps) => ({
    method: 'PUT',
    url: path`/providers/bulk_show`,
    API_VERSION: 3,
    data: {
      ids: providerIDs,
      practice_id: practiceID,
      lite: isLite,
      include_waiting_data: includeWaitingData,
    },
  }),
  // The service says "not found" for an empty list.
  validateNetworkResponse(response, route) {
    // The name inside refers to the imported check and not to this method, so there is no
    // recursion. Statuses other than 404 keep their usual treatment.
    if (response.status !== 404) validateNetworkResponse(response, route);
  },
  // A 404 that was let through has a body such as `{ errors: ['Not found.'] }`, without `data`; it
  // becomes no users and a total of 0.
  mutator: (body): UserResponse =>
    get(body, 'data') ? mutateUserResponse(body) : { data: { users: [] }, meta: { total: 0 } },
});

interface SaveProfileProps {
  userID: ID;
  /** Whether everybody can read it. */
  published: boolean;
  /** The biography. */
  profile?: string | null;
}

export const saveProfile = mainRoute({
  require: ['userID', 'published'],
  request: ({ userID, published, profile }: SaveProfileProps) => ({
    method: 'POST',
    url: path`/current_user/${userID}/create_or_update_profile`,
    data: { user: { body: profile || '' }, publish: published },
  }),
});

export const unpublishProfile = mainRoute({
  require: ['userID'],
  request: ({ userID }: { userID: ID }) => ({
    method: 'POST',
    url: path`/current_user/${userID}/unpublish_profile`,
  }),
});
