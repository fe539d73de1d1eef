import type { ReactNode } from 'react';
import { ContainerView } from '@/app/kit';
import { pageFactory } from '@/navigation';
import { PrescriptionActions } from '../prescription-actions';
import { PrescriptionConfirmationPanel } from '../prescription-confirmation/prescription-confirmation-panel';
import { prescribePageStyles } from './prescribe-styles';

pageFactory(
  prescribePageStyles,
  'PrescribeConfirmationPage',
  ({ Parent }) =>
    class PrescribeConfirmationPage extends Parent {
      /** Sends at once. If the next page did because its route says so, coming back to that route would send again. */
      onConfirm(): Promise<unknown> {
        return Promise.all([this.sendPrescription(), this.navigateBack()]);
      }

      override render(): ReactNode {
        return super.render(
          <ContainerView layoutContext="main" style={this.style('column')}>
            <PrescriptionConfirmationPanel onCancel={this.onBack} onConfirm={this.onConfirm} />
          </ContainerView>,
        );
      }
    },
  // The plain base page: the review has no header.
  () => ({ prescribe: { pageType: 'account', title: { term: 'pharmacy' } } }),
  { mixins: [PrescriptionActions] },
);
