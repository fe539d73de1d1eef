/*
 * Pages through the segments of the waiting room under a single set of visit filters. The filter
 * bar reports a change to `onFiltersChanged`, which keeps it in the pager's state, and
 * `renderPage` passes it on to the page. On a wide view the filter bar sits in the bar with the
 * tabs, on mobile above the page.
 */
import type { ReactNode } from 'react';
import {
  ContainerView,
  type FilterReport,
  type PageArguments,
  Pager,
  PagerBar,
  type PagerBarArguments,
} from '@/app/kit';
import type { VisitFilters } from '@/app/visits';
import { componentFactory } from '@/framework';
import { PersonalViewsVisitFilterBar } from '../personal-views/filter-bar/personal-views-visit-filter-bar';
import { WAITING_ROOM_AREA } from '../personal-views/view-selection';
import {
  managedWaitingRoomPagerBarStyles,
  managedWaitingRoomPagerStyles,
} from './managed-waiting-room-styles';

export interface SegmentPageArguments extends PageArguments {
  /**
   * Undefined until the filter bar has reported for the first time.
   */
  filters?: VisitFilters;
}

/** The segments' tabs, without a background. */
const ManagedWaitingRoomPagerBar = componentFactory(
  'ManagedWaitingRoomPagerBar',
  ({ Parent }) =>
    class ManagedWaitingRoomPagerBar extends Parent {
      static override styleSheet = managedWaitingRoomPagerBarStyles;
    },
  { parent: PagerBar },
);

/** One segment at a time, under one filter bar: its filters hold for every tab. */
export const ManagedWaitingRoomPager = componentFactory(
  'ManagedWaitingRoomPager',
  ({ Parent }) =>
    class ManagedWaitingRoomPager extends Parent<object, { filters?: VisitFilters }> {
      static override styleSheet = managedWaitingRoomPagerStyles;

      onFiltersChanged({ filters }: FilterReport): void {
        // Kept in the pager and not in a page, so that the filters outlast a change of tab.
        this.setState({ filters });
      }

      _renderFilterBar(): ReactNode {
        return <PersonalViewsVisitFilterBar area={WAITING_ROOM_AREA} onChange={this.onFiltersChanged} />;
      }

      /**
       * Either this or `renderPage` draws the filter bar, depending on `isMobileView`, so that
       * there is one at a time to report to the shared state.
       */
      override renderPagerBar({ activeTab, direction, onTabPress }: PagerBarArguments): ReactNode {
        return (
          <ManagedWaitingRoomPagerBar
            tabs={this._getTabs()}
            onBeforeTabPress={this.onBeforeTabPress}
            {...{ activeTab, direction, onTabPress }}
          >
            {!this.isMobileView && this._renderFilterBar()}
          </ManagedWaitingRoomPagerBar>
        );
      }

      override renderPage(args: PageArguments): ReactNode {
        // A copy with the filters added, so the arguments passed in stay as they were.
        const page: SegmentPageArguments = { ...args, filters: this.state.filters };
        return (
          <>
            {this.isMobileView && (
              <ContainerView style={this.style('filterBarContainer')}>
                {this._renderFilterBar()}
              </ContainerView>
            )}
            {super.renderPage(page)}
          </>
        );
      }
    },
  { parent: Pager },
);
