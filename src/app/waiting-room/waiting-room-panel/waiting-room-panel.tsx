/*
 * Loads the submitted and active visits and carries out what a provider chooses for one of them.
 * On wide views a chosen visit opens in the side bar, on mobile it leads to a page of its own.
 * `selectedVisit` remembers the choice made in this list, while `currentVisit` is what the session
 * holds; after a load the latter is shown only if the former is empty. Opening another visit
 * resets the old one first, then marks, shows and selects the new one. `SegmentedWaitingRoomPanel`
 * builds on this class and replaces its filters, columns and empty message.
 */
import type { ReactNode } from 'react';
import type { LoadAnswer } from '@/app/kit';
import {
  type EmptyVisitListOptions,
  type VisitFilterBarProps,
  type VisitLoadRequest,
  type VisitPress,
  type VisitTabRequest,
  VisitViewPanel,
} from '@/app/visits';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isVisitManagerUser, type Visit } from '@/store';
import { noe } from '@/utils';
import { hasChangedPlace } from '../has-changed-place';
import { waitingRoomPanelStyles } from './waiting-room-panel-styles';

interface WaitingRoomPanelState {
  /** The visit that was last selected or started from this list. */
  selectedVisit?: Visit;
}

/** Milliseconds from a load until the visit that the session holds is shown beside the list. */
const RESELECT_DELAY = 100;

