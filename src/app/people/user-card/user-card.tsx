/*
 * Draws a card with a person's avatar and name, followed by lines that depend on whether they
 * count as a patient, a dependant or a provider. `render` chooses between a column and a row, and
 * both put the card together from the same small render methods. These return nothing when a value
 * is missing or its field is hidden, so the layouts need no checks of their own for that.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView } from '@/app/kit';
import { componentFactory, type StyleValue } from '@/framework';
import {
  calculateAge,
  getDateWithFormat,
  getEmailAddress,
  getNameWithPrefix,
  getUserPhoneNumber,
  isDependentUser,
  isPatientUser,
  type User,
} from '@/store';
import { capitalize } from '@/utils';
import { InsuranceValidationStatus } from '../insurance-validation-status/insurance-validation-status';
import { UserAvatar, type UserAvatarProps } from '../user-avatar/user-avatar';
import { userCardStyles } from './user-card-styles';

/**
 * The last member accepts any string while editors still suggest the known names.
 */
export type UserCardField =
  'genderAge' | 'insurance' | 'specialty' | 'email' | 'phone' | 'guardianContact' | (string & {});

export interface UserCardProps {
  user?: User | null;
  /** The picture above the texts, or at their left. */
  layout?: 'column' | 'row';
  size?: 'small' | 'medium' | 'large';
  /**
   * Sets the avatar apart from the card; without it the avatar has the card's `size`, which also
   * rules the texts and the space under the picture.
   */
  avatarSize?: Extract<UserAvatarProps['size'], 'small' | 'medium' | 'xmedium' | 'xxmedium' | 'large'>;
  avatarIcon?: string;
  /**
   * Replaces the default list and doesn't add to it: with `['specialty']` alone, insurance, email
   * and phone are shown.
   */
  hiddenFields?: readonly UserCardField[];
  avatarContainerStyle?: StyleValue;
  nameStyle?: StyleValue;
  style?: StyleValue;
}

/** A person at a glance: picture, name, and what matters about a patient or a provider. */
export const UserCard = componentFactory(
  'UserCard',
  ({ Parent }) =>
    class UserCard extends Parent<UserCardProps> {
      static override styleSheet = userCardStyles;
      static override defaultProps = {
        layout: 'column',
        size: 'medium',
        hiddenFields: ['insurance', 'email', 'phone'],
      };

      isHidden(name: UserCardField): boolean {
        return this.props.hiddenFields?.includes(name) ?? false;
      }

      renderText(text: string | null | undefined, style?: StyleValue, lines = 1): ReactNode {
        // Covers null, undefined and the empty string, so that no blank line takes up room.
        if (!text) return null;
        return (
          <AdvancedText numberOfLines={lines} style={this.style(`text${capitalize(this.props.size)}`, style)}>
            {text}
          </AdvancedText>
        );
      }

      _renderName(): ReactNode {
        const { user, size, nameStyle } = this.props;
        // The name is drawn as a text line whose style is topped by the name's own: at medium size
        // `textMedium`, then `nameMedium`.
        return this.renderText(getNameWithPrefix(user), this.style(`name${capitalize(size)}`, nameStyle));
      }

      _renderAvatar(hasShadow: boolean): ReactNode {
        const { user, size, avatarSize, avatarIcon } = this.props;
        return (
          <UserAvatar
            user={user}
            size={avatarSize ?? size}
            icon={avatarIcon ?? (isDependentUser(user) ? 'fas-fa-users' : undefined)}
            hasShadow={hasShadow}
          />
        );
      }

      renderPatientInfo(): ReactNode {
        return (
          <>
            {this._renderGenderAge()}
            {!this.isHidden('insurance') && <InsuranceValidationStatus user={this.props.user} />}
          </>
        );
      }

      _renderGenderAge(): ReactNode {
        if (this.isHidden('genderAge')) return null;
        const { gender, dob } = this.props.user ?? {};
        const born = dob ? getDateWithFormat(dob) : undefined;
        // Empty entries are dropped before joining, so that no stray comma is left. An invalid
        // date of birth takes both the age and the date away, and with no gender either the line
        // is not drawn.
        const facts = [
          gender && this.computedTerm(gender.toLowerCase()),
          born?.isValid() && calculateAge(dob),
          born?.isValid() && `${this.langTerm('dob')}: ${born.format('L')}`,
        ];
        // The date of birth tells namesakes apart, and must not be cut off.
        return this.renderText(facts.filter(Boolean).join(', '), { textAlign: 'center' }, 2);
      }

      /**
       * What the column shows for a person who is not a patient, in place of age and insurance.
       */
      renderProviderInfo(): ReactNode {
        return this.isHidden('specialty') ? null : this.renderText(this.props.user?.specialty);
      }

      renderContactInfo(user: User | null | undefined): ReactNode {
        return (
          <>
            {this.renderText(getEmailAddress(user))}
            {this.renderText(getUserPhoneNumber(user))}
          </>
        );
      }

      /** The contact lines of a patient that aren't hidden; for a dependant, those of the guardian. */
      _renderContact(): ReactNode {
        const { user } = this.props;
        // A provider's contact lines are not shown, whatever the hidden fields say.
        if (!isPatientUser(user)) return null;
        // For a dependant only `guardianContact` counts. The default list hides email and phone,
        // yet the guardian's are shown, since `renderContactInfo` doesn't ask for those two
        // fields.
        if (isDependentUser(user))
          return !this.isHidden('guardianContact') && this.renderContactInfo(user?.creator);
        return (
          <>
            {!this.isHidden('email') && this.renderText(getEmailAddress(user))}
            {!this.isHidden('phone') && this.renderText(getUserPhoneNumber(user))}
          </>
        );
      }

      _renderGuardian(): ReactNode {
        const { user } = this.props;
        if (!isDependentUser(user)) return null;
        return (
          <>
            {this.renderText(this.langTerm('dependent_of'))}
            {this.renderText(user?.creator?.full_name)}
          </>
        );
      }

      /**
       * The compact layout: it leaves out age, insurance and specialty, and its avatar has no
       * shadow.
       */
      renderRowLayout(): ReactNode {
        return (
          <ContainerView
            style={this.style('rowContainer', this.props.style)}
            testID="userCardRowLayoutContainer"
          >
            {this._renderAvatar(false)}
            <ContainerView style={this.style('rowTexts')}>
              {this._renderName()}
              {this._renderGuardian()}
              {this._renderContact()}
            </ContainerView>
          </ContainerView>
        );
      }

      renderColumnLayout(): ReactNode {
        const { size, avatarContainerStyle, style } = this.props;
        return (
          <ContainerView style={this.style('columnContainer', style)} testID="userCardColumnLayoutContainer">
            <ContainerView style={this.style(`avatar${capitalize(size)}`, avatarContainerStyle)}>
              {this._renderAvatar(true)}
            </ContainerView>
            {this._renderName()}
            {isPatientUser(this.props.user) ? this.renderPatientInfo() : this.renderProviderInfo()}
            {this._renderGuardian()}
            {this._renderContact()}
          </ContainerView>
        );
      }

      override render() {
        // Any layout other than `column` gives the row.
        return this.props.layout === 'column' ? this.renderColumnLayout() : this.renderRowLayout();
      }
    },
);
export type UserCard = InstanceType<typeof UserCard>;
