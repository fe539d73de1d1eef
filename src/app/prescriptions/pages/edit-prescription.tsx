/*
 * Wraps the prescription form as a page that four flows share, to add or edit a medication or a
 * supply. The flow's name decides which kind the form is for, and the status of the prescription
 * selected in the store decides whether it can only be viewed. However the form ends, by a save, a
 * deletion or a cancel, the page goes back.
 */
import type { ReactNode } from 'react';
import { type ResolveContext, type Values, View } from '@/framework';
import { pageFactory, type RouteDeclaration } from '@/navigation';
import { PrescriptionForm } from '../prescription-form/prescription-form';
import { prescribePageStyles } from './prescribe-styles';

const route: RouteDeclaration = { pageType: 'prescribe', area: 'visitHistory', firstInFlow: true };

pageFactory(
  prescribePageStyles,
  'EditPrescriptionPage',
  ({ Parent }) =>
    class EditPrescriptionPage extends Parent<{}, { isSubmitted: boolean }> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors, initial } = context;
        // The next page clears the selection while this one still slides out.
        const isSubmitted = () => selectors.getSelectedPrescription(state)?.status === 'submitted';
        // Read on the first resolve only. Later ones pass false here and leave the first value
        // standing, so a submitted prescription stays view-only even after its selection is gone.
        return this.own(super.resolveState(context), initial && { isSubmitted: isSubmitted() });
      }

      override getPageHeaderProps() {
        return super.getPageHeaderProps({ pageTitle: this.props.pageTitle ?? this.langTerm('prescription') });
      }

      async goBack(): Promise<void> {
        // It fails only when the provider has gone to another page meanwhile.
        await this.navigateBack().catch(() => {});
      }

      /**
       * The flow's name is matched without regard to case: 'addMedication' and 'editMedication'
       * turn medicationMode on, 'addSupply' and 'editSupply' leave it off.
       */
      override render(): ReactNode {
        return super.render(
          <View style={this.style('column')}>
            <PrescriptionForm
              medicationMode={this.isCurrentFlow(/medication/i)}
              viewOnly={this.state.isSubmitted}
              onPrescriptionCreated={this.goBack}
              onPrescriptionUpdated={this.goBack}
              onPrescriptionDeleted={this.goBack}
              onCancel={this.goBack}
            />
          </View>,
        );
      }
    },
  () => ({
    addMedication: { ...route, title: { term: 'add_medication' }, icon: 'fal-fa-pills' },
    editMedication: { ...route, title: { term: 'edit_medication' }, icon: 'fal-fa-pills' },
    addSupply: { ...route, title: { term: 'add_supply' }, icon: 'fal-fa-wheelchair' },
    editSupply: { ...route, title: { term: 'edit_supply' }, icon: 'fal-fa-wheelchair' },
  }),
);
