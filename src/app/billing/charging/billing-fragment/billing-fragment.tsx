import type { ReactNode } from 'react';
import { wasRefused } from '@/api';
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
import { sayWhose, sayWhoseFailure } from '@/app/people';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import { isVisitPaid, type PriceFlow, type Visit } from '@/store';
import { type ErrorRecord, noe } from '@/utils';
import { InsuranceActions } from '../../insurance/insurance-actions';
import { readAmount } from '../amounts';
import { CalculatorFragment } from '../calculator-fragment/calculator-fragment';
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
  chargedPrice: string | undefined;
}

/** The current visit's price, which the provider may change and charge; afterwards what was charged. */
export const BillingFragment = componentFactory(
  'BillingFragment',
  ({ Parent }) =>
    class BillingFragment extends Parent<BillingFragmentProps, BillingFragmentState> {
      static override styleSheet = billingFragmentStyles;
      static defaultProps = { skipPayment: true };

      override resolveState(context: ResolveContext<BillingFragmentProps>): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        return {
          ...super.resolveState(context),
          visit,
          priceFlow: visit && selectors.getVisitPriceFlow(state, visit),
          priceFormatted: visit && selectors.getVisitPricing(state, visit)?.priceFormatted,
          chargedPrice: selectors.getCurrentVisitChargedPrice(state),
        };
      }

      onStateUpdated_visit(visit: Visit | undefined, previous: Visit | undefined) {
        if (!visit || visit.id === previous?.id || isVisitPaid(visit)) return;
        // A failure is shown, and the provider enters the amount.
        this.runAction({ name: 'findPrice', awaiting: 'getVisitPrice' }, visit).catch(() => {});
      }

      /** The insurance is read first: without it an insured patient would look like one who pays the full price. */
      async findPriceAction(visit: Visit): Promise<void> {
        const store = this.getStore();
        if (!store) return;
        const { selectors, getState } = store;
        if (selectors.practiceAcceptsInsurance(getState()))
          await this.getHealthDocument(selectors.getUserHealthRecord(getState(), visit.patient_id));
        if (selectors.getVisitPriceFlow(getState(), visit) === 'pending')
          await this.getVisitPriceAction(
            visit,
            visit.visit_type_id,
            visit.patient_id,
            visit.preferred_physician_id,
          );
        await store.finalizeDispatch();
      }

      // ---------------------------------------------------------------- charging

      async charge(): Promise<void> {
        const { visit } = this.state;
        // What is wrong has been shown, and the amount stays as it was typed.
        const values = await this.getFormData().catch(() => undefined);
        if (!values) return;
        const amount = readAmount(
          this.getReference<CalculatorFragment>('calculator')?.getFormattedPrice() ??
            values['amountToCharge'],
        );
        if (!amount) return this.skipPayment();
        try {
          // What was charged before shows in place of this form.
          if (!(await this.runTransitionAction('chargeVisit', visit!.id, amount))) return;
        } catch (error) {
          return sayWhoseFailure(this, visit?.id, error);
        }
        // The page of success must not come up over another patient.
        if (this.isMounted() && this.state.visit?.id === visit?.id)
          await this.callProvidedCallback('onCharge', []);
        else this.showToastSuccess(sayWhose(this.getStore(), visit?.id, this.langTerm('billing_successful')));
      }

      /** False when the visit has been charged before. */
      async chargeVisitAction(visitID: number, amount: number): Promise<boolean> {
        const find = async () => (await this.rarezeAPI('getVisit', { visitID }))?.visit;
        // By a colleague, or by an attempt that seemed to fail: the amount may be another.
        const earlier = await find();
        const visit = isVisitPaid(earlier)
          ? earlier
          : await this.rarezeAPI('chargeVisit', { visitID, amount, forcePrice: true }).then(
              (answer) => answer?.visit,
              async (error) => {
                // After a refusal, a payment on the visit is somebody else's, too.
                if (wasRefused(error)) throw error;
                // Only the answer may be lost: a patient who has paid must not look uncharged.
                const found = await find().catch(() => undefined);
                if (!isVisitPaid(found)) throw error;
                return found;
              },
            );
        if (visit) await this.getStore()?.multiDispatchUpdate({ data: { visits: [visit] } });
        return visit !== earlier;
      }

      async skipPayment(): Promise<void> {
        await this.callProvidedCallback('onSkipPayment', []);
      }

      /** A slip of the keyboard must neither be charged nor pass for "no charge". */
      _validateAmount(value: unknown): ErrorRecord | undefined {
        if (readAmount(value) !== undefined) return undefined;
        const term = noe(value) ? 'field_caption_required' : 'invalid_value_for_field_caption';
        return {
          type: 'error',
          message: this.langTerm(term, { fieldCaption: this.langTerm('amount_to_charge') }),
        };
      }

      // ---------------------------------------------------------------- drawing

      renderPaid(): ReactNode {
        return (
          <ContainerView style={this.style('block', 'standalone')}>
            <AdvancedText style={this.style('charged')}>{this.langTerm('amount_charged')}</AdvancedText>
            <AdvancedText style={this.style('charged', 'heading')}>{this.state.chargedPrice}</AdvancedText>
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
          return (
            <MoneyField
              field="amountToCharge"
              caption={this.langTerm('amount_to_charge')}
              testID="billingAmount"
              validate={this._validateAmount}
              value={this.state.priceFormatted ?? '$0'}
            />
          );
        }
        return (
          <ContainerView style={this.style('band')}>
            <AdvancedText style={this.style('bandText')}>
              {this.langTerm('amount_to_charge_patient')}
            </AdvancedText>
            <CalculatorFragment ref={this.captureReference('calculator')} />
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { visit, chargedPrice, priceFlow } = this.state;
        if (chargedPrice) return this.renderPaid();
        if (this.isWaiting('getVisitPrice'))
          return <LoadingSpinner size="small" containerStyle={this.style('block', 'standalone')} />;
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
