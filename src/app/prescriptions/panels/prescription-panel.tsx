/*
 * Shows one of two bodies in the tab: the pharmacy search while `mode` is 'editPharmacy', else the
 * medication panel, which stays in place through the other modes and asks for them by its two
 * toggles. Above it stand the preferred pharmacy and, for a pediatric patient, the body metrics,
 * both hidden as soon as a mode is set. When the visit changes, the mode is cleared and the
 * prescriptions are asked for again.
 */
import { Fragment, type ReactNode } from 'react';
import { DetailsInfoSection, PanelBase } from '@/app/kit';

import { BodyMetrics } from '@/app/people';
import { componentFactory } from '@/framework';
import type { Visit } from '@/store';
import { PharmacyRow } from '../pharmacy/pharmacy-row/pharmacy-row';
import { PharmacySearchPanel } from '../pharmacy/pharmacy-search-panel/pharmacy-search-panel';
import { PrescriptionActions } from '../prescription-actions';

import { isPediatric } from '../prescription-record';
import { MedicationPanel } from './medication-panel';

/** What takes the whole panel, in place of the pharmacy, the body metrics and the lists. */
type Mode = 'editPharmacy' | 'prescribe' | 'confirmation';

interface PrescriptionPanelState {
  mode: Mode | undefined;
}

/** The e-prescribing tab of a visit's side bar. */
export const PrescriptionPanel = componentFactory(
  'PrescriptionPanel',
  ({ Parent }) =>
    class PrescriptionPanel extends Parent<{}, PrescriptionPanelState> {
      /** What was begun for one patient must not go on for the next. */
      onStateUpdated_visit(visit: Visit | undefined, previous: Visit | undefined) {
        // Compares ids, not objects: a new record of the same visit, as after an update in the
        // store, must not close what the user has open.
        if (visit?.id === previous?.id) return;
        this.setStatePassive({ mode: undefined });
        // A list that is being sent isn't asked for again, but the mode has been cleared by then
        // all the same.
        if (this.state.listState !== 'sending') void this.getPrescriptionsByVisitID();
      }

      toggleMode(mode: Mode): void {
        // Asking for the current mode leaves it, so the callback that opened a mode also closes
        // it: the search's cancel and its pick both call the toggle behind the edit button.
        this.setState({ mode: this.state.mode === mode ? undefined : mode });
      }

      toggleEditPharmacyMode(): void {
        this.toggleMode('editPharmacy');
      }

      /** Only Cancel: a pharmacy is chosen by its row. */
      getPharmacySearchPanelButtons<B>(buttons: readonly B[]): B[] {
        // Counts on Cancel being the first button that it is given.
        return buttons.slice(0, 1);
      }

      denyPharmacySelect(): void {
        // After a refused pick the top of the panel comes back into view, however far the results
        // were scrolled.
        this.getHostNode()?.scrollIntoView({ block: 'start' });
      }

      override render(): ReactNode {
        const { mode, visit, patient, pharmacy, canPrescribe } = this.state;
        // The key rebuilds everything inside when the visit changes, so that text typed for one
        // patient isn't left standing for the next.
        return super.render(
          <Fragment key={visit?.id}>
            {!mode && (
              <DetailsInfoSection
                caption={this.langTerm('preferred_pharmacy')}
                testID="pharmacyEdit"
                onEdit={canPrescribe ? this.toggleEditPharmacyMode : undefined}
              >
                <PharmacyRow pharmacy={pharmacy} showSpecialties providerView />
              </DetailsInfoSection>
            )}

            {!mode && isPediatric(patient) && <BodyMetrics />}
            {mode === 'editPharmacy' ? (
              <PharmacySearchPanel
                buttons={this.getPharmacySearchPanelButtons}
                onCancel={this.toggleEditPharmacyMode}
                onPharmacySelect={this.toggleEditPharmacyMode}
                onPharmacySelectDeny={this.denyPharmacySelect}
              />
            ) : (
              <MedicationPanel
                onToggleEditMode={() => this.toggleMode('prescribe')}
                onToggleConfirmationMode={() => this.toggleMode('confirmation')}
              />
            )}
          </Fragment>,
        );
      }
    },
  { parent: PanelBase, mixins: [PrescriptionActions] },
);
