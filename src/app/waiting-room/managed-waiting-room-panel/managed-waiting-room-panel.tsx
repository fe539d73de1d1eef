/*
 * Shows the segments of the waiting room as tabs, with the number of visits in each caption. Two
 * sets of counts come in separately: the totals through `onVisitsCounted`, and those under a
 * personal view from the list of a segment through `onFilteredVisitCountsUpdated`. Both are merged
 * into the state, from which the captions are made at each render. A chosen tab isn't set in the
 * state directly: it goes into the intent parameters of the store and comes back through
 * `resolveState`.
 */
import type { ReactNode } from 'react';
import type { NormalizedResponse } from '@/api';
import { PanelBase, type Tab, type TabPress } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { Visit, VisitSegment } from '@/store';
import { WAITING_ROOM_AREA } from '../personal-views/view-selection';
import { SegmentedWaitingRoomPanel } from '../segmented-waiting-room-panel/segmented-waiting-room-panel';
import { BadgeCount } from './badge-count';
import { ManagedWaitingRoomPager, type SegmentPageArguments } from './managed-waiting-room-pager';
import { managedWaitingRoomPanelStyles } from './managed-waiting-room-styles';
import { getSegmentCaption, readSegmentCounts, type SegmentCounts } from './segment-counts';

interface ManagedWaitingRoomPanelState {
  /** In the order of their tabs. */
  segments: readonly VisitSegment[];
  /**
   * True when the current personal view filters by at least one thing; it decides whether captions
   * show one number or two.
   */
  hasFilters: boolean;
  /** The id of the segment that was chosen, by its tab or by a link. */
  areaSubMode: unknown;
  filteredVisitCounts: SegmentCounts;
  totalVisitCounts: SegmentCounts;
}

/**
 * `toSorted` makes a copy, so the store's own array keeps its order. A segment without an order
 * counts as 0, and equal ones stay as the store has them.
 */
const sortSegments = (segments: readonly VisitSegment[]) =>
  segments.toSorted((one, other) => (one.order ?? 0) - (other.order ?? 0));

/** The waiting room with a tab for each segment of the practice. It goes on counting while it is hidden. */
export const ManagedWaitingRoomPanel = componentFactory(
  'ManagedWaitingRoomPanel',
  ({ Parent }) =>
    class ManagedWaitingRoomPanel extends Parent<object, ManagedWaitingRoomPanelState> {
      static override styleSheet = managedWaitingRoomPanelStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const segments = selectors.getVisitSegmentsForCurrentPracticeAndCurrentUser(state);
        // Compared strictly with the ids of the segments, so the number 32 selects segment 32 and
        // the text "32" doesn't.
        const asked = state.ui.intentParams['areaSubMode'];
        return this.own(
          super.resolveState(context),
          {
            ...this.getState({ filteredVisitCounts: {}, totalVisitCounts: {} }),
            segments: this.memoize(sortSegments, segments),
            hasFilters:
              selectors.getPersonalFilterViewFilterCountForCurrentPracticeAndArea(state, WAITING_ROOM_AREA) >
              0,
          },
          // The other areas of the page use the same parameter; the tab stays as it was meanwhile.
          segments.some(({ id }) => id === asked) && { areaSubMode: asked },
        );
      }

      /**
       * A view can filter by patient status, so a new status can bring a visit into its list or
       * out of it. Under a view, a step from "arrived" to "ready" gives true without asking the
       * parent; without one, the parent alone decides.
       */
      override dataSourceShouldInvalidateItemCache(visit: Visit, before: Visit): boolean {
        const mayPassFilters = this.state.hasFilters && visit.patient_status !== before.patient_status;
        return mayPassFilters || super.dataSourceShouldInvalidateItemCache(visit, before);
      }

      /**
       * Merges, so an answer about some segments leaves the others alone: {31: 2, 32: 5} and then
       * {32: 6} give {31: 2, 32: 6}. An answer without counts changes nothing.
       */
      onVisitsCounted(response: NormalizedResponse): void {
        this.setState({
          totalVisitCounts: { ...this.state.totalVisitCounts, ...readSegmentCounts(response) },
        });
      }

      onFilteredVisitCountsUpdated({ segmentVisitCounts }: { segmentVisitCounts: SegmentCounts }): void {
        this.setState({ filteredVisitCounts: { ...this.state.filteredVisitCounts, ...segmentVisitCounts } });
        // The last count failed. The list has been answered since, so the service can be reached again.
        if (this.state._dataSourceFailure) this._askAgain();
      }

      /**
       * `tabIndex` refers to the sorted segments, the same array that `getSegments` makes the tabs
       * from. The existing intent parameters are spread in first, so that choosing a tab doesn't
       * lose them.
       */
      onPageChange({ tabIndex }: TabPress): void {
        const segment = this.state.segments[tabIndex];
        this.toggleSideBar(false, true);
        void this.enterSession({
          visit: null,
          currentlySelectedPatientID: null,
          currentlySelectedVisitID: null,
        });
        this.getStore(({ dispatch, actions, state }) =>
          dispatch(actions.updateUIIntentParams({ ...state.ui.intentParams, areaSubMode: segment?.id })),
        );
        this.triggerAnalyticsPage({ areaSubMode: segment?.name });
      }

      /**
       * A segment that hasn't been counted yet has no entry, which the caption takes as 0, so its
       * tab shows the bare name until a total arrives.
       */
      getSegments(): Tab[] {
        const { segments, totalVisitCounts, filteredVisitCounts, hasFilters } = this.state;
        return segments.map(({ id, name, collector }) => ({
          caption: getSegmentCaption(name ?? '', totalVisitCounts[id], filteredVisitCounts[id], hasFilters),
          testID: `${collector}SegmentTab`,
        }));
      }

      /**
       * The key makes React mount a new list for another segment instead of reusing the one
       * before. An index without a segment draws nothing.
       */
      renderSegmentView({ activeTab, filters }: SegmentPageArguments): ReactNode {
        const { segments, hasFilters, totalVisitCounts } = this.state;
        const segment = segments[activeTab];
        return (
          segment && (
            <SegmentedWaitingRoomPanel
              key={segment.id}
              currentSegmentID={segment.id}
              segmentCollector={segment.collector}
              filters={filters}
              totalVisitCounts={hasFilters ? totalVisitCounts : undefined}
              onVisitTotalUpdated={this.onFilteredVisitCountsUpdated}
            />
          )
        );
      }

      /**
       * `findIndex` gives -1 while nothing is chosen or when the chosen segment is gone, and the
       * maximum turns that into the first tab. With segments 31 and 32, a choice of 32 gives 1 and
       * a choice of 40 gives 0.
       */
      override render(): ReactNode {
        const { segments, areaSubMode } = this.state;
        return super.render(
          <ManagedWaitingRoomPager
            tabs={this.getSegments()}
            activeTab={Math.max(
              0,
              segments.findIndex(({ id }) => id === areaSubMode),
            )}
            renderPage={this.renderSegmentView}
            onPageChange={this.onPageChange}
          />,
        );
      }
    },
  { parent: PanelBase, mixins: [BadgeCount] },
);
