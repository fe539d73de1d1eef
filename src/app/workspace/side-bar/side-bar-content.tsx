import type { ReactNode } from 'react';
import {
  ContainerView,
  LoadingSpinner,
  Modal,
  ModalStackHandler,
  NotificationExclamationBubble,
  NotificationNumberBubble,
  Pager,
  type Tab,
} from '@/app/kit';
import { UserCard } from '@/app/people';
import { VideoChatActions } from '@/app/visits';
import {
  componentFactory,
  ModalManager,
  Overlay,
  type ResolveContext,
  type Style,
  type StyleInput,
  type Values,
} from '@/framework';
import { isAttendeeUser, isPatientUser, isVisitOver, type User, type Visit } from '@/store';
import { sideBarContentStyles } from './side-bar-content-styles';
import { SIDE_BAR_PAGES } from './side-bar-pages';
import { isChartDue, listSideBarTabs, SIDE_BAR_TABS, type SideBarTabID } from './side-bar-tabs';

interface SideBarContentState {
  currentUser?: User;
  visit?: Visit;
  patient?: User;
  provider?: User;
  /** Names the visit or the patient that is shown; nothing until the session holds the selected one. */
  subject?: string;
  /** Nothing is selected, nor about to come. */
  isEmpty: boolean;
  isInCall: boolean;
  tabIDs: readonly SideBarTabID[];
  /** The tab that was chosen last. It is remembered while it isn't offered. */
  activeTabID?: string;
  isVisible?: boolean;
  /** Only the tabs show, which leaves the call more room. */
  isCollapsed?: boolean;
}

/** From one visit to the next nothing is selected for a moment. Milliseconds. */
const EMPTY_TIME = 100;

const toList = (...ids: SideBarTabID[]) => ids;

interface SideBarPageProps {
  patient?: User;
  children?: ReactNode;
}

/** One tab of one visit or patient. What is under way in it must not lead away from the next. */
const SideBarPage = componentFactory(
  'SideBarPage',
  ({ Parent }) =>
    class SideBarPage extends Parent<SideBarPageProps> {
      override provideContext(): Values {
        return { ...super.provideContext(), place: this };
      }

      override getPlace() {
        return this;
      }
    },
);

