import {
  PatientReassignedModal,
  type Reassignment,
  ReassignToProviderModal,
  ReassignToProviderModalOld,
  reassignVisit,
} from '@/app/visits';
import { mixinFactory } from '@/framework';
import { isVisitCanceled, type Reference, type User, type Visit } from '@/store';
import { CallCore } from '../call-core';
import { NextPatientModal } from '../next-patient-modal/next-patient-modal';
import { ProviderRequeueReassignPromptModal } from '../requeue-prompt-modal/provider-requeue-reassign-prompt-modal';
import { CallEnding } from './call-ending';

/** How a provider goes on from a visit: back to the queue with it, to a colleague with it, or to the next patient. */
export const HandingOver = mixinFactory(
  'HandingOver',
  ({ Parent }) =>
    class HandingOver extends Parent {
      /** The viewer's own reassignment is under way, and will tell its outcome itself. */
      _isReassigning = false;
      _isTakenAway = false;

      async reassignVisit() {
        // The button may be pressed again while the service takes its time.
        if (this.isWaiting('handOver')) return;
        // A prescription may stand half-written beside the call.
        if (!(await this.mayLeave())) return;
        this.resetDrawers();
        const ask = async () => {
          const answer = await this.rarezeAPI('getVisit', { visitID: this.props.visitID });
          const visit = answer?.visit ?? this.state.visit;
          if (!visit || this.hasVisitEnded()) return;
          this.pushModal(
            <ProviderRequeueReassignPromptModal
              layoutMode="sidebar-avoiding"
              onDeny={this.requeueVisit}
              onConfirm={() => this.showReassignModal(visit)}
            />,
          );
        };
        await this.attempt('reassign', () => this.waitOn('handOver', ask)).catch(() => undefined);
      }

      async requeueVisit() {
        this.triggerAnalyticsEvent({
          action: 'requeued',
          actionTarget: 'videoChatCancel',
          targetType: 'visit',
        });
        try {
          await this.runNamedAction('requeueVisit', this.props.visitID, 'requeue');
        } catch {
          // The failure has been shown, and the call goes on.
          return;
        }
        this.leaveRoom();
        this.onRequeueVisit();
      }

      /** A waiting visit has been given to the viewer, who begins it in the waiting room. */
      onVisitReceived() {
        if (!this.leaveRoom()) return;
        void this.resetVisit();
        this.onRequeueVisit();
      }

      onRequeueVisit() {
        this.callProvidedCallback('onRequeueVisit');
      }

      showReassignModal(visit: Visit) {
        const availabilityFilteringEnabled = this.getStore(({ state, selectors }) =>
          selectors.getPracticePreferenceValue(state, 'feature_flag_availability_filtering_in_reassign'),
        );
        const Modal = availabilityFilteringEnabled ? ReassignToProviderModal : ReassignToProviderModalOld;
        this.pushModal(
          <Modal
            visit={visit}
            hideProviderAvailability
            layoutMode="sidebar-avoiding"
            autoClose={false}
            onAssign={this.onAssignReassignProviderModal}
          />,
        );
      }

      reassignToProviderAction(provider: User, overriddenStateCode?: string | null) {
        return reassignVisit(this, { id: this.props.visitID }, provider, overriddenStateCode);
      }

      async onAssignReassignProviderModal({ selectedProvider, overriddenStateCode }: Reassignment) {
        this._isReassigning = true;
        try {
          await this.runDataAction('reassignToProvider', selectedProvider, overriddenStateCode);
        } catch {
          // The failure has been shown, and the call goes on, unless the visit went to a colleague meanwhile.
          this._isReassigning = false;
          if (this._isTakenAway) this.onVisitTakenAway();
          return;
        }
        this.triggerAnalyticsEvent({
          action: 'patientReassignedProvider',
          actionTarget: 'VideoChatBase',
          targetType: 'visit',
          value: 'reassigned-provider',
          trackEvent: true,
        });
        this.giveUpVisit(selectedProvider);
      }

      /** The visit has been given to a colleague, by the viewer or by another person. */
      onVisitTakenAway() {
        this.leaveRoom();
        this._isTakenAway = true;
        if (this._isReassigning) return;
        // A question that is still open, such as whether to requeue, would change the colleague's call.
        this.popAllModals();
        this.giveUpVisit(this.state.visit?.preferred_physician_id);
      }

      giveUpVisit(provider: Reference<User>) {
        const { visit } = this.state;
        this.leaveRoom();
        if (visit) this.getStore(({ dispatch, actions }) => dispatch(actions.updateVisits([visit], true)));
        void this.resetVisit();
        this.pushModal(
          <PatientReassignedModal
            provider={provider}
            layoutMode="sidebar-avoiding"
            autoClose={false}
            onClose={this.onRequeueVisit}
          />,
        );
      }

      // ---------------------------------------------------------------- after the summary

      /** The summary stays under the prompt, in case that is dismissed or the next visit can't be started. */
      checkNextPatient(): false {
        const { nextPatient, nextVisit } = this.state;
        this.popAllModals();
        this.pushModal(
          <NextPatientModal
            user={nextPatient}
            layoutMode="sidebar-avoiding"
            onStart={() => this.startNextVisit(nextVisit)}
            onReturn={() => void this.callProvidedCallback('onCompleteVisit', [true])}
          />,
        );
        return false;
      }

      /** Starts the visit of the patient whom the prompt has shown, and no other. The page gives it a new screen. */
      async startNextVisit(shown: Visit | undefined) {
        const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, shown));
        if (!visit || isVisitCanceled(visit)) {
          await this.resetVisit();
          void this.callProvidedCallback('onCompleteVisit', [false]);
          return;
        }
        this.track('startNextVisit', visit.id);
        await this.startVisit(visit, false, false);
      }

      completeTheVisit(): false {
        if (!this.switchToNuv('provider/waiting_room'))
          void this.callProvidedCallback('onCompleteVisit', [true]);
        return false;
      }
    },
  { parent: CallCore, mixins: [CallEnding] },
);
