/*
 * Lists a patient's coming appointments in the side bar and switches between that list, one
 * appointment's summary and the booking form. The showing state picks the view, and the rows,
 * buttons and form callbacks change it through show and showList. Appointments are fetched into
 * the store when the panel mounts, when the patient changes and on a retry; the list then reads
 * them back through resolveState. A failed fetch leaves a message beside whatever the store
 * already holds.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { Button, MessageRow, PanelBase } from '@/app/kit';
import { SideBarRow } from '@/app/visits';
import { componentFactory, type Handler, type ResolveContext, type Values, View } from '@/framework';
import { type ID, isPatientUser, isProviderUser, type PreferenceName, type User, type Visit } from '@/store';
import { newestOnly } from '@/utils';
import { toFilterDay } from '../../week/week';
import { LoadFailure } from '../../week/week-parts';
import { InVisitSchedulerFragment } from './in-visit-scheduler-fragment';
import { InVisitSchedulerRow } from './in-visit-scheduler-row';
import { inVisitSchedulerSidebarPanelStyles } from './in-visit-scheduler-styles';

/** A form without an appointment books a new one. */
type Showing = { view: 'list' } | { view: 'summary' | 'form'; appointment?: Visit };

interface PanelState {
  currentPracticeID?: ID | null;
  isCurrentUserPatient: boolean;
  isSchedulingEnabled: boolean;
  /** Set for a provider who may only see their own appointments. */
  onlyProviderID?: ID;
  patient?: User;
  /**
   * Read from the store each time the state is resolved. A load doesn't set it directly but
   * updates the store.
   */
  patientScheduledVisits: readonly Visit[];
  /** Why the appointments could not be read. */
  failure?: string;
  showing: Showing;
}

const LIST: Showing = { view: 'list' };

