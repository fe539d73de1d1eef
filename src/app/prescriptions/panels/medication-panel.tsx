/*
 * Lets a provider see, write and send a visit's prescriptions without leaving the panel. Two flags
 * in the state choose the view: the review if confirmationMode is set, else the form if editMode
 * is, else the lists. Opening the form also selects the order in the store, and closing the form
 * or the review returns to the lists. The actual sending and the check of a child's vitals come
 * from the prescription actions mixed in.
 */
import type { ReactNode } from 'react';
import { Button, Icon, PanelBase } from '@/app/kit';
import { componentFactory, type Handler, Text, TouchableOpacity, View } from '@/framework';
import { isHistoricalVisit, isVisitActive, type Prescription } from '@/store';
import { PrescriptionActions } from '../prescription-actions';
import { PrescriptionConfirmationPanel } from '../prescription-confirmation/prescription-confirmation-panel';
import { PrescriptionForm } from '../prescription-form/prescription-form';
import { PrescriptionFragment } from '../prescription-list/prescription-fragment';
import { medicationPanelStyles } from './medication-panel-styles';

interface MedicationPanelProps {
  /** The form has opened, or closed. */
  onToggleEditMode?: Handler;
  /** The review is about to open or close; false stops that. */
  onToggleConfirmationMode?: Handler<{ confirmationMode: boolean }>;
}

interface MedicationPanelState {
  editMode?: boolean;
  /**
   * Wins over editMode in render, so the review shows even if both are set.
   */
  confirmationMode?: boolean;
  /**
   * Whether the form is for a medication or a supply. It is set each time the form opens, and the
   * tabs can flip it for a new order.
   */
  medicationMode?: boolean;
  /** The one in the form; none while a new one is written. */
  selectedPrescription?: Prescription;
}

