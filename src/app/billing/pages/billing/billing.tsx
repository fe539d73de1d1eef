import type { ReactNode } from 'react';
import { pageFactory } from '@/navigation';
import { BillingFragment } from '../../charging/billing-fragment/billing-fragment';
import { BillingFrame, billingPageStyles, billingRoutes } from './billing-frame';

/** Where a provider charges the current visit, or declines to. */
pageFactory(
  billingPageStyles,
  'BillingPage',
  ({ Parent }) =>
    class BillingPage extends Parent {
      /** The pages that follow decide by the session's flag which of them shows. */
      async _goOn(skipPayment: boolean): Promise<unknown> {
        await this.enterSession({ visit: { skipPayment } });
        return this.navigateNext();
      }

      onCharge(): Promise<unknown> {
        return this._goOn(false);
      }

      onSkipPayment(): Promise<unknown> {
        return this._goOn(true);
      }

      override render(): ReactNode {
        return this.renderUnderPatient(
          <BillingFragment onCharge={this.onCharge} onSkipPayment={this.onSkipPayment} />,
        );
      }
    },
  () => billingRoutes({ hasSideMenu: false, next: { page: 'BillingSkipChargingPage' } }),
  { mixins: [BillingFrame] },
);
