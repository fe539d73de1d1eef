/*
 * Gathers from the store what the patient's home and the first steps of a visit request show, and
 * raises one reminder when it mounts. The reminder first asks storage whether it was dismissed,
 * then reads the state again, since the visit may have gone during that wait. An opened dialog is
 * handed to keepVisitModal with its visit's id, and the check-in's closer is also kept here, to be
 * called when no visit waits for check-in any more. Further pages build on the rows and patient
 * actions.
 */
import { Fragment, type ReactElement, type ReactNode } from 'react';
import { BasePage, type BasePageProps } from '@/app/chrome';
import { ContainerView } from '@/app/kit';
import { PatientRow } from '@/app/people';
import { type Closer, componentFactory, type ResolveContext, type Values } from '@/framework';
import { keepVisitModal } from '@/realtime';
import { isPatientUser, type Practice, type User, updateVisitPatient, type Visit } from '@/store';
import { VideoChatActions } from '../../actions/video-chat-actions';
import { ScheduledVisitAlertModal } from '../../alerts/scheduled-visit-alert-modal';
import { ScheduledVisitCheckInModal } from '../../alerts/scheduled-visit-check-in-modal/scheduled-visit-check-in-modal';
import { isModalSuppressed } from '../../alerts/suppressed-modals';
import { patientHomeBasePageStyles } from './patient-home-base-styles';

interface PatientHomeState {
  /** The first visit that waits for the check-in, whose time has come. */
  unconfirmedVisit?: Visit;
  /** A scheduled visit that can start now. */
  impendingVisit?: Visit;
  impendingVisitProvider?: User;
  impendingVisitPractice?: Practice;
  guarantor?: User;
  dependents: readonly User[];
  visit?: Visit;
  patientPHIDocument?: unknown;
  currentPractice?: Practice;
}

/** The patient's home and the first steps of a visit request. Reminds a patient of visits when it comes. */
export const PatientHomeBasePage = componentFactory(
  'PatientHomeBasePage',
  ({ Parent }) =>
    class PatientHomeBasePage extends Parent<object, PatientHomeState> {
      static override styleSheet = patientHomeBasePageStyles;

      /**
       * Set once the check-in dialog has been pushed. Until then there is nothing to close, so its
       * caller allows for undefined.
       */
      declare _closeCheckIn?: Closer;

      static override pagePrefix() {
        return 'PatientHome';
      }

      override resolveState(context: ResolveContext<BasePageProps>): Values {
        const { state, selectors } = context;
        const impendingVisit = selectors.getImpendingVisit(state);
        // The guarantor is the master user of the session, not the user acted for at the moment.
        // Dependents are looked up from the same person.
        const guarantor = selectors.getMasterUser(state);
        return this.own(super.resolveState(context), {
          unconfirmedVisit: selectors.getScheduledCheckInVisit(state)[0],
          impendingVisit,
          impendingVisitProvider: selectors.getProvider(state, impendingVisit?.preferred_physician_id),
          impendingVisitPractice: selectors.getPractice(state, impendingVisit?.practice_id),
          guarantor,
          dependents: selectors.getDependents(state, guarantor),
          visit: selectors.getCurrentVisit(state),
          patientPHIDocument: selectors.getUserHealthRecord(state, selectors.getCurrentVisitPatientID(state)),
          currentPractice: selectors.getCurrentPractice(state),
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Not awaited, so mounting does not wait for storage. This is the one place where the page
        // starts a reminder; a visit that turns up later does not trigger it.
        void this._remindOfVisits();
      }

      /** One reminder at most, and that of the check-in first. None for a visit that has gone meanwhile. */
      async _remindOfVisits(): Promise<void> {
        const { unconfirmedVisit, impendingVisit, guarantor } = this.getState();
        // Staff who look at this page must not check in for the patient.
        if (!isPatientUser(guarantor)) return;
        // The choice is made once. With visit 11 waiting for check-in and visit 12 about to start,
        // a dismissed check-in for 11 ends the method, and 12 is not mentioned.
        if (unconfirmedVisit) {
          if (await isModalSuppressed(unconfirmedVisit.id, 'ConfirmVisitModal')) return;
          // Reads the state anew after the wait and gives null if no visit waits any longer, in
          // which case no dialog is pushed.
          const modal = this.getScheduledVisitConfirmOrCheckInModal();
          if (modal) this._closeCheckIn = this._remindOf(unconfirmedVisit, modal);
        } else if (impendingVisit) {
          if (await isModalSuppressed(impendingVisit.id, 'ScheduledAlertVisitModal')) return;
          const modal = this._getStartAlert();
          if (modal) this._remindOf(impendingVisit, modal);
        }
      }

      /**
       * Pushes the dialog and registers its closer under the visit's id with the application, or
       * with the page itself if it has no application.
       */
      _remindOf(visit: Visit, modal: ReactElement): Closer | undefined {
        const close = this.pushModal(modal);
        keepVisitModal(this.getApp() ?? this, visit.id, close);
        return close;
      }

      _getStartAlert(): ReactElement | null {
        const { impendingVisit, impendingVisitProvider, impendingVisitPractice, currentPractice } =
          this.getState();
        return impendingVisit ? (
          <ScheduledVisitAlertModal
            visit={impendingVisit}
            user={impendingVisitProvider}
            practice={impendingVisitPractice}
            isCurrentPractice={currentPractice?.id === impendingVisitPractice?.id}
          />
        ) : null;
      }

      getScheduledVisitConfirmOrCheckInModal(): ReactElement | null {
        const { unconfirmedVisit } = this.getState();
        return unconfirmedVisit ? <ScheduledVisitCheckInModal visit={unconfirmedVisit} /> : null;
      }

      /**
       * Closes the check-in alone, and only when no such visit is left. A change from one waiting
       * visit to another leaves the dialog open.
       */
      onStateUpdated_unconfirmedVisit(visit: Visit | undefined) {
        if (!visit) this._closeCheckIn?.();
      }

      /**
       * The choice is not used here: a press on any row leads to the page for choosing a patient,
       * with the flow reset.
       */
      selectPatient(_choice: { event: unknown; patient: User }): unknown {
        return this.navigateTo({ flow: 'requestVisit', page: 'ChoosePatientPage', reset: true });
      }

      renderPatientRow(patient: User, index: number, disabled?: boolean): ReactNode {
        return (
          <Fragment key={String(index)}>
            <PatientRow
              patient={patient}
              style={this.style('patientRowContainer')}
              onSelect={this.selectPatient}
              hideDependent={false}
              disabled={disabled}
            />
            <ContainerView style={this.style('listRowSeparator')} />
          </Fragment>
        );
      }

      onJoinVisit(visit: Visit): Promise<unknown> {
        return this.startVisit(visit, true);
      }

      /** Gives the visit that is being edited to another patient, with that one's own insurance. */
      updateVisitPatient(patient: User): Promise<void> {
        // The bare name means the imported function, not this method, so the call does not
        // recurse. The page is passed as its this.
        return updateVisitPatient.call(this, this.state.visit, patient);
      }

      /** Acts for this patient from now on. */
      async selectPatientAction(patient: User | undefined): Promise<void> {
        if (!patient) return;
        // Awaited before the heartbeat, so that one is sent after the session has been asked to
        // change to this patient.
        await this.enterSession({ currentUserID: patient.id });
        await this.getApp()?.keepAliveHeartbeat(true);
      }
    },
  { parent: BasePage, mixins: [VideoChatActions] },
);