/** The visits that wait or are under way, and what a provider does with one: look at it, start it, decline it. */
export const WaitingRoomPanel = componentFactory(
  'WaitingRoomPanel',
  ({ Parent }) =>
    class WaitingRoomPanel extends Parent<object, WaitingRoomPanelState> {
      static override styleSheet = waitingRoomPanelStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors, initial } = context;
        return this.own(
          super.resolveState(context),
          {
            visits: selectors.getSubmittedAndActiveVisits(state),
          },
          initial && { filters: { status: 'waiting', kind: 'all', search: null } },
        );
      }

      override handOverToWebUI(): boolean {
        return this.switchToNuv('provider/waiting_room');
      }

      // ---------------------------------------------------------------- loading

      override async onDataSourceLoadItems(request: VisitLoadRequest): Promise<LoadAnswer | undefined> {
        // Explicit `provider_ids` in the filters win, even as an empty list. Otherwise a chosen
        // provider with id 12 becomes [12], and no choice or `all` becomes null.
        const providerID = this.state.filters?.provider?.id ?? 'all';
        const filters = request.filters ?? this.state.filters;
        const provider_ids = filters?.['provider_ids'] ?? (providerID === 'all' ? null : [providerID]);
        const answer = await super.onDataSourceLoadItems({
          ...request,
          filters: { ...filters, provider_ids },
        });
        // Reached only once the load has succeeded, as a rejected one leaves the method at the
        // `await`. On mobile, showing a visit would mean leaving the list, so nothing is
        // scheduled.
        if (!this.isMobileView) this.delay(this._showSessionVisit, RESELECT_DELAY, 'reselect');
        return answer;
      }

      /** Doesn't clear the session first: a call with that visit may be about to open. */
      async _showSessionVisit(): Promise<void> {
        // Read when the delay is over and not when it starts: a visit that the user picks within
        // those 100 ms is in `selectedVisit` by then and isn't replaced.
        const { selectedVisit, currentVisit } = this.state;
        if (currentVisit && !selectedVisit) await this._showInSideBar(currentVisit);
      }

      override dataSourceShouldInvalidateItemCache(visit: Visit, before: Visit): boolean {
        // A new patient status can move a visit into or out of the list only while the list is
        // filtered by status. Without that filter just a changed place counts, which spares
        // needless invalidation.
        const isByStatus = !noe(this.state.filters?.['patient_statuses']);
        return (
          hasChangedPlace(visit, before) || (isByStatus && visit.patient_status !== before.patient_status)
        );
      }

      /**
       * Visits of other practices may be in the state as well; they alone don't make this list one
       * that is worth filtering.
       */
      override dataSourceHasItemsForFiltering(): boolean {
        const { visits = [], currentPracticeID } = this.state;
        return (
          super.dataSourceHasItemsForFiltering() &&
          visits.some(({ practice_id }) => practice_id === currentPracticeID)
        );
      }

      // ---------------------------------------------------------------- what a provider does

      override resetVisit(): Promise<void> {
        this.setStatePassive({ selectedVisit: undefined });
        return super.resetVisit();
      }

      async _showInSideBar(visit: Visit, tab?: string): Promise<void> {
        // Marked before anything is awaited, so that a pending `_showSessionVisit` already sees
        // the choice and stays away.
        this.setStatePassive({ selectedVisit: visit });
        this.toggleSideBar(true, undefined, { visitID: visit.id, patientID: visit.patient_id, tab });
        await this.selectVisit(visit);
      }

      async _closeVisit(): Promise<void> {
        this.toggleSideBar(false);
        await this.resetVisit();
      }

      /** A press on the visit that the side bar shows closes that. */
      async _toggleVisit(visit: Visit, tab?: string): Promise<void> {
        // Both conditions are needed: if the visit is still selected but the side bar has been
        // closed, the press opens it again.
        if (visit.id === this.state.selectedVisitID && this.getApp()?.isSideBarOpen())
          return this._closeVisit();
        // Has to come before showing, since `resetVisit` clears `selectedVisit` and would
        // otherwise wipe the mark just set.
        await this.resetVisit();
        await this._showInSideBar(visit, tab);
      }

      override async onSelectVisit({ visit }: VisitPress): Promise<void> {
        if (!this.isMobileView) await this._toggleVisit(visit);
        else if (await this.selectVisit(visit)) await this.navigateTo({ page: 'VisitInfoPage' });
      }

      override async onOpenSideBarToTab({ visit, tab, page }: VisitTabRequest): Promise<void> {
        if (!this.isMobileView) await this._toggleVisit(visit, tab);
        else if (await this.selectVisit(visit)) await this.navigateTo({ page, props: { visit } });
      }

      override async onStartVisit({ visit }: VisitPress): Promise<void> {
        this.setStatePassive({ selectedVisit: visit });
        // On mobile, or with a count of zero or none at all, the visit starts without a question.
        if (this.isMobileView || !visit.chat_unread_message_count) return this.startVisit(visit);
        // Confirming means reading the messages, and denying means starting anyway. The close
        // button has an event name of its own, so that dismissing the question isn't taken for a
        // denial, which would start the visit.
        this.showConfirmModal({
          title: this.langTerm('visit_has_unread_messages'),
          message: this.langTerm('continue_without_reading_messages'),
          confirmButtonCaption: this.langTerm('view_messages'),
          denyButtonCaption: this.langTerm('start_visit'),
          closeButtonEventName: 'onClose',
          onConfirm: () => void this._showInSideBar(visit, 'chat'),
          onDeny: () => void this.startVisit(visit),
        });
      }

      override async onDeclineVisit({
        visit,
        skipDialog,
      }: VisitPress & { skipDialog?: boolean }): Promise<void> {
        await this.cancelVisit(visit, skipDialog);
      }

      // ---------------------------------------------------------------- drawing

      override _shouldRenderFilterBar(): boolean {
        return this.dataSourceHasItemsForFiltering();
      }

      override _shouldRenderEmptyRoomMessage(): boolean {
        // The opposite of `_shouldRenderFilterBar`: with nothing to filter, the room counts as
        // empty; otherwise an empty list is the result of the filters.
        return !this.dataSourceHasItemsForFiltering();
      }

      override renderFilterBar(options: VisitFilterBarProps): ReactNode {
        const { filters = {}, currentUser } = this.state;
        // The caller's options come first, so these settings win over them. The defaults are taken
        // from the state, which lets a newly drawn bar show the filters in force.
        return super.renderFilterBar({
          ...options,
          hideCompletedStatusFilter: true,
          hideDateRangeFilter: true,
          hideProviderFilter: !isVisitManagerUser(currentUser),
          defaultStatus: filters.status,
          defaultKind: filters.kind,
          defaultProvider: filters.provider,
          defaultSearchText: filters.search,
        });
      }

      override renderDataSourceEmptyList(options?: EmptyVisitListOptions): ReactNode {
        // Here the options come last, the other way round from the filter bar, so that a subclass
        // can put in its own message and keep the icons.
        return super.renderDataSourceEmptyList({
          emptyIcon: 'sofa',
          emptyMessage: this.langTerm('provider_waiting_room_no_visits'),
          emptyIconStyle: this.style('emptyIconStyle'),
          noItemsFoundIcon: 'search-documents',
          noItemsFoundMessage: this.langTerm('no_patients_for_search_criteria'),
          ...options,
        });
      }
    },
  { parent: VisitViewPanel },
);
