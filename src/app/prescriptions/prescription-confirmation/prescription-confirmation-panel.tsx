/*
 * Lays out the patient, prescriber, pharmacy and saved prescriptions of the current visit for a
 * last check, then hands the decision to its owner through two callbacks. The provider and address
 * are resolved from the store, while the health document is requested after mounting, so height
 * and weight can appear later than the rest. Cancelling calls the owner directly; confirming first
 * waits for isAsReviewed, and only a true answer reaches the owner's onConfirm.
 */
import type { ReactNode } from 'react';
import { Button } from '@/app/kit';
import { componentFactory, type Handler, type ResolveContext, Text, type Values, View } from '@/framework';
import { holdSession } from '@/platform';
import type { Address, Pharmacy, Prescription, User } from '@/store';
import { describePharmacy, getPharmacyName, isSamePharmacy } from '../pharmacy/pharmacy-record';
import { PrescriptionActions } from '../prescription-actions';
import { formatPharmacyAddress, formatPrescriptionDetails, getConfirmData } from './confirm-data';
import { prescriptionConfirmationPanelStyles } from './prescription-confirmation-panel-styles';

interface PrescriptionConfirmationPanelProps {
  /**
   * Runs on the Cancel button, and also when confirming finds no saved prescription left.
   */
  onCancel: Handler;
  onConfirm: Handler;
}

interface PrescriptionConfirmationPanelState {
  /**
   * While this is undefined, or has no full name, the prescriber section is left out.
   */
  provider: User | undefined;
  address: Address | undefined;
}

/** What a provider reviews before the visit's saved prescriptions go out. The owner sends them. */
export const PrescriptionConfirmationPanel = componentFactory(
  'PrescriptionConfirmationPanel',
  ({ Parent }) =>
    class PrescriptionConfirmationPanel extends Parent<
      PrescriptionConfirmationPanelProps,
      PrescriptionConfirmationPanelState
    > {
      static override styleSheet = prescriptionConfirmationPanelStyles;

      override resolveState(context: ResolveContext<PrescriptionConfirmationPanelProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          provider: selectors.getCurrentVisitProvider(state),
          address: selectors.getUserAddress(state, selectors.getCurrentVisitPatient(state)),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Not awaited: the panel renders at once, and getConfirmData gives empty texts for height
        // and weight as long as there are no vitals.
        void this.readHealthDocument();
      }

      /** Only what has been reviewed goes out: a colleague may have changed an order meanwhile. */
      async onConfirm(): Promise<void> {
        // State is read after the wait, so the count is the current one. With orders still there
        // but not as reviewed, neither callback runs and the panel stays open for another look;
        // with none left there is nothing to confirm, so the owner gets onCancel.
        if (await this.isAsReviewed()) await this.callProvidedCallback('onConfirm');
        else if (this.state.savedPrescriptions.length === 0) await this.callProvidedCallback('onCancel');
      }

      renderSection(title: string, content: ReactNode): ReactNode {
        return (
          <View style={this.style('section')}>
            <Text role="heading" style={this.style('sectionTitle')}>
              {title}
            </Text>
            {content}
          </View>
        );
      }

      renderPatient(): ReactNode {
        const { patient, address, healthRecord } = this.state;
        const facts = getConfirmData(patient, address, healthRecord?.document);
        const items = [
          [this.langTerm('name'), facts.patientName],
          [this.langTerm('sex_at_birth'), facts.sexAtBirth],
          [`${this.langTerm('date_of_birth')} (${this.getLocaleDateFormat()})`, facts.dateOfBirth],
          [this.langTerm('height'), facts.height],
          [this.langTerm('weight'), facts.weight],
          [this.langTerm('address'), facts.address],
          [this.langTerm('communication_number'), facts.commNumbers],
        ];
        // Unknown facts are empty texts and lose their whole row, title included: without vitals,
        // both height and weight are missing. The title is also the React key, so two facts
        // mustn't share one.
        return items
          .filter(([, value]) => value)
          .map(([title, value]) => (
            <View key={title}>
              <Text style={this.style('detail')}>{title}</Text>
              <Text style={this.style('value')}>{value}</Text>
            </View>
          ));
      }

      renderPharmacy(pharmacy: Pharmacy): ReactNode {
        const { name, specialties } = describePharmacy(pharmacy);
        // Just these two terms are translated, wherever they occur; the rest of the text,
        // separators included, stays as it is. An empty text stays empty, which drops its line
        // below.
        const kinds = specialties.replace(/Retail|Mail Order/g, (kind) =>
          this.langTerm(kind === 'Retail' ? 'retail' : 'mail_order'),
        );
        return (
          <View>
            <Text style={this.style('name')}>{name}</Text>
            <Text style={this.style('detail')}>{formatPharmacyAddress(pharmacy)}</Text>
            {kinds !== '' && <Text style={this.style('detail', 'specialties')}>{kinds}</Text>}
          </View>
        );
      }

      /** An order goes to the pharmacy that it was written for, also when the visit's has changed since. */
      renderPrescription(prescription: Prescription): ReactNode {
        const { pharmacy } = prescription;
        // An order without a pharmacy of its own gets no warning. For one that differs, the
        // warning carries name and address, since the pharmacy section shows only the visit's.
        const differs = pharmacy && !isSamePharmacy(pharmacy, this.state.pharmacy);
        return (
          <View key={prescription.id} testID="reviewedPrescription" style={this.style('prescription')}>
            <Text style={this.style('name')}>{prescription.drug_name}</Text>
            <Text style={this.style('detail')}>{formatPrescriptionDetails(prescription)}</Text>
            {differs && (
              <Text role="alert" style={this.style('warning')}>
                {this.langTerm('prescription_goes_to', {
                  pharmacy: `${getPharmacyName(pharmacy)}, ${formatPharmacyAddress(pharmacy)}`,
                })}
              </Text>
            )}
          </View>
        );
      }

      override render(): ReactNode {
        const { provider, pharmacy, savedPrescriptions } = this.state;
        const prescriber = provider?.full_name_with_prefix;
        // renderPrescription goes to map as a bare reference though it reads this.state, so it
        // depends on methods being bound to the instance. The confirm button goes through the
        // panel's own onConfirm, not the prop, because the check happens there; holdSession gets
        // the promise of that whole run.
        return (
          <View className={this.getRootClassName()} style={this.style('container')}>
            <Text style={this.style('value')}>
              {this.langTerm('confirm_please_review_and_confirm_prescriptions')}
            </Text>
            {this.renderSection(this.langTerm('patient'), this.renderPatient())}
            {prescriber
              ? this.renderSection(
                  this.langTerm('prescriber'),
                  <Text style={this.style('value')}>{prescriber}</Text>,
                )
              : null}
            {pharmacy && this.renderSection(this.langTerm('pharmacy'), this.renderPharmacy(pharmacy))}
            {this.renderSection(
              this.langTerm('prescriptions'),
              savedPrescriptions.map(this.renderPrescription),
            )}
            <View style={this.style('buttons')}>
              <Button
                theme="white"
                testID="cancelSubmitAllPrescription"
                caption={this.langTerm('cancel')}
                style={this.style('button')}
                onPress={() => this.props.onCancel()}
              />
              <Button
                actionable
                testID="confirmSubmitAllPrescription"
                caption={this.langTerm('confirm_and_submit')}
                style={this.style('button')}
                disabled={!this.canSendPrescriptions()}
                waiting={this.isWaiting('data')}
                onPress={() => holdSession(this.onConfirm())}
              />
            </View>
          </View>
        );
      }
    },
  { mixins: [PrescriptionActions] },
);
