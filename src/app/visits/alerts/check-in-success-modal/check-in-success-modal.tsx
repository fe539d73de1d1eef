import { AdvancedText, ContainerView, GenericModal, type GenericModalProps, Icon } from '@/app/kit';
import { componentFactory } from '@/framework';
import { checkInSuccessModalStyles } from './check-in-success-modal-styles';

export interface CheckInSuccessModalProps extends GenericModalProps {
  /** The visit was waiting for the patient's check-in; otherwise it has just been scheduled. */
  needsPatientConfirmation?: boolean;
}

/** A short "done" after a check-in or a booking; its opener takes it away. */
export const CheckInSuccessModal = componentFactory(
  'CheckInSuccessModal',
  ({ Parent }) =>
    class CheckInSuccessModal extends Parent<CheckInSuccessModalProps> {
      static override styleSheet = checkInSuccessModalStyles;
      static override defaultProps = { closeButton: false };

      override getDialogName() {
        const term = this.props.needsPatientConfirmation ? 'youre_all_checked_in' : 'visit_scheduled';
        return this.langTerm(term, '{term}!');
      }

      override getContent() {
        return (
          <>
            <ContainerView style={this.style('badge')}>
              <Icon icon="fal-fa-check" style={this.style('icon')} />
            </ContainerView>
            <AdvancedText
              style={this.style('contentTextSemibold', 'caption')}
              role="alert"
              testID="modalMessage"
            >
              {this.getDialogName()}
            </AdvancedText>
          </>
        );
      }
    },
  { parent: GenericModal },
);