/** The side bar's list of the patient's coming appointments, from which they are booked, moved and canceled. */
export const InVisitSchedulerSidebarPanel = componentFactory(
  'InVisitSchedulerSidebarPanel',
  ({ Parent }) =>
    class InVisitSchedulerSidebarPanel extends Parent<{ collapseSideBar?: Handler }, PanelState> {
      static override styleSheet = inVisitSchedulerSidebarPanelStyles;

      /**
       * Gives each load a check of whether a later one has begun since.
       */
      readonly _beginLoad = newestOnly();

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const isOn = (name: PreferenceName) => Boolean(selectors.getPracticePreferenceValue(state, name));
        const user = selectors.getCurrentUser(state);
        // The patient of the current visit comes before the one selected in the session, so a
        // running visit decides whose appointments are listed.
        const patient =
          selectors.getVisitPatient(state, selectors.getCurrentVisit(state)) ??
          selectors.getCurrentlySelectedPatient(state);
        // The panel's own values, such as showing, go in first and begin with the list; the values
        // derived from the store are then laid over them.
        return this.own(super.resolveState(context), {
          ...this.getState({ showing: LIST }),
          currentPracticeID: selectors.getCurrentPracticeID(state),
          isCurrentUserPatient: isPatientUser(user),
          isSchedulingEnabled: isOn('scheduling_enabled'),
          onlyProviderID:
            isProviderUser(user) && isOn('feature_flag_provider_specific_visits') ? user?.id : undefined,
          patient,
          patientScheduledVisits: patient ? selectors.getPatientScheduledVisits(state, patient.id) : [],
        });
      }

      override componentMounting() {
        super.componentMounting();
        this._load();
      }

      /** Another patient begins with their own list. */
      onStateUpdated_patient(patient: User | undefined, previous: User | undefined, initial: boolean) {
        // The first load belongs to componentMounting. Comparing ids keeps an update to the same
        // patient's record from closing an open form and loading again.
        if (initial || patient?.id === previous?.id) return;
        this.showList();
        this._load();
      }

      _load(): void {
        // The check has to be taken before the request starts. If the patient changes while a load
        // is running, the older one can then no longer set or clear the message of the newer. Its
        // data still goes to the store, from which the list picks by patient.
        const isNewest = this._beginLoad();
        // After a failure the list shows what the store holds, which may not be all.
        const take = (failure?: string) => isNewest() && this.setState({ failure });
        // A success calls take without a message, which clears the failure of an earlier attempt.
        this.runDataAction('fetchPatientScheduledVisits').then(
          () => take(),
          (error) => take(this.getErrorMessage(error)),
        );
      }

      async fetchPatientScheduledVisitsAction(): Promise<void> {
        const { patient, currentPracticeID, onlyProviderID } = this.state;
        // Without a patient there is nothing to ask for, and the load counts as a success.
        if (!patient) return;
        // The request starts from today, as the list is of coming appointments. For a restricted
        // provider it is also narrowed to their own; otherwise physician_id is undefined.
        const data = await this.rarezeAPI('getScheduledVisits', {
          practiceID: currentPracticeID,
          page: -1,
          filters: { patient_id: patient.id, physician_id: onlyProviderID, beginning: toFilterDay(moment()) },
        });
        if (data) await this.getStore()?.multiDispatchUpdate({ data });
      }

      showList(): void {
        this.setState({ showing: LIST });
      }

      show(view: 'summary' | 'form', appointment?: Visit): void {
        this.setState({ showing: { view, appointment } });
      }

      /**
       * Goes back one step: from the form to the summary of the same appointment, and from the
       * summary to the list. Leaving the form waits for mayLeaveSideBar, and a refusal keeps the
       * form open.
       */
      async onPanelBack(): Promise<void> {
        const { showing } = this.state;
        if (showing.view !== 'form') this.showList();
        else if (await this.mayLeaveSideBar()) this.show('summary', showing.appointment);
      }

      /** The row around the appointments hands on what they report, without a type. */
      onVisitRowPress(selection: object): void {
        const { visit } = selection as { visit?: Visit };
        // A selection that carries no visit changes nothing.
        if (visit) this.show('summary', visit);
      }

      renderList(): ReactNode {
        const { patientScheduledVisits: visits, failure, onlyProviderID } = this.state;
        const { isCurrentUserPatient, isSchedulingEnabled } = this.state;
        const message = this.langTerm(
          onlyProviderID ? 'patient_has_no_upcoming_visits_with_you' : 'patient_has_no_upcoming_visits',
        );
        // The message that there are no visits appears only when the list is empty and the load
        // didn't fail. After a failure with nothing in the store the list has no rows, and
        // LoadFailure speaks instead.
        const rows =
          visits.length > 0 || failure
            ? { type: InVisitSchedulerRow, items: visits.map((visit) => ({ props: { visit } })) }
            : { type: MessageRow, items: [{ props: { message, textStyle: this.style('noVisitsText') } }] };
        return (
          <>
            <SideBarRow
              {...rows}
              icon="fal-fa-calendar-alt"
              caption={this.langTerm('appointments')}
              expanded
              onSelect={this.onVisitRowPress}
            />
            <LoadFailure failure={failure} onRetry={this._load} />
            {!isCurrentUserPatient && isSchedulingEnabled && (
              <View style={this.style('actions')}>
                <Button
                  caption={this.langTerm('schedule_a_visit')}
                  eventID="inVisitScheduleVisit"
                  testID="inVisitScheduleVisit"
                  actionable
                  onPress={() => this.show('form')}
                />
                <Button
                  type="link"
                  caption={this.langTerm('cancel')}
                  eventID="inVisitCancelVisit"
                  testID="inVisitCancel"
                  onPress={() => this.callProvidedCallback('collapseSideBar')}
                />
              </View>
            )}
          </>
        );
      }

      /**
       * Serves both the summary and the form. Without an appointment there is no back link, since
       * a new booking has no summary to return to. Editing keeps the same appointment, while an
       * update, an end or a canceled edit leads to the list.
       */
      renderAppointment(isEditing: boolean, appointment: Visit | undefined): ReactNode {
        return (
          <View style={this.style('appointment')}>
            {appointment && (
              <Button
                type="link"
                testID="panelBack"
                caption={this.langTerm(isEditing ? 'appointment' : 'appointments')}
                leftIcon="fal-fa-long-arrow-left"
                leftIconStyle={this.style('backIcon')}
                style={this.style('back')}
                onPress={this.onPanelBack}
              />
            )}
            {this.renderTitle({ title: this.langTerm('appointment') })}
            <InVisitSchedulerFragment
              visit={appointment}
              patient={this.state.patient}
              isEditing={isEditing}
              hideFooterActions={this.state.isCurrentUserPatient}
              onEdit={() => this.show('form', appointment)}
              onUpdateVisit={this.showList}
              onEndVisit={this.showList}
              onCancelEdit={this.showList}
            />
          </View>
        );
      }

      /**
       * Leaves the base panel's own title empty, because renderAppointment places a title below
       * its back link and the list has the caption of its row.
       */
      override _renderTitle(): ReactNode {
        return null;
      }

      override render(): ReactNode {
        const { showing } = this.state;
        return super.render(
          showing.view === 'list'
            ? this.renderList()
            : this.renderAppointment(showing.view === 'form', showing.appointment),
        );
      }
    },
  { parent: PanelBase },
);
