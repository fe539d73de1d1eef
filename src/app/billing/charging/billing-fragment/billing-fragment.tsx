import type { ReactNode } from 'react';
import { writeOnce } from '@/api';
import {
  AdvancedText,
  Button,
  ContainerView,
  Form,
  Icon,
  LoadingSpinner,
  MoneyField,
  NavigationButtons,
} from '@/app/kit';
import { HealthRecordFailure } from '@/app/people';
import { componentFactory, type FormData, type Handler, type ResolveContext, type Values } from '@/framework';
import { formatCopayObject, isVisitPaid, type PriceFlow, type Visit } from '@/store';
import { type ErrorRecord, noe } from '@/utils';
import { InsuranceActions } from '../../insurance/insurance-actions';
import { chargeOf, readAmount } from '../amounts';
import { CalculatorFragment } from '../calculator-fragment/calculator-fragment';
import { getOfferedPrice, isInsuranceUnread } from '../offered-price';
import { billingFragmentStyles } from './billing-fragment-styles';

export interface BillingFragmentProps {
  /** Offers the button for not charging. True unless it is false. */
  skipPayment?: boolean;
  onCharge?: Handler;
  /** The provider declines to charge, or charges nothing. */
  onSkipPayment?: Handler;
}

interface BillingFragmentState {
  visit: Visit | undefined;
  priceFlow: PriceFlow | undefined;
  priceFormatted: string | undefined;
  /**
   * The price that showed when the provider typed an amount. The field keeps it: a new price would replace the
   * amount.
   */
  priceTypedOver: string | undefined;
  chargedPrice: string | undefined;
  isInsuranceUnread: boolean;
  /** A charge of the visit is under way, begun here or in a form that has been left. */
  isBeingCharged: boolean;
}

