/*
 * Lists past visits in sections and opens them in the side bar, or through a callback on a phone.
 * The filters live in the state: `getInitialFilters` sets them, the filter bar changes them, and
 * `onDataSourceLoadItems` translates them for the service at each load. A link's visit id comes
 * from the intent parameters, narrows the filters to that visit, and is removed as
 * `openLinkedVisit` opens it. Selecting, marking and the empty list come from `VisitViewPanel`.
 */
import type { ComponentType, ReactNode } from 'react';
import {
  AdvancedText,
  ContainerView,
  type ListArguments,
  type ListSection,
  type SectionHeaderArguments,
} from '@/app/kit';
import {
  componentFactory,
  type Handler,
  IntentParamsHelper,
  type ResolveContext,
  type Values,
} from '@/framework';
import { type ID, isProviderUser, isVisitManagerUser, type Visit } from '@/store';
import type { VisitPress, VisitRowProps, VisitTabRequest } from '../../row/visit-row/visit-row-base';
import type { VisitFilterBarProps } from '../visit-filter-bar/visit-filter-bar';
import type { VisitLoadRequest } from '../visit-view-panel/visit-list-source';
import {
  type VisitFiltersChange,
  type VisitRowArguments,
  VisitViewPanel,
} from '../visit-view-panel/visit-view-panel';
import { getInitialFilters, groupVisitsByDay, groupVisitsByYear, toHistoryRequest } from './history-rules';
import { visitsPanelStyles } from './visits-panel-styles';

export interface VisitsPanelProps {
  /** Told once the session holds the visit. */
  onSelectVisit?: Handler<[visit: Visit]>;
  /**
   * Without groups the list has its own header in place of the section headings.
   */
  grouped?: boolean;
  /** With `forcePatientView`: by year, and not by day. */
  groupByYear?: boolean;
  /** Visits of all time, with few filters, and a picture when there are none. */
  forcePatientView?: boolean;
  autofocusSearch?: boolean;
  /**
   * Also the search with which the history first loads, unless a link replaces it.
   */
  defaultSearchText?: string | null;
  /**
   * Any other status in the filters counts as filtered, which keeps the filter bar on screen.
   */
  completedStatus?: string;
  hideProviderFilter?: boolean;
  hideActionsRequiredFilter?: boolean;
  /** Opens the visit that a link names. */
  filterToURLParams?: boolean;
  /**
   * When it is left out, the base panel's own row is drawn.
   */
  rowComponent?: ComponentType<VisitRowProps>;
}

interface VisitsPanelState {
  filterByProvider: boolean;
  /** Until that visit is opened. */
  linkedVisitID: ID | undefined;
}

