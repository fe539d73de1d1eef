/*
 * Describes the reads of visit types, of their custom texts and of the memberships that tie
 * providers to them. The three reads of visit types hand their answer to `addCustomVerbiages`,
 * which collects the ids that came back and makes a second call through the route, so a caller
 * gets types and texts together. `getVisitTypeMemberships` picks one of three endpoints from its
 * props and then reads just the providers that the caller doesn't hold yet. Nothing is kept
 * between calls; what a follow-up needs comes from the answer and from `route.props`.
 */
import type { User, VisitType } from '@/store';
import {
  type APIRoute,
  type ID,
  type MainEngine,
  mainRoute,
  path,
  validateNetworkResponse,
} from '../engines';
import {
  mutateCustomVerbiages,
  mutateVisitTypeMembershipsResponse,
  mutateVisitTypesResponse,
  type VisitTypeResponse,
} from '../normalise';
import { getProvidersBulk } from './providers';
import { withCustomVerbiages, withRecords } from './with-records';

/** Visit types always come with their texts. */
async function addCustomVerbiages(answer: VisitTypeResponse, route: APIRoute<unknown, MainEngine>) {
  // Taken from the answer and not from the props, so texts are asked for just those types that the
  // service gave back.
  const visitTypeIDs = (answer.data.visit_types ?? []).map(({ id }) => id);
  // Without types the answer goes back untouched and no second request is made. Otherwise
  // `custom_verbiages` is set, if need be to an empty list.
  if (visitTypeIDs.length === 0) return answer;
  const texts = await route.call(getVisitTypeCustomVerbiagesBulkShow, { visitTypeIDs });
  return withCustomVerbiages(answer, texts);
}

export const getVisitType = mainRoute({
  require: ['visitTypeID'],
  request: ({ visitTypeID }: { visitTypeID: ID }) => ({
    url: path`/visit_types/${visitTypeID}`,
    API_VERSION: 3,
  }),
  mutator: mutateVisitTypesResponse,
  beforeSuccess: (answer, route) => addCustomVerbiages(answer, route),
});

interface GetVisitTypesProps {
  practiceID?: ID | null;
  /** Only those that this provider serves. */
  userID?: ID | null;
  limit?: number | null;
  offset?: number | null;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
}

export const getVisitTypes = mainRoute({
  // An empty `fields` list is truthy and is sent as `{ visit_type: [] }`; only null or undefined
  // leaves the member unset.
  request: ({ practiceID, userID, limit, offset, fields }: GetVisitTypesProps) => ({
    url: path`/visit_types`,
    API_VERSION: 3,
    data: {
      practice_id: practiceID,
      user_id: userID,
      limit,
      offset,
      fields: fields ? { visit_type: fields } : undefined,
    },
  }),
  mutator: mutateVisitTypesResponse,
  beforeSuccess: (answer, route) => addCustomVerbiages(answer, route),
});

export const getVisitTypesBulk = mainRoute({
  require: ['visitTypeIDs'],
  request: ({ visitTypeIDs }: { visitTypeIDs: readonly ID[] }) => ({
    method: 'PUT',
    url: path`/visit_types/bulk_show`,
    API_VERSION: 3,
    data: { ids: visitTypeIDs },
  }),
  mutator: mutateVisitTypesResponse,
  beforeSuccess: (answer, route) => addCustomVerbiages(answer, route),
});

/**
 * Has no follow-up of its own, so the chain that `addCustomVerbiages` starts ends here.
 */
export const getVisitTypeCustomVerbiagesBulkShow = mainRoute({
  require: ['visitTypeIDs'],
  request: ({ visitTypeIDs }: { visitTypeIDs: readonly ID[] }) => ({
    method: 'PUT',
    url: path`/visit_type_custom_verbiages/bulk_show`,
    API_VERSION: 3,
    data: { visit_type_ids: visitTypeIDs },
  }),
  mutator: mutateCustomVerbiages,
});

export interface VisitTypeAndProvider {
  visit_type_id: ID;
  provider_id: ID;
}

