/*
 * Shows the current user's name as a toggle, with an optional avatar, and opens a menu of account
 * actions below it. The user and the locale are resolved into state, and from them the entry list
 * is built once and cached. Whether an entry shows is decided by its own shouldShow, which reads
 * the current flow at that moment. Most entries call one short method that navigates, opens a
 * modal or opens a site; the visit request instead draws a button of its own, reached through a
 * reference.
 */
import { ContainerView, type MenuItem, PopupMenu } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import type { TermKey } from '@/language';
import { getNativeEvent, getPageAddress, links } from '@/platform';
import { getUserFullName, isPatientUser, isSchedulerUser, type User } from '@/store';
import { get } from '@/utils';
import { HelpModal } from '../help/help-modal';
import { RequestVisitButton } from '../request-visit-button/request-visit-button';
import { BELOW, PopupToggle } from './popup-toggle';
import { userProfileButtonStyles } from './user-profile-button-styles';

export interface UserProfileButtonProps {
  showAvatar?: boolean;
  /**
   * Called before the help modal opens; the modal opens whether or not this is given.
   */
  onHelp?: Handler;
}

/** The name of the signed-in person, with a menu of all that belongs to their account. */
export const UserProfileButton = componentFactory(
  'UserProfileButton',
  ({ Parent }) =>
    class UserProfileButton extends Parent<UserProfileButtonProps, { currentUser?: User; locale: string }> {
      static override styleSheet = userProfileButtonStyles;
      static override defaultProps = { showAvatar: false };

      /**
       * The locale is kept in state because the cached menu depends on it: captions are plain text
       * once the list has been built.
       */
      override resolveState(context: ResolveContext<UserProfileButtonProps>): Values {
        return this.own(super.resolveState(context), {
          currentUser: context.selectors.getCurrentUser(context.state),
          locale: this.getCurrentLocale(),
        });
      }

      // ---------------------------------------------------------------- what the menu does

      openMyAccount() {
        const { currentUser } = this.state;
        const area = isPatientUser(currentUser) ? 'patient' : 'provider';
        // The web UI is tried first, under a patient or a provider path; only when switchToNuv
        // declines does the application's own account page open.
        if (!this.switchToNuv(`${area}/my_account/personal_info`, undefined, 'MyAccountPage'))
          void this.navigateTo({ flow: 'account', page: 'MyAccountPage' });
      }

      /**
       * A path with a leading slash, such as /admin, replaces the whole path of the current page
       * but keeps its host. The address is built inside the callback, so an error in parsing it
       * also arises within attempt.
       */
      openSite(path: string) {
        void this.attempt('openLink', () => links.openURL(new URL(path, getPageAddress()).href));
      }

      openHelp() {
        this.callProvidedCallback('onHelp');
        this.getApp()?.pushModal(<HelpModal />);
      }

      openDeviceSettings() {
        this.getApp()?.pushModal('VideoSettingsModal');
      }

      /**
       * Both ways into a request end here, the press on the button and the key on the entry. The
       * menu is closed before navigation begins.
       */
      onStartVisit() {
        this.onMenuClose();
        return this.navigateTo({ flow: 'requestVisit', reset: true });
      }

      /** The menu's keys reach the entry, and a press beside its button means nothing. */
      onRequestVisitItem(event: unknown) {
        // The button handles presses on itself through its own onPress. Answering false here
        // leaves the menu open after a press that missed it.
        if (getNativeEvent<Event>(event).type !== 'keydown') return false;
        // The reference is set only while the button is drawn; without it nothing happens.
        return this.getReference<RequestVisitButton>('requestVisit')?.onPress({ event });
      }

      // ---------------------------------------------------------------- the menu

      /** The same list until the person or the language changes: a new one loses the keyboard's place in it. */
      _getMenuItems(user: User | undefined): MenuItem[] {
        // The arguments after the method are the cache key. A value that getMenuItems reads while
        // building the list has to be among them, or the menu would go on showing the old one.
        return this.memoize(this.getMenuItems, user, isPatientUser(user), this.state.locale);
      }

      /**
       * The locale is not read in the body; it is a parameter so that a change of language makes
       * memoize build the captions again.
       */
      getMenuItems(user: User | undefined, isPatient: boolean, _locale?: string): MenuItem[] {
        // Returns a function, so the flow is read when the menu asks and not when the list is
        // built. The list outlives a change of flow, which is not part of its key.
        const isOutside = (flows: RegExp) => () =>
          !flows.test(this.getNavigationService()?.getCurrentFlow() ?? '');
        // The pattern is tied to the start of the name, so longer names that begin this way count
        // too. In patientHome the entry shows, in enrollment it does not.
        const outsideSetup = isOutside(/^(enrollment|intake|notSupported)/);
        // The rest is spread last, so an entry may replace its order, icon or caption.
        const item = (order: number, icon: string, term: TermKey, rest: MenuItem): MenuItem => ({
          order,
          icon,
          caption: this.langTerm(term),
          ...rest,
        });
        const common = [
          item(110, 'fal-fa-user-circle', 'my_account', {
            testID: 'myAccountMenuItem',
            shouldShow: outsideSetup,
            onPress: () => this.openMyAccount(),
          }),
          item(140, 'fal-fa-user-cog', 'admin', {
            testID: 'adminMenuItem',
            // Only true itself counts: a missing field, or another truthy value such as 1, keeps
            // the entry hidden.
            shouldShow: () => get(user, 'has_admin_role') === true,
            onPress: () => this.openSite('/admin'),
          }),
          item(150, 'fal-fa-analytics', 'metrovan', {
            testID: 'metrovanMenuItem',
            shouldShow: () => get(user, 'can_analyze') === true,
            onPress: () => this.openSite('/analyze'),
          }),
          item(160, 'fal-fa-computer-speaker', 'equipment_test', {
            testID: 'equipmentTestMenuItem',
            // Unlike outsideSetup this pattern leaves out notSupported, so equipment can still be
            // tested there. Schedulers do not get the entry in any flow.
            shouldShow: () => !isSchedulerUser(user) && isOutside(/^(enrollment|intake)/)(),
            onPress: () => this.openDeviceSettings(),
          }),
          item(170, 'fal-fa-user-headset', 'contact_support', {
            testID: 'helpMenuItem',
            onPress: () => this.openHelp(),
          }),
          item(180, 'fal-fa-sign-out', 'logout', {
            testID: 'logoutMenuItem',
            onPress: () => void this.userLogout({ loadPractice: true }),
          }),
        ];
        // The place in the array does not matter, since the menu sorts by order: 120 and 130 land
        // between my account at 110 and admin at 140, and 190 comes last.
        if (!isPatient) return common;
        return [
          item(120, 'fal-fa-calendar-alt', 'upcoming_visits', {
            testID: 'upcomingVisitsMenuItem',
            shouldShow: outsideSetup,
            onPress: () => void this.navigateTo({ flow: 'account', page: 'UpcomingVisitPage', force: true }),
          }),
          item(130, 'fal-fa-history', 'visit_history', {
            testID: 'visitHistoryMenuItem',
            shouldShow: outsideSetup,
            onPress: () => void this.navigateTo({ flow: 'visitHistory', page: 'VisitHistoryPage' }),
          }),
          {
            order: 190,
            testID: 'requestVisitMenuItem',
            shouldShow: outsideSetup,
            onPress: this.onRequestVisitItem,
            style: this.style('requestVisitItem'),
            // Draws the button in place of an icon and caption, which is why this entry is not
            // made with item.
            renderItem: () => this.renderRequestVisitButton(),
          },
          ...common,
        ];
      }

      /**
       * The captured reference is what lets onRequestVisitItem pass a key on to this button.
       */
      renderRequestVisitButton() {
        return (
          <RequestVisitButton
            ref={this.captureReference<RequestVisitButton>('requestVisit')}
            style={this.style('requestVisitButton')}
            onPress={this.onStartVisit}
          />
        );
      }

      override render() {
        // The popup is rendered only while popupVisible is set, so the entry list is not built
        // before the menu first opens.
        const { currentUser, popupVisible } = this.state;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('container')}>
            {this.props.showAvatar && (
              <UserAvatar user={currentUser} focusable={false} testID="user-avatar" onPress={this.onPress} />
            )}
            {popupVisible && (
              <PopupMenu
                testID="user-popup"
                anchor={this}
                anchorPosition={BELOW}
                items={this._getMenuItems(currentUser)}
                containerStyle={this.style('menu')}
                onClose={this.onMenuClose}
              />
            )}
            {this.renderToggle({
              caption: getUserFullName(currentUser, true),
              testID: 'userProfileButton',
            })}
          </ContainerView>
        );
      }
    },
  { mixins: [PopupToggle] },
);
/**
 * A type with the same name as the value, so that references to the component can be typed by its
 * name.
 */
export type UserProfileButton = InstanceType<typeof UserProfileButton>;
