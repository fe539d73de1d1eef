/*
 * Shows the current user's card as a masked summary, or else collects a new card or the choice of
 * the guarantor's. User, guarantor and card follow the store, while the ticked choice and the
 * update flag live in the panel and decide what is drawn and which save the Continue button
 * starts. Both saves run through _save, which handles failure and calls onSave after success. A
 * new card is tokenized before any change to the card on file or the preference, and its details
 * are purged from memory at the end, whatever the outcome.
 */
import moment, { type MomentInput } from 'moment';
import type { ReactNode } from 'react';
import { type CardDetails, getBody } from '@/api';
import { Button, CheckBoxField, ContainerView, Form, NavigationButtons, TextField } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { holdSession } from '@/platform';
import { type Card, purgeCCInfoFromMemory, type User } from '@/store';
import { escapeSpecText, noe } from '@/utils';
import { CardActions, type CardPayload } from '../card-actions';
import { CardExpiryDateField } from '../card-fields/card-expiry-date-field';
import { CardNumberField } from '../card-fields/card-number-field';
import { CardSecurityCodeField } from '../card-fields/card-security-code-field';
import { CCSymbol } from '../cc-symbol';
import { creditCardPanelStyles } from './credit-card-panel-styles';

export interface CreditCardPanelProps {
  /** A card, or the choice of the guarantor's, was saved. */
  onSave?: Handler;
  /** Brings a back button, except on a phone. */
  onBack?: Handler;
  /**
   * Used both to show the expiry field and to read its value back in toCardDetails, so that the
   * two agree.
   */
  expiryDateFormat?: string;
}

interface CreditCardPanelState {
  user: User | undefined;
  /** For a dependant. */
  guarantor: User | undefined;
  card: Card | null | undefined;
  useGuarantorCard: boolean;
  /** The card on file is to be replaced. */
  updateBilling: boolean;
}

/**
 * The keys are the field names given to the inputs in _renderCardForm; a name changed in one place
 * must change in the other.
 */
interface CardForm {
  cardHolder: string;
  number: string;
  expiryDate: MomentInput;
  cvc: string;
  useFamilyMemberCC?: boolean;
}

/** The fields that the processor may name as the one at fault. */
const CARD_PARAMS = ['number', 'exp_year', 'cvc'];

/**
 * Parses strictly, as the third argument of moment asks: with MM/YY, 04/27 gives month 04 and year
 * 2027, while a text that doesn't fit the format gives "Invalid date" for both.
 */
function toCardDetails({ cardHolder, number, expiryDate, cvc }: CardForm, format?: string): CardDetails {
  const expiry = moment(expiryDate, format, true);
  return {
    name: cardHolder,
    number,
    expiryMonth: expiry.format('MM'),
    expiryYear: expiry.format('YYYY'),
    cvc,
  };
}

