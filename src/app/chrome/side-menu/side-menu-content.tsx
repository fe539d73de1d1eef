/*
 * Draws a phone menu from the signed-in user, the practice and the route declarations.
 * resolveState copies what it needs from the store into the state, and render works out the user's
 * roles once and hands them to the drawing methods. The entries come from the routes' own
 * sideMenuItem declarations, sorted, with a logout entry added at the end. A press on an entry
 * goes to the web UI, to the entry's own handler or to a navigation, in that order of preference.
 * Logout and doNavigation first call onClose, so the menu is told to close before the screen
 * changes.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, Icon, LayoutContainer, Link } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  type RouteRequest,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { formatVerbiageProp } from '@/language';
import type { RouteInfo, SideMenuArguments } from '@/navigation';
import {
  type CurrentRoute,
  isAdvocateUser,
  isOwnerUser,
  isPatientUser,
  isProviderUser,
  isSchedulerUser,
  type Practice,
  type PreferenceName,
  type User,
  type Visit,
} from '@/store';
import { get } from '@/utils';
import { createExpressRoom } from '../ad-hoc-calls';
import { AvailabilitySwitch } from '../availability-switch/availability-switch';
import { ExpressRoomButton } from '../express-room-button/express-room-button';
import { RequestVisitButton } from '../request-visit-button/request-visit-button';
import { sideMenuStyles } from './side-menu-styles';
import { UserInfo } from './user-info';

/** What a page has declared, as the menu shows it. */
export interface SideMenuEntry extends Partial<RouteInfo> {
  /**
   * Entries are sorted by this in ascending order. The logout entry is added after the sort, so
   * even an entry with 120 stands before it, although logout carries 99.
   */
  order: number;
  icon: string;
  /** Called in place of a navigation to the page. */
  onPress?(entry: SideMenuEntry): unknown;
}

export interface SideMenuContentProps {
  /** Called before the menu leads anywhere. */
  onClose?: Handler;
  /**
   * Receives the complete sorted list, logout included, so a handler that builds a new list has to
   * keep the logout entry if people are still to find it there.
   */
  onGetSideMenuItems?(entries: readonly SideMenuEntry[]): readonly SideMenuEntry[];
}

/**
 * Filled by resolveState. Settings are turned into plain booleans there, while the user, the
 * practice and the route can be missing, so the methods below read those with a fallback.
 */
interface SideMenuContentState {
  currentUser?: User;
  /** Several pages are in the menu only where they are enabled for the account. */
  masterUser?: User;
  practice?: Practice;
  familyAccounts: boolean;
  isUserExpressEnabled: boolean;
  isExpressEnabled: boolean;
  enableExpressRoom: boolean;
  disallowAvailabilityToggling: boolean;
  debugEnabled: boolean;
  currentRoute: CurrentRoute | null | undefined;
  /** A request that the patient has begun and not sent. */
  pendingVisit?: Visit;
  locale: string;
}

/**
 * The role flags that a route's sideMenuItem function also receives, which lets the menu's own
 * blocks and the routes decide from the same values.
 */
type Roles = Pick<SideMenuArguments, 'isPatient' | 'isProvider' | 'isScheduler' | 'isOwner' | 'isAdvocate'>;

/** Where the web UI has the pages that it shows in place of the application's own. */
const WEB_UI_PATHS: Record<string, string | undefined> = {
  InsurancePage: 'patient/my_account/insurance',
  CreditCardPage: 'patient/my_account/payments',
  PatientChartPage: 'patient/my_account/health_records',
  PharmacySearchPage: 'patient/my_account/pharmacy',
};

