/*
 * Narrows the waiting room list to the visits of a single segment and draws them under a row of
 * column headings. The filters start from the props or the shown personal view, are replaced when
 * the `filters` prop changes, and are reduced by `getFilters` to what a request needs. The parent
 * does the loading; on the way back, the counts per segment are read from the response and passed
 * to the owner. Header and rows share the columns from `getVisitRowColumns`, which depend on the
 * segment, the side bar and the language.
 */
import type { ReactNode } from 'react';
import type { NormalizedResponse } from '@/api';
import { AdvancedText, ContainerView, type LoadAnswer } from '@/app/kit';
import type { VisitFilters, VisitLoadRequest, VisitRowArguments, VisitRowColumn } from '@/app/visits';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { isVisitManagerUser } from '@/store';
import { noe } from '@/utils';
import { readSegmentCounts, type SegmentCounts } from '../managed-waiting-room-panel/segment-counts';
import { WAITING_ROOM_AREA } from '../personal-views/view-selection';
import { WaitingRoomPanel } from '../waiting-room-panel/waiting-room-panel';
import { segmentedWaitingRoomPanelStyles } from './segmented-waiting-room-panel-styles';

interface SegmentedWaitingRoomPanelProps {
  currentSegmentID: number;
  /**
   * Picks the message for an empty list and decides whether the rows show waiting times and the
   * reassign button.
   */
  segmentCollector?: string | null;
  /** By default those of the personal view. */
  filters?: VisitFilters;
  /** Each new count makes the list ask anew how many pass the filters, in every segment. */
  totalVisitCounts?: SegmentCounts;
  /** Told how many visits of each segment pass the filters. */
  onVisitTotalUpdated?: Handler<{ segmentVisitCounts: SegmentCounts }>;
}

/**
 * Listed in the order in which they are drawn. Each name also forms style keys, such as
 * `avatarContainer` and `avatarContainerNarrow`, so renaming one means renaming its styles. A
 * column without a term gets a heading with no text.
 */
const COLUMNS: readonly [VisitRowColumn['name'], TermKey?][] = [
  ['avatar'],
  ['patientDetails', 'patient_details'],
  ['patientStatus', 'patient_status'],
  ['visitDetails', 'visit_details'],
  ['actions', 'actions'],
  ['notifications'],
];

const EMPTY_TERMS: Record<string, TermKey | undefined> = {
  impending: 'no_patients_scheduled',
  waiting: 'no_patients_waiting',
  active: 'no_patients_in_visit',
};