interface GetMembershipsProps {
  visitType?: VisitType | null;
  visitTypeID?: ID | null;
  /** Reads just these memberships. */
  visitTypeAndProviderComboIDs?: readonly VisitTypeAndProvider[] | null;
  /** A part of the provider's name. */
  search?: string | null;
  practiceID?: ID | null;
  /** "available", or nothing for all. */
  availability?: string | null;
  state?: string | null;
  sorting?: unknown;
  filters?: unknown;
  limit?: number | null;
  offset?: number | null;
  /** Only these attributes are wanted. */
  fields?: readonly string[] | null;
  /** The service leaves out these providers. */
  skipLoadingUserIDs?: readonly (ID | null | undefined)[] | null;
  /** Not read again. */
  loadedProviders?: readonly User[] | null;
  includeWaitingData?: boolean | null;
}

/** Who serves a visit type, with their records in the order of the memberships. */
export const getVisitTypeMemberships = mainRoute({
  request(props: GetMembershipsProps, route) {
    const { visitType, search, visitTypeAndProviderComboIDs: pairs, availability, sorting, filters } = props;
    // A given `visitType` must have an id. Pairs name their visit types themselves and so lift the
    // need for `visitTypeID`.
    if (visitType) route.require('visitType.id');
    else if (!pairs) route.require('visitTypeID');
    // `visitType` wins over pairs, and pairs over `visitTypeID`: `{ id: 7 }` beside `visitTypeID`
    // 9 gives 7, pairs beside 9 give undefined.
    const visitTypeID = visitType ? visitType.id : pairs ? undefined : props.visitTypeID;
    // `[null, 4]` becomes `[4]`. `[null]` becomes empty and is then sent as undefined, not as an
    // empty list.
    const skipped = props.skipLoadingUserIDs?.filter(Boolean);
    // Kept apart from `page` because the request by pairs takes only the page members.
    const choice = {
      availability,
      skip_user_ids: skipped?.length ? skipped : undefined,
      sorting,
      filters,
    };
    const page = {
      state: props.state,
      limit: props.limit,
      offset: props.offset,
      fields: props.fields ? { visit_type_membership: props.fields } : undefined,
    };
    // Tested before the pairs, so a non-empty search text decides the endpoint whatever else is
    // given.
    if (search) {
      return {
        method: 'PUT',
        url: path`/visit_type_memberships/search_by_provider_name`,
        API_VERSION: 3,
        data: { search, visit_type_id: visitTypeID, ...choice, ...page },
      };
    }
    if (pairs) {
      return {
        method: 'PUT',
        url: path`/visit_type_memberships/bulk_show`,
        API_VERSION: 3,
        data: { visit_type_and_provider_pairs: pairs, ...page },
      };
    }
    return {
      url: path`/visit_types/${visitTypeID}/visit_type_memberships`,
      API_VERSION: 3,
      data: { ...choice, ...page },
    };
  },
  // The service says "not found" for an empty list.
  validateNetworkResponse(response, route) {
    // A 404 skips the check and goes on to the mutator like a success; other statuses get the
    // usual check.
    if (response.status !== 404) validateNetworkResponse(response, route);
  },
  mutator: mutateVisitTypeMembershipsResponse,
  async beforeSuccess(answer, route) {
    const { practiceID, loadedProviders, includeWaitingData } = route.props;
    // A membership without `user_id` adds nothing. With users 3 and 8 and provider 8 already
    // loaded, `missing` is `[3]`, and the final list is 3, 8 again.
    const userIDs = (answer.data.visit_type_memberships ?? []).flatMap(({ user_id }) => user_id ?? []);
    const providers = new Map((loadedProviders ?? []).map((provider) => [provider.id, provider]));
    // A Map compares keys strictly: a held provider with id '3' doesn't count for `user_id` 3.
    const missing = userIDs.filter((id) => !providers.has(id));
    const loaded =
      missing.length > 0
        ? await route.call(getProvidersBulk, {
            providerIDs: missing,
            practiceID,
            isLite: true,
            includeWaitingData,
          })
        : undefined;
    for (const provider of loaded?.data.users ?? []) providers.set(provider.id, provider);
    // Looking the ids up once more restores the order of the memberships, whatever order the bulk
    // read used. A provider that is neither held nor returned is left out. Spreading `loaded`
    // first keeps the other records that came with it.
    return withRecords(answer, {
      ...loaded,
      data: { ...loaded?.data, users: userIDs.flatMap((id) => providers.get(id) ?? []) },
    });
  },
});
