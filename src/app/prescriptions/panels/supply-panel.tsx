/*
 * Switches between two views by `editMode`: the list of supplies with its add button, and the
 * prescription form. Both ways into the form go through `onShowEditForm`, which first selects the
 * prescription to edit, or none for a new one. Whatever ends the form, be it a save, a deletion or
 * a cancel, leads back to the list.
 */
import type { ReactNode } from 'react';
import { Button, PanelBase } from '@/app/kit';
import { componentFactory, View } from '@/framework';
import type { Prescription } from '@/store';
import { PrescriptionActions } from '../prescription-actions';
import { PrescriptionForm } from '../prescription-form/prescription-form';
import { PrescriptionFragment } from '../prescription-list/prescription-fragment';
import { medicationPanelStyles } from './medication-panel-styles';

/** A visit's supplies alone, to list and to write. */
export const SupplyPanel = componentFactory(
  'SupplyPanel',
  ({ Parent }) =>
    class SupplyPanel extends Parent<{}, { editMode?: boolean }> {
      static override styleSheet = medicationPanelStyles;

      onAddMedication(): void {
        // Passes no prescription, and drops the arguments of the button's press, which would
        // otherwise be taken for one.
        this.onShowEditForm();
      }

      onShowEditForm(prescription?: Prescription): void {
        // Runs for undefined too: that replaces the selection left by an earlier edit, which
        // `onHideEditForm` doesn't clear.
        this.selectPrescription(prescription);
        this.setState({ editMode: true });
      }

      onHideEditForm(): void {
        this.setState({ editMode: false });
      }

      override render(): ReactNode {
        // The form is returned without `super.render`, so it takes the place of the parent's frame
        // as well as of the list.
        if (this.state.editMode)
          return (
            <PrescriptionForm
              hidePharmacy
              onPrescriptionCreated={this.onHideEditForm}
              onPrescriptionUpdated={this.onHideEditForm}
              onPrescriptionDeleted={this.onHideEditForm}
              onCancel={this.onHideEditForm}
            />
          );
        return super.render(
          <>
            <PrescriptionFragment
              excludeMedications
              emptyMessage={this.langTerm('no_supplies_saved')}
              onEditPrescription={({ prescription }) => this.onShowEditForm(prescription)}
            />
            <View style={this.style('buttons')}>
              <Button
                actionable={!this.isMobileView}
                eventID="addPrescription"
                leftIcon={this.isMobileView ? 'fal-fa-plus' : undefined}
                caption={this.langTerm(this.isMobileView ? 'add_supply' : 'add')}
                onPress={this.onAddMedication}
              />
            </View>
          </>,
        );
      }
    },
  { parent: PanelBase, mixins: [PrescriptionActions] },
);
