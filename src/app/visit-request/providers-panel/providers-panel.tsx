/*
 * Loads the providers for the current visit type in pages and shows each as a row. A request joins
 * the visit type from the store with the filters from the props, and the users it returns go into
 * the store before the data source hears of them. The rows draw their records from the providers
 * prop, so the parent has to supply those users from the store. A press on a row's button goes to
 * the parent as a choice.
 */
import type { ReactNode } from 'react';
import {
  DataSource,
  type LoadAnswer,
  type LoadRequest,
  PanelBase,
  panelBaseStyles,
  type RowRenderArguments,
} from '@/app/kit';
import { ProviderRow } from '@/app/people';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import type { ID, Practice, User, VisitType } from '@/store';
import { NoProviders } from '../no-providers/no-providers';

export interface ProviderFilters {
  /**
   * Null, undefined and an empty text all count as no search when the message for an empty list is
   * chosen.
   */
  search?: string | null;
  /** The service leaves these out. */
  skipLoadingUserIDs?: readonly ID[];
}

export interface ProviderChoice {
  provider: User;
  /** For a later time; otherwise for now. */
  scheduled: boolean;
}

interface ProvidersPanelProps {
  /** The records that rows may show. Which of them do, and in which order, the service says. */
  providers: readonly User[];
  filters: ProviderFilters;
  /** Their rows show a spinner in place of the buttons. */
  providersWaiting?: readonly ID[];
  disableSeeNow?: boolean;
  disableSchedule?: boolean;
  onSelectProvider?(choice: ProviderChoice): unknown;
}

interface ProvidersPanelState {
  visitType: VisitType | undefined;
  currentPractice: Practice | undefined;
}

const providersPanelStyles = rarezeStyleFactory(
  () => ({
    container: {
      flexGrow: 1,
      flexShrink: 1,
      flexBasis: 0,
      minHeight: 0,
      alignSelf: 'stretch',
      paddingHorizontal: 0,
    },
  }),
  panelBaseStyles,
);

/** The providers who can be asked for the current visit type, page by page. */
export const ProvidersPanel = componentFactory(
  'ProvidersPanel',
  ({ Parent }) =>
    class ProvidersPanel extends Parent<ProvidersPanelProps, ProvidersPanelState> {
      static override styleSheet = providersPanelStyles;

      override resolveState(context: ResolveContext<ProvidersPanelProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          visitType: selectors.getCurrentVisitType(state),
          currentPractice: selectors.getCurrentVisitTypePractice(state),
        });
      }

      /**
       * The first call is passed over, since it reports the filters the panel starts with and not
       * a change. Later ones start the list afresh, because rows loaded under the old filters no
       * longer fit.
       */
      onPropUpdated_filters(_filters: unknown, _previous: unknown, initial: boolean) {
        if (!initial) void this.restartDataSource('initial');
      }

      override getDataSourceItems(): readonly User[] {
        return this.props.providers;
      }

      override dataSourceIsResponsive(): boolean {
        return true;
      }

      override dataSourceHasFilterIDs(): boolean {
        return false;
      }

      override hideDataSourceLoadingPlaceholder(): boolean {
        return false;
      }

      /**
       * Offset and limit come from the data source, everything else from the state and props at
       * the time of the call, so a restart picks up the new filters.
       */
      override async onDataSourceLoadItems({ offset, limit }: LoadRequest): Promise<LoadAnswer> {
        const visitType = this.getState('visitType');
        // The filters are spread last, so a key added to ProviderFilters under one of the names
        // above would replace that value.
        const answer = await this.rarezeAPI('getVisitTypeMemberships', {
          visitType,
          practiceID: visitType?.practice_id,
          offset,
          limit,
          availability: 'available',
          ...this.props.filters,
        });
        // Awaited so that the records are in the store before the answer names them as rows.
        await this.getStore()?.multiDispatchUpdate({ data: answer?.data });
        const providers = answer?.data.users ?? [];
        if (providers.length === 0) return this.dataSourceLoadedItemsResponse();
        const total = answer?.meta['total_visit_type_memberships'] as number | undefined;
        const inSet = answer?.meta['total_visit_type_memberships_in_set'] as number | undefined;
        if (this.dataSourceHasAnyItems() && total === 0) {
          const message = this.langTerm('no_providers_available_for_this_visit_type');
          void this.navigateTo({
            page: 'VisitTypePage',
            reset: true,
            unasked: true,
            toast: { type: 'error', message },
          });
        }
        // A missing total is passed on as undefined, but a missing count for the set becomes the
        // number of rows in this answer, such as 8 for 8 users.
        return this.dataSourceLoadedItemsResponse(providers, total, inSet ?? providers.length);
      }

      /**
       * Both buttons call the same handler, and the scheduled flag of the choice tells them apart.
       * The practice is that of the visit type, hence the same in every row.
       */
      override renderDataSourceRow({ item, index, key }: RowRenderArguments): ReactNode {
        const provider = item as User;
        const { providersWaiting, disableSeeNow, disableSchedule, onSelectProvider } = this.props;
        return (
          <ProviderRow
            key={key}
            index={index}
            provider={provider}
            practice={this.state.currentPractice}
            rowSelectable={false}
            waiting={providersWaiting?.includes(provider.id)}
            hideWaitTime={false}
            hidePracticeName={this.isMobileView}
            inOneLine={!this.isMobileView}
            disableSeeNow={disableSeeNow}
            disableSchedule={disableSchedule}
            onSeeNow={onSelectProvider}
            onScheduleVisit={onSelectProvider}
          />
        );
      }

      /**
       * The search text alone decides: with one, the message says that nothing was found, and
       * without one NoProviders gets null. Skipped user IDs don't count as a search.
       */
      override renderDataSourceEmptyList(): ReactNode {
        const isSearch = Boolean(this.props.filters.search);
        return <NoProviders message={isSearch ? this.langTerm('sorry_no_providers_were_found') : null} />;
      }

      override shouldShowWaitingSpinner(): boolean {
        return this.isWaiting('initial');
      }

      /**
       * The list is left out during the initial wait, which also keeps its empty message from
       * showing before there is an answer.
       */
      override render(): ReactNode {
        return super.render(this.shouldShowWaitingSpinner() ? null : this.renderDataSource());
      }
    },
  { parent: PanelBase, mixins: [DataSource] },
);
