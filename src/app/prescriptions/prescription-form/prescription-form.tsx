import moment from 'moment';
import type { ReactNode } from 'react';
import { APIError, getStatus, type PrescriptionInput, writeOnce } from '@/api';
import { Button, Icon, LoadingSpinner } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, Text, type Values, View } from '@/framework';
import type { Pharmacy, Prescription } from '@/store';
import { get } from '@/utils';
import { getPharmacyServiceID } from '../pharmacy/pharmacy-record';
import { PharmacyRow } from '../pharmacy/pharmacy-row/pharmacy-row';
import type { PrescriptionOwner } from '../prescription-actions';
import { PrescriptionRow } from '../prescription-list/prescription-row';
import { getVitals, isPediatric } from '../prescription-record';
import { EntryFields } from './entry-fields';
import {
  type Entry,
  entryOfPrescription,
  isOrderOf,
  summarize,
  toEditedPrescription,
  toRequestValues,
  writeDirections,
} from './prescription-entry';
import { prescriptionFormStyles } from './prescription-form-styles';

interface PrescriptionFormProps {
  hidePharmacy?: boolean;
  /** Names the kind of prescription above the fields. */
  showIconTittle?: boolean;
  onPrescriptionCreated?: Handler;
  onPrescriptionUpdated?: Handler;
  onPrescriptionDeleted?: Handler;
  onCancel?: Handler;
}

interface PrescriptionFormState {
  selectedPharmacy: Pharmacy | undefined;
  /** A saved prescription shows once its summary is known. */
  isOpened: boolean;
  /** The service has taken the change: until the host closes the form, nothing can be pressed again. */
  isDone: boolean;
}

/** A new prescription as it was sent, and those that the visit had before the first attempt. */
interface Attempt {
  values: PrescriptionInput;
  listed: readonly Prescription[];
}

/** Whether the service understood the request and said no; it may do so in an answer of status 200. */
const isRefusal = (error: unknown) =>
  [400, 409, 422].includes(getStatus(error)) ||
  (error instanceof APIError && get(error.response, 'success') === false);

