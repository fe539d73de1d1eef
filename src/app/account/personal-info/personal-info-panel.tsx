/*
 * Shows one person's details inside an account panel, as an editable form, as plain lists or as
 * both, depending on the props. State is resolved from the store first, so that rendering and
 * saving work on the stored user where there is one. The update button leads to `onUpdate`, which
 * saves through the form captured under the reference `personalInfo`. Without that form a press
 * changes nothing.
 */
import type { ReactNode } from 'react';
import { InsuranceActions } from '@/app/billing';
import { AdvancedText, type ButtonDefinition, ButtonsHelper, ContainerView, Icon } from '@/app/kit';
import {
  type AvatarSize,
  PersonalInfoForm,
  type PersonalInfoFormProps,
  UserActions,
  UserAvatar,
  type UserData,
} from '@/app/people';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { isDependentUser, isPatientUser, type User } from '@/store';
import { AccountPanel } from '../account-panel';
import { AddDependentButton } from '../add-dependent-button';
import { formPanelStyles } from '../panel-styles';
import { isPatientProfileIncomplete } from './personal-details';
import { PersonalInfoFragment } from './personal-info-fragment';

interface PersonalInfoPanelProps extends Omit<PersonalInfoFormProps, 'style'> {
  /** Shows the form. */
  myAccountView?: boolean;
  /** Shows the two lists. */
  sidebarView?: boolean;
  columns?: number;
  hideUserAvatar?: boolean;
  allowAvatarUpload?: boolean;
  avatarSize?: AvatarSize;
  /** False cancels the update. */
  onUpdate?: Handler<{ event: unknown }>;
}

/** A person's details: to edit in one's own account, to read in a patient's profile. */
export const PersonalInfoPanel = componentFactory(
  'PersonalInfoPanel',
  ({ Parent }) =>
    class PersonalInfoPanel extends Parent<PersonalInfoPanelProps, { hasNoDependents: boolean }> {
      static override styleSheet = formPanelStyles;

      /**
       * Answers with the user from the props, turning null into undefined to fit the return type.
       */
      override getUser(): User | undefined {
        return this.props.user ?? undefined;
      }

      override resolveState(context: ResolveContext<PersonalInfoPanelProps>): Values {
        const { state, selectors, props } = context;
        // The store's record may be newer than the one that the panel was opened with.
        const user = selectors.getUser(state, props.user) ?? props.user ?? undefined;
        // The address belongs to the user chosen above, but `hasNoDependents` is about the master
        // user, who need not be the person shown.
        return this.own(super.resolveState(context), {
          user,
          address: selectors.getUserAddress(state, user),
          hasNoDependents: selectors.getDependents(state, selectors.getMasterUser(state)).length === 0,
        });
      }

      /**
       * The form's `save` gets a callback that does the real work. It asks the `onUpdate` prop
       * first, and only an answer of exactly false stops it before anything is updated; a handler
       * that returns nothing lets it go on. The toast waits for `updateUser`, so a rejected update
       * shows no success.
       */
      async onUpdate(press: { event: unknown }): Promise<void> {
        await this.getReference<PersonalInfoForm>('personalInfo')?.save(async (userData: UserData) => {
          if (this.callProvidedCallback('onUpdate', press) === false) return false;
          await this.updateUser({ user: this.state.user, userData, formReferenceName: 'personalInfo' });
          return this.showToastSuccess(this.langTerm('personal_info_updated'));
        });
      }

      addDependent(): Promise<unknown> {
        return this.navigateTo({ flow: 'addDependentMyAccount' });
      }

      /**
       * The waiting flag and the locale go along with the builder because the button's `disabled`
       * and caption are read from them. A new input to `getButtons` belongs here too, or the
       * buttons could go stale.
       */
      override _buttonsHelperMemoizeButtons(build: () => ButtonDefinition[]): ButtonDefinition[] {
        return super._buttonsHelperMemoizeButtons(() => build(), this.isWaiting(), this.getCurrentLocale());
      }

      override getButtons(): ButtonDefinition[] {
        return [
          {
            name: 'update',
            eventID: 'savePersonalInfo',
            testID: 'savePersonalInfo',
            caption: this.langTerm('update'),
            actionable: true,
            disabled: this.isWaiting(),
            // The press is handed on so that the `onUpdate` prop receives its event.
            onPress: (press) => this.onUpdate(press),
          },
        ];
      }

      /**
       * The form and the lists are separate switches, so both, one or neither may appear. The form
       * is keyed by the user's ID, which gives another person a new form without the former one's
       * input. Its `user` comes after the passed props so that the record from state wins.
       */
      _renderDetails(user: User): ReactNode {
        const { viewOnly, columns, myAccountView, sidebarView, hideUserAvatar, avatarSize } = this.props;
        const { familyAccounts, hasNoDependents } = this.state;
        // A holder is a patient who is not a dependent. Adding a dependent also needs family
        // accounts, an editable view and a master user with no dependents yet.
        const isHolder = isPatientUser(user) && !isDependentUser(user);
        return (
          <>
            {!this.isMobileView && !hideUserAvatar && (
              <ContainerView style={this.style('centered')}>
                <UserAvatar
                  user={user}
                  size={avatarSize ?? 'medium'}
                  hasShadow
                  icon={isDependentUser(user) ? 'fas-fa-users' : undefined}
                  allowUpload={this.props.allowAvatarUpload}
                />
              </ContainerView>
            )}
            {myAccountView && (
              <PersonalInfoForm
                {...this.passProps()}
                key={user.id}
                user={user}
                ref={this.captureReference('personalInfo')}
              />
            )}
            {sidebarView && <PersonalInfoFragment user={user} viewOnly={viewOnly} columns={columns} />}
            {!viewOnly && familyAccounts && isHolder && hasNoDependents && (
              <AddDependentButton onPress={this.addDependent} />
            )}
            {this._renderButtons()}
          </>
        );
      }

      override render(): ReactNode {
        const { user, address } = this.state;
        // Neither the store nor the props gave a user. Below this line `user` is defined, as
        // `_renderDetails` requires.
        if (!user) return super.render(null);
        // The notice replaces the details only for a view-only patient whose profile is
        // incomplete. The same patient without `viewOnly` still gets the details, so an incomplete
        // profile can be filled in.
        if (!this.props.viewOnly || !isPatientUser(user) || !isPatientProfileIncomplete(user, address))
          return super.render(this._renderDetails(user));
        return super.render(
          <ContainerView style={this.style('centered')}>
            <Icon icon="personal-info" style={this.style('noticeIcon')} />
            <AdvancedText style={this.style('description')}>
              {this.langTerm('patient_profile_incomplete')}
            </AdvancedText>
          </ContainerView>,
        );
      }
    },
  { parent: AccountPanel, mixins: [UserActions, InsuranceActions, ButtonsHelper] },
);