/** The current visit's price, which the provider may change and charge; afterwards what was charged. */
export const BillingFragment = componentFactory(
  'BillingFragment',
  ({ Parent }) =>
    class BillingFragment extends Parent<BillingFragmentProps, BillingFragmentState> {
      static override styleSheet = billingFragmentStyles;
      static override defaultProps = { skipPayment: true };

      override resolveState(context: ResolveContext<BillingFragmentProps>): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        return this.own(super.resolveState(context), {
          visit,
          priceFlow: visit && selectors.getVisitPriceFlow(state, visit),
          priceFormatted: visit && getOfferedPrice(context, visit)?.priceFormatted,
          chargedPrice: selectors.getCurrentVisitChargedPrice(state),
          isInsuranceUnread: Boolean(visit && isInsuranceUnread(context, visit)),
          isBeingCharged: Boolean(visit && selectors.isUnderWay(state, chargeOf(visit.id))),
        });
      }

      onStateUpdated_visit(visit: Visit | undefined, previous: Visit | undefined) {
        if (visit?.id === previous?.id) return;
        this.setState({ priceTypedOver: undefined });
        this.findPrice();
      }

      findPrice(): void {
        const { visit } = this.state;
        if (!visit || isVisitPaid(visit)) return;
        // The failure has been shown, and the provider can enter the amount.
        this.runAction({ name: 'findPrice', awaiting: 'getVisitPrice' }, visit).catch(() => {});
      }

      /** The insurance is read first: without it an insured patient would look like one who pays the full price. */
      async findPriceAction(visit: Visit): Promise<void> {
        const store = this.getStore();
        if (!store) return;
        const { selectors, getState } = store;
        if (selectors.practiceAcceptsInsurance(getState(), visit.practice_id))
          await this.getHealthDocument(selectors.getUserHealthRecord(getState(), visit.patient_id), {
            force: true,
          });
        // A price that is known may be that of an insurance which the patient has corrected since.
        if (selectors.getVisitPriceFlow(getState(), { ...visit, pricing: null }) === 'pending')
          await this.getVisitPriceAction(
            visit,
            visit.visit_type_id,
            visit.patient_id,
            visit.preferred_physician_id,
          );
        await store.finalizeDispatch();
      }

      // ---------------------------------------------------------------- charging

      charge(): Promise<unknown> {
        return this.save(this._charge);
      }

      async _charge(values: FormData): Promise<unknown> {
        const { visit } = this.state;
        const amount = readAmount(
          this.getReference<CalculatorFragment>('calculator')?.getFormattedPrice() ??
            values['amountToCharge'],
        );
        if (!amount) return this.skipPayment();
        // When another amount was charged, that one shows in place of this form.
        if (!(await this.runTransitionAction('chargeVisit', visit!.id, amount))) return false;
        // The page of success must not come up over another patient.
        if (this.isMounted() && this.state.visit?.id === visit?.id)
          return this.callProvidedCallback('onCharge', []);
        return this.showToastSuccess(
          this.sayWhose(this.langTerm('billing_successful'), this.getPatientInHand(visit?.id)),
        );
      }

      /** False when another amount was charged: by a colleague, or by an earlier press whose answer was lost. */
      async chargeVisitAction(visitID: number, amount: number): Promise<boolean> {
        const read = async () => (await this.rarezeAPI('getVisit', { visitID }))?.visit;
        const visit = await writeOnce(this.getStore(), {
          subject: chargeOf(visitID),
          send: async () => {
            const current = await read();
            if (isVisitPaid(current)) return current;
            await this._showNewReason(current);
            return (await this.rarezeAPI('chargeVisit', { visitID, amount, forcePrice: true }))?.visit;
          },
          find: async () => {
            const current = await read();
            return isVisitPaid(current) && current;
          },
        });
        if (visit) await this.getStore()?.multiDispatchUpdate({ data: { visits: [visit] } });
        return (formatCopayObject(visit?.copay).price ?? amount) === amount;
      }

      /**
       * Stops the charge when a colleague has just noted why the visit isn't charged, and shows that reason. The next
       * press charges.
       */
      async _showNewReason(current: Visit | undefined): Promise<void> {
        const known = this.getStore(({ state, selectors }) => selectors.getVisit(state, current?.id));
        if (!current?.reason_for_no_charge || current.reason_for_no_charge === known?.reason_for_no_charge)
          return;
        await this.getStore()?.multiDispatchUpdate({ data: { visits: [current] } });
        throw new Error(this.langTerm('visit_has_reason_for_no_charge'));
      }

      async skipPayment(): Promise<void> {
        await this.callProvidedCallback('onSkipPayment', []);
      }

      /** Refuses a mistyped amount, which would otherwise count as "no charge". */
      _validateAmount(value: unknown): ErrorRecord | undefined {
        if (readAmount(value) !== undefined) return undefined;
        const term = noe(value) ? 'field_caption_required' : 'invalid_value_for_field_caption';
        return {
          type: 'error',
          message: this.langTerm(term, { fieldCaption: this.langTerm('amount_to_charge') }),
        };
      }

      // ---------------------------------------------------------------- drawing

      /** The service may know that a visit is paid, and not how much. */
      renderPaid(): ReactNode {
        const { chargedPrice } = this.state;
        return (
          <ContainerView style={this.style('block', 'standalone')}>
            <AdvancedText style={this.style('charged')}>
              {this.langTerm(chargedPrice ? 'amount_charged' : 'visit_is_charged')}
            </AdvancedText>
            <AdvancedText style={this.style('charged', 'heading')}>{chargedPrice}</AdvancedText>
          </ContainerView>
        );
      }

      _renderBeingCharged(): ReactNode {
        return (
          <ContainerView style={this.style('block', 'standalone')} role="status">
            <LoadingSpinner size="small" />
            <AdvancedText style={this.style('text')}>{this.langTerm('visit_is_being_charged')}</AdvancedText>
          </ContainerView>
        );
      }

      _renderNotice(heading: string, text: string, icon?: string): ReactNode {
        return (
          <ContainerView style={this.style('block')}>
            {icon && <Icon icon={icon} style={this.style('warningIcon')} />}
            <AdvancedText style={this.style('text', 'heading')}>{heading}</AdvancedText>
            <AdvancedText style={this.style('text')}>{text}</AdvancedText>
          </ContainerView>
        );
      }

      _renderAmount(): ReactNode {
        if (!this.isMobileView) {
          const price = this.state.priceTypedOver ?? this.state.priceFormatted ?? '$0';
          return (
            <MoneyField
              field="amountToCharge"
              caption={this.langTerm('amount_to_charge')}
              testID="billingAmount"
              validate={this._validateAmount}
              value={price}
              onChange={() => this.setState({ priceTypedOver: price })}
            />
          );
        }
        return (
          <ContainerView style={this.style('band')}>
            <AdvancedText style={this.style('bandText')}>
              {this.langTerm('amount_to_charge_patient')}
            </AdvancedText>
            <CalculatorFragment
              ref={this.captureReference('calculator')}
              disabled={this.isWaiting('transition')}
            />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { visit, priceFlow } = this.state;
        if (isVisitPaid(visit)) return this.renderPaid();
        if (this.isWaiting('getVisitPrice'))
          return <LoadingSpinner size="small" containerStyle={this.style('block', 'standalone')} />;
        // The form that sent the charge stays until the answer. One that was opened later would offer a second
        // charge.
        if (this.state.isBeingCharged && !this.isWaiting('transition')) return this._renderBeingCharged();
        return (
          // An amount that was typed for one visit must not stay for the next.
          <ContainerView key={visit?.id} style={this.style('container')}>
            {visit?.reason_for_no_charge
              ? this._renderNotice(this.langTerm('reason_for_no_charge'), visit.reason_for_no_charge)
              : null}
            {priceFlow === 'ambiguous' &&
              this._renderNotice(
                this.langTerm('provider_not_enough_insurance_info'),
                this.langTerm('provider_unable_to_calculate_responsibility_price'),
                'fal-fa-triangle-exclamation',
              )}
            {this.state.isInsuranceUnread && <HealthRecordFailure onRetry={this.findPrice} />}
            <Form guarded fullWidth ref={this.setFormReference}>
              {this._renderAmount()}
            </Form>
            <NavigationButtons vertical>
              <Button
                caption={this.langTerm('charge')}
                testID="billingCharge"
                onPress={this.charge}
                actionable
              />
              {this.props.skipPayment && (
                <Button
                  type="link"
                  caption={this.langTerm('do_not_charge')}
                  testID="billingSkip"
                  disabled={this.isWaiting()}
                  onPress={this.skipPayment}
                />
              )}
            </NavigationButtons>
          </ContainerView>
        );
      }
    },
  { mixins: [InsuranceActions] },
);
