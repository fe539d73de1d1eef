/*
 * Shows the current user's account as a pager with one page per permitted tab. resolveState
 * filters the table by user and store, and render turns the remembered tab id into a position in
 * the filtered list. A tab is chosen in two ways: through the areaSubMode property, at mounting or
 * later, or by a press, which also writes the id back to the store and reports it to analytics.
 * Both ways go through _show and may hand over to the web UI through checkNUVRedirect.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, PageHeader, Pager, type Tab, type TabPress } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isDesktop, setPageTitle } from '@/platform';
import {
  isAdvocateUser,
  isPatientUser,
  isProviderUser,
  isSchedulerUser,
  isVisitManagerUser,
  type User,
} from '@/store';
import { areObjectsEqualShallow } from '@/utils';
import { AccountPanel } from '../account-panel';
import { accountPath } from '../hand-over';
import { ACCOUNT_TABS, type AccountTab } from './account-tabs';
import { myAccountPanelStyles } from './my-account-panel-styles';

interface MyAccountPanelProps {
  /** The id of the tab to select. */
  areaSubMode?: unknown;
}

interface MyAccountPanelState {
  currentUser: User | undefined;
  tabs: readonly AccountTab[];
  /** The id of the tab: its position changes when other tabs come or go. */
  activeTabID: string | null;
}

/** Staff have their account in a tab of the provider's home, and not on a page of its own. */
export const hasAccountTab = (user: User | undefined, isMobileView: boolean | undefined) =>
  isProviderUser(user) ||
  isSchedulerUser(user) ||
  isAdvocateUser(user) ||
  // On a phone, a visit manager's home has no tabs.
  (isVisitManagerUser(user) && !isMobileView);