/** The visits of one segment of the waiting room; in columns on wide views. */
export const SegmentedWaitingRoomPanel = componentFactory(
  'SegmentedWaitingRoomPanel',
  ({ Parent }) =>
    class SegmentedWaitingRoomPanel extends Parent<SegmentedWaitingRoomPanelProps> {
      static override styleSheet = segmentedWaitingRoomPanelStyles;

      /**
       * The segment's visits take the place of the parent's wider list on every resolve, but the
       * filters are set only on the first one; after that they change through
       * `onPropUpdated_filters`. An empty `filters` object counts as given and keeps the personal
       * view from being used.
       */
      override resolveState(context: ResolveContext<SegmentedWaitingRoomPanelProps>): Values {
        const { state, selectors, props, initial } = context;
        return this.own(
          super.resolveState(context),
          {
            visits: selectors.getVisitsBySegment(state, props.currentSegmentID),
          },
          initial && {
            filters:
              props.filters ?? selectors.getShownPersonalFilterView(state, WAITING_ROOM_AREA)?.data ?? {},
          },
        );
      }

      onPropUpdated_filters(filters: VisitFilters | undefined, _previous: unknown, initial: boolean) {
        // The first value is skipped because `resolveState` has already taken it. If the prop
        // later becomes undefined, all filters are dropped; the personal view isn't consulted
        // again.
        if (!initial) void this.onVisitFiltersChanged({ filters: filters ?? {} });
      }

      onPropUpdated_totalVisitCounts(counts: SegmentCounts | undefined, _before: unknown, initial: boolean) {
        // Neither the first value nor the removal of the counts asks again.
        if (counts && !initial) this._askAgain();
      }

      // ---------------------------------------------------------------- loading

      getFilters(): VisitFilters {
        // Picks the known fields one by one, because the filters may be the stored data of a
        // personal view, which also carries a `version` that is no filter.
        const { patient_statuses, provider_ids, search } = this.state.filters ?? {};
        const segment_id = this.props.currentSegmentID;
        return { patient_statuses, provider_ids, search, segment_id, status: 'upcoming' };
      }

      override onDataSourceLoadItems(request: VisitLoadRequest): Promise<LoadAnswer | undefined> {
        const { currentUser } = this.state;
        // The request is spread last, so whatever it sets itself wins over these values. A visit
        // manager asks without a provider, and any other user with their own id.
        return super.onDataSourceLoadItems({
          filters: this.getFilters(),
          providerID: isVisitManagerUser(currentUser) ? null : currentUser?.id,
          filterByProvider: null,
          apiRoute: 'searchVisits',
          ...request,
        });
      }

      override dataSourceLoadedItemsResponse(
        items?: readonly unknown[] | null,
        total?: number | null,
        totalInSet?: number | null,
        response?: NormalizedResponse,
      ): LoadAnswer {
        // Not every response has to carry counts; without them the owner isn't told anything and
        // keeps what it had.
        const segmentVisitCounts = readSegmentCounts(response);
        if (segmentVisitCounts) this.callProvidedCallback('onVisitTotalUpdated', { segmentVisitCounts });
        return super.dataSourceLoadedItemsResponse(items, total, totalInSet);
      }

      // ---------------------------------------------------------------- drawing

      _hasPatientsCome(): boolean {
        // A missing collector counts as come, since only `impending` is excluded.
        return this.props.segmentCollector !== 'impending';
      }

      /** The same list while nothing changes, or every row would be drawn again. */
      getVisitRowColumns(): readonly VisitRowColumn[] {
        // Where the patients have come and the side bar is beside the list, a screen 1100 wide
        // lacks room for the status: its column is hidden and `isBelowDetails` is set. At 1200 the
        // column is back. For `impending` the status is shown in neither place.
        const isBesideSideBar = !this.isMobileView && this.state.sidebarMode !== 'unknown';
        // The function ignores the locale, but its captions depend on it; passing it along makes a
        // change of language produce new columns.
        return this.memoizeWithCacheID(
          'columns',
          (hasStatus: boolean, isNarrow: boolean, hasRoom: boolean, _locale: string) =>
            COLUMNS.map(([name, term]) => ({
              name,
              headerCaption: term && this.langTerm(term),
              containerStyle: this.style(`${name}Container`, isNarrow && `${name}ContainerNarrow`),
              isHidden: name === 'patientStatus' && !(hasStatus && hasRoom),
              isBelowDetails: name === 'patientStatus' && hasStatus && !hasRoom,
            })),
          this._hasPatientsCome(),
          isBesideSideBar,
          !isBesideSideBar || Boolean(this.styleProp<boolean>('HAS_STATUS_BESIDE_SIDE_BAR')),
          this.getCurrentLocale(),
        );
      }

      override renderFilterBar(): ReactNode {
        return null;
      }

      override dataSourceFixedHeader(): boolean {
        return true;
      }

      override renderDataSourceHeader(): ReactNode {
        // The mobile view has no columns, hence no headings.
        if (this.isMobileView) return null;
        return (
          <ContainerView style={this.style('segmentHeaderContainer')}>
            {this.getVisitRowColumns()
              .filter(({ isHidden }) => !isHidden)
              .map(({ name, containerStyle, headerCaption }) => (
                <ContainerView key={name} style={this.style(containerStyle)}>
                  <AdvancedText
                    numberOfLines={2}
                    textTransform="uppercase"
                    style={this.style('segmentHeaderText')}
                  >
                    {headerCaption}
                  </AdvancedText>
                </ContainerView>
              ))}
          </ContainerView>
        );
      }

      override renderDataSourceRow(row: VisitRowArguments): ReactNode {
        const hasCome = this._hasPatientsCome();
        // `visitRowProps` comes after the spread and so replaces any that the row brought along.
        return super.renderDataSourceRow({
          ...row,
          visitRowProps: {
            rowColumns: this.getVisitRowColumns(),
            displayJoinedAtTime: hasCome,
            showWaitingTime: hasCome,
            showReassignButton: hasCome,
            waitingRoomManagement: true,
            currentSegmentID: this.props.currentSegmentID,
          },
        });
      }

      /** Only without a filter, since patients whom it hides may be waiting. */
      override _shouldRenderEmptyRoomMessage(): boolean {
        // Segment and status are left out of the check: `getFilters` sets them every time, and
        // with them the message could never appear.
        const { search, provider_ids, patient_statuses } = this.getFilters();
        return [search, provider_ids, patient_statuses].every((filter) => noe(filter));
      }

      override renderDataSourceEmptyList(): ReactNode {
        const term = EMPTY_TERMS[this.props.segmentCollector ?? ''];
        // The headings are drawn here too, so that an empty segment looks like the filled ones
        // beside it.
        return (
          <>
            {this.renderDataSourceHeader()}
            {super.renderDataSourceEmptyList({ emptyMessage: term && this.langTerm(term) })}
          </>
        );
      }
    },
  { parent: WaitingRoomPanel },
);
