/*
 * Draws the avatar and name of a user, with a link for switching to another one. It decides only
 * what is visible; both presses are passed to the owner through callbacks, and the side menu
 * supplies the navigation behind them.
 */
import { AdvancedText, ContainerView, Link } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { componentFactory, type Handler, type StyleInput } from '@/framework';
import { getUserFullName, isPatientUser, type Practice, type User } from '@/store';
import { sideMenuStyles } from './side-menu-styles';

export interface UserInfoProps {
  user?: User;
  practice?: Practice;
  /** The practice lets families share an account. */
  multipleUsers?: boolean;
  /** Absent while another request is unfinished. */
  onChangeUser?: Handler;
  onUpdateAvatar?: Handler;
  /**
   * Takes away the upload icon and the switch link and is passed on to the avatar. The name stays
   * visible.
   */
  disabled?: boolean;
  style?: StyleInput;
}

/** Who is signed in, at the top of the side menu. */
export const UserInfo = componentFactory(
  'UserInfo',
  ({ Parent }) =>
    class UserInfo extends Parent<UserInfoProps> {
      static override styleSheet = sideMenuStyles;

      /**
       * Shared by the avatar and the switch link, so both lead to the same place.
       */
      changeUser() {
        return this.callProvidedCallback('onChangeUser');
      }

      updateAvatar() {
        return this.callProvidedCallback('onUpdateAvatar');
      }

      override render() {
        // The link needs all three: an enabled row, a practice with family accounts and a user who
        // is a patient. A provider sees none even where families share accounts.
        const { user, multipleUsers, disabled, style } = this.props;
        return (
          <ContainerView className={this.getRootClassName()} style={this.style('userInfo', style)}>
            <UserAvatar
              size="small"
              user={user}
              disabled={disabled}
              icon={disabled ? undefined : 'fal-fa-cloud-upload'}
              onPress={this.changeUser}
              onIconPress={this.updateAvatar}
            />
            <AdvancedText numberOfLines={2} style={this.style('userName')} testID="sideMenuUserName">
              {getUserFullName(user)}
            </AdvancedText>
            {!disabled && multipleUsers && isPatientUser(user) && (
              <Link
                caption={this.langTerm('switch')}
                eventID="switchUser"
                testID="switchUser"
                style={this.style('switchLink')}
                textStyle={this.style('switchLinkText')}
                onPress={this.changeUser}
              />
            )}
          </ContainerView>
        );
      }
    },
);
export type UserInfo = InstanceType<typeof UserInfo>;