/** What wide views show beside the page: the selected visit or patient, a tab for each side of them. */
export const SideBarContent = componentFactory(
  'SideBarContent',
  ({ Parent }) =>
    class SideBarContent extends Parent<object, SideBarContentState> {
      static override styleSheet = sideBarContentStyles;

      override provideContext(): Values {
        return { ...super.provideContext(), sidebar: this, modalContext: this };
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const mode = selectors.getCurrentSidebarMode(state);
        const visit = selectors.getCurrentVisit(state);
        const isOfPatient = mode === 'patient';
        const patient = isOfPatient
          ? selectors.getCurrentlySelectedPatient(state)
          : selectors.getCurrentVisitPatient(state);
        const isLoaded = isOfPatient
          ? patient
          : visit && visit.id === selectors.getCurrentlySelectedVisitID(state);
        return this.own(super.resolveState(context), {
          currentUser: selectors.getCurrentUser(state),
          visit,
          patient,
          provider: selectors.getCurrentVisitProvider(state),
          subject: isLoaded ? (isOfPatient ? `patient ${patient?.id}` : `visit ${visit?.id}`) : undefined,
          isEmpty: mode === 'unknown',
          isInCall: mode === 'active-visit',
          tabIDs: this.memoize(toList, ...(isLoaded ? listSideBarTabs(state, selectors) : [])),
        });
      }

      /** A dialog that was opened for one patient must not be answered for the next. */
      onStateUpdated_subject() {
        this.popAllModals();
      }

      /** Closes the side bar when what was selected could not be loaded, or has gone. */
      onStateUpdated_isEmpty(isEmpty: boolean) {
        if (isEmpty) this.delay(this._closeEmpty, EMPTY_TIME, 'close');
      }

      _closeEmpty(): void {
        const { isEmpty, isVisible } = this.state;
        if (isEmpty && isVisible) this.toggleSideBar(false, true);
      }

      /** A visit that has ended leaves its room to the list, once what is being written about it is finished. */
      onStateUpdated_visit(visit: Visit | undefined, before: Visit | undefined) {
        const hasEnded = visit?.id === before?.id && isVisitOver(visit) && !isVisitOver(before);
        if (!hasEnded || !this.state.isVisible || this.getApp()?.hasEntries()) return;
        this.toggleSideBar(false);
        // A pinned side bar stays, with its visit.
        if (!this.state.isVisible) void this.resetVisit();
      }

      onStateUpdated_isInCall() {
        this.setState({ isCollapsed: false });
      }

      /** Fits the dialogs of its panels to the width of the page. */
      childStyleHelper(
        child: unknown,
        { styleName, style }: { styleName?: string; style: Style },
      ): StyleInput {
        const isDialogBox = child instanceof Modal && styleName === 'container';
        return isDialogBox ? [style, this.style('containerModalOverride')] : style;
      }

      // ---------------------------------------------------------------- what the application calls

      onVisibilityChange(isVisible: boolean): void {
        this.popAllModals();
        this.setState({ isVisible, isCollapsed: false });
      }

      selectTab(activeTabID?: string): void {
        this.setState({ activeTabID });
      }

      // ---------------------------------------------------------------- tabs

      getActiveTabID(): SideBarTabID | undefined {
        const { tabIDs, activeTabID } = this.state;
        return tabIDs.find((id) => id === activeTabID) ?? tabIDs[0];
      }

      /** The active tab closes the side bar, or collapses it during a call. False: the pager follows this state. */
      onTabPress(tabID: SideBarTabID): false {
        const isActive = tabID === this.getActiveTabID();
        if (this.state.isInCall) {
          this.setState({ activeTabID: tabID, isCollapsed: isActive && !this.state.isCollapsed });
        } else if (isActive) {
          void this.closeSideBar();
        } else {
          this.selectTab(tabID);
          this.getStore(({ state, actions, dispatch }) =>
            dispatch(actions.updateUIIntentParams({ ...state.ui.intentParams, sidebarTab: tabID })),
          );
        }
        return false;
      }

      async closeSideBar(): Promise<void> {
        if (!(await this.mayLeaveSideBar())) return;
        this.toggleSideBar(false, true);
        await this.resetVisit();
      }

      collapseSideBar(): void {
        this.setState({ isCollapsed: this.state.isInCall });
      }

      hasUnreadChat(): boolean {
        const { visit, isCollapsed } = this.state;
        return (
          Boolean(visit?.chat_unread_message_count) && (this.getActiveTabID() !== 'chat' || !!isCollapsed)
        );
      }

      renderBadge(tabID: SideBarTabID, active: boolean): ReactNode {
        const { visit, isCollapsed } = this.state;
        const isSeen = active && !isCollapsed;
        const style = this.style('notificationBubble', isSeen && 'notificationBubbleActive');
        if (tabID === 'attachments')
          return <NotificationNumberBubble count={visit?.attachments?.length} style={style} />;
        const needsAttention =
          (tabID === 'chart' && isChartDue(visit)) || (tabID === 'chat' && this.hasUnreadChat());
        return needsAttention && <NotificationExclamationBubble style={style} testID={`${tabID}Badge`} />;
      }

      getTabs(): Tab[] {
        return this.state.tabIDs.map((tabID) => {
          const { icon, term, testID } = SIDE_BAR_TABS[tabID];
          const hasUnread = tabID === 'chat' && this.hasUnreadChat();
          return {
            icon,
            testID,
            tooltip: this.langTerm(term),
            label: hasUnread
              ? `${this.langTerm(term)}. ${this.langTerm('visit_has_unread_messages')}`
              : undefined,
            tooltipSide: 'left',
            onPress: () => this.onTabPress(tabID),
            renderExtra: ({ active }) => this.renderBadge(tabID, active),
          };
        });
      }

      // ---------------------------------------------------------------- drawing

      renderPatientHeader(): ReactNode {
        const { currentUser, patient, provider } = this.state;
        const isPatient = isPatientUser(currentUser);
        const isStaff = !isPatient && !isAttendeeUser(currentUser);
        return (
          <ContainerView style={this.style('headerContainer')} testID="sideBarHeader">
            <UserCard
              user={isPatient ? provider : patient}
              size="medium"
              avatarSize="xxmedium"
              layout="row"
              hiddenFields={isStaff ? [] : ['phone', 'email', 'guardianContact']}
            />
          </ContainerView>
        );
      }

      renderPage(): ReactNode {
        const { subject, patient, visit, isCollapsed = false } = this.state;
        if (!subject) {
          return (
            <ContainerView style={this.style('spinner')}>
              <LoadingSpinner size="large" />
            </ContainerView>
          );
        }
        const tabID = this.getActiveTabID();
        const facts = {
          patient,
          isCollapsed,
          isVisitOver: isVisitOver(visit),
          collapseSideBar: this.collapseSideBar,
        };
        return (
          <>
            {this.renderPatientHeader()}
            {tabID && (
              <ContainerView
                key={`${subject} ${tabID}`}
                style={this.style('pageContainer')}
                inert={this.isModalActive()}
              >
                <SideBarPage patient={patient}>
                  {SIDE_BAR_PAGES[tabID]({ ...facts, title: this.langTerm(SIDE_BAR_TABS[tabID].term) })}
                </SideBarPage>
              </ContainerView>
            )}
          </>
        );
      }

      override render(): ReactNode {
        const { tabIDs, isVisible, isCollapsed } = this.state;
        const activeTabID = this.getActiveTabID();
        return (
          <Overlay containerStyle={this.style('sideBar', isCollapsed && 'sideBarCollapsed')}>
            <Pager
              testID="sideBar"
              pagerBarPlacement="east"
              showCaptions={false}
              tabs={this.getTabs()}
              activeTab={activeTabID ? tabIDs.indexOf(activeTabID) : 0}
              disabled={this.isModalActive()}
              // Hidden panels must load nothing, and mark no message as read.
              renderPage={() => isVisible && this.renderPage()}
              pageContainerStyle={this.style('pageArea', isCollapsed && 'pageAreaCollapsed')}
              tabBarStyle={this.style('tabBar')}
              tabStyle={this.style('tabStyle')}
              tabIconStyle={this.style('tabIconStyle')}
              activeTabStyle={this.style(!isCollapsed && 'activeTabStyle')}
              activeTabIconStyle={this.style(!isCollapsed && 'activeTabIconStyle')}
            />
            <ModalManager modals={this.getModals()} autoClose={false} style={this.style('modalManager')} />
          </Overlay>
        );
      }
    },
  { mixins: [ModalStackHandler, VideoChatActions] },
);
