/*
 * Shows a coloured icon and a line of text telling whether a patient's insurance is validated.
 * `resolveState` derives everything from the store; when it yields a health record with a new id,
 * `onStateUpdated_healthRecord` requests the document, and `render` stays empty until that
 * document is in the record.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon } from '@/app/kit';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { PHIRecord, User } from '@/store';
import { insuranceValidationStatusStyles } from './insurance-validation-status-styles';

interface StatusProps {
  /** The current user when absent. */
  user?: User | null;
}

interface StatusState {
  /**
   * True when at least one of the `PREFERENCES` is set for the practice.
   */
  practiceVerifies: boolean;
  isValidated: boolean;
  /** Of insurance that isn't validated: tells whether there is any. Until it is read, nothing is said. */
  healthRecord: PHIRecord | undefined;
}

const PREFERENCES = [
  'validate_insurance_registration_flow',
  'validate_insurance_visit_confirmation_flow',
] as const;

/** Whether the insurer has confirmed a patient's insurance. Shows only where the practice verifies insurance. */
export const InsuranceValidationStatus = componentFactory(
  'InsuranceValidationStatus',
  ({ Parent }) =>
    class InsuranceValidationStatus extends Parent<StatusProps, StatusState> {
      static override styleSheet = insuranceValidationStatusStyles;

      override resolveState(context: ResolveContext<StatusProps>): Values {
        const { state, selectors, props } = context;
        // A null user falls back to the current one just as an absent user does.
        const user = props.user ?? selectors.getCurrentUser(state);
        const practiceVerifies = PREFERENCES.some((name) =>
          selectors.getPracticePreferenceValue(state, name),
        );
        const isValidated = selectors.getUserInsuranceIsValidated(state, user);
        // The record is resolved only when its document can change what is drawn. For validated
        // insurance, or a practice that doesn't verify, it stays undefined.
        return this.own(super.resolveState(context), {
          practiceVerifies,
          isValidated,
          healthRecord:
            practiceVerifies && !isValidated ? selectors.getUserHealthRecord(state, user) : undefined,
        });
      }

      /**
       * Compares ids, not records: when the document arrives in the same record, the id is
       * unchanged and no second request goes out. A failed request is dropped quietly, and the
       * status stays blank because the record still has no document.
       */
      onStateUpdated_healthRecord(record: PHIRecord | undefined, previous: PHIRecord | undefined) {
        if (record?.id !== previous?.id)
          this.getHealthDocument(record, { awaitingState: false }).catch(() => {});
      }

      override render(): ReactNode {
        const { practiceVerifies, isValidated, healthRecord } = this.state;
        if (!practiceVerifies) return null;
        // Validated insurance has no record here and passes on to the confirming text. A record
        // without a document, or with `no_insurance`, draws nothing; one with a policy gets the
        // warning.
        if (healthRecord && (!healthRecord.document || healthRecord.document.insurance?.no_insurance))
          return null;
        const color = isValidated ? 'valid' : 'notVerified';
        return (
          <ContainerView style={this.style('container')} testID="insuranceValidationStatus">
            <Icon
              icon={isValidated ? 'fal-fa-check-circle' : 'fal-fa-triangle-exclamation'}
              style={this.style('icon', color)}
            />
            <AdvancedText style={this.style('text', color)}>
              {this.langTerm(isValidated ? 'insurance_is_valid' : 'insurance_not_verified')}
            </AdvancedText>
          </ContainerView>
        );
      }
    },
);