/** The visit history: a practice's past visits by day, or a patient's own by year. */
export const VisitsPanel = componentFactory(
  'VisitsPanel',
  ({ Parent }) =>
    class VisitsPanel extends Parent<VisitsPanelProps, VisitsPanelState> {
      static override styleSheet = visitsPanelStyles;
      static override defaultProps = {
        grouped: true,
        completedStatus: 'recent',
        hideProviderFilter: true,
        hideActionsRequiredFilter: true,
      };

      override resolveState(context: ResolveContext<VisitsPanelProps>): Values {
        const { state, selectors, props, initial } = context;
        // A patient's own visit request leaves its visit's id among the same parameters.
        const isLinked = this.getApp()?.getLeadingLink() || !selectors.isCurrentUserAPatient(state);
        // Becomes undefined again once `openLinkedVisit` has removed the parameter, so the same
        // link can be followed a second time.
        const linkedVisitID =
          props.filterToURLParams && isLinked
            ? (state.ui.intentParams['visitID'] as ID | undefined)
            : undefined;
        // Made on the first resolve only; later ones would undo the filters that the person has
        // chosen.
        const filters = initial && getInitialFilters(props, linkedVisitID);
        // `selectedVisitID` replaces the base's value by another selector's; the side bar checks
        // below compare against it. Visit managers are exempt from the practice's limit to a
        // provider's own visits.
        return this.own(super.resolveState(context), {
          ...(filters && { filters }),
          linkedVisitID,
          visits: selectors.getVisits(state),
          selectedVisitID: selectors.getCurrentlySelectedVisitID(state),
          filterByProvider:
            selectors.getPracticePreferenceValue(state, 'feature_flag_provider_specific_visits') &&
            !isVisitManagerUser(selectors.getCurrentUser(state)),
        });
      }

      /** The list may be on screen already when a link is followed. */
      onStateUpdated_linkedVisitID(visitID: ID | undefined, _before: unknown, initial: boolean) {
        // The first resolve has already put the link into the filters, and `handOverToWebUI` opens
        // the visit. When the id goes away the filters stay, so the linked visit remains listed.
        if (!visitID || initial) return;
        this.setState({ filters: getInitialFilters(this.props, visitID) });
        this.restartDataSource();
        this.openLinkedVisit();
      }

      /**
       * True means that another page takes over, so the link isn't opened here as well. Patients,
       * and staff for whom the switch answers false, stay on this list.
       */
      override handOverToWebUI(): boolean {
        const { currentUser } = this.state;
        const isStaff = isProviderUser(currentUser) || isVisitManagerUser(currentUser);
        if (isStaff && this.switchToNuv('provider/visit_history')) return true;
        this.openLinkedVisit();
        return false;
      }

      openLinkedVisit(): void {
        // `asked` keeps the selection from before the waits; if it is another one when the answer
        // arrives, the link gives way.
        const { linkedVisitID: visitID, selectedVisitID: asked } = this.state;
        if (!visitID) return;
        void this.attempt('openLinkedVisit', async () => {
          // The link opens its visit only once: on coming back to the page, the list shows.
          await this.removeIntentParams(['visitID']);
          const answer = await this.rarezeAPI('getVisit', { visitID });
          // A row may have been pressed meanwhile.
          if (!answer?.visit || this.hasLeft() || this.state.selectedVisitID !== asked) return;
          const { visit, data } = answer;
          // The data that came with the visit goes into the store before the visit is selected.
          await this.getStore()?.multiDispatchUpdate({ data });
          // A failed selection was already shown, so nothing is opened for it.
          if (!(await this.selectVisit(visit))) return;
          if (this.isMobileView) await this.callProvidedCallback('onSelectVisit', [visit]);
          else await this._toggleSideBar(visit, true, 'chat');
        });
      }

      override onDataSourceLoadItems(request: VisitLoadRequest) {
        // On a phone the translated filters carry no required actions, so the test for co-signing
        // below is false there. Wrapping and flattening lets that test take a missing value, a
        // single string or an array alike.
        const filters = toHistoryRequest(this.state.filters ?? {}, this.isMobileView);
        // The charts to co-sign are those of colleagues, so the filter for one's own visits doesn't apply.
        const isOfColleagues = [filters['actions_required']].flat().includes('to_co_sign');
        return super.onDataSourceLoadItems({
          ...request,
          filters,
          filterByProvider: this.state.filterByProvider && !isOfColleagues,
        });
      }

      // ---------------------------------------------------------------- what a person does

      override async onVisitFiltersChanged({ filters }: VisitFiltersChange): Promise<unknown> {
        // Choosing filters ends the link: its visit and its tab must not steer the page any
        // longer.
        await this.removeIntentParams(['visitID', 'sidebarTab']);
        // The search field makes room for an open side bar, and then reports nothing.
        const search =
          'search' in filters || this.state.filters?.['hasURLParams'] ? null : this.state.filters?.search;
        // `search` stands before the spread, so a reported search wins over the kept one: with
        // 'ann' in the state, a report without a search keeps 'ann', and a report of '' clears it.
        // After a link the search held the visit's id, so it isn't carried over, and neither is
        // `hasURLParams`.
        return super.onVisitFiltersChanged({
          filters: { search, ...filters, completedStatus: filters.completedStatus ?? 'recent' },
        });
      }

      override onDownloadVisit({ visit }: VisitPress): Promise<void> {
        return this.downloadVisitSummary(visit, this.state.isPatient);
      }

      _toggleSideBar(visit: Visit, isVisible: boolean, tab?: string): unknown {
        const details = { visitID: visit.id, patientID: visit.patient_id, tab };
        return this.getApp()?.toggleSideBar(isVisible, true, details);
      }

      /** A press on the visit that the side bar shows closes that. */
      override async onSelectVisit({ visit }: VisitPress): Promise<void> {
        // Read before anything else, since toggling the side bar and resetting the visit can both
        // change the answer.
        const isShown = visit.id === this.state.selectedVisitID && this.getApp()?.isSideBarOpen();
        const isNew = this.isMobileView || !isShown;
        // On a phone each press counts as new, and the owner's callback takes the place of the
        // side bar. Elsewhere a press on the shown visit passes false here, which closes the bar.
        if (!this.isMobileView) this._toggleSideBar(visit, isNew);
        await this.resetVisit();
        // The reset above comes before the selection, or it would clear the visit just loaded. The
        // owner is told only after a successful load.
        if (isNew && (await this.selectVisit(visit)))
          await this.callProvidedCallback('onSelectVisit', [visit]);
      }

      override async onOpenSideBarToTab({ visit, tab, page }: VisitTabRequest): Promise<void> {
        // A visit that is already selected isn't loaded again, except on a phone. If the load
        // fails, neither the page nor the tab opens.
        if (visit.id !== this.state.selectedVisitID || this.isMobileView) {
          await this.resetVisit();
          if (!(await this.selectVisit(visit))) return;
        }
        // A request carries both targets: a phone goes to `page`, other views open `tab` in the
        // side bar.
        await (this.isMobileView
          ? this.navigateTo({ page, props: { visit } })
          : this._toggleSideBar(visit, true, tab));
      }

      // ---------------------------------------------------------------- drawing

      override renderFilterBar(options: VisitFilterBarProps): ReactNode {
        const { autofocusSearch, defaultSearchText, hideProviderFilter, hideActionsRequiredFilter } =
          this.props;
        const { forcePatientView, completedStatus } = this.props;
        const { filters } = this.state;
        // The first group of props can be overridden by the options; what follows them can't.
        // `onChange` arrives in the options, so they must be passed on. For the visit of a link,
        // `overrideAllFilters` is set as long as the filters carry `hasURLParams`.
        return super.renderFilterBar({
          ...{ autofocusSearch, defaultSearchText, hideProviderFilter, hideActionsRequiredFilter },
          ...options,
          defaultCompletedStatus: completedStatus,
          hideStatusFilter: true,
          hideCompletedStatusFilter: forcePatientView,
          hideKindFilter: forcePatientView,
          hideAllTimeDateRange: !forcePatientView,
          hideDateRangeFilter: this.isMobileView,
          pastDateRange: this.langTerm(forcePatientView ? 'all_time' : 'last_seven_days'),
          dateRange: filters?.dateRange,
          overrideAllFilters: Boolean(filters?.['hasURLParams']),
        });
      }

      /** The bar also stays when the filters leave no visit: without it they could not be cleared. */
      override _shouldRenderFilterBar({ hasVisits }: { hasVisits?: boolean } = {}): boolean {
        const { search, completedStatus } = this.state.filters ?? {};
        // With the status 'recent' on both sides and a search of null, the decision falls to the
        // base. A search of 'ann' keeps the bar even if it leaves no visit.
        const isFiltered = Boolean(search) || completedStatus !== this.props.completedStatus;
        return isFiltered || super._shouldRenderFilterBar({ hasVisits });
      }

      override renderDataSourceRow(row: VisitRowArguments): ReactNode {
        const { rowComponent, forcePatientView } = this.props;
        // This replaces the base's default object as a whole, so `showReassignButton` has to be
        // given again.
        const visitRowProps = { forcePatientView, showWaitingTime: false, showReassignButton: true };
        return super.renderDataSourceRow({ ...row, rowComponent, visitRowProps });
      }

      override renderDataSourceList(args: ListArguments): ReactNode {
        return super.renderDataSourceList({ ...args, grouped: this.props.grouped });
      }

      _isByYear(): boolean {
        return Boolean(this.props.forcePatientView && this.props.groupByYear);
      }

      dataSourceGroupItems(visits: readonly Visit[]): ListSection[] {
        // Without visits both ways give no sections, so a year's empty text appears only between
        // years that have visits.
        return this._isByYear() ? groupVisitsByYear(visits) : groupVisitsByDay(visits);
      }

      override renderDataSourceHeader(args: { key: string }): ReactNode {
        return this.props.grouped ? null : super.renderDataSourceHeader(args);
      }

      override renderDataSourceSectionHeader(args: SectionHeaderArguments): ReactNode {
        // Days keep the base's heading; only the sections by year are drawn here.
        if (!this._isByYear()) return super.renderDataSourceSectionHeader(args);
        const { key, title, index, empty } = args;
        // Outside phones a line separates the years. The first section has none above it, and an
        // empty year shows its text in place of the line under the heading.
        const line = !this.isMobileView && <ContainerView style={this.style('listRowSeparator')} />;
        return (
          <ContainerView key={key}>
            {index !== 0 && line}
            <AdvancedText style={this.style('historySectionHeaderTitle')} role="heading">
              {`${title} ${this.langTerm('visits')}`}
            </AdvancedText>
            {empty ? (
              <AdvancedText style={this.style('emptySectionText')}>
                {`${this.langTerm('you_had_no_visits_in')} ${title}`}
              </AdvancedText>
            ) : (
              line
            )}
          </ContainerView>
        );
      }

      override renderDataSourceEmptyList(): ReactNode {
        const { forcePatientView } = this.props;
        // Patients get the picture, with a message for either case. Others get icons; no
        // `emptyIcon` is passed, so the base's default stands.
        return super.renderDataSourceEmptyList({
          emptyMessage: this.langTerm(
            forcePatientView ? 'you_have_no_past_visits' : 'provider_visit_history_no_visits',
          ),
          noItemsFoundIcon: 'search-documents',
          noItemsFoundMessage: this.langTerm('no_visits_for_search_criteria'),
          imageMode: forcePatientView,
          emptyImage: 'reception-desk',
        });
      }
    },
  { parent: VisitViewPanel, mixins: [IntentParamsHelper] },
);
