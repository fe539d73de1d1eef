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
      /** The press itself sends. A route that told the next page to would stay in the stack, and send again on return. */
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
