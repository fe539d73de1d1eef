/*
 * Draws a list of visits under a filter bar and keeps track of which one is selected; concrete
 * lists extend it and supply the visits and the operations. Rows report presses to the optional
 * handlers, and `selectVisit` marks a row while its visit is loaded into the session. A change of
 * filters goes through `onVisitFiltersChanged`, which may close the side bar and then restarts the
 * data source. `renderContent` puts the bar, the spinner or the list, and the children together.
 */
import type { ComponentType, ReactNode } from 'react';
import {
  AdvancedText,
  ContainerView,
  type EmptyListArguments,
  type FilterReport,
  Icon,
  LoadingSpinner,
  PanelBase,
  type RowRenderArguments,
} from '@/app/kit';
import {
  componentFactory,
  getMediaAsset,
  type Handler,
  Image,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { type DrawerResult, selectVisit, type Visit } from '@/store';
import { VideoChatActions } from '../../actions/video-chat-actions';
import { Drawers } from '../../drawers/drawers';
import { VisitRow } from '../../row/visit-row/visit-row';
import type {
  VisitPress,
  VisitRowProps,
  VisitSelection,
  VisitTabRequest,
} from '../../row/visit-row/visit-row-base';
import { VisitFilterBar, type VisitFilterBarProps } from '../visit-filter-bar/visit-filter-bar';
import type { VisitFilters } from '../visit-filter-bar/visit-filters';
import { VisitListSource } from './visit-list-source';
import { visitViewPanelStyles } from './visit-view-panel-styles';

export type VisitFiltersChange = Pick<FilterReport<VisitFilters>, 'filters'>;

export interface VisitViewPanelProps {
  /** Shows the filter bar even above a list that has nothing to filter. */
  forceFilterBar?: boolean;
  hideRowSeparator?: boolean;
  /** False keeps the list as it is. */
  onFiltersChanged?: Handler<VisitFiltersChange>;
}

/**
 * `selectedVisitID`, `currentVisit` and `sidebarMode` are read from the session at each resolve.
 * The other two belong to the panel and change by `setState`, so the marked row can be ahead of
 * the session while a visit loads.
 */
interface VisitViewPanelState {
  selectedVisitID?: number | null;
  currentVisit?: Visit;
  sidebarMode: string;
  /** The visit whose row is marked. */
  currentSelectedVisit?: Visit;
  isLoadingVisitIntoSession: boolean;
}

/**
 * Lets a derived list change its rows without drawing them itself: it overrides
 * `renderDataSourceRow` and passes these on to the base.
 */
export interface VisitRowArguments extends RowRenderArguments<Visit> {
  visitRowProps?: Partial<VisitRowProps>;
  rowComponent?: ComponentType<VisitRowProps>;
}

/**
 * `renderDataSourceEmptyList` picks from these by two questions: whether a picture is wanted, and
 * whether the list is empty by itself or by its filters.
 */
export interface EmptyVisitListOptions extends EmptyListArguments {
  /** For a list without any visit. */
  emptyIcon?: string;
  emptyMessage?: string;
  emptyIconStyle?: StyleInput;
  /** For a list whose filters match none. */
  noItemsFoundIcon?: string;
  noItemsFoundMessage?: string;
  /** Shows the picture `emptyImage` in place of the icons. */
  imageMode?: boolean;
  emptyImage?: string;
}

/** The base of every list of visits: its rows, the selected one, the filter bar, and what an empty list says. */
export const VisitViewPanel = componentFactory(
  'VisitViewPanel',
  ({ Parent }) =>
    class VisitViewPanel extends Parent<VisitViewPanelProps, VisitViewPanelState> {
      static override styleSheet = visitViewPanelStyles;

      // Rows offer the controls of those operations that the list defines.
      onSelectVisit?(selection: VisitSelection): unknown;
      onStartVisit?(press: VisitPress): unknown;
      /**
       * `skipDialog` is set when the person has already confirmed in the cancel drawer.
       */
      onDeclineVisit?(press: VisitPress & { skipDialog?: boolean }): unknown;
      onDownloadVisit?(press: VisitPress): unknown;
      onReScheduleVisit?(press: VisitPress): unknown;
      onOpenSideBarToTab?(request: VisitTabRequest): unknown;

      /**
       * The last part is given on the first resolve only. Given on later ones too, it would
       * overwrite the mark and the spinner that `selectVisit` sets.
       */
      override resolveState(context: ResolveContext<VisitViewPanelProps>): Values {
        const { state, selectors, initial } = context;
        const currentVisit = selectors.getCurrentVisit(state);
        return this.own(
          super.resolveState(context),
          {
            currentVisit,
            selectedVisitID: selectors.getCurrentVisitID(state),
            sidebarMode: selectors.getCurrentSidebarMode(state),
          },
          initial && {
            // The session may still hold what was opened beside an earlier page.
            currentSelectedVisit:
              this.isMobileView || this.getApp()?.isSideBarOpen() ? currentVisit : undefined,
            isLoadingVisitIntoSession: false,
          },
        );
      }

      /**
       * Once the session's side bar mode becomes 'unknown', no row stays marked.
       */
      onStateUpdated_sidebarMode(mode: string) {
        if (mode === 'unknown') this.setState({ currentSelectedVisit: undefined });
      }

      // ---------------------------------------------------------------- what a person does

      selectVisitAction(visit: Visit): Promise<boolean> {
        // Calls the store's function, not the method below that has the same name, with the panel
        // as its `this`.
        return selectVisit.call(this, visit);
      }

      /** Marks the row and loads its visit into the session. Answers whether that holds it; a failure is shown. */
      async selectVisit(visit: Visit): Promise<boolean> {
        // Set before the load is awaited, so that the pressed row shows its spinner at once.
        this.setState({ currentSelectedVisit: visit, isLoadingVisitIntoSession: true });
        // A rejection becomes false, so callers test the answer and need no catch of their own.
        const isSelected = await this.runNamedAction('selectVisit', visit).catch(() => false);
        // A row that was pressed meanwhile keeps its own mark and spinner.
        const { currentSelectedVisit: marked = visit, currentVisit } = this.state;
        // If visit 5 is pressed and then 7, the answer for 5 finds 7 marked and changes nothing.
        // If the mark was cleared meanwhile, the default above makes the test pass, so the spinner
        // still ends. After a failure the mark goes back to the visit that the session holds, if
        // there is one.
        if (marked.id === visit.id) {
          const currentSelectedVisit = isSelected ? visit : currentVisit;
          this.setState({ currentSelectedVisit, isLoadingVisitIntoSession: false });
        }
        return isSelected;
      }

      /** No row takes a press meanwhile: a second start could overtake this one, and call another patient. */
      override async startVisit(visit: Visit, isPatient?: boolean, navigate?: boolean): Promise<void> {
        // Rows read the same name 'start' through `isWaiting`, so the two have to be changed
        // together.
        await this.waitOn('start', () => super.startVisit(visit, isPatient, navigate));
      }

      /**
       * Leaving the side bar is settled first, then the owner is asked, and only then are the
       * filters taken over and the list loaded. An owner that answers false therefore keeps the
       * old filters and rows, though the side bar may have closed already.
       */
      async onVisitFiltersChanged(change: VisitFiltersChange): Promise<unknown> {
        // The side bar and its visit stay when the person chooses to finish what they are writing there.
        if (await this.mayLeaveSideBar()) {
          void this.getApp()?.toggleSideBar(false);
          void this.resetVisit();
        }
        // Only false itself stops the change; a callback that returns nothing lets it go on.
        if (this.callProvidedCallback('onFiltersChanged', change) === false) return false;
        // Has to come before the restart, because a load may read its filters from the state, as
        // the visit history does.
        this.setStatePassive({ filters: change.filters });
        return this.restartDataSource();
      }

      /**
       * A phone asks in a drawer, whose answer arrives in `onCancelVisitDrawerResult`. Elsewhere
       * the list's own operation is called without `skipDialog`, which leaves the question to it.
       */
      onCancelVisit({ visit }: VisitPress): unknown {
        return this.isMobileView ? this.showCancelVisitDrawer(visit) : this.onDeclineVisit?.({ visit });
      }

      /**
       * Any action other than 'submit' leaves the visit as it is. A failed decline is caught here,
       * so the drawer's caller doesn't see it.
       */
      override async onCancelVisitDrawerResult({ action, visit }: DrawerResult): Promise<void> {
        try {
          if (action === 'submit') await this.onDeclineVisit?.({ visit, skipDialog: true });
        } catch {
          // The refusal was shown, and the visit stays listed.
        }
      }

      // ---------------------------------------------------------------- rows

      override renderDataSourceRow({
        item: visit,
        index,
        key,
        visitRowProps = { showReassignButton: true },
        rowComponent: Row = VisitRow,
      }: VisitRowArguments): ReactNode {
        const { isPatient, currentSelectedVisit, isLoadingVisitIntoSession } = this.state;
        // Without a marked visit the right side is undefined, which equals no visit's id, so no
        // row is selected.
        const isSelected = visit.id === currentSelectedVisit?.id;
        // The order of the props matters: `visitRowProps` can replace those above it, but not
        // `index` and `onSelect` below it. `onDecline` is passed only if the list defines
        // `onDeclineVisit`; otherwise the row would offer a cancel that does nothing.
        return (
          <Row
            key={key}
            visit={visit}
            isPatient={isPatient}
            forcePatientView={isPatient}
            showWaitingTime
            isSelected={isSelected}
            isLoading={isSelected && isLoadingVisitIntoSession}
            waiting={this.isWaiting('start')}
            onDecline={this.onDeclineVisit && this.onCancelVisit}
            onStart={this.onStartVisit}
            onDownload={this.onDownloadVisit}
            onReSchedule={this.onReScheduleVisit}
            onOpenSideBarToTab={this.onOpenSideBarToTab}
            {...visitRowProps}
            index={index}
            onSelect={this.onSelectVisit}
          />
        );
      }

      override renderDataSourceSeparator(args: { key: string; extraStyle?: StyleInput }): ReactNode {
        return this.props.hideRowSeparator ? null : super.renderDataSourceSeparator(args);
      }

      override hideDataSourceLoadingPlaceholder(): boolean {
        return false;
      }

      // ---------------------------------------------------------------- the filter bar

      _shouldRenderFilterBar({ hasVisits }: { hasVisits?: boolean } = {}): boolean {
        // `showSearchBar` can rule the bar out even when it is forced. `hasVisits` is undefined
        // when it isn't passed, which counts as no visits.
        return this.state.showSearchBar && Boolean(this.props.forceFilterBar || hasVisits);
      }

      /**
       * `onChange` comes last, so the given options can't lead changes past
       * `onVisitFiltersChanged`. Lists that want other filters override `renderFilterBar` and
       * receive this handler among its options.
       */
      _renderFilterBar(options?: VisitFilterBarProps): ReactNode {
        return this.renderFilterBar({ ...options, onChange: this.onVisitFiltersChanged });
      }

      /**
       * The search field also hides while the side bar is open, whatever the options say. The test
       * id stands before the options, so they can replace it.
       */
      renderFilterBar(options: VisitFilterBarProps): ReactNode {
        return (
          <VisitFilterBar
            testID="visitViewPanelVisitFilterBarTestID"
            {...options}
            hideSearchFilter={options.hideSearchFilter || this.getApp()?.isSideBarOpen()}
          />
        );
      }

      // ---------------------------------------------------------------- an empty list

      _shouldRenderEmptyRoomMessage(): boolean {
        // True chooses the message for a list that has no items at all, false the one for filters
        // that match none. A derived list can override this to choose differently.
        return !this.dataSourceHasAnyItems();
      }

      /**
       * Each picture needs two assets: for 'reception-desk' a phone takes that name, and other
       * views take 'reception-desk-desktop'. Image mode therefore requires a name.
       */
      renderEmptyImage(name: string | undefined, message: string | undefined): ReactNode {
        return (
          <ContainerView style={this.style('noItemsContainer')}>
            <Image
              source={getMediaAsset(this.isMobileView ? `${name}` : `${name}-desktop`)}
              resizeMode="contain"
              style={this.style('noItemsImage')}
            />
            <AdvancedText style={this.style('noItemsFoundText')}>{message}</AdvancedText>
          </ContainerView>
        );
      }

      /**
       * Image mode is decided first and draws the same picture in both cases; just the message
       * differs. Without it, unmatched filters get an icon and a message, and an empty room also
       * greets the person.
       */
      override renderDataSourceEmptyList(options: EmptyVisitListOptions = {}): ReactNode {
        const {
          emptyIcon = 'desk-with-monitor',
          emptyMessage,
          noItemsFoundIcon,
          noItemsFoundMessage,
        } = options;
        const isEmptyRoom = this._shouldRenderEmptyRoomMessage();
        if (options.imageMode) {
          return this.renderEmptyImage(options.emptyImage, isEmptyRoom ? emptyMessage : noItemsFoundMessage);
        }
        if (!isEmptyRoom) {
          return (
            <ContainerView style={this.style('noItemsFoundContainer')}>
              <Icon icon={noItemsFoundIcon} style={this.style('noItemsFoundIcon')} />
              <AdvancedText style={this.style('noItemsFoundText')}>{noItemsFoundMessage}</AdvancedText>
            </ContainerView>
          );
        }
        // `||` rather than `??`, so that an empty first name also falls back to the general term.
        const first_name = this.state.currentUser?.first_name || this.langTerm('no_name');
        return (
          <ContainerView style={this.style('emptyRoomMessageContainer')}>
            <Icon icon={emptyIcon} style={this.style('emptyRoomMessageIcon', options.emptyIconStyle)} />
            <AdvancedText style={this.style('emptyRoomMessageTitle')}>
              {this.langTerm('hi_first_name', { first_name })}
            </AdvancedText>
            <AdvancedText style={this.style('emptyRoomMessageText')}>{emptyMessage}</AdvancedText>
          </ContainerView>
        );
      }

      /**
       * A caller can pass `hasVisits` to decide about the bar itself; by default the data source
       * tells whether there is something to filter.
       */
      override renderContent({
        children,
        hasVisits = this.dataSourceHasItemsForFiltering(),
      }: {
        children?: ReactNode;
        hasVisits?: boolean;
      }): ReactNode {
        // Only the initial load replaces the list with the spinner and holds the children back.
        // Other loads leave the rows in place, and the filter bar doesn't depend on this at all.
        const isLoading = this.isWaiting('data', 'initial');
        return (
          <>
            {this._shouldRenderFilterBar({ hasVisits }) && this._renderFilterBar()}
            <ContainerView
              className="rarezeAppAvoidSideBar"
              style={this.style('contentContainer', !isLoading && 'contentContainerWithVisits')}
            >
              {isLoading ? <LoadingSpinner size="large" /> : this.renderDataSource()}
              {!isLoading && children}
            </ContainerView>
          </>
        );
      }
    },
  { parent: PanelBase, mixins: [VisitListSource, Drawers, VideoChatActions] },
);
/**
 * The factory yields a constant, which can't serve as a type, so the instance type is exported
 * under the same name.
 */
export type VisitViewPanel = InstanceType<typeof VisitViewPanel>;
