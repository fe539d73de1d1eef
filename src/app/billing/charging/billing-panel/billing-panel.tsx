/*
 * Shows one of three things for the current visit: a notice while the visit isn't over, the form
 * for a reason not to charge, or the charging fragment. Both fragments report back through the
 * same toggle, which flips `skipChargingMode` and so swaps one for the other.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, PanelBase } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { isHistoricalVisit, isVisitPaid, type Visit } from '@/store';
import { BillingFragment } from '../billing-fragment/billing-fragment';
import { BillingSkipChargingFragment, canGiveReasonForNoCharge } from '../billing-skip-charging-fragment';
import { BillingPanelStyles } from './billing-panel-styles';

interface BillingPanelState {
  /**
   * Worked out anew from the store, so it turns false once a reason is saved for the visit.
   */
  canGiveReason: boolean;
  /** The reason for not charging is being chosen. */
  skipChargingMode: boolean;
}

/** Charges the current visit from the side bar, once it is over. */
export const BillingPanel = componentFactory(
  'BillingPanel',
  ({ Parent }) =>
    class BillingPanel extends Parent<{}, BillingPanelState> {
      static override styleSheet = BillingPanelStyles;

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), { canGiveReason: canGiveReasonForNoCharge(context) });
      }

      /**
       * Compares ids, so an update of the same visit leaves the form open, while another visit
       * starts with charging instead of inheriting the form.
       */
      onStateUpdated_visit(visit: Visit | undefined, previous: Visit | undefined) {
        if (visit?.id !== previous?.id) this.setState({ skipChargingMode: false });
      }

      /**
       * Opening, saving and cancelling all end here, so each may call it only once; a second call
       * would undo the first.
       */
      toggleSkipChargingMode(): void {
        this.setState({ skipChargingMode: !this.state.skipChargingMode });
      }

      renderDisabled(): ReactNode {
        return (
          <ContainerView style={this.style('disabled')}>
            <Icon icon="wallet-with-cash" style={this.style('disabledIcon')} />
            <AdvancedText style={this.style('disabledText')}>
              {this.langTerm('billing_not_available')}
            </AdvancedText>
          </ContainerView>
        );
      }

      override render(): ReactNode {
        const { visit, skipChargingMode, canGiveReason } = this.state;
        if (!isHistoricalVisit(visit)) return super.render(this.renderDisabled());
        // A payment outranks the mode: if the visit is paid while a reason is being chosen, the
        // form gives way to the charging fragment.
        return super.render(
          skipChargingMode && !isVisitPaid(visit) ? (
            <BillingSkipChargingFragment
              onSaveReason={this.toggleSkipChargingMode}
              onCancel={this.toggleSkipChargingMode}
            />
          ) : (
            <BillingFragment skipPayment={canGiveReason} onSkipPayment={this.toggleSkipChargingMode} />
          ),
        );
      }
    },
  { parent: PanelBase },
);
