/*
 * Builds on the alert dialog to offer a list of patients as radio rows, with one button to start
 * over and one to check in. Pressing a row stores its index in the state, which marks the row and
 * enables the check-in button. Confirming turns the index back into a patient and passes it to
 * `onDuplicatePatientSelect`; dismissing calls `onStartOverSelect` without a patient. Once a
 * check-in is under way, row presses no longer change the selection.
 */
import type { ReactNode } from 'react';
import {
  AdvancedText,
  AlertModal,
  CLOSE_RESULT,
  ContainerView,
  Icon,
  type ModalButtonEntry,
} from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  TouchableOpacity,
  type Values,
} from '@/framework';
import { getDateWithFormat, type User } from '@/store';
import { duplicatePatientModalStyles } from './duplicate-patient-modal-styles';

interface DuplicatePatientModalProps {
  /**
   * The order matters, because the selection is kept as a position in this list and not as a
   * patient id.
   */
  duplicatePatients: readonly User[];
  onDuplicatePatientSelect?: Handler<{ patient: User }>;
  onStartOverSelect?: Handler;
}

/** Shows the patients who match what the front desk has entered; one of them can be checked in. */
export const DuplicatePatientModal = componentFactory(
  'DuplicatePatientModal',
  ({ Parent }) =>
    class DuplicatePatientModal extends Parent<
      DuplicatePatientModalProps,
      { selectedPatientIndex: number | null }
    > {
      static override styleSheet = duplicatePatientModalStyles;

      override resolveProps(...args: Parameters<AlertModal['resolveProps']>): this['props'] {
        // The title comes after the spread, so it replaces whatever title the parent has resolved.
        return { ...super.resolveProps(...args), title: this.langTerm('advocate_duplicate_patient_title') };
      }

      override resolveState(context: ResolveContext): Values {
        // Null means that no row is chosen yet. It cannot be 0, which is the index of the first
        // patient.
        return this.own(super.resolveState(context), this.getState({ selectedPatientIndex: null }));
      }

      /** Keeps the dialog open until the patient is checked in, when the form behind it is cleared. */
      async onConfirm(): Promise<unknown> {
        // With nothing selected the index becomes -1, which finds no patient, so the method
        // returns undefined without calling the handler. `??` keeps index 0 intact, where `||`
        // would turn the first patient into -1.
        const patient = this.props.duplicatePatients[this.state.selectedPatientIndex ?? -1];
        return patient && this.resolve('onDuplicatePatientSelect', CLOSE_RESULT.confirmed, { patient });
      }

      onDismiss(): void {
        // The handler gets an empty argument list, as starting over concerns none of the listed
        // patients.
        this.callProvidedCallback('onStartOverSelect', []);
      }

      override getButtons(): readonly ModalButtonEntry[] {
        // Both handlers are passed as bare methods that use `this`, so they depend on being bound
        // to the component. Check-in stays disabled until a row has been chosen.
        return [
          {
            caption: this.langTerm('dismiss'),
            testID: 'duplicatePatientModalStartOverButton',
            onPress: this.onDismiss,
          },
          {
            caption: this.langTerm('check_in'),
            testID: 'duplicatePatientModalConfirmButton',
            actionable: true,
            disabled: this.state.selectedPatientIndex === null,
            onPress: this.onConfirm,
          },
        ];
      }

      /** Selects a patient, except while one is being checked in. */
      _choose(selectedPatientIndex: number): void {
        if (!this._closing) this.setState({ selectedPatientIndex });
      }

      /**
       * Called by `map` in `getContent`, which supplies the index that `_choose` later stores.
       * Rows after the first get a line above them, so three patients are parted by two lines. The
       * dash belongs to the one-line layout and is left out on mobile, and the birth date appears
       * only when there is one.
       */
      renderRow({ id, full_name, email, dob }: User, index: number): ReactNode {
        const isSelected = index === this.state.selectedPatientIndex;
        const detail = this.style('patientDetail');
        return (
          <TouchableOpacity
            key={id}
            role="radio"
            aria-checked={isSelected}
            testID="duplicatePatientModalPatientInfo"
            style={this.style('row', index > 0 && 'separator')}
            onPress={() => this._choose(index)}
          >
            <ContainerView style={this.style('patient')}>
              <AdvancedText testID="duplicatePatientModalPatientName" style={this.style('patientName')}>
                {full_name}
              </AdvancedText>
              {!this.isMobileView && <AdvancedText style={detail}>-</AdvancedText>}
              <AdvancedText testID="duplicatePatientModalPatientEmail" style={detail}>
                {email}
              </AdvancedText>
              {dob && (
                <AdvancedText testID="duplicatePatientModalPatientDOB" style={detail}>
                  {`(${getDateWithFormat(dob).format('L')})`}
                </AdvancedText>
              )}
            </ContainerView>
            <Icon
              icon={isSelected ? 'fas-fa-check-circle' : 'fal-fa-circle'}
              testID="duplicatePatientModalPatientIcon"
              style={this.style('choiceIcon')}
            />
          </TouchableOpacity>
        );
      }

      /**
       * The rows sit inside a `radiogroup`, which tells assistive technology that their `radio`
       * roles form a single choice.
       */
      override getContent(): ReactNode {
        return (
          <>
            {this.renderMessage({ message: this.langTerm('advocate_duplicate_patient_message') })}
            <ContainerView role="radiogroup" testID="duplicatePatientModalList" style={this.style('list')}>
              {this.props.duplicatePatients.map(this.renderRow)}
            </ContainerView>
          </>
        );
      }
    },
  { parent: AlertModal },
);
