/*
 * Draws one medication or supply order and carries it through saving, changing or deleting, with
 * medicationMode deciding which kind it is. On mounting it opens the selected prescription, after
 * a fresh read of the health document, or loads favorites for a new one. The entry lives in state
 * shared with the mixins; saving turns it into request values and hands them to a data action.
 * After success, finish locks the buttons, gives up the entries, calls the host and shows a
 * message, in that order. A failed action never reaches finish, so the form can be used for
 * another try.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import type { ChangedPrescription, PrescriptionInput } from '@/api';
import { Button, type Form, Icon, LoadingSpinner } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, Text, type Values, View } from '@/framework';
import type { Pharmacy, Prescription } from '@/store';
import { getPharmacyServiceID } from '../pharmacy/pharmacy-record';
import { PharmacyRow } from '../pharmacy/pharmacy-row/pharmacy-row';
import type { PrescriptionOwner } from '../prescription-actions';
import { PrescriptionRow } from '../prescription-list/prescription-row';
import { getVitals, isPediatric } from '../prescription-record';
import { EntryFields } from './entry-fields';
import {
  entryOfPrescription,
  toEditedPrescription,
  toRequestValues,
  writeDirections,
} from './prescription-entry';
import { prescriptionFormStyles } from './prescription-form-styles';
import { PrescriptionWriting } from './prescription-writing';

interface PrescriptionFormProps {
  /**
   * Hides only the row. A new order is still refused without a pharmacy ID or with a closed
   * pharmacy.
   */
  hidePharmacy?: boolean;
  /** Names the kind of prescription above the fields. */
  showIconTittle?: boolean;
  /**
   * The three result handlers are awaited in finish, after the action has succeeded and before the
   * success message appears.
   */
  onPrescriptionCreated?: Handler;
  onPrescriptionUpdated?: Handler;
  onPrescriptionDeleted?: Handler;
  onCancel?: Handler;
}

interface PrescriptionFormState {
  selectedPharmacy: Pharmacy | undefined;
  /** The summary of the saved prescription was read, so the form can show it. */
  isOpened: boolean;
  /** The change is saved. Until the host closes the form, its buttons are disabled. */
  isDone: boolean;
}