/** Every panel of one's own account, each under a tab. */
export const MyAccountPanel = componentFactory(
  'MyAccountPanel',
  ({ Parent }) =>
    class MyAccountPanel extends Parent<MyAccountPanelProps, MyAccountPanelState> {
      static override styleSheet = myAccountPanelStyles;
      /**
       * The default id makes sure that mounting without the property still selects a tab.
       */
      static override defaultProps = { showSpinner: false, areaSubMode: 'personal-info' };

      /**
       * Without a current user the list of tabs is empty. Filtering makes a new array each time,
       * so the previous one is kept while its elements are the same, and the state does not appear
       * to change on every resolve.
       */
      override resolveState(context: ResolveContext<MyAccountPanelProps>): Values {
        const currentUser = context.selectors.getCurrentUser(context.state);
        const tabs = ACCOUNT_TABS.filter(
          ({ shouldShow }) => currentUser && (!shouldShow || shouldShow(currentUser, context)),
        );
        return this.own(super.resolveState(context), {
          currentUser,
          tabs: areObjectsEqualShallow(tabs, this.state.tabs) ? this.state.tabs : tabs,
          ...this.getState({ activeTabID: null }),
        });
      }

      /**
       * Makes the first selection, because onPropUpdated_areaSubMode skips its initial call.
       */
      override componentMounted() {
        super.componentMounted();
        this._selectByProperty(this.props.areaSubMode);
      }

      /**
       * Clears the parameter, so that the last tab pressed does not stay behind in the store after
       * the panel is gone.
       */
      override componentUnmounting() {
        super.componentUnmounting();
        this._writeAreaSubMode(null);
      }

      /**
       * The comparison keeps a press from being handled twice: onPageChange shows the tab before
       * writing its id to the store, and if that id comes back as this property it already matches
       * the active one.
       */
      onPropUpdated_areaSubMode(id: unknown, _previous: unknown, initial: boolean) {
        if (!initial && id !== this.state.activeTabID) this._selectByProperty(id);
      }

      /** Ignores an id that is not in the table: it may come from a link. */
      _selectByProperty(id: unknown): void {
        const tab = ACCOUNT_TABS.find((known) => known.id === id);
        if (!tab) return;
        if (this.state.tabs.includes(tab)) this._show(tab);
        this.checkNUVRedirect(tab);
      }

      /**
       * Remembers the tab and, on desktop, renames the page. The bare caption serves as the title
       * when there is no navigation service or it returns no title.
       */
      _show(tab: AccountTab): void {
        this.setState({ activeTabID: tab.id });
        const caption = this.langTerm(tab.caption);
        if (isDesktop()) setPageTitle(this.getNavigationService()?.getHeadTitle(caption) ?? caption);
      }

      /**
       * Hands on the other intent parameters with the spread and replaces only areaSubMode; null
       * clears it.
       */
      _writeAreaSubMode(areaSubMode: string | null): void {
        this.getStore(({ state, actions, dispatch }) =>
          dispatch(actions.updateUIIntentParams({ ...state.ui.intentParams, areaSubMode })),
        );
      }

      /**
       * The default applies only to an undefined segment, so false survives and prevents the
       * switch. For a patient "personal-info" leads to "patient/my_account/personal_info",
       * "allergies" to "patient/my_account/allergies", and "pharmacy" nowhere.
       */
      checkNUVRedirect({ id, segment = id }: AccountTab): void {
        if (segment) this.switchToNuv(accountPath(this.state.currentUser, segment));
      }

      /**
       * The index counts the tabs on show, not the whole table, so it must be looked up in the
       * state. An index with no tab behind it is ignored.
       */
      onPageChange({ tabIndex }: TabPress): void {
        const tab = this.state.tabs[tabIndex];
        if (!tab) return;
        this._show(tab);
        this._writeAreaSubMode(tab.id);
        this.triggerAnalyticsPage({ areaSubMode: tab.id, headTitle: this.langTerm(tab.caption) });
        this.checkNUVRedirect(tab);
      }

      _renderSideTab(tab: AccountTab, icon: string, active: boolean): ReactNode {
        return (
          <ContainerView style={this.style('row', 'grow')}>
            <ContainerView style={this.style('tabIconBox', active && 'tabIconBoxActive')}>
              <Icon icon={icon} style={this.style('tabIcon', active && 'tabIconActive')} />
            </ContainerView>
            <ContainerView style={this.style('tabTexts')}>
              <AdvancedText style={this.style('text', 'tabCaption')}>
                {this.langTerm(tab.caption)}
              </AdvancedText>
              <AdvancedText style={this.style('smallText')}>{this.langTerm(tab.description)}</AdvancedText>
            </ContainerView>
          </ContainerView>
        );
      }

      /**
       * On a phone the pager gets an icon and a caption to draw. Elsewhere it gets a function
       * instead, which draws icon, caption and description in one row and is told whether the tab
       * is active.
       */
      _getTabs(): Tab[] {
        return this.state.tabs.map((tab) => {
          const icon = (isPatientUser(this.state.currentUser) && tab.patientIcon) || tab.icon;
          return this.isMobileView
            ? { testID: tab.testID, icon, caption: this.langTerm(tab.caption) }
            : { testID: tab.testID, renderExtra: ({ active }) => this._renderSideTab(tab, icon, active) };
        });
      }

      /**
       * Renders nothing until there is both a tab and a user, as when the list of tabs is empty.
       */
      renderPage(tab: AccountTab | undefined): ReactNode {
        const { currentUser } = this.state;
        if (!tab || !currentUser) return null;
        return (
          // The key empties the fields when another person is acted for.
          <ContainerView
            key={`${currentUser.id}/${tab.id}`}
            style={this.style(tab.isFullWidth || this.isMobileView ? 'fullWidth' : 'constrained')}
          >
            {tab.renderPanel(currentUser, this.isMobileView)}
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { currentUser, tabs, activeTabID } = this.state;
        // Until a tab has been remembered the property decides, so the first render already opens
        // the wanted page. An id that is not among the tabs gives -1, which is raised to 0: the
        // first tab is then shown.
        const wanted = activeTabID ?? this.props.areaSubMode;
        const activeTab = Math.max(
          0,
          tabs.findIndex(({ id }) => id === wanted),
        );
        // A phone has no room beside its content: the tabs stand above it, and scroll sideways.
        const layout = this.isMobileView
          ? { tabStyle: this.style('phoneTab'), pageContainerStyle: this.style('phonePage') }
          : {
              pagerBarPlacement: 'west',
              tabBarStyle: this.style('sideBar'),
              tabStyle: this.style('sideTab'),
            };
        return super.render(
          <>
            {hasAccountTab(currentUser, this.isMobileView) && (
              <PageHeader
                pageTitle={this.langTerm('my_account')}
                pageHeaderStyle={this.style('pageHeader')}
              />
            )}
            <Pager
              {...layout}
              style={this.style('pager')}
              tabs={this._getTabs()}
              activeTab={activeTab}
              autoExpand={false}
              renderPage={() => this.renderPage(tabs[activeTab])}
              onPageChange={this.onPageChange}
            />
          </>,
        );
      }
    },
  { parent: AccountPanel },
);
