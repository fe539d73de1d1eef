/*
 * Registers the home page of a practice's staff. The route may first send a visitor elsewhere;
 * then the state settles the opening tab from `areaMode` and the user's roles, and mounting loads
 * the personal views and writes that tab to the history. Later a tab changes by a press in the
 * pager or by a new `areaMode`, and both go through `_showTab`. The waiting room panel stays
 * mounted behind the other tabs and reports its total, which feeds the count on its tab and the
 * sound.
 */
import { Fragment, type ReactNode } from 'react';
import { createExpressRoom, ExpressRoomButton, staffMenuItem } from '@/app/chrome';
import {
  AdvancedText,
  Button,
  ContainerView,
  Icon,
  LoadingSpinner,
  NotificationNumberBubble,
  Pager,
  type Tab,
  type TabPress,
} from '@/app/kit';
import { Drawers, ProviderHomeBasePage, unpinSideBar } from '@/app/visits';
import { ManagedWaitingRoomPanel, WAITING_ROOM_AREA } from '@/app/waiting-room';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { setPageTitle } from '@/platform';
import { isSchedulerUser, type PreferenceName, type User } from '@/store';
import { HOME_PANELS } from './home-panels';
import {
  chooseHomeTab,
  getFirstHomeTab,
  HOME_TAB_IDS,
  HOME_TABS,
  type HomeTabID,
  isOnlyAdvocate,
  listHomeTabs,
} from './home-tabs';
import { waitingRoomStyles } from './waiting-room-styles';

interface WaitingRoomPageProps {
  /** The tab to show. */
  areaMode?: string | null;
  /** The place inside that tab. */
  areaSubMode?: string | number | null;
}

interface WaitingRoomPageState {
  currentUser?: User;
  practiceID?: number;
  /** The practice, until its personal views have been read. */
  unreadViewsOf?: number;
  isSchedulingEnabled: boolean;
  enableExpressRoom: boolean;
  /**
   * Needs both the practice's setting and the user's own preference.
   */
  isExpressEnabled: boolean;
  playAudioAlert: boolean;
  activeTabID: HomeTabID;
  waitingRoomVisitCount: number;
}

const route: RouteDeclaration = {
  area: 'waitingRoom',
  title: { term: 'waiting_room' },
  // Follows the rule that picks the opening tab, so title and tab agree: for a scheduler,
  // 'waiting-room' gives the title of 'appointments', and a missing or unknown name falls back to
  // the person's first tab.
  headTitle({ state, selectors }) {
    const user = selectors.getCurrentUser(state);
    return {
      term: HOME_TABS[chooseHomeTab(state.ui.intentParams['areaMode'], user) ?? getFirstHomeTab(user)].term,
    };
  },
  firstInFlow: true,
  // Returns the place to go instead of this page, or undefined to stay. The order counts: a
  // waiting redirect wins over everything, then patients go to their own home, and only then are
  // past visits considered. On a phone, 'visit-history' with a visit ID leads to the history page;
  // without the ID the visitor stays here.
  willMount({ useRedirectBackRoute: takeRedirect, state, selectors, isMobileView }) {
    const { areaMode, visitID } = state.ui.intentParams;
    const wanted = takeRedirect();
    if (wanted) return wanted;
    if (selectors.isCurrentUserAPatient(state)) return { flow: 'patientHome' };
    // On a phone, past visits have a page of their own, which opens the one that a link names.
    const isPastVisit = isMobileView && visitID && areaMode === 'visit-history';
    return isPastVisit ? { flow: 'visitHistory', page: 'VisitHistoryPage' } : undefined;
  },
  sideMenuItem: staffMenuItem({ order: 10, icon: 'fal-fa-chalkboard-user' }),
};