/** A visit's prescriptions in three views: the lists, the form, and the review before sending. */
export const MedicationPanel = componentFactory(
  'MedicationPanel',
  ({ Parent }) =>
    class MedicationPanel extends Parent<MedicationPanelProps, MedicationPanelState> {
      static override styleSheet = medicationPanelStyles;
      static override defaultProps = { title: { term: 'prescriptions' } };

      /**
       * Calls on without an argument, so that nothing the button passes to its handler can be
       * taken for a prescription to edit.
       */
      onAddMedication(): void {
        this.onShowEditForm();
      }

      /**
       * The order goes both to the store's selection and to the panel's own state, which decides
       * on tabs and view-only. Without one, the negated is_dme is true and the form starts on
       * medication; a supply, with is_dme true, gives false.
       */
      onShowEditForm(selectedPrescription?: Prescription): void {
        this.selectPrescription(selectedPrescription);
        this.setState({
          editMode: true,
          medicationMode: !selectedPrescription?.is_dme,
          selectedPrescription,
        });
        this.callProvidedCallback('onToggleEditMode');
      }

      /**
       * Ends the form after a save, a deletion and a cancel alike. The selection stays in the
       * store until the next opening replaces or clears it. The callback carries no value, so a
       * listener hears only that the mode has changed.
       */
      onHideEditForm(): void {
        this.setState({ editMode: false });
        this.callProvidedCallback('onToggleEditMode');
      }

      /**
       * A plain flip is enough, because the current tab is disabled and a press can only come from
       * the other one.
       */
      toggleMedicationMode(): void {
        this.setState({ medicationMode: !this.state.medicationMode });
      }

      toggleConfirmationMode(): void {
        const confirmationMode = !this.state.confirmationMode;
        // The listener is asked before the state changes, with the mode about to be entered. Its
        // answer isn't awaited, so a veto has to be a direct false; a promise of false wouldn't
        // stop the change.
        if (this.callProvidedCallback('onToggleConfirmationMode', { confirmationMode }) !== false)
          this.setState({ confirmationMode });
      }

      /**
       * Opens the review only once the vitals check has passed; the sending waits for onConfirm.
       */
      async onSubmitAll(): Promise<void> {
        if (await this.checkPediatricVitals()) this.toggleConfirmationMode();
      }

      /**
       * Toggles the review away before the sending starts, so the lists come back with the waiting
       * spinner instead of a review that could be confirmed twice.
       */
      onConfirm(): Promise<void> {
        this.toggleConfirmationMode();
        return this.sendPrescription();
      }

      override shouldShowWaitingSpinner(): boolean {
        // Sending has its own mark in listState, so it is added to whatever the base panel already
        // waits for.
        return super.shouldShowWaitingSpinner() || this.state.listState === 'sending';
      }

      renderKindTab(kind: 'medication' | 'supply'): ReactNode {
        const medicationMode = kind === 'medication';
        // Both sides are booleans: with medicationMode false, the supply tab compares false with
        // false and is the current one.
        const isCurrent = medicationMode === this.state.medicationMode;
        return (
          <TouchableOpacity
            role="tab"
            aria-selected={isCurrent}
            aria-label={this.langTerm(kind)}
            testID={`${kind}IconButton`}
            style={this.style('tab', isCurrent && 'currentTab')}
            disabled={isCurrent}
            onPress={this.toggleMedicationMode}
          >
            <Icon
              icon={medicationMode ? 'fal-fa-pills' : 'fal-fa-wheelchair'}
              style={this.style('tabIcon', isCurrent && 'currentTabText')}
            />
            <Text style={this.style('tabText', isCurrent && 'currentTabText')}>{this.langTerm(kind)}</Text>
          </TouchableOpacity>
        );
      }

      /**
       * Tabs are offered only for a new order; an existing one keeps the kind it was opened with
       * and gets the form's own heading option instead. A submitted order can be viewed but not
       * changed. All four ways out of the form lead to onHideEditForm.
       */
      renderEditView(): ReactNode {
        const { selectedPrescription, medicationMode } = this.state;
        return (
          <>
            {!selectedPrescription && (
              <View role="tablist" style={this.style('tabs')}>
                {this.renderKindTab('medication')}
                {this.renderKindTab('supply')}
              </View>
            )}
            <PrescriptionForm
              hidePharmacy
              medicationMode={medicationMode}
              showIconTittle={Boolean(selectedPrescription)}
              viewOnly={selectedPrescription?.status === 'submitted'}
              onPrescriptionCreated={this.onHideEditForm}
              onPrescriptionUpdated={this.onHideEditForm}
              onPrescriptionDeleted={this.onHideEditForm}
              onCancel={this.onHideEditForm}
            />
          </>
        );
      }

      override render(): ReactNode {
        const { confirmationMode, editMode, visit, canPrescribe } = this.state;
        if (confirmationMode)
          return (
            <PrescriptionConfirmationPanel
              onCancel={this.toggleConfirmationMode}
              onConfirm={this.onConfirm}
            />
          );
        // The form and the review replace the whole panel; only the lists below go through the
        // base panel's render.
        if (editMode) return this.renderEditView();
        // Adding needs the right to prescribe and a screen that isn't a phone's. Submitting needs
        // the same right and a visit that is active or historical, and the button stays disabled
        // until canSendPrescriptions agrees.
        return super.render(
          <>
            <PrescriptionFragment
              emptyMessage={this.langTerm('no_saved_prescriptions')}
              onEditPrescription={({ prescription }) => this.onShowEditForm(prescription)}
            />
            <View style={this.style('buttons')}>
              {canPrescribe && !this.isMobileView && (
                <Button
                  eventID="addPrescription"
                  testID="addMedicationSupply"
                  caption={this.langTerm('add_prescription')}
                  onPress={this.onAddMedication}
                />
              )}
              {canPrescribe && (isVisitActive(visit) || isHistoricalVisit(visit)) && (
                <Button
                  actionable
                  testID="submitAllPrescription"
                  caption={this.langTerm('submit_all')}
                  disabled={!this.canSendPrescriptions()}
                  onPress={this.onSubmitAll}
                />
              )}
            </View>
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [PrescriptionActions] },
);
