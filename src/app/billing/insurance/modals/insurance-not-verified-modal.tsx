/*
 * Offers a choice after the insurer could not confirm a policy: an outlined button to continue
 * and, where the host can handle it, a filled one to update the insurance. The modal decides
 * nothing itself; both presses are handed to the host's handlers.
 */
import { ConfirmModal, type ModalButtonEntry } from '@/app/kit';
import { componentFactory, type Handler } from '@/framework';
import { insuranceNotVerifiedModalStyles } from './insurance-modal-styles';

interface InsuranceNotVerifiedModalProps {
  /** An answer of false keeps the modal open. */
  onContinue?: Handler;
  /**
   * Without this handler its button is left out, and continuing is the only choice offered.
   */
  onUpdateInsurance?: Handler;
}

/** After a failed verification: go on all the same, or correct the insurance. */
export const InsuranceNotVerifiedModal = componentFactory(
  'InsuranceNotVerifiedModal',
  ({ Parent }) =>
    class InsuranceNotVerifiedModal extends Parent<InsuranceNotVerifiedModalProps> {
      static override styleSheet = insuranceNotVerifiedModalStyles;
      static override defaultProps: object = {
        title: { term: 'we_couldnt_verify_your_insurance' },
        allowScrolling: false,
        autoClose: false,
      };

      override getButtons(): readonly ModalButtonEntry[] {
        const { onContinue, onUpdateInsurance } = this.props;
        return [
          {
            caption: this.langTerm('continue'),
            testID: 'continueInsuranceNotVerifiedModal',
            internalContainerStyle: this.style('outlineButton'),
            captionStyle: this.style('outlineCaption'),
            // Returns the handler's answer, as an answer of false has to get back to the modal.
            // The arrow also keeps the press's own arguments from the handler.
            onPress: () => onContinue?.(),
          },
          onUpdateInsurance && {
            caption: this.langTerm('update_insurance'),
            testID: 'updateInsuranceNotVerifiedModal',
            internalContainerStyle: this.style('filledButton'),
            captionStyle: this.style('filledCaption'),
            onPress: () => onUpdateInsurance(),
          },
        ];
      }
    },
  { parent: ConfirmModal },
);
