/*
 * Loads scheduled visits from the service in portions and offers the actions on each row. The
 * filters in the state shape each request, and full answers go into the store before the list gets
 * its rows. A change in the store that touches a deciding member of a visit makes cached rows
 * invalid. The row handlers keep the selected visit and the side bar in step, and an empty list
 * closes the side bar.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import type { LoadAnswer } from '@/app/kit';
import {
  type VisitFilters,
  type VisitLoadRequest,
  type VisitPress,
  type VisitSelection,
  VisitViewPanel,
} from '@/app/visits';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { isProviderUser, isVisitManagerUser, type User, type Visit } from '@/store';
import { choosesAppointments } from '../../provider-choice';
import { toFilterDay } from '../../week/week';
import { scheduleListPanelStyles } from './schedule-list-panel-styles';

interface ScheduleListPanelProps {
  /** False leaves the side bar and the selection as they are. */
  onSelectVisit?: Handler<VisitSelection>;
}

interface ScheduleListPanelState {
  /** Where the practice has providers see their own visits first. */
  defaultProvider?: User;
}

/** The members of a visit that decide whether it passes the filters. */
const DECIDING = [
  'id',
  'state',
  'scheduled_at',
  'preferred_physician_id',
  'needs_patient_confirmation',
] as const;

/** The scheduled visits of a range of days, from which they are opened, moved, canceled and started. */
export const ScheduleListPanel = componentFactory(
  'ScheduleListPanel',
  ({ Parent }) =>
    class ScheduleListPanel extends Parent<ScheduleListPanelProps, ScheduleListPanelState> {
      static override styleSheet = scheduleListPanelStyles;

      /**
       * The visits and the selected ID are taken from the store each time, but the default
       * provider and the filters only on the first call. Setting them again later would undo what
       * the person has since chosen in the filter bar.
       */
      override resolveState(context: ResolveContext): Values {
        const { state, selectors, initial } = context;
        const user = selectors.getCurrentUser(state);
        const isOwnFirst = selectors.getPracticePreferenceValue(
          state,
          'feature_flag_provider_specific_visits',
        );
        // A visit manager gets no default provider even where isProviderUser holds, as a list of
        // only their own visits would be empty.
        const isColleague = isProviderUser(user) && !isVisitManagerUser(user);
        const defaultProvider = isOwnFirst && isColleague ? user : undefined;
        return this.own(
          super.resolveState(context),
          {
            visits: selectors.getScheduledVisits(state),
            selectedVisitID: selectors.getCurrentlySelectedVisitID(state),
          },
          initial && { defaultProvider, filters: getFirstFilters(defaultProvider) },
        );
      }

      // ---------------------------------------------------------------- loading

      override dataSourceShouldInvalidateItemCache(visit: Visit, before: Visit): boolean {
        // Values are compared with strict inequality. A state going from 'scheduled' to
        // 'impending' invalidates the cache, while a change to a member outside DECIDING leaves it
        // alone.
        return DECIDING.some((name) => visit[name] !== before[name]);
      }

      /**
       * Serves two kinds of request. With onlyIDs it asks the service for nothing but IDs, and
       * otherwise for whole visits. Filters given in the request win over those in the state.
       */
      override async onDataSourceLoadItems(request: VisitLoadRequest): Promise<LoadAnswer | undefined> {
        const { onlyIDs, offset, limit, filters = this.state.filters } = request;
        // Besides a user's ID this can be the word 'all', which is sent as undefined, just like a
        // missing provider.
        const providerID = filters?.provider?.id;
        const data = await this.rarezeAPI('getScheduledVisits', {
          // The route's page is the number of visits to pass over.
          page: offset,
          practiceID: this.state.currentPracticeID,
          fields: onlyIDs ? ['id'] : undefined,
          filters: {
            limit,
            status: filters?.scheduledStatus,
            search: filters?.search,
            beginning: toFilterDay(filters?.dateRange?.startDate),
            through: toFilterDay(filters?.dateRange?.endDate),
            physician_id: providerID === 'all' ? undefined : providerID,
          },
        });
        // No data gives undefined rather than an empty answer, so it can't be taken for a range
        // without visits.
        if (!data) return undefined;
        const visits = data.visits ?? [];
        // Answers with only IDs stay out of the store, since they lack the visits' other members.
        // Full ones are awaited, so the store is updated before the list receives its rows.
        if (!onlyIDs) await this.getStore()?.multiDispatchUpdate({ data });
        return this.dataSourceLoadedItemsResponse(
          visits,
          data.meta?.total,
          data.meta?.total_in_set ?? visits.length,
        );
      }

      // ---------------------------------------------------------------- what a row offers

      override async onSelectVisit(selection: VisitSelection): Promise<void> {
        // Only a strict false stops here. A callback that returns nothing lets the selection go
        // on.
        if (this.callProvidedCallback('onSelectVisit', selection) === false) return;
        const { visit } = selection;
        // Read before resetVisit is awaited, because the selection in the state may be different
        // afterwards. A press on the selected row passes undefined instead of true to the side bar
        // and doesn't select the visit again.
        const wasSelected = visit.id === this.state.selectedVisitID;
        await this.resetVisit();
        this.toggleSideBar(wasSelected ? undefined : true, true, {
          visitID: visit.id,
          patientID: visit.patient_id,
        });
        if (!wasSelected) await this.selectVisit(visit);
      }

      override async onReScheduleVisit({ visit }: VisitPress): Promise<void> {
        const details = { visitID: visit.id, patientID: visit.patient_id };
        // The side bar opens at once, before the visit is loaded. If selectVisit gives no visit,
        // the second call is skipped and no tab is asked for.
        this.toggleSideBar(true, true, details);
        // The side bar only has the appointment's tab once it holds the visit.
        if (await this.selectVisit(visit)) this.toggleSideBar(true, true, { ...details, tab: 'scheduler' });
      }

      override async onDeclineVisit({
        visit,
        skipDialog,
      }: VisitPress & { skipDialog?: boolean }): Promise<void> {
        const isConfirmed = await this.cancelVisit(visit, skipDialog);
        // The selection is compared after the dialog, as it stands by then. Canceling a visit
        // other than the selected one leaves the side bar with what it shows.
        if (!isConfirmed || visit.id !== this.state.selectedVisitID) return;
        this.toggleSideBar(false, false);
        await this.resetVisit();
      }

      override onStartVisit({ visit }: VisitPress): Promise<void> {
        return this.startVisit(visit);
      }

      // ---------------------------------------------------------------- drawing

      override _shouldRenderFilterBar(): boolean {
        return !this.isMobileView;
      }

      /**
       * The provider filter is disabled for anyone whom choosesAppointments turns down for the
       * current practice. Of the status filters, the one for scheduled visits stays.
       */
      override _renderFilterBar(): ReactNode {
        const { currentUser, currentPractice, defaultProvider } = this.state;
        return super._renderFilterBar({
          hideStatusFilter: true,
          hideCompletedStatusFilter: true,
          hideKindFilter: true,
          hideScheduledStatusFilter: false,
          defaultProvider,
          disableProviderFilter: !choosesAppointments(currentUser, currentPractice),
        });
      }

      /** Closes the side bar, whose visit has left the list, unless something is being written there. */
      _closeSideBar(): void {
        // Checked when the delayed call runs and not when the list was drawn, so an entry begun in
        // between still keeps the side bar open.
        if (this.getApp()?.hasEntries()) return;
        void this.resetVisit();
        this.toggleSideBar(false, false);
      }

      override renderDataSourceEmptyList(): ReactNode {
        // Closing changes state, which must not happen while React renders, so a delay of 0 moves
        // it to after the drawing.
        if (this.getApp()?.isSideBarOpen()) this.delay(this._closeSideBar, 0, 'closeSideBar');
        return super.renderDataSourceEmptyList({
          emptyIcon: 'scheduling',
          emptyMessage: this.langTerm('provider_no_scheduled_visits'),
          noItemsFoundIcon: 'search-documents',
          noItemsFoundMessage: this.langTerm('no_visits_for_search_criteria'),
        });
      }
    },
  { parent: VisitViewPanel },
);

/**
 * The range covers seven whole days with today as the first: opened on May 6, it runs from the
 * start of that day to the end of May 12. An undefined provider puts no limit on whose visits are
 * listed.
 */
const getFirstFilters = (provider: User | undefined): VisitFilters => ({
  scheduledStatus: 'all',
  provider,
  dateRange: { startDate: moment().startOf('day'), endDate: moment().add(6, 'days').endOf('day') },
});