/** Writes one medication or supply for the session's visit, or edits, deletes or shows the selected one. */
export const PrescriptionForm = componentFactory(
  'PrescriptionForm',
  ({ Parent }) =>
    class PrescriptionForm extends Parent<PrescriptionFormProps, PrescriptionFormState> {
      static override styleSheet = prescriptionFormStyles;

      /** An attempt that seemed to fail may have been entered all the same. */
      _attempts: Attempt[] = [];

      override resolveState(context: ResolveContext<PrescriptionFormProps>): Values {
        const { state, selectors, initial } = context;
        const own = (initial ? selectors.getSelectedPrescription(state) : this.state.selectedPrescription)
          ?.pharmacy;
        return {
          ...super.resolveState(context),
          selectedPharmacy:
            selectors.getPharmacy(state, own?.id) ?? own ?? selectors.getCurrentVisitPharmacy(state),
        };
      }

      override componentMounted() {
        super.componentMounted();
        const { selectedPrescription } = this.state;
        void (selectedPrescription ? this.openPrescription(selectedPrescription) : this.loadFavorites());
      }

      async openPrescription(prescription: Prescription): Promise<void> {
        await this.readHealthDocument();
        const summary = this.getStore(({ state, selectors }) =>
          selectors.getPrescriptionData(state, prescription.id),
        );
        const entry = entryOfPrescription(prescription, summary);
        const customDirections = entry.directionsToPatient !== writeDirections(entry);
        this.setState({ entry, customDirections, isOpened: true });
        if (this.props.medicationMode) await this.openMedication(entry, 'saved');
      }

      getKind() {
        return this.props.medicationMode ? 'medication' : 'supply';
      }

      // ---------------------------------------------------------------- saving and deleting

      async onSavePrescription(): Promise<void> {
        const owner = this.getPrescriptionOwner();
        const { selectedPrescription, entry, medicationData } = this.state;
        if (!owner || !this.hasAllowedPrescription()) return;
        const values = { ...medicationData, ...toRequestValues(entry, Boolean(this.props.medicationMode)) };
        try {
          await this.validateFormData();
        } catch {
          // The form has said what is wrong.
          return;
        }
        if (selectedPrescription)
          await this.onEditPrescription(
            owner,
            toEditedPrescription(selectedPrescription, values, Boolean(medicationData)),
            entry,
          );
        else await this.onCreatePrescription(owner, values, entry);
      }

      async onCreatePrescription(
        owner: PrescriptionOwner,
        values: PrescriptionInput,
        entry: Entry,
      ): Promise<void> {
        const { selectedPharmacy, patient, addToFavorites, isLoadedFromFavorite } = this.state;
        const pharmacyID = getPharmacyServiceID(selectedPharmacy);
        // An order stays with the pharmacy that it is written for: one without could never be sent.
        if (!pharmacyID) return void this.showToastError(this.langTerm('please_select_a_pharmacy'));
        if (!(await this.checkPediatricVitals())) return;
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
        await this.commit('createPrescription', 'onPrescriptionCreated', owner, () =>
          this.runDataAction('createPrescription', owner, prescription, entry),
        );
        if (this.state.isDone && addToFavorites && !isLoadedFromFavorite)
          void this.runNamedAction('saveMedicationToFavorites', prescription);
      }

      onEditPrescription(
        owner: PrescriptionOwner,
        prescription: PrescriptionInput,
        entry: Entry,
      ): Promise<void> {
        return this.commit('savePrescription', 'onPrescriptionUpdated', owner, () =>
          this.runDataAction('savePrescription', owner, prescription, entry),
        );
      }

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
          onConfirm: () =>
            void this.commit('deletePrescription', 'onPrescriptionDeleted', owner, () =>
              this.runDataAction('deletePrescription', owner, selectedPrescription.id),
            ),
        });
      }

      /** Once the service has taken a change it counts as made, whatever becomes of the reload after it. */
      async commit(
        action: 'createPrescription' | 'savePrescription' | 'deletePrescription',
        callback: 'onPrescriptionCreated' | 'onPrescriptionUpdated' | 'onPrescriptionDeleted',
        owner: PrescriptionOwner,
        run: () => Promise<unknown>,
      ): Promise<void> {
        const isDeletion = action === 'deletePrescription';
        const item = this.langTerm(this.getKind());
        try {
          await run();
        } catch (error) {
          // Only the answer may be lost: the review must show what the service would send.
          if (!isRefusal(error)) await this.getPrescriptionsByVisitID(owner);
          return this.explainFailure(action, owner, error);
        }
        this.setState({ isDone: true });
        await this.getPrescriptionsByVisitID(owner);
        // Whoever has left the form meanwhile must not be taken back a second page.
        await this.callProvidedCallback(callback);
        const term = isDeletion ? 'prescription_deleted_success' : 'prescription_saved_success';
        this.showToastSuccess(
          this.sayWhose(this.langTerm(term, { item }), this.getPatientInHand(owner.visitID)),
        );
      }

      /** The service's own reason, where it gave one by its code, says more than ours. */
      explainFailure(action: string, { visitID }: PrescriptionOwner, error: unknown): void {
        const change = action === 'deletePrescription' ? 'delete' : 'save';
        const lacksAddress =
          this.props.medicationMode && error instanceof Error && error.message === 'Patient Address Missing';
        const message =
          error instanceof APIError && error.error_codes?.length
            ? this.getErrorMessage(error)
            : this.langTerm(lacksAddress ? 'patient_address_missing' : `${this.getKind()}_${change}_error`);
        this.showFailure(action, message, this.getPatientInHand(visitID));
      }

      /** The order that an attempt has left at the service, though it seemed to fail. */
      async findEntered(owner: PrescriptionOwner): Promise<Prescription | undefined> {
        const answer = await this.rarezeAPI('getPrescriptionsByVisitID', owner);
        return answer?.visit.prescription.savedPrescription.find((order) =>
          this._attempts.some(
            ({ values, listed }) => isOrderOf(order, values) && !listed.some(({ id }) => id === order.id),
          ),
        );
      }

      async createPrescriptionAction(
        owner: PrescriptionOwner,
        prescription: PrescriptionInput,
        entry: Entry,
      ): Promise<void> {
        const listed = this._attempts[0]?.listed ?? this.state.savedPrescriptions;
        this._attempts.push({ values: prescription, listed });
        const made = await writeOnce(this.getStore(), {
          subject: `new prescription of ${owner.visitID}`,
          send: () => this.rarezeAPI('createPrescription', { ...owner, prescription }),
          find: () => this.findEntered(owner),
        });
        // It may have been entered by an earlier attempt, with other values.
        if (made && 'id' in made)
          return this.savePrescriptionAction(owner, toEditedPrescription(made, prescription, true), entry);
        await this.updatePrescriptionData(
          owner,
          Number(made?.entered_dosespot_prescription_ids?.at(-1)),
          entry,
        );
      }

      async savePrescriptionAction(
        owner: PrescriptionOwner,
        prescription: PrescriptionInput,
        entry: Entry,
      ): Promise<void> {
        await writeOnce(this.getStore(), {
          subject: `prescription ${prescription.id}`,
          send: () => this.rarezeAPI('savePrescription', { ...owner, prescription }),
        });
        await this.updatePrescriptionData(owner, Number(prescription.id), entry);
      }

      async deletePrescriptionAction(owner: PrescriptionOwner, prescriptionID: number): Promise<void> {
        await writeOnce(this.getStore(), {
          subject: `prescription ${prescriptionID}`,
          send: () => this.rarezeAPI('deletePrescription', { ...owner, prescriptionID }),
          find: async () => {
            const lists = (await this.rarezeAPI('getPrescriptionsByVisitID', owner))?.visit.prescription;
            return (
              lists &&
              [...lists.savedPrescription, ...lists.submittedPrescription].every(
                ({ id }) => id !== prescriptionID,
              )
            );
          },
          isShared: true,
        });
        // A summary that stays behind belongs to no prescription, and is never read.
        await this.updateHealthDocument(
          this.getHealthRecordOf(owner),
          { prescriptions: { id: prescriptionID } },
          { delete: true },
        ).catch(() => {});
      }

      /** Of the visit that the request was made for, which the session may have left by now. */
      getHealthRecordOf({ visitID }: PrescriptionOwner) {
        return this.getStore(({ state, selectors }) => selectors.getVisitHealthRecord(state, visitID));
      }

      async updatePrescriptionData(owner: PrescriptionOwner, id: number, entry: Entry): Promise<void> {
        if (!id) return;
        await this.updateHealthDocument(this.getHealthRecordOf(owner), {
          prescriptions: summarize(id, entry),
        }).catch(() => this.showToastWarning(this.langTerm('prescription_summary_not_saved')));
      }

      async saveMedicationToFavoritesAction(prescription: PrescriptionInput): Promise<void> {
        try {
          await this.rarezeAPI('doseSpotSaveMedicationToFavorites', { prescription });
        } catch (error) {
          throw new Error(
            this.langTerm(isRefusal(error) ? 'favorite_prescription_exists' : 'favorite_not_saved'),
          );
        }
        this.showToastSuccess(this.langTerm('favorite_prescription_added'));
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
        const { verdict } = this.state;
        if (verdict !== 'controlled' && verdict !== 'failed') return null;
        return (
          <View role="alert" style={this.style('note')}>
            <Text style={this.style('errorText')}>
              {this.langTerm(
                verdict === 'failed' ? 'medication_not_checked' : 'controled_substances_warning',
              )}
            </Text>
            {verdict === 'failed' && (
              <Button
                type="link"
                testID="checkMedicationAgain"
                caption={this.langTerm('try_again')}
                onPress={this.checkAgain}
              />
            )}
          </View>
        );
      }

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
        const hasEntry = !this.props.medicationMode || this.state.isMedicationSelected;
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
              onPress={() => this.callProvidedCallback('onCancel')}
            />
          </View>
        );
      }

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
  { mixins: [EntryFields] },
);
