/*
 * Shows the form for the reason under the patient's name and moves on to BillingSuccessPage once
 * it is saved. The route decides from the visit's skipped payment whether the page appears.
 */
import type { ReactNode } from 'react';
import { pageFactory } from '@/navigation';
import {
  BillingSkipChargingFragment,
  canGiveReasonForNoCharge,
} from '../../charging/billing-skip-charging-fragment';
import { BillingFrame, billingPageStyles, billingRoutes } from './billing-frame';

/** Asks why a visit is not charged, where the practice wants to know. */
pageFactory(
  billingPageStyles,
  'BillingSkipChargingPage',
  ({ Parent }) =>
    class BillingSkipChargingPage extends Parent {
      onSaveReason(): Promise<unknown> {
        return this.navigateNext();
      }

      override render(): ReactNode {
        return this.renderUnderPatient(
          <BillingSkipChargingFragment onSaveReason={this.onSaveReason} onCancel={this.onBack} />,
        );
      }
    },
  () =>
    billingRoutes({
      next: { page: 'BillingSuccessPage' },
      // Going forward needs both a skipped payment and a reason that can be given; going back
      // needs neither.
      shouldMount: (hook) =>
        hook.direction === 'back' ||
        (Boolean(hook.selectors.isCurrentVisitPaymentSkipped(hook.state)) && canGiveReasonForNoCharge(hook)),
    }),
  { mixins: [BillingFrame] },
);