/** The phone's menu: who is signed in and where, what they can start, and the pages that want to be in it. */
export const SideMenuContent = componentFactory(
  'SideMenuContent',
  ({ Parent }) =>
    class SideMenuContent extends Parent<SideMenuContentProps, SideMenuContentState> {
      static override styleSheet = sideMenuStyles;

      override resolveState(context: ResolveContext<SideMenuContentProps>): Values {
        const { state, selectors, resolve } = context;
        const currentUser = selectors.getCurrentUser(state);
        const practice = selectors.getCurrentPractice(state);
        // An unset preference comes out as false, so a missing family_accounts hides the family
        // link, and a missing disallow_availability_toggling leaves the on-call switch visible.
        const preference = (name: PreferenceName) =>
          Boolean(selectors.getPracticePreferenceValue(state, name));
        // The express setting is held twice, once for the user and once for the practice, because
        // _renderActions asks for both. The user's value is looked up by the id of the current
        // user, which is undefined while nobody is signed in.
        return this.own(super.resolveState(context), {
          currentUser,
          masterUser: selectors.getMasterUser(state),
          practice,
          familyAccounts: preference('family_accounts'),
          isUserExpressEnabled: Boolean(
            selectors.getUserPreferenceValue(state, 'express_enabled', undefined, undefined, currentUser?.id),
          ),
          isExpressEnabled: Boolean(get(practice, 'express_enabled')),
          enableExpressRoom: Boolean(
            selectors.getPracticeConfigEnablement(state, 'feature_flag_enable_express_rooms', false),
          ),
          disallowAvailabilityToggling: preference('disallow_availability_toggling'),
          debugEnabled: Boolean(resolve('ui.debugEnabled')),
          currentRoute: resolve('ui.currentRoute'),
          pendingVisit: selectors.getPendingSubmissionVisit(state),
          locale: this.getCurrentLocale(),
        });
      }

      // ---------------------------------------------------------------- ways out of the menu

      closeSideMenu() {
        this.callProvidedCallback('onClose');
      }

      /**
       * Closes the menu before it hands over to the inherited navigation, so methods that navigate
       * through here need no closing call of their own. A new way out that bypasses it has to call
       * closeSideMenu itself, as logout and onItemPress do.
       */
      override async doNavigation(
        method: 'navigateTo' | 'navigateNext' | 'navigateBack',
        argument?: RouteRequest,
      ) {
        this.closeSideMenu();
        return super.doNavigation(method, argument);
      }

      /**
       * Logging out does not pass through doNavigation here, hence the explicit close before it.
       */
      logout() {
        this.closeSideMenu();
        return this.userLogout();
      }

      onStartVisit() {
        return this.navigateTo({ flow: 'requestVisit', reset: true });
      }

      updateAvatar() {
        return this.navigateTo({ flow: 'account', page: 'UserAvatarPage' });
      }

      /**
       * Does nothing for anybody but a patient. The avatar in UserInfo is wired to this for every
       * kind of user, so the check has to be here as well as on the link.
       */
      changeUser() {
        return isPatientUser(this.state.currentUser)
          ? this.navigateTo({ flow: 'requestVisit', page: 'ChoosePatientPage', reset: true })
          : undefined;
      }

      changePractice() {
        return this.navigateTo({ flow: 'account', page: 'MultiPracticePage' });
      }

      /**
       * Without a practice there is no id to create a room for, and the method returns the missing
       * practice without calling anything. The component is passed as `this` because
       * createExpressRoom is a plain function.
       */
      startExpressVisit() {
        const { practice } = this.state;
        return practice && createExpressRoom.call(this, practice.id);
      }

      // ---------------------------------------------------------------- what it shows

      isFlow(test: string | RegExp): boolean {
        // A missing route counts as the empty flow. A string has to equal the flow exactly, while
        // a pattern may match any part of it: 'intake' does not match a flow named 'intakeForms',
        // but /intake/ does. Patterns passed in should not carry the g flag, since test() would
        // then remember its position between calls.
        const flow = this.state.currentRoute?.flow ?? '';
        return test instanceof RegExp ? test.test(flow) : test === flow;
      }

      showSwitchPracticeButton(): boolean {
        // Asks the navigation service for the flow instead of the resolved route in the state. The
        // pattern is anchored and case-sensitive, so only flows that start with one of these words
        // hide the link. Elsewhere a user with two practice ids sees it, and one with a single id
        // or none does not.
        const flow = this.getNavigationService()?.getCurrentFlow() ?? '';
        const { practice_ids: ids } = this.state.currentUser ?? {};
        return !/^(enrollment|intake|notSupported)/.test(flow) && (ids?.length ?? 0) > 1;
      }

      /**
       * A user can hold several roles at once, since each flag is tested on its own and none
       * excludes another here.
       */
      _getRoles(): Roles {
        const { currentUser } = this.state;
        return {
          isPatient: isPatientUser(currentUser),
          isProvider: isProviderUser(currentUser),
          isScheduler: isSchedulerUser(currentUser),
          isOwner: isOwnerUser(currentUser),
          isAdvocate: isAdvocateUser(currentUser),
        };
      }

      getSideMenuItems(roles: Roles): readonly SideMenuEntry[] {
        const store = this.getStore()!;
        // What a route's sideMenuItem function may look at when it decides whether to offer an
        // entry. The state is read from the store at this moment, on each call, and the selectors
        // come along so that routes need not import them.
        const context = {
          ...roles,
          isFlow: this.isFlow,
          state: store.getState(),
          resolve: store.resolve,
          selectors: store.selectors,
          app: this.getApp(),
        } as SideMenuArguments;
        // Routes are grouped by flow and then by page, and the two flatMap calls flatten both
        // levels. Without a navigation service the list starts empty and only logout is left. The
        // list is a new array, so sorting it and adding to it leave the route table alone.
        const entries = Object.values(this.getNavigationService()?.getRoutes() ?? {})
          .flatMap((pages) => Object.values(pages))
          .flatMap((route): SideMenuEntry[] => {
            const { sideMenuItem } = route;
            // A declaration is either a fixed item or a function of the context. A falsy answer
            // becomes an empty array, which flatMap drops, so a route stays out of the menu by
            // returning false or declaring nothing.
            const item = typeof sideMenuItem === 'function' ? sideMenuItem(context) : sideMenuItem;
            // The item is spread last, so its title or other members replace those of the route,
            // while flow and page remain from the route unless the item sets them.
            return item ? [{ ...route, ...item }] : [];
          })
          .sort((a, b) => a.order - b.order);
        // Pushed after the sort to keep it last. It has no page, so onItemPress finds no web path
        // for it and calls its onPress.
        entries.push({
          order: 99,
          icon: 'fal-fa-sign-out',
          title: this.langTerm('logout'),
          onPress: () => this.logout(),
        });
        return this.callProvidedCallback('onGetSideMenuItems', [entries], entries);
      }

      onItemPress(entry: SideMenuEntry): unknown {
        const path = WEB_UI_PATHS[entry.page ?? ''];
        // The web page takes precedence even over the entry's own onPress. When there is no path,
        // or switchToNuv answers with a falsy value, the press falls through to the application's
        // own handling below. The menu is closed by hand because this way does not reach
        // doNavigation.
        if (path && this.switchToNuv(path, undefined, entry.page)) return this.closeSideMenu();
        const { flow, page } = entry;
        return entry.onPress ? entry.onPress(entry) : this.navigateTo({ flow, page });
      }

      // ---------------------------------------------------------------- drawing

      _getCaption({ flow, page, title }: SideMenuEntry): string {
        // A fixed title is formatted directly, with an empty caption when it yields nothing. A
        // title that is a function is left to the navigation service, which is asked for the
        // caption by flow and page.
        if (typeof title !== 'function') return String(formatVerbiageProp(title) ?? '');
        return this.getNavigationService()?.getPageCaption({ flow, page }) ?? '';
      }

      renderItem(entry: SideMenuEntry, key: number): ReactNode {
        const { page, icon } = entry;
        return (
          <TouchableOpacity
            key={key}
            accessibilityRole="menuitem"
            activeOpacity={this.styleProp('DEFAULT_ACTIVE_OPACITY')}
            style={this.style('item')}
            onPress={() => this.onItemPress(entry)}
            testID={`sideMenuItem-${page ?? 'logout'}`}
          >
            <Icon
              icon={icon}
              containerStyle={this.style('itemIconContainer')}
              style={this.style('itemIcon')}
            />
            <AdvancedText style={this.style('itemCaption')}>{this._getCaption(entry)}</AdvancedText>
          </TouchableOpacity>
        );
      }

      renderOnCallAndPracticeSwitchButtons({ isProvider }: Roles): ReactNode {
        // The practice name and its switch link are drawn for each role that reaches this method,
        // whereas the on-call row needs a provider in a practice that does not forbid toggling.
        // render skips the whole block for advocates.
        const { practice, disallowAvailabilityToggling } = this.state;
        return (
          <ContainerView style={this.style('practiceBlock')}>
            <ContainerView style={this.style('practiceRow')}>
              <AdvancedText style={this.style('practiceText')} testID="sideMenuPractice">
                {practice?.name ?? ''}
              </AdvancedText>
              {this.showSwitchPracticeButton() && (
                <Link
                  caption={this.langTerm('switch')}
                  eventID="switchPractice"
                  testID="switchPractice"
                  style={this.style('switchLink')}
                  textStyle={this.style('switchLinkText')}
                  onPress={this.changePractice}
                />
              )}
            </ContainerView>
            {isProvider && !disallowAvailabilityToggling && (
              <ContainerView style={this.style('practiceRow')}>
                <AdvancedText style={this.style('practiceText')}>
                  {this.langTerm('on_call_colon')}
                </AdvancedText>
                <AvailabilitySwitch theme="available" />
              </ContainerView>
            )}
          </ContainerView>
        );
      }

      _renderActions({ isProvider, isPatient }: Roles): ReactNode {
        const { isExpressEnabled, isUserExpressEnabled, enableExpressRoom } = this.state;
        // Express visits need three consents: the practice's, the user's and the provider role. If
        // one is missing, neither express button is drawn.
        const isExpress = isExpressEnabled && isUserExpressEnabled && isProvider;
        const canRequest = isPatient && !this.isFlow(/enrollment|intake/i);
        // Returning null leaves out the padded container too, so no empty gap appears between the
        // practice block and the entries.
        if (!isExpress && !canRequest) return null;
        // Both shows the button as waiting and disables it, so a second press cannot start another
        // room meanwhile.
        const isWaiting = this.isWaiting();
        return (
          <LayoutContainer
            direction="vertical"
            spacing={this.styleProp('DEFAULT_PADDING', 0) / 3}
            style={this.style('actions')}
          >
            {isExpress && <ExpressRoomButton />}
            {isExpress && (
              <Button
                theme={enableExpressRoom ? 'white' : 'default'}
                caption={this.langTerm('express_visit_space')}
                testID="expressVisit"
                waiting={isWaiting}
                disabled={isWaiting}
                onPress={this.startExpressVisit}
              />
            )}
            {canRequest && <RequestVisitButton onPress={this.onStartVisit} />}
          </LayoutContainer>
        );
      }

      override render(): ReactNode {
        const { currentUser, practice, familyAccounts, pendingVisit } = this.state;
        // Computed once per drawing, so the blocks and the entries cannot disagree about the
        // roles.
        const roles = this._getRoles();
        return (
          <ContainerView
            className={this.getRootClassName()}
            enableScrolling
            style={this.style('container')}
            contentContainerStyle={this.style('content')}
            testID="sideMenu"
          >
            <UserInfo
              user={currentUser}
              practice={practice}
              multipleUsers={familyAccounts}
              onChangeUser={pendingVisit ? undefined : this.changeUser}
              onUpdateAvatar={this.updateAvatar}
              disabled={this.isFlow(/enrollment|intake/i)}
            />
            {!roles.isAdvocate && this.renderOnCallAndPracticeSwitchButtons(roles)}
            {this._renderActions(roles)}
            <ContainerView style={this.style('items')} role="menu">
              {this.getSideMenuItems(roles).map((entry, index) => this.renderItem(entry, index))}
            </ContainerView>
          </ContainerView>
        );
      }
    },
);
export type SideMenuContent = InstanceType<typeof SideMenuContent>;
