/*
 * Shows a provider all that belongs to a visit's prescriptions: patient, physician, pharmacy and
 * the lists of orders. From here the provider changes the pharmacy, opens the form for a new or
 * existing order, or goes on to the confirmation page, which does the sending. The store links
 * these pages: the form finds its order through the selection made here, and the lists and their
 * listState tell this page when to load and when to show a spinner.
 */
import type { ReactNode } from 'react';
import { Button, ContainerView, DetailsInfoSection, LoadingSpinner } from '@/app/kit';
import { BodyMetrics, PatientRow, ProviderRow } from '@/app/people';
import { type ResolveContext, type Values, View } from '@/framework';
import { type FlowName, pageFactory, type RouteDeclaration } from '@/navigation';
import type { Prescription, User } from '@/store';
import { PharmacyRow } from '../pharmacy/pharmacy-row/pharmacy-row';
import { PrescriptionActions } from '../prescription-actions';
import { PrescriptionFragment } from '../prescription-list/prescription-fragment';

import { isPediatric } from '../prescription-record';
import { prescribePageStyles } from './prescribe-styles';
import { PrescriptionSelectModal } from './prescription-select-modal';

interface PrescribeSummaryState {
  provider: User | undefined;
}

/**
 * Common to the three flows, which differ in area and, for the provider home, in the base page.
 */
const route: RouteDeclaration = { title: { term: 'prescriptions' } };

pageFactory(
  prescribePageStyles,
  'PrescribeSummaryPage',
  ({ Parent }) =>
    class PrescribeSummaryPage extends Parent<{}, PrescribeSummaryState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          provider: selectors.getCurrentVisitProvider(state),
        });
      }

      override componentMounting() {
        super.componentMounting();
        const { savedPrescriptions, submittedPrescriptions, listState } = this.state;
        // Orders already in the store are kept, so coming back from the form needs no request. One
        // saved and none submitted make 1, which loads only if the list is outdated; two empty
        // lists load on each mount.
        if (savedPrescriptions.length + submittedPrescriptions.length === 0 || listState === 'outdated')
          void this.getPrescriptionsByVisitID();
      }

      override componentMounted() {
        super.componentMounted();
        // Called without an argument, it clears the selection the form page worked on. That page
        // may still be sliding out, which is why it holds on to its own isSubmitted.
        this.selectPrescription();
        const { pharmacy } = this.state;
        // Only an explicit false counts as inactive: a pharmacy that has no active field passes. A
        // missing pharmacy gives the same message.
        if (!pharmacy || pharmacy.active === false)
          this.showToastError(this.langTerm('selected_pharmacy_no_longer_active'));
      }

      openForm(flow: FlowName, prescription?: Prescription): void {
        // Must come before the navigation, because the form page reads the selected prescription
        // when it first resolves its state. For a new order the argument is undefined, which
        // clears any earlier selection.
        this.selectPrescription(prescription);
        void this.navigateTo({ flow, page: 'EditPrescriptionPage' });
      }

      /**
       * Also serves as the select modal's callback. It returns nothing rather than false, so the
       * modal closes after it.
       */
      onAddMedication(): void {
        this.openForm('addMedication');
      }

      onAddSupply(): void {
        this.openForm('addSupply');
      }

      /**
       * The is_dme flag marks a supply. An order without it opens in 'editMedication', whose name
       * puts the form in medication mode.
       */
      onEditPrescription({ prescription }: { prescription: Prescription }): void {
        this.openForm(prescription.is_dme ? 'editSupply' : 'editMedication', prescription);
      }

      /**
       * No page is named, so the flow opens at its first one, the pharmacy search, whose
       * 'prescribe' route is marked firstInFlow.
       */
      onEditPharmacy(): Promise<unknown> {
        return this.navigateTo({ flow: 'prescribe' });
      }

      showMedicationSelectModal(): void {
        this.pushModal(
          <PrescriptionSelectModal
            title={this.langTerm('add_prescription')}
            onSelectMedication={this.onAddMedication}
            onSelectSupply={this.onAddSupply}
          />,
        );
      }

      async onSubmitAll(): Promise<void> {
        // Nothing is sent yet. If the vitals check doesn't pass, the page stays as it is. The
        // confirmation page has to be named, or the flow would start with the pharmacy search.
        if (await this.checkPediatricVitals())
          await this.navigateTo({ flow: 'prescribe', page: 'PrescribeConfirmationPage' });
      }

      override render(): ReactNode {
        const { patient, provider, pharmacy, listState, canPrescribe } = this.state;
        // Confirming sends and navigates back at the same time, so this page can mount while the
        // orders are still on their way. The spinner then stands in for the lists, while the rest
        // of the page stays visible.
        const isBusy = this.isWaiting('data') || listState === 'sending';
        return super.render(
          <ContainerView layoutContext="main" style={this.style('column')}>
            <DetailsInfoSection caption={this.langTerm('patient')} contentStyle={this.style('person')}>
              {patient && <PatientRow patient={patient} rowSelectable={false} />}
            </DetailsInfoSection>
            <DetailsInfoSection caption={this.langTerm('physician')} contentStyle={this.style('person')}>
              {provider && <ProviderRow provider={provider} rowSelectable={false} />}
            </DetailsInfoSection>
            <DetailsInfoSection
              caption={this.langTerm('pharmacy')}
              testID="pharmacyEdit"
              onEdit={canPrescribe ? this.onEditPharmacy : undefined}
            >
              <PharmacyRow pharmacy={pharmacy} showSpecialties />
            </DetailsInfoSection>

            {isPediatric(patient) && <BodyMetrics />}
            {isBusy ? (
              <LoadingSpinner containerStyle={this.style('spinner')} />
            ) : (
              <PrescriptionFragment onEditPrescription={this.onEditPrescription} />
            )}
            <View style={this.style('buttons')}>
              {this.renderGoBackButton(false, { style: this.style('backButton') })}
              {canPrescribe && (
                <>
                  <Button
                    theme="white"
                    eventID="addPrescription"
                    testID="addMedicationSupply"
                    caption={this.langTerm('add_prescription')}
                    onPress={this.showMedicationSelectModal}
                  />
                  <Button
                    actionable
                    testID="submitAllPrescription"
                    caption={this.langTerm('submit_all_prescriptions')}
                    disabled={!this.canSendPrescriptions()}
                    onPress={this.onSubmitAll}
                  />
                </>
              )}
            </View>
          </ContainerView>,
        );
      }
    },
  () => ({
    visit: { ...route, area: 'visit' },
    // The provider home's own base page doesn't scroll.
    providerHome: { ...route, area: 'waitingRoom', pageType: 'account' },
    visitHistory: { ...route, area: 'visitHistory' },
  }),
  { mixins: [PrescriptionActions] },
);
