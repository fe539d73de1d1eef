/*
 * Draws one patient of the list on top of the shared row base: a status text in the middle and
 * controls at the end, a bare chevron on mobile and captioned buttons elsewhere. Two facts come
 * from the store through resolveState, whether the practice uses quick-entry visits and whether
 * this patient is the selected one, and they decide which buttons appear and how they look. A
 * press goes out through onSelect, and changing the selection is left to the owner. A new visit
 * goes from the button through the dialog to createVisit, which keeps a failure from reaching the
 * dialog.
 */
import type { ReactNode } from 'react';
import { AdvancedText, ContainerView, Icon, IconButton, type RowPress } from '@/app/kit';
import { PatientRowBase, type PatientRowBaseProps } from '@/app/people';
import { componentFactory, type Handler, type ResolveContext, type Values } from '@/framework';
import type { User } from '@/store';
import { CreateVisitModal } from '../quick-entry/create-visit-modal';
import { createQuickEntryVisit, type QuickEntry } from '../quick-entry/quick-entry';
import { patientRowPanelStyles } from './patient-row-panel-styles';

export interface PatientPress {
  event?: unknown;
  patient: User;
}

interface PatientRowPanelProps {
  onSelect?: Handler<PatientPress>;
}

interface PatientRowPanelState {
  quickEntryVisits: boolean;
  isSelected: boolean;
}

/** A row of the patient list: who it is, whether they have registered, and what can be done for them. */
export const PatientRowPanel = componentFactory(
  'PatientRowPanel',
  ({ Parent }) =>
    class PatientRowPanel extends Parent<PatientRowPanelProps, PatientRowPanelState> {
      static override styleSheet = patientRowPanelStyles;

      override resolveState(context: ResolveContext<PatientRowBaseProps>): Values {
        const { state, selectors, props } = context;
        // The ids are compared rather than the records, so a fresh record of the same patient
        // keeps the row selected. With 7 as the session's patient, the row whose patient.id is 7
        // gets isSelected true.
        return this.own(super.resolveState(context), {
          quickEntryVisits: Boolean(selectors.getPracticePreferenceValue(state, 'quick_entry_visits')),
          isSelected: selectors.getCurrentlySelectedPatientID(state) === props.patient.id,
        });
      }

      /** The side bar beside the list shows this patient. */
      onStateUpdated_isSelected(isSelected: boolean): void {
        this.setComponentFlagsFromObject({ selected: isSelected });
      }

      /**
       * The button for more or less ends up here too. Pressing it on the selected row reports the
       * same patient again, which the patient list takes as clearing the selection.
       */
      override onPress({ event }: RowPress): unknown {
        this.makeRowVisible();
        return this.callProvidedCallback('onSelect', { event, patient: this.props.patient });
      }

      /** Keeps the patient, since the list can show another one in this row while the dialog is open. */
      showCreateVisitModal(): void {
        const { patient } = this.props;
        this.pushModal(<CreateVisitModal onCreate={(entry) => this.createVisit(patient, entry)} />);
      }

      async createVisit(patient: User, entry: QuickEntry): Promise<void> {
        // A failure has been shown, and the dialog closes all the same.
        await this.runDataAction('createVisit', patient, entry).catch(() => undefined);
      }

      createVisitAction(patient: User, entry: QuickEntry): Promise<void> {
        return createQuickEntryVisit(this, patient, entry);
      }

      override renderCenterPanel(): ReactNode {
        // The word is both the style's name and the language term, so a new status needs an entry
        // in each. A patient without profile_valid counts as pending.
        const status = this.props.patient.profile_valid ? 'registered' : 'pending';
        return <AdvancedText style={this.style('status', status)}>{this.langTerm(status)}</AdvancedText>;
      }

      override renderControls(): ReactNode {
        // Mobile rows get no buttons, so creating a visit from the row is offered in the wider
        // layout alone.
        if (this.isMobileView) {
          return (
            <Icon
              icon="fal-fa-chevron-right"
              containerStyle={this.style('chevron')}
              style={this.style('rightIcon')}
            />
          );
        }
        const { quickEntryVisits, isSelected } = this.state;
        const green = this.styleProp<string>('SUCCESS_COLOR');
        return (
          <ContainerView style={this.style('controls')}>
            {quickEntryVisits && (
              <IconButton
                icon="fas-fa-video"
                caption={this.langTerm('create_visit')}
                testID="patientRowCreateVisitButton"
                size={this.styleProp<number>('ROW_ICON_SIZE')}
                activeColor={green}
                inactiveColor={green}
                containerStyle={this.style('control')}
                onPress={this.showCreateVisitModal}
              />
            )}
            <IconButton
              icon={isSelected ? 'fal-fa-sign-out' : 'fal-fa-ellipsis'}
              caption={this.langTerm(isSelected ? 'less' : 'more')}
              testID={`patientRowMoreLess${this.props.index}`}
              size={21}
              containerStyle={this.style('control')}
              onPress={this.onPress}
            />
          </ContainerView>
        );
      }
    },
  { parent: PatientRowBase },
);
