/*
 * Explains that no price could be worked out and shows the insurer's name and phone number for the
 * patient of the current visit. The insurance is read from the store, and a spinner fills the
 * modal while it waits. Missing details are replaced by general wording, so the contact block is
 * shown in any case.
 */
import type { ReactNode } from 'react';
import {
  AlertModal,
  CLOSE_RESULT,
  type ContentArguments,
  LoadingSpinner,
  type ModalButtonEntry,
} from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { Insurance } from '@/store';
import { PhoneContact } from '../phone-contact/phone-contact';
import { insuranceIssueModalStyles } from './insurance-modal-styles';

/** Tells a patient that the insurer's answer was not enough for a price, and whom to call about it. */
export const InsuranceIssueModal = componentFactory(
  'InsuranceIssueModal',
  ({ Parent }) =>
    class InsuranceIssueModal extends Parent<{}, { patientInsurance: Insurance | null | undefined }> {
      static override styleSheet = insuranceIssueModalStyles;
      static override defaultProps: object = {
        title: { term: 'patient_not_enough_insurance_info' },
        message: { term: 'patient_unable_to_calculate_responsibility_price' },
      };

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        // Taken from the visit's patient, who may be a dependant and not the person signed in.
        return this.own(super.resolveState(context), {
          patientInsurance: selectors.getUserInsurance(state, selectors.getCurrentVisitPatient(state)),
        });
      }

      onCancel(): unknown {
        // The "continue" button ends here, so its press reaches the caller as `denied` with no
        // value, not as a confirmation.
        return this.resolve(undefined, CLOSE_RESULT.denied);
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          { caption: this.langTerm('continue'), testID: 'insuranceIssueModalCancel', onPress: this.onCancel },
        ];
      }

      override getContent(_args: ContentArguments): ReactNode {
        if (this.isWaiting()) return <LoadingSpinner size="small" containerStyle={this.style('spinner')} />;
        // The empty object covers a patient without insurance; name and phone are then undefined,
        // and the substitutes below step in.
        const { trading_partner_name, provider_phone } = this.state.patientInsurance ?? {};
        return (
          <>
            {this.renderMessage()}
            <PhoneContact
              name={trading_partner_name || this.langTerm('your_insurance_company', '{_term}')}
              phone={provider_phone}
              placeholder={this.langTerm('number_on_card', '({_term})')}
            />
          </>
        );
      }
    },
  { parent: AlertModal },
);
