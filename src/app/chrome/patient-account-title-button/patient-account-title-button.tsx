/*
 * Draws the current user's name as a page title that opens a menu of the other accounts in the
 * family. The store supplies the current user and the accounts through `resolveState`, and the
 * menu rows are built from that state. Choosing a row changes the session's current user, which
 * comes back through the store as a new title and a new set of rows. The footer leads to the flow
 * that adds a dependant. Opening and closing is left to the `PopupToggle` mixin.
 */
import type { ReactNode } from 'react';
import { AdvancedText, Button, ContainerView, type MenuItem, PopupMenu } from '@/app/kit';
import { componentFactory, type ResolveContext, type StyleInput, type Values } from '@/framework';
import { getNameWithPrefix, isDependentUser, type User } from '@/store';
import { BELOW, PopupToggle } from '../user-menu/popup-toggle';
import { PatientAccountTitleButtonStyles } from './patient-account-title-button-styles';

export interface PatientAccountTitleButtonProps {
  containerStyle?: StyleInput;
}

interface PatientAccountTitleButtonState {
  /**
   * May be missing, and then no account is left out of the menu.
   */
  currentUser?: User;
  /** The account holder and their dependants. */
  accounts: readonly User[];
  /**
   * Held in the state so that it can be part of the key of the remembered menu items.
   */
  locale: string;
}

/** A page title that says whose data the screens show, with a menu of the family's other accounts. */
export const PatientAccountTitleButton = componentFactory(
  'PatientAccountTitleButton',
  ({ Parent }) =>
    class PatientAccountTitleButton extends Parent<
      PatientAccountTitleButtonProps,
      PatientAccountTitleButtonState
    > {
      static override styleSheet = PatientAccountTitleButtonStyles;

      override resolveState(context: ResolveContext<PatientAccountTitleButtonProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          currentUser: selectors.getCurrentUser(state),
          accounts: selectors.getGuarantorAndDependents(state),
          locale: this.getCurrentLocale(),
        });
      }

      onAddDependent() {
        // Closes the menu before leaving, so that it doesn't stay open over the flow that follows.
        this.togglePopup(false);
        void this.navigateTo({ flow: 'addDependentMyAccount' });
      }

      /** Asks first: a half-filled form is about the account that was chosen before. */
      async onSelectPatient(id: number) {
        // A refusal ends here with the session as it was. Only `currentUserID` is passed on, so
        // this call doesn't name another master user.
        if (await this.mayLeave()) await this.enterSession({ currentUserID: id });
      }

      // ---------------------------------------------------------------- the menu

      _getMenuItems(): MenuItem[] {
        // The user's id stands in the key instead of the user object, so a changed name or address
        // of the current user alone doesn't call for new rows.
        const { accounts, currentUser, locale } = this.state;
        return this.memoize(this.getMenuItems, accounts, currentUser?.id, locale);
      }

      /**
       * The body doesn't use `_locale`; the parameter is there because `_getMenuItems` passes the
       * locale as part of the key. Without a `currentID` the default reads the state.
       */
      getMenuItems(
        accounts: readonly User[],
        currentID = this.state.currentUser?.id,
        _locale?: string,
      ): MenuItem[] {
        // The order is fixed before the current account is filtered out, the test id after it.
        // With accounts A, B and C and B current, A keeps order 120 and C keeps 140, while their
        // test ids are `patientMenuItem1` and `patientMenuItem2`.
        return accounts
          .map((account, index) => ({ account, order: 120 + 10 * index }))
          .filter(({ account }) => account.id !== currentID)
          .map(({ account, order }, index) => ({
            order,
            // Deferred, so the name and the note are worked out when the row is drawn and not when
            // the list is built.
            renderItem: () => this.renderMenuItemCaption(account),
            style: this.style('menuItem'),
            testID: `patientMenuItem${index + 1}`,
            onPress: () => this.onSelectPatient(account.id),
          }));
      }

      renderMenuItemCaption(account: User): ReactNode {
        return (
          <ContainerView style={this.style('menuItemCaption')}>
            <AdvancedText style={this.style('menuItemName')}>{getNameWithPrefix(account)}</AdvancedText>
            <AdvancedText style={this.style('menuItemNote')}>
              {this.langTerm(isDependentUser(account) ? 'dependent' : 'self')}
            </AdvancedText>
          </ContainerView>
        );
      }

      /**
       * Handed to the menu as a bare reference although it uses `this`, so it counts on the
       * component's methods being bound.
       */
      renderPopupFooter(): ReactNode {
        return (
          <ContainerView style={this.style('footer')}>
            <Button
              type="link"
              testID="addDependent"
              caption={this.langTerm('add_dependent')}
              leftIcon="fal-fa-plus"
              internalContainerStyle={this.style('addDependentButton')}
              onPress={this.onAddDependent}
            />
          </ContainerView>
        );
      }

      override render() {
        // The menu is mounted only while `popupVisible` is set, so the rows aren't built for a
        // closed menu.
        const { currentUser, popupVisible } = this.state;
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', this.props.containerStyle)}
          >
            <ContainerView style={this.style('column')}>
              {popupVisible && (
                <PopupMenu
                  anchor={this}
                  anchorPosition={BELOW}
                  items={this._getMenuItems()}
                  containerStyle={this.style('menu')}
                  renderFooter={this.renderPopupFooter}
                  onClose={this.onMenuClose}
                />
              )}
              {this.renderToggle({
                caption: this.langTerm('fullnames_account', { fullName: getNameWithPrefix(currentUser) }),
                captionStyle: 'titleText',
                testID: 'patientAccountTitleButton',
              })}
            </ContainerView>
          </ContainerView>
        );
      }
    },
  { mixins: [PopupToggle] },
);
/**
 * Shares its name with the constant above, so that one import serves as the component and as the
 * type of its instance.
 */
export type PatientAccountTitleButton = InstanceType<typeof PatientAccountTitleButton>;
