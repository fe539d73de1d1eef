/*
 * Wraps the pharmacy search in a panel with buttons and keeps the latest pick in
 * `selectedPharmacy`. The search fragment reports a pick to `onPharmacySelect`, whose answer tells
 * it whether to go on at once. Otherwise the pick waits in the state until Update calls
 * `onSavePharmacy`, which asks the owner, saves and then shows a message. A change of patient
 * clears the pick and starts the search anew.
 */
import type { ReactNode } from 'react';
import { ButtonsHelper, PanelBase } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { User } from '@/store';
import { PharmacyActions, type PharmacyPick } from '../pharmacy-actions';
import {
  PharmacySearchFragment,
  type PharmacySearchFragmentProps,
} from '../pharmacy-search-fragment/pharmacy-search-fragment';
import { pharmacySearchPanelStyles } from './pharmacy-search-panel-styles';

interface PharmacySearchPanelProps extends PharmacySearchFragmentProps {
  /** Told before Update saves; false stops it. */
  onSavePharmacy?(pick: PharmacyPick): unknown;
  onCancel?(): unknown;
}

/** The pharmacy search with Cancel and Update, which its owner can keep, drop or replace. */
export const PharmacySearchPanel = componentFactory(
  'PharmacySearchPanel',
  ({ Parent }) =>
    class PharmacySearchPanel extends Parent<PharmacySearchPanelProps> {
      static override styleSheet = pharmacySearchPanelStyles;
      // The map has a spinner of its own.
      static override defaultProps = { showSpinner: false };

      override getButtons() {
        return [
          {
            name: 'cancel',
            testID: 'cancelEditPharmacy',
            caption: this.langTerm('cancel'),
            onPress: this.onCancel,
          },
          {
            name: 'update',
            testID: 'updateEditPharmacy',
            caption: this.langTerm('update'),
            actionable: true,
            onPress: this.onSavePharmacy,
          },
        ];
      }

      /** A confirmed pick is saved at once; any other waits for Update. */
      async onPharmacySelect({ pharmacy }: PharmacyPick): Promise<boolean> {
        this.setState({ selectedPharmacy: pharmacy });
        const answer = await this.props.onPharmacySelect?.({ pharmacy });
        // Just `false` counts as a refusal. An owner that returns nothing, with `confirmSelection`
        // left out, gives true; `confirmSelection={false}` gives false, and the pick waits.
        return answer !== false && this.props.confirmSelection !== false;
      }

      /**
       * Pharmacy and patient are read before the first wait, so the message names the patient for
       * whom Update was pressed. Without a pick the user is asked for one and the owner isn't
       * told. If saving rejects, the success message is skipped.
       */
      async onSavePharmacy(): Promise<void> {
        const { selectedPharmacy: pharmacy, patient } = this.state;
        if (!pharmacy) return void this.showToastError(this.langTerm('please_select_a_pharmacy'));
        if ((await this.props.onSavePharmacy?.({ pharmacy })) === false) return;
        await this.saveSelectedPharmacy(pharmacy);
        this.showToastSuccess(this.sayWhose(this.langTerm('pharmacy_updated_successfully'), patient));
      }

      onCancel(): unknown {
        return this.props.onCancel?.();
      }

      override render(): ReactNode {
        // The key mounts a new fragment for another patient, so nothing typed or found for the
        // previous one remains. Properties of the fragment have to be passed on by name here; one
        // that is added to its interface doesn't arrive by itself.
        const { props } = this;
        return super.render(
          <>
            <PharmacySearchFragment
              key={this.state.patient?.id}
              verticalLayout={props.verticalLayout}
              confirmSelection={props.confirmSelection}
              listStyle={props.listStyle}
              mapStyle={props.mapStyle}
              pharmacyRowStyle={props.pharmacyRowStyle}
              onPharmacySelect={this.onPharmacySelect}
              onPharmacySelectDeny={props.onPharmacySelectDeny}
            />
            {this._renderButtons()}
          </>,
        );
      }

      /** A pick for one member of a family must not be saved for the next. */
      onStateUpdated_patient(patient: User | undefined, previous: User | undefined) {
        // Compares ids, not objects: a reloaded record of the same patient must not cost the user
        // the pick.
        if (patient?.id !== previous?.id) this.setState({ selectedPharmacy: undefined });
      }
    },
  { parent: PanelBase, mixins: [PharmacyActions, ButtonsHelper] },
);
