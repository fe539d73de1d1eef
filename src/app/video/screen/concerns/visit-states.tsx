import { RescheduleVisitModal } from '@/app/visits';
import { type Closer, mixinFactory, type ResolveContext, type Values } from '@/framework';
import {
  areOfOneFamily,
  type ID,
  isProviderUser,
  isVisitActive,
  isVisitActiveOrPending,
  isVisitSubmitted,
  type Visit,
} from '@/store';
import { CallCore, type CallProps } from '../call-core';
import { readVisitChange } from '../call-rules';
import { CallParticipants } from './call-participants';
import { HandingOver } from './handing-over';

interface VisitStatesState {
  otherCallID: ID | undefined;
  /** The provider has begun the visit, and doesn't come. */
  isProviderMissing: boolean;
}

/** A provider with a slow connection is in the call by then. */
const JOINING_MS = 30_000;

/** Reacts to each new state of the visit, as the viewer's role asks for. */
export const VisitStates = mixinFactory(
  'VisitStates',
  ({ Parent }) =>
    class VisitStates extends Parent<object, VisitStatesState> {
      declare _closeOtherCall?: Closer;
      /** The viewer's own rescheduling is under way, and will lead on by itself. */
      _isRescheduling = false;
      declare _closeReschedulePrompt?: Closer;

      override resolveState(context: ResolveContext<CallProps>): Values {
        const { state, selectors, props } = context;
        const otherCall =
          isVisitSubmitted(selectors.getVisit(state, props.visitID)) &&
          selectors.getVisitsUnderWay(state).find(isVisitActiveOrPending);
        return this.own(super.resolveState(context), {
          ...this.getState({ isProviderMissing: false }),
          otherCallID: otherCall ? otherCall.id : undefined,
        });
      }

      override componentMounted() {
        super.componentMounted();
        this.onVisitStateUpdate(this.state.visit);
      }

      override componentUnmounting() {
        this._closeOtherCall?.();
        super.componentUnmounting();
      }

      /** Tells a parent who waits with one child that the provider of another child has come. */
      onStateUpdated_otherCallID(visitID: ID | undefined) {
        this._closeOtherCall?.();
        const { isPatient, isAttendee, currentUser } = this.state;
        const visit = this.getStore(({ state, selectors }) => selectors.getVisit(state, visitID));
        // The patient may be a guest in that visit, and not its patient.
        const isOfFamily = areOfOneFamily(this.getPatientInHand(visitID), currentUser);
        const caption = this.langTerm('join_visit');
        this._closeOtherCall =
          visit && isPatient && !isAttendee && isOfFamily
            ? this.tellOfCall(visit, { caption, onPress: () => this.startVisit(visit, true) })
            : undefined;
      }

      /** The first reaction waits for the mount, since it may close modals and leave the page. */
      onStateUpdated_visit(visit: Visit | undefined, previous: Visit | undefined) {
        if (this.isMounted()) this.onVisitStateUpdate(visit, previous);
      }

      onVisitStateUpdate(visit: Visit | undefined, previous?: Visit) {
        const { currentUser } = this.state;
        const change = visit && readVisitChange(visit, previous, currentUser?.id);
        if (!change || this.hasVisitEnded()) return;
        this.track('visitStateUpdated', visit.state, [previous?.state]);
        this.updateMediaStats({ event: 'visitStateUpdated', state: visit.state });
        this.clearRescheduleTimer();
        this.clearDelay('joining');
        this.setState({ isProviderMissing: false });
        switch (change) {
          case 'handedOver':
            if (previous?.preferred_physician_id === currentUser?.id) this.onVisitTakenAway();
            else if (isVisitActive(visit)) this.onActiveVisit();
            else if (isVisitSubmitted(visit)) this.onBackInQueue();
            return;
          case 'active':
            return this.onActiveVisit();
          case 'canceled':
            return this.onEndVisit({ isUserAction: false, cancel: true });
          case 'completed':
            this.popAllModals();
            return this.onEndVisit({ isUserAction: false, cancel: false });
          case 'pending':
            return this.onPendingVisit();
          case 'backInQueue':
            return this.onBackInQueue();
          case 'received':
            return this.onVisitReceived();
          case 'rescheduled':
            return this.onVisitRescheduled();
          case 'waiting':
            this.setState({ active: true });
            return this.startRescheduleTimer();
        }
      }

      onActiveVisit() {
        this.setState({ active: true });
        this.uncoverCall();
        this.checkAndReportConnected();
      }

      onPendingVisit() {
        if (this.state.isProvider) return;
        this.uncoverCall();
        this.delay(() => this.setState({ isProviderMissing: true }), JOINING_MS, 'joining');
      }

      /** Closes questions and drawers as the other side comes: they would cover the call, or cancel a visit that begins. */
      uncoverCall() {
        if (!this.state.isProvider) this.popAllModals();
        this.resetDrawers();
      }

      onBackInQueue() {
        if (!isProviderUser(this.state.currentUser)) this.popAllModals();
      }

      onVisitRescheduled() {
        if (!this._isRescheduling && this.leaveRoom()) this.callProvidedCallback('onVisitRescheduled');
      }

      // ---------------------------------------------------------------- a patient whose provider is late

      startRescheduleTimer(): void {
        const { visit, isPatient, isAttendee } = this.state;
        if (!visit?.scheduled_at || !isPatient || isAttendee) return;
        const reschedulePromptInterval = this.getStore(({ state, selectors }) => {
          const { visit_type_id: type, preferred_physician_id: provider } = visit;
          const membership = selectors.getVisitTypeMembershipFromVisitTypeAndProvider(state, type, provider);
          // The patient would give up their place, and could not book another time.
          if (membership?.unschedulable_for_patients) return 0;
          return Number(
            selectors.getVisitTypePreference(state, 'timing_reschedule_prompt_interval_seconds', false),
          );
        });
        if (!reschedulePromptInterval) return;
        this.delay(this.showReschedulePrompt, reschedulePromptInterval * 1000, 'reschedule');
      }

      clearRescheduleTimer() {
        this.clearDelay('reschedule');
      }

      showReschedulePrompt() {
        this._closeReschedulePrompt?.();
        this._closeReschedulePrompt = this.pushModal(
          <RescheduleVisitModal
            layoutMode="sidebar-avoiding"
            onWait={this.startRescheduleTimer}
            onReschedule={this.rescheduleVisit}
          />,
        );
      }

      async rescheduleVisit() {
        this._isRescheduling = true;
        try {
          await this.runTransitionAction('rescheduleVisit', this.state.visit);
        } catch {
          // The failure has been shown, and the prompt stays.
          this._isRescheduling = false;
          return false;
        }
        this.leaveRoom();
        void this.navigateTo({
          flow: 'scheduleVisit',
          page: 'ScheduleVisitPage',
          reset: true,
          unasked: true,
        });
        return true;
      }
    },
  { parent: CallCore, mixins: [CallParticipants, HandingOver] },
);