/** Writes one medication or supply for the session's visit, or edits, deletes or shows the selected one. */
export const PrescriptionForm = componentFactory(
  'PrescriptionForm',
  ({ Parent }) =>
    class PrescriptionForm extends Parent<PrescriptionFormProps, PrescriptionFormState> {
      static override styleSheet = prescriptionFormStyles;

      /**
       * Picks the pharmacy in three steps: the store's record of the prescription's own pharmacy,
       * then the copy that the prescription carries, then the current visit's pharmacy. The copy
       * matters when the store has no record for that id: without it, an existing order would
       * appear under the visit's pharmacy.
       */
      override resolveState(context: ResolveContext<PrescriptionFormProps>): Values {
        const { state, selectors, initial } = context;
        // The first resolve takes the selection from the store; later ones use the prescription
        // that the form already holds.
        const own = (initial ? selectors.getSelectedPrescription(state) : this.state.selectedPrescription)
          ?.pharmacy;
        return this.own(super.resolveState(context), {
          selectedPharmacy:
            selectors.getPharmacy(state, own?.id) ?? own ?? selectors.getCurrentVisitPharmacy(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        const { selectedPrescription } = this.state;
        void (selectedPrescription ? this.openPrescription(selectedPrescription) : this.loadFavorites());
      }

      /**
       * Fills the form from the prescription and its summary. The forced read must finish first,
       * because the summary is then selected from the store.
       */
      async openPrescription(prescription: Prescription): Promise<void> {
        // A colleague may have changed the order a minute ago.
        await this.readHealthDocument({ force: true });
        const prescriptionData = this.getStore(({ state, selectors }) =>
          selectors.getPrescriptionData(state, prescription.id),
        );
        const entry = entryOfPrescription(prescription, prescriptionData);
        // For example, if writeDirections(entry) gives "Take 1 tablet daily" and the saved text is
        // the same, customDirections is false; one different word makes it true. Setting isOpened
        // here ends the spinner before the medication steps below have finished.
        this.setState({
          entry,
          // Directions that the form wrote follow the dose. Otherwise they would tell the patient the former one.
          customDirections: entry.directionsToPatient !== writeDirections(entry),
          isScheduleOptional: !entry.frequency,
          isOpened: true,
        });
        // A supply is ready at this point. A medication goes on to openOrder only if its summary
        // has a medication name and the form isn't viewOnly.
        if (!this.props.medicationMode) return;
        if (prescriptionData?.medication_name && !this.props.viewOnly)
          await this.openOrder(prescription, entry);
        else this.keepMedication(entry);
      }

      // ---------------------------------------------------------------- saving and deleting

      async onSavePrescription(): Promise<void> {
        // The owner is taken once, before anything is awaited, and passed to every later step, so
        // the order stays with its visit even if the session moves to another. Without an owner,
        // or with an entry that isn't allowed, the press does nothing.
        const owner = this.getPrescriptionOwner();
        const { selectedPrescription, entry, medicationData } = this.state;
        if (!owner || !this.hasAllowedPrescription()) return;
        // Where both objects have the same key, the value from the entry wins, because it is
        // spread last. An undefined medicationData adds nothing.
        const values = { ...medicationData, ...toRequestValues(entry, Boolean(this.props.medicationMode)) };
        await this.save(() =>
          selectedPrescription
            ? this.onEditPrescription(
                owner,
                selectedPrescription,
                toEditedPrescription(selectedPrescription, values, Boolean(medicationData)),
              )
            : this.onCreatePrescription(owner, values),
        );
      }

      /**
       * Checks the pharmacy, then the vitals, and sends only if both pass. The result is false
       * when a check stopped it and the sent order otherwise. A failed send rejects, so neither
       * finish nor the favorite follows.
       */
      async onCreatePrescription(owner: PrescriptionOwner, values: PrescriptionInput): Promise<unknown> {
        const { selectedPharmacy, patient, addToFavorites, isLoadedFromFavorite } = this.state;
        const pharmacyID = getPharmacyServiceID(selectedPharmacy);
        // An order stays with the pharmacy that it is written for. Without one it could never be sent.
        const isClosed = selectedPharmacy?.active === false;
        // Only an explicit active: false counts as closed. With no pharmacy at all, undefined ===
        // false makes isClosed false, so the message asks to select one.
        if (!pharmacyID || isClosed) {
          this.showToastError(
            this.langTerm(isClosed ? 'selected_pharmacy_no_longer_active' : 'please_select_a_pharmacy'),
          );
          return false;
        }
        if (!(await this.checkPediatricVitals())) return false;
        // For a patient who isn't pediatric this is false, and spreading false adds no keys, so
        // the order goes out without height and weight.
        const vitals = isPediatric(patient) && getVitals(this.getHealthRecordOf(owner)?.document);
        const prescription = {
          ...values,
          pharmacyID,
          is_dme: !this.props.medicationMode,
          ...(vitals && {
            height: vitals.height,
            weight: vitals.weight,
            height_metric: vitals.heightUnit,
            weight_metric: vitals.weightUnit,
          }),
        };
        await this.runDataAction('createPrescription', owner, prescription);
        await this.finish('onPrescriptionCreated', owner);
        // Not awaited: the order is already saved, and the favorite must not delay the result. An
        // entry that came from a favorite isn't stored as one again.
        if (addToFavorites && !isLoadedFromFavorite)
          void this.runNamedAction('saveMedicationToFavorites', prescription);
        return prescription;
      }

      /**
       * The opened prescription goes along unedited, because refuseOvertaken compares it with what
       * the service holds now. Passing the edited values in its place would make the provider's
       * own edit look like a colleague's.
       */
      async onEditPrescription(
        owner: PrescriptionOwner,
        opened: Prescription,
        prescription: ChangedPrescription,
      ): Promise<void> {
        await this.runDataAction('savePrescription', owner, opened, prescription);
        await this.finish('onPrescriptionUpdated', owner);
      }

      /**
       * Deletes only after confirmation. Owner and prescription are captured before the question
       * opens, so what is deleted is what the question shows.
       */
      onDeletePrescription(): void {
        const owner = this.getPrescriptionOwner();
        const { selectedPrescription } = this.state;
        if (!owner || !selectedPrescription) return;
        const kind = this.getKind();
        this.showConfirmModal({
          title: this.langTerm(`${kind}_are_you_sure_delete_title`),
          defaultAction: 'yes',
          children: (
            <View style={this.style('question')}>
              <Text style={this.style('questionText')}>
                {this.langTerm(`${kind}_are_you_sure_delete_message`)}
              </Text>
              <PrescriptionRow
                prescription={selectedPrescription}
                hidePharmacyInfo
                showLeftIcon={false}
                disabled
              />
            </View>
          ),
          // The empty second handler takes a failed delete: finish is skipped, isDone stays unset
          // and the buttons can be used again.
          onConfirm: () =>
            void this.runDataAction('deletePrescription', owner, selectedPrescription).then(
              () => this.finish('onPrescriptionDeleted', owner),
              () => {},
            ),
        });
      }

      async finish(
        callback: 'onPrescriptionCreated' | 'onPrescriptionUpdated' | 'onPrescriptionDeleted',
        { visitID }: PrescriptionOwner,
      ): Promise<void> {
        // Set before the host's callback is awaited. The action is over by then, so isDone is what
        // keeps a second press from saving again while the host works.
        this.setState({ isDone: true });
        // Nothing is left to save, also where the lists couldn't be reloaded.
        this.giveUpEntries();
        await this.callProvidedCallback(callback);
        const term =
          callback === 'onPrescriptionDeleted'
            ? 'prescription_deleted_success'
            : 'prescription_saved_success';
        // The patient is looked up by the order's own visit, so the message names the right one
        // even if another visit is now open.
        const message = this.langTerm(term, { item: this.langTerm(this.getKind()) });
        this.showToastSuccess(this.sayWhose(message, this.getPatientInHand(visitID)));
      }

      /** Closes without a question about what was entered. */
      onCancel(): unknown {
        this.giveUpEntries();
        return this.callProvidedCallback('onCancel');
      }

      giveUpEntries(): void {
        // Does nothing when no form is mounted under this reference.
        this.getReference<Form>('form')?.getEntries()?.giveUp();
      }

      // ---------------------------------------------------------------- drawing

      renderTitle(): ReactNode {
        return (
          <View style={this.style('title')}>
            <Icon
              icon={this.props.medicationMode ? 'fal-fa-pills' : 'fal-fa-wheelchair'}
              style={this.style('titleIcon')}
            />
            <Text role="heading" style={this.style('titleText')}>
              {this.langTerm(this.getKind())}
            </Text>
          </View>
        );
      }

      renderVerdict(): ReactNode {
        if (this.state.verdict !== 'controlled') return null;
        return (
          <View role="alert" style={this.style('note')}>
            <Text style={this.style('errorText')}>{this.langTerm('controled_substances_warning')}</Text>
          </View>
        );
      }

      /**
       * Draws nothing until the order is submitted. A submitted order can still carry an error, so
       * both parts may appear together. The format 'L' is moment's short numeric date for the
       * active locale.
       */
      renderFooterDetails({ status, date_prescribed, error_message }: Prescription): ReactNode {
        if (status !== 'submitted') return null;
        return (
          <View style={this.style('note')}>
            {date_prescribed && (
              <Text style={this.style('submittedText')}>
                {this.langTerm('submitted_on', { date: moment(date_prescribed).format('L') })}
              </Text>
            )}
            {error_message ? (
              <>
                <Text style={this.style('errorText', 'errorLabel')}>{this.langTerm('error_details')}</Text>
                <Text style={this.style('errorText')}>{error_message}</Text>
              </>
            ) : null}
          </View>
        );
      }

      renderButtons(): ReactNode {
        // A supply can be entered at once, a medication only after one is selected. Until then
        // Save and Delete are left out and Cancel becomes a full button instead of a link.
        const hasEntry = !this.props.medicationMode || this.state.isMedicationSelected;
        // The first half covers a running action, the second the time from success until the host
        // closes the form. Cancel is disabled too, so the form isn't left in the middle of a
        // write.
        const isBusy = this.isWaiting('data') || this.state.isDone;
        return (
          <View style={this.style('buttons')}>
            {hasEntry && !this.props.viewOnly && (
              <View style={this.style('buttonRow')}>
                {this.isEditFlow() && (
                  <Button
                    theme="white"
                    eventID="deletePrescription"
                    testID="deleteRX"
                    caption={this.langTerm('delete')}
                    style={this.style('rowButton')}
                    disabled={isBusy}
                    onPress={this.onDeletePrescription}
                  />
                )}
                <Button
                  actionable
                  eventID="savePrescription"
                  testID="saveRX"
                  caption={this.langTerm('save')}
                  style={this.style('rowButton')}
                  disabled={isBusy || !this.hasAllowedPrescription()}
                  onPress={this.onSavePrescription}
                />
              </View>
            )}
            <Button
              type={hasEntry ? 'link' : 'button'}
              eventID="cancelEditPrescription"
              testID="cancelEditRX"
              caption={this.langTerm('cancel')}
              disabled={isBusy}
              onPress={this.onCancel}
            />
          </View>
        );
      }

      /**
       * An existing prescription waits for openPrescription, since fields drawn earlier would not
       * yet hold the saved values. A new one has nothing to wait for.
       */
      renderEntry(): ReactNode {
        if (this.isEditFlow() && !this.state.isOpened)
          return <LoadingSpinner containerStyle={this.style('spinner')} />;
        return this.props.medicationMode ? this.renderMedicationEntry() : this.renderSupplyEntry();
      }

      override render(): ReactNode {
        const { selectedPharmacy, selectedPrescription } = this.state;
        return (
          <View className={this.getRootClassName()}>
            {!this.props.hidePharmacy && (
              <PharmacyRow
                pharmacy={selectedPharmacy}
                showSpecialties
                pharmacyContainerStyle={this.style('pharmacy')}
              />
            )}
            {this.props.showIconTittle && this.renderTitle()}
            {this.renderEntry()}
            {selectedPrescription && this.renderFooterDetails(selectedPrescription)}
            {this.renderVerdict()}
            {this.renderButtons()}
          </View>
        );
      }
    },
  { mixins: [EntryFields, PrescriptionWriting] },
);