/** The home of everybody who works for a practice: tabs on wide views, the waiting room alone on a phone. */
pageFactory(
  waitingRoomStyles,
  'WaitingRoomPage',
  ({ Parent }) =>
    class WaitingRoomPage extends Parent<WaitingRoomPageProps, WaitingRoomPageState> {
      /**
       * The active tab and the count are given only on the initial call. From then on they belong
       * to `setState`, so a change in the store neither moves the user back to the first tab nor
       * clears the count.
       */
      override resolveState(context: ResolveContext<WaitingRoomPageProps>): Values {
        const { state, selectors, props, initial } = context;
        const currentUser = selectors.getCurrentUser(state);
        const practice = selectors.getCurrentPractice(state);
        const prefers = (name: PreferenceName) => Boolean(selectors.getUserPreferenceValue(state, name));
        return this.own(
          super.resolveState(context),
          {
            currentUser,
            practiceID: practice?.id,
            unreadViewsOf: selectors.getSelectedFilterViewID(state) === null ? practice?.id : undefined,
            isSchedulingEnabled: Boolean(selectors.getPracticePreferenceValue(state, 'scheduling_enabled')),
            enableExpressRoom: Boolean(
              selectors.getPracticeConfigEnablement(state, 'feature_flag_enable_express_rooms'),
            ),
            isExpressEnabled: Boolean(practice?.express_enabled) && prefers('express_enabled'),
            playAudioAlert: prefers('audio_waiting_room'),
          },
          initial && {
            activeTabID: chooseHomeTab(props.areaMode, currentUser) ?? getFirstHomeTab(currentUser),
            waitingRoomVisitCount: 0,
          },
        );
      }

      override componentMounting() {
        super.componentMounting();
        this.loadPersonalFilterViews();
        // The history gets the tab that was really chosen, since `areaMode` may be missing or may
        // say 'waiting-room' for somebody who starts elsewhere.
        const shown = { areaMode: this.getState('activeTabID') };
        this.pushNewRouteToHistory(shown, shown);
      }

      override componentUnmounting() {
        unpinSideBar(this);
        super.componentUnmounting();
      }

      // ---------------------------------------------------------------- personal views

      /** To read them as soon as `practiceID` changes would be too early: the store is emptied once more after that. */
      onStateUpdated_unreadViewsOf(practiceID: number | undefined, _previous: unknown, initial: boolean) {
        // An undefined value means that a view has been selected or that there is no practice, and
        // neither calls for loading. The initial call is skipped because `componentMounting` has
        // already started the first reading.
        if (practiceID && !initial) this.loadPersonalFilterViews();
      }

      /** A failure is shown, and the waiting room opens without the views. */
      loadPersonalFilterViews(): void {
        // The action runs under the name that `renderWorkspace` asks about to show its spinner.
        // Without a practice nothing is started.
        const { practiceID } = this.state;
        if (practiceID) void this.runNamedAction('loadPersonalFilterViews', practiceID);
      }

      async loadPersonalFilterViewsAction(practiceID: number): Promise<void> {
        const answer = await this.rarezeAPI('getPersonalFilterViews', { practiceID });
        const store = this.getStore();
        if (!answer || !store) return;
        // Read after the answer has arrived, so a view selected in the meantime is kept. Otherwise
        // the first view marked as default wins, and without one the waiting room area: with views
        // 4 and 9, of which 9 is the default, an empty selection becomes 9.
        const selectedFilterViewID =
          store.getState().data.session.selectedFilterViewID ??
          answer.data.personal_filter_views?.find((view) => view.default)?.id ??
          WAITING_ROOM_AREA;
        void store.multiDispatchUpdate({ data: answer.data });
        await this.enterSession({ selectedFilterViewID });
      }

      // ---------------------------------------------------------------- tabs

      onWaitingRoomDataSourceItemsUpdated({ totalInSet = 0 }: { totalInSet?: number }): void {
        // The old count is taken before `setState`, to compare the new total with it. Going from 2
        // to 3 plays the sound, from 3 to 2 does not. The count begins at 0, so the first report
        // of a room that isn't empty sounds as well, if the user wants alerts.
        const { playAudioAlert, waitingRoomVisitCount } = this.state;
        this.setState({ waitingRoomVisitCount: totalInSet });
        if (playAudioAlert && totalInSet > waitingRoomVisitCount)
          this.getApp()?.playSound('audio/visit-appears-notification-sound.mp3');
      }

      /** "waiting-room" can lead to another tab. Showing that stores its own name, by which the rows of visits go. */
      onPropUpdated_areaMode(areaMode: string | null | undefined, _previous: unknown, initial: boolean) {
        // Compares the raw `areaMode`, not the resolved tab, with the active one. An advocate on
        // 'new-patient' who follows a link to 'waiting-room' resolves to 'new-patient' again, yet
        // the names differ, so the tab is shown anew and its real name recorded. An unknown name
        // resolves to nothing and leaves the tab as it is.
        const tabID = chooseHomeTab(areaMode, this.state.currentUser);
        if (!initial && tabID && areaMode !== this.state.activeTabID) this._showTab(tabID);
      }

      _showTab(activeTabID: HomeTabID): void {
        const headTitle = this.langTerm(HOME_TABS[activeTabID].term);
        this.toggleSideBar(false, true);
        // Comes before the new tab, which may open a visit at once.
        void this.resetVisit();
        // Taken before the state changes, so that the history still knows the tab being left.
        const before = { areaMode: this.state.activeTabID };
        this.setState({ activeTabID });
        this.pushNewRouteToHistory({ areaMode: activeTabID }, before);
        setPageTitle(this.getNavigationService()?.getHeadTitle(headTitle) ?? headTitle);
        this.triggerAnalyticsPage({ areaMode: activeTabID, headTitle });
      }

      onPageChange({ tabIndex }: TabPress): void {
        const areaMode = HOME_TAB_IDS[tabIndex]!;
        this._showTab(areaMode);
        // The other parameters are kept, but `areaSubMode` is cleared, because it names a place
        // inside the tab that was left.
        this.getStore(({ state, actions, dispatch }) =>
          dispatch(actions.updateUIIntentParams({ ...state.ui.intentParams, areaMode, areaSubMode: null })),
        );
      }

      /**
       * Answers whether the press may go on. On a refusal from the side bar nothing is closed and
       * the visit stays current.
       */
      async onWaitingRoomTabPress(): Promise<boolean> {
        if (!(await this.mayLeaveSideBar())) return false;
        this.toggleSideBar(false);
        void this.resetVisit();
        return true;
      }

      getPagerTabs(): Tab[] {
        const { currentUser, isSchedulingEnabled } = this.state;
        const shown = listHomeTabs(currentUser, {
          // A phone has no room for the calendar.
          isSchedulingEnabled: isSchedulingEnabled && !this.isMobileView,
          isMobilePlatform: this.isMobilePlatform,
        });
        // Hidden tabs stay in the list, so that an index means the same here, in `activeTab` and
        // in `onPageChange`: 'appointments' is 3 even for a scheduler who sees no other button.
        return HOME_TAB_IDS.map((id) => {
          const { term, icon, testID } = HOME_TABS[id];
          const tab = { caption: this.langTerm(term), icon, testID, hidden: !shown.includes(id) };
          return id === 'waiting-room'
            ? { ...tab, onPress: this.onWaitingRoomTabPress, renderExtra: this.renderVisitCount }
            : tab;
        });
      }

      // ---------------------------------------------------------------- drawing

      renderVisitCount(): ReactNode {
        return (
          <NotificationNumberBubble
            count={this.state.waitingRoomVisitCount}
            maxDigits={2}
            style={this.style('notificationBubble')}
            testID="waitingRoomCount"
          />
        );
      }

      renderWaitingRoom(hidden = false): ReactNode {
        return (
          <ManagedWaitingRoomPanel
            hidden={hidden}
            onDataSourceItemsUpdated={this.onWaitingRoomDataSourceItemsUpdated}
          />
        );
      }

      /** The waiting room stays, and counts, behind every other tab. */
      renderPage(): ReactNode {
        const { activeTabID, currentUser: user } = this.state;
        const facts = {
          user,
          areaSubMode: this.props.areaSubMode,
          advocateStyle: this.style('advocateContainer'),
        };
        // The key changes with the tab, so React discards the old panel and mounts a fresh one.
        // The waiting room stands outside the keyed fragment and keeps its place and state.
        return (
          <>
            {this.renderWaitingRoom(activeTabID !== 'waiting-room')}
            <Fragment key={activeTabID}>
              {activeTabID !== 'waiting-room' && HOME_PANELS[activeTabID](facts)}
            </Fragment>
          </>
        );
      }

      renderExpressButtons(): ReactNode {
        const { currentUser, practiceID, isExpressEnabled, enableExpressRoom } = this.state;
        if (!practiceID || !isExpressEnabled || isOnlyAdvocate(currentUser)) return null;
        // The row runs from right to left: the room button, if enabled, comes rightmost, and the
        // visit button to its left is the first to wrap out of sight.
        return (
          <ContainerView style={this.style('expressButtons')}>
            <ContainerView style={this.style('expressEdge')} />
            {enableExpressRoom && (
              <ContainerView style={this.style('expressButton')}>
                <ExpressRoomButton />
              </ContainerView>
            )}
            <ContainerView style={this.style('expressButton')}>
              <Button
                caption={this.langTerm('express_visit')}
                theme={enableExpressRoom ? 'white' : 'default'}
                testID="flitvisitButton"
                onPress={() => createExpressRoom.call(this, practiceID)}
              />
            </ContainerView>
          </ContainerView>
        );
      }

      /** Schedulers see no visits, and their calendar needs a wide view. */
      _renderDeskNotice(): ReactNode {
        return (
          <ContainerView style={this.style('deskNotice')}>
            <Icon icon="fal-fa-calendar-alt" style={this.style('deskNoticeIcon')} />
            <AdvancedText style={this.style('deskNoticeText')}>
              {this.langTerm('scheduling_needs_a_desk')}
            </AdvancedText>
          </ContainerView>
        );
      }

      /**
       * The first match wins. On a phone, somebody who is both scheduler and advocate gets the
       * notice, a physician the waiting room alone, and a person who is only an advocate still
       * gets the pager with its tabs.
       */
      renderWorkspace(): ReactNode {
        if (this.isWaiting('loadPersonalFilterViews')) {
          return (
            <ContainerView style={this.style('loadingSpinnerContainer')}>
              <LoadingSpinner size="large" />
            </ContainerView>
          );
        }
        const { currentUser, activeTabID } = this.state;
        if (this.isMobileView && isSchedulerUser(currentUser)) return this._renderDeskNotice();
        if (this.isMobileView && !isOnlyAdvocate(currentUser)) return this.renderWaitingRoom();
        return (
          <Pager
            tabs={this.getPagerTabs()}
            activeTab={HOME_TAB_IDS.indexOf(activeTabID)}
            tabStyle={this.style('tab')}
            tabIconStyle={this.style('tabIcon')}
            tabContainerStyle={this.style('tabContainer')}
            pageContainerStyle={this.style('pageContainer')}
            pagerBarRenderExtra={this.renderExpressButtons}
            renderPage={this.renderPage}
            onPageChange={this.onPageChange}
          />
        );
      }

      /**
       * The drawers are drawn beside the workspace, not inside it, so they are there even while it
       * shows only the spinner or the notice.
       */
      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('main')}>
            {this.renderWorkspace()}
            {this.renderDrawers()}
          </ContainerView>,
        );
      }
    },
  () => ({ providerHome: route }),
  { parent: ProviderHomeBasePage, mixins: [Drawers] },
);
