import { mergeResponseData, type NormalizedResponse } from '@/api';
import { DataSource, type LoadAnswer, type LoadRequest } from '@/app/kit';
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import { isPatientUser, type Practice, type User, type Visit } from '@/store';
import { LazyLoading } from '../../actions/lazy-loading';
import type { VisitFilters } from '../visit-filter-bar/visit-filters';

/** What a list may add to a load. */
export interface VisitLoadRequest extends LoadRequest {
  /** In place of the list's own. */
  filters?: VisitFilters;
  /** Null stands for the provider of the filters. */
  providerID?: number | null;
  filterByProvider?: boolean | null;
  apiRoute?: 'getVisits' | 'searchVisits';
}

interface VisitListSourceState {
  /** The stored visits that may be listed; each list chooses them. */
  visits?: readonly Visit[];
  currentUser?: User;
  currentPractice?: Practice;
  currentPracticeID?: number;
  isPatient: boolean;
  filters?: VisitFilters;
  showSearchBar: boolean;
}

/** From so many visits on, a phone offers to search them. */
const SEARCHABLE_TOTAL = 10;

/** Asks the service which visits belong to a list, and in which order. The visits themselves come from the store. */
export const VisitListSource = mixinFactory(
  'VisitListSource',
  ({ Parent }) =>
    class VisitListSource extends Parent<object, VisitListSourceState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const currentUser = selectors.getCurrentUser(state);
        const currentPractice = selectors.getCurrentPractice(state);
        return this.own(super.resolveState(context), {
          ...this.getState({ showSearchBar: !this.isMobileView }),
          currentUser,
          currentPractice,
          currentPracticeID: currentPractice?.id,
          isPatient: isPatientUser(currentUser),
        });
      }

      onStateUpdated_currentPracticeID(id: number | undefined, _previous: unknown, initial: boolean) {
        if (!initial && id) void this.restartDataSource();
      }

      /** Asked once, as the list mounts. True when the web UI has taken over, and nothing is to be loaded. */
      handOverToWebUI(): boolean {
        return false;
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override getDataSourceItems(): readonly Visit[] | undefined {
        return this.state.visits;
      }

      override dataSourceShouldInvalidateItemCache(visit: Visit, before: Visit): boolean {
        return super.dataSourceShouldInvalidateItemCache(visit, before) || visit.vtime !== before.vtime;
      }

      /** A new visit that an event has changed may have left the list since the service named it. */
      override dataSourceItemsDiffer(visits: readonly Visit[], before: readonly Visit[]): boolean {
        const known = new Set(before.map(({ id }) => id));
        return (
          super.dataSourceItemsDiffer(visits, before) ||
          visits.some(({ id, vtime }) => vtime && !known.has(id))
        );
      }

      override async onDataSourceLoadItems(request: VisitLoadRequest): Promise<LoadAnswer | undefined> {
        const { onlyIDs, offset, limit, providerID, filterByProvider, apiRoute = 'getVisits' } = request;
        const { currentUser, currentPracticeID } = this.state;
        if (!currentUser || (request.loadType === 'initial' && this.handOverToWebUI())) return undefined;
        const filters = request.filters ?? this.state.filters;
        const response = await this.rarezeAPI(apiRoute, {
          practiceID: currentPracticeID,
          providerID: providerID === null ? filters?.provider?.id : providerID,
          offset,
          limit,
          filters,
          fields: onlyIDs ? ['id'] : undefined,
          filterByProvider,
        });
        if (!response) return undefined;
        const visits = response.data.visits ?? [];
        if (!onlyIDs && visits.length > 0) {
          const data = await this.mergeVisitTypeMembershipsForCurrentUser(response, currentUser, visits);
          // Nothing of a person who has signed out meanwhile may reach the store.
          if (!this.canUpdateState()) return undefined;
          await this.getStore()?.multiDispatchUpdate({ data });
        }
        const { total, total_in_set = visits.length } = response.meta ?? {};
        if (Number(total) >= SEARCHABLE_TOTAL) this.setState({ showSearchBar: true });
        return this.dataSourceLoadedItemsResponse(visits, total, total_in_set, response);
      }

      /** The answer's records with the viewer's own memberships, which say whether they may cosign. */
      async mergeVisitTypeMembershipsForCurrentUser(
        { data }: NormalizedResponse,
        { id: provider_id }: User,
        visits: readonly Visit[],
      ): Promise<NormalizedResponse['data']> {
        const types = new Set(visits.flatMap(({ visit_type_id }) => visit_type_id ?? []));
        if (this.state.isPatient || types.size === 0) return data;
        try {
          const memberships = await this.rarezeAPI('getVisitTypeMemberships', {
            practiceID: this.state.currentPracticeID,
            visitTypeAndProviderComboIDs: [...types].map((visit_type_id) => ({ visit_type_id, provider_id })),
          });
          return mergeResponseData(data, memberships?.data) ?? data;
        } catch (error) {
          console.warn('The memberships of the listed visits could not be read: ', error);
          return data;
        }
      }
    },
  { mixins: [DataSource, LazyLoading] },
);