/** The current user's payment card: shows it, takes a new one, or lets a dependant use the guarantor's. */
export const CreditCardPanel = componentFactory(
  'CreditCardPanel',
  ({ Parent }) =>
    class CreditCardPanel extends Parent<CreditCardPanelProps, CreditCardPanelState> {
      static override styleSheet = creditCardPanelStyles;
      static override defaultProps = { expiryDateFormat: 'MM/YY' };

      override resolveState(context: ResolveContext<CreditCardPanelProps>): Values {
        const { state, selectors } = context;
        const user = selectors.getCurrentUser(state);
        // The choice and the update flag are set only at the first resolve or when another user
        // becomes current. If they were set each time, any store update would undo a ticked box or
        // close the form while it is being filled in.
        const startsAnew = context.initial || user?.id !== this.state.user?.id;
        return this.own(
          super.resolveState(context),
          {
            user,
            guarantor: selectors.getGuarantor(state),
            card: selectors.getCurrentUserCreditCardInfo(state),
          },
          startsAnew && {
            useGuarantorCard: selectors.isUserUsingGuarantorCard(state),
            updateBilling: false,
          },
        );
      }

      /**
       * Once a save has cleared updateBilling, a user with a card on file returns to the summary;
       * a user without one stays with the form.
       */
      isSummaryView(): boolean {
        return !noe(this.state.card) && !this.state.updateBilling;
      }

      updateConfirmation(): void {
        this.showConfirmModal({
          title: this.langTerm('please_confirm'),
          message: this.langTerm('update_card_confirmation'),
          // Confirming only opens the form. The card on file stays until a save replaces or
          // deletes it.
          onConfirm: () => this.setState({ updateBilling: true }),
        });
      }

      /**
       * Changes the panel alone. Nothing is stored until Continue is pressed, which picks its
       * handler by this flag.
       */
      onCCChange(useGuarantorCard: boolean): void {
        this.setState({ useGuarantorCard });
      }

      // ---------------------------------------------------------------- saving

      /** Each step shows its own failure, and the form keeps what was typed. */
      async _save(steps: (user: User) => Promise<void>): Promise<void> {
        const { user } = this.state;
        if (!user) return;
        // What was said of the card before must not stand over this one.
        this.popLastToast();
        try {
          await steps(user);
        } catch (error) {
          // The references of the fields bear the processor's parameter names, so an error with
          // the param exp_year marks the expiry date field. An error without a param, or with one
          // that isn't in CARD_PARAMS, marks no field here.
          const param = getBody<{ error?: { param?: string } }>(error)?.error?.param ?? '';
          if (CARD_PARAMS.includes(param))
            void this.getReference<TextField>(param)?.setError(this.getErrorMessage(error));
          // The failure ends here: the returned promise still resolves, but updateBilling stays
          // set and onSave isn't called.
          return;
        }
        this.setState({ updateBilling: false });
        await this.callProvidedCallback('onSave', []);
      }

      /**
       * The dependant's own card is deleted before the preference is written. If the deletion
       * throws, the preference stays as it was.
       */
      async _payThroughGuarantor(user: User): Promise<void> {
        if (user.card) await this.runTransitionAction('deleteCreditCard', user, user.card.id!);
        await this.runTransitionAction('saveCreditCardPreference', user, 'guardian');
      }

      /**
       * Reads no form, because the card form isn't drawn while the guarantor's card is chosen.
       */
      saveCreditCardPreference(): Promise<void> {
        return this._save((user) => holdSession(this._payThroughGuarantor(user)));
      }

      saveCreditCard(): Promise<void> {
        return this._save((user) => this.save((form: CardForm) => this._saveCard(user, form)));
      }

      /**
       * Tokenizes the card, then stores it under its owner and adjusts the dependant's preference.
       * The order of these last steps depends on who owns the card and on whether the tokenizing
       * gave an id.
       */
      async _saveCard(user: User, form: CardForm): Promise<void> {
        const details = toCardDetails(form, this.props.expiryDateFormat);
        // A ticked family box makes the guarantor the owner; without a guarantor the card falls to
        // the user.
        const owner = (form.useFamilyMemberCC && this.state.guarantor) || user;
        // Copied before the purge below, and taken from plain digits, since CardNumberField keeps
        // the blanks out of its value.
        const last4 = form.number.slice(-4);
        let payload: CardPayload | undefined;
        try {
          // Before anything else, so that a card which the processor refuses doesn't cost the one on file.
          payload = await this.runTransitionAction('tokenizeCard', owner, details);
          const save = () => this.runTransitionAction('saveCreditCard', owner, payload!, last4);
          if (owner === user) {
            // A dependant who saves a card of their own gives up the guarantor's first; if this
            // throws, the new card isn't stored.
            if (user.is_dependent) await this.runTransitionAction('saveCreditCardPreference', user, 'none');
            await save();
          } else if (payload && 'id' in payload) {
            await this._payThroughGuarantor(user);
            await save();
          } else {
            // Without a token, only the service can refuse the card.
            await save();
            // Comes after the save on purpose: if the service refuses the card, this line isn't
            // reached, and the dependant's own card and preference stay as they were.
            await this._payThroughGuarantor(user);
          }
        } finally {
          // Runs after success and failure alike; payload is still undefined when the tokenizing
          // itself threw.
          purgeCCInfoFromMemory(form, details, payload);
        }
        // Set by hand, because resolveState doesn't read the choice from the store again while the
        // user stays the same.
        this.setState({ useGuarantorCard: owner !== user });
      }

      // ---------------------------------------------------------------- drawing

      renderSummaryCardDetail(): ReactNode {
        const { card } = this.state;
        return (
          <TextField
            field="number"
            caption={this.langTerm('card_number')}
            testID="savedCard"
            value={`xxxx xxxx xxxx ${card?.last4}`}
            icon={<CCSymbol ccType={card?.kind} />}
            iconContainerStyle={this.style('symbol')}
            disabled
          />
        );
      }

      /**
       * The form is keyed by the user, so a change of user mounts a fresh one and nothing typed
       * for one person carries over to the next. The family box appears only for a guarantor
       * without a card; a guarantor with one is offered through the box in renderCollectCardDetail
       * instead.
       */
      _renderCardForm(): ReactNode {
        const { user, guarantor } = this.state;
        // The message is embedded in the text of the validate rule, so it is escaped lest a
        // character of a translation be read as part of the rule.
        const expiryRequired = escapeSpecText(this.langTerm('expiration_date_required'));
        return (
          <Form guarded key={user?.id} ref={this.setFormReference} columns={2}>
            <TextField
              field="cardHolder"
              name="cc-name"
              caption={this.langTerm('name_on_card')}
              testID="cardHolderName"
              validate="required"
              defaultValue={user?.full_name}
              autoCapitalize="words"
              colSpan={2}
            />
            <CardNumberField
              field="number"
              ref={this.captureReference('number')}
              testID="ccNumber"
              colSpan={2}
            />
            <CardExpiryDateField
              field="expiryDate"
              ref={this.captureReference('exp_year')}
              caption={this.langTerm('expiration_date')}
              testID="expiryDate"
              format={this.props.expiryDateFormat}
              validate={`required(message:${expiryRequired})`}
            />
            <CardSecurityCodeField
              field="cvc"
              ref={this.captureReference('cvc')}
              caption={this.langTerm('security_code')}
              testID="cvcField"
              validate="required"
              actionable="saveCreditCard"
            />
            {guarantor && !guarantor.card && (
              <CheckBoxField
                field="useFamilyMemberCC"
                caption={this.langTerm('save_this_card_for_other_family_member')}
                testID="saveCardForFamily"
                style={this.style('checkBox')}
                colSpan={2}
                captionInteractable
              />
            )}
          </Form>
        );
      }

      /**
       * The guarantor's box stands outside the card form, so it remains on the page to be unticked
       * after it has hidden that form.
       */
      renderCollectCardDetail(): ReactNode {
        const { guarantor, useGuarantorCard } = this.state;
        return (
          <>
            {guarantor?.card && (
              <CheckBoxField
                caption={this.langTerm('use_credit_card_ending', { last4: guarantor.card.last4 })}
                field="useGuarantorCard"
                testID="useGuarantorCard"
                style={this.style('checkBox')}
                value={useGuarantorCard}
                onChange={this.onCCChange}
                captionInteractable
              />
            )}
            {!useGuarantorCard && this._renderCardForm()}
          </>
        );
      }

      renderNavigationButtons(): ReactNode {
        const { useGuarantorCard } = this.state;
        const { onBack } = this.props;
        // Blocks Continue while data loads or a save runs, so that a second press can't start
        // another save.
        const isBusy = this.isWaiting('data', 'transition');
        return (
          <NavigationButtons vertical={this.isMobileView}>
            {onBack && !this.isMobileView && (
              <Button
                caption={this.langTerm('back')}
                eventID="creditCardPanelBack"
                testID="creditCardBack"
                onPress={() => onBack()}
              />
            )}
            {this.isSummaryView() ? (
              <Button
                caption={this.langTerm('update_billing_information')}
                testID="updateBillingInformation"
                onPress={this.updateConfirmation}
                actionable
              />
            ) : (
              <Button
                caption={this.langTerm('continue')}
                eventID={useGuarantorCard ? 'saveCreditCardPreference' : 'saveCreditCard'}
                testID="saveCreditCard"
                disabled={isBusy}
                waiting={isBusy}
                onPress={useGuarantorCard ? this.saveCreditCardPreference : this.saveCreditCard}
                actionable
              />
            )}
          </NavigationButtons>
        );
      }

      override render(): ReactNode {
        return (
          <ContainerView style={this.style('container')}>
            {this.isSummaryView() ? this.renderSummaryCardDetail() : this.renderCollectCardDetail()}
            {this.renderNavigationButtons()}
          </ContainerView>
        );
      }
    },
  { mixins: [CardActions] },
);
