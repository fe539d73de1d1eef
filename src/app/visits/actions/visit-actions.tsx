import moment from 'moment';
import { type Closer, mixinFactory } from '@/framework';
import type { Visit } from '@/store';
import { VisitCancelReasonModal } from '../canceling/visit-cancel-reason-modal/visit-cancel-reason-modal';
import { pageAnswersGeolocationDrawer } from '../drawers/drawer-hosts';
import { Drawers } from '../drawers/drawers';
import { GeolocationModal } from '../geolocation/geolocation-modal';
import { describeAppointment } from '../row/visit-texts';
import { cancelVisit } from './change-visit-state';
import { VideoChatActions } from './video-chat-actions';

/** True when the patient booked a day ago or earlier, and may have gone to another state since. */
export const needsLocationConfirmation = ({ created_at }: Visit) =>
  moment().diff(created_at ?? undefined, 'hours') >= 24;

/** What a patient does with a scheduled visit: cancel it with a reason, confirm their location, join it. */
export const VisitActions = mixinFactory(
  'VisitActions',
  ({ Parent }) =>
    class VisitActions extends Parent {
      askCancelVisitReason(visit: Visit): void {
        if (this.isMobileView) {
          this.showCancelVisitDrawer(visit);
          return;
        }
        const patient = this.getStore(({ state, selectors }) => selectors.getVisitPatient(state, visit));
        this.showConfirmModal({
          title: this.langTerm('patient_are_you_sure_cancel_visit_title'),
          message: [describeAppointment(patient, visit), this.langTerm('youll_lose_your_appointment_time')]
            .filter(Boolean)
            .join('\n\n'),
          testID: 'confirmCancelVisitModal',
          onConfirm: () => this.showCancelReasonModal(visit),
        });
      }

      override showCancelReasonModal(visit: Visit | undefined): void {
        if (!visit) return;
        this.getApp()?.pushModal(
          <VisitCancelReasonModal
            visit={visit}
            beforeSubmit={() => this.runDataAction('cancelScheduledVisit', visit)}
            layoutMode="sidebar-avoiding"
            autoClose={false}
            testID="cancelVisitReasonModal"
          />,
        );
      }

      /** Told after a scheduled visit was canceled. */
      onScheduledVisitCanceled(): void {}

      async cancelScheduledVisitAction(visit: Visit): Promise<void> {
        await cancelVisit(this, visit);
        // The visit is canceled already: a list that can't be read again doesn't make that a failure.
        const answer = await this.rarezeAPI('getScheduledVisitsForPatients', {}).catch((error: unknown) =>
          console.warn('The scheduled visits could not be read again: ', error),
        );
        this.onScheduledVisitCanceled();
        if (answer) await this.getStore()?.multiDispatchUpdate({ data: answer.data });
      }

      cancelScheduledVisit(visit: Visit): void {
        // The runner shows the failure.
        this.runDataAction('cancelScheduledVisit', visit).catch(() => {});
      }

      async changePracticeAction(visit: Visit) {
        const practice = this.getStore(({ state, selectors }) =>
          selectors.getPractices(state).find(({ id }) => id === visit.practice_id),
        );
        return this.getApp()?.changePractice(practice, { showToast: true, hasLeft: () => this.hasLeft() });
      }

      async changePracticeAndJoinVisit(visit: Visit): Promise<void> {
        if ((await this.runDataAction('changePractice', visit)) === 'unwanted') return;
        await this.startVisit(visit, true);
      }

      showGeolocationModal(visit: Visit): Closer | undefined {
        return this.pushModal(
          <GeolocationModal
            visit={visit}
            closeButton
            layoutMode="sidebar-avoiding"
            testID="geolocationModal"
            onCancel={this.cancelScheduledVisit}
            onContinue={this.changePracticeAndJoinVisit}
          />,
        );
      }

      /**
       * Asks the patient whether they are in the visit's state; the answer joins or cancels the visit. A page deals
       * with a drawer's answer. That of a modal, whose closer is returned, needs this component to be still there.
       */
      specifyLocation(visit: Visit): Closer | undefined {
        if (!this.isMobileView || !pageAnswersGeolocationDrawer()) return this.showGeolocationModal(visit);
        this.showGeolocationDrawer(visit);
        return undefined;
      }
    },
  { mixins: [Drawers, VideoChatActions] },
);
