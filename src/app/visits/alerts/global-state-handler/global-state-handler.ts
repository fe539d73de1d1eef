import { type Closer, componentFactory, type ResolveContext, type Values } from '@/framework';
import {
  areOfOneFamily,
  getGuarantorID,
  getModelID,
  isHistoricalVisit,
  isPatientUser,
  isVisitExpired,
  VISIT_STATES,
  type Visit,
} from '@/store';
import { formatDayAndTime } from '../../row/visit-texts';
import { getCancellationNotice } from './cancellation-notice';

interface GlobalState {
  canceledVisits: readonly Visit[];
  expiredVisits: readonly Visit[];
  visitsUnderWay: readonly Visit[];
  /** Its provider has come, and waits for the patient, who isn't in the call. */
  startedVisitID: number | undefined;
  visitWithLostDraft: Visit | undefined;
}

/** Draws nothing: announces each visit that is canceled or expires, once, and one for each change of them, and some that end. */
export const GlobalStateHandler = componentFactory(
  'GlobalStateHandler',
  ({ Parent }) =>
    class GlobalStateHandler extends Parent<object, GlobalState> {
      readonly handledCanceledVisitIDs = new Set<number>();
      declare _closeInvitation?: Closer;

      /** It stands on no page, so what it tells names its patient wherever that one isn't shown. */
      override hasLeft(): boolean {
        return true;
      }

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visitsUnderWay = selectors.getVisitsUnderWay(state);
        return {
          ...super.resolveState(context),
          ...this.own({
            canceledVisits: selectors.getCanceledByVisits(state),
            expiredVisits: selectors.getExpiredVisits(state),
            visitsUnderWay,
            startedVisitID:
              state.ui.currentRoute?.page === 'VideoChatPage'
                ? undefined
                : visitsUnderWay.find((visit) => visit.state === VISIT_STATES.PENDING)?.id,
            visitWithLostDraft: selectors.getVisitWithLostDraft(state),
          }),
        };
      }

      onStateUpdated_canceledVisits(visits: readonly Visit[]) {
        const unseen = visits.filter(({ id }) => !this.handledCanceledVisitIDs.has(id));
        // A visit that was canceled long ago comes with a list, and nobody has told of a change.
        for (const { id, vtime } of unseen) if (!vtime) this.handledCanceledVisitIDs.add(id);
        const visit = unseen.find(({ vtime }) => vtime);
        if (!visit) return;
        this.handledCanceledVisitIDs.add(visit.id);
        const notice = this.getStore(({ state, selectors }) => {
          const viewer = selectors.getCurrentUser(state);
          const initiatorID = getModelID(visit.canceled_by);
          const patient = selectors.getVisitPatient(state, visit);
          // Staff hold the child, and not the parent who cancels for them.
          const family = getGuarantorID(patient) === initiatorID ? patient : undefined;
          const initiator = selectors.getUser(state, initiatorID) ?? family;
          const provider = selectors.getVisitProvider(state, visit);
          const hasExpired = isVisitExpired(visit);
          return viewer && getCancellationNotice({ viewer, initiator, provider, hasExpired });
        });
        if (!notice) return;
        const message = this.sayWhose(notice.message, this.getPatientInHand(visit.id));
        // Somebody who waits for one visit may have an appointment, too.
        const time = formatDayAndTime(visit.scheduled_at ?? visit.submitted_at, 'ddd, MMM D');
        this.showToast({ ...notice, message: time ? message.replace(/\.?$/, ` (${time}).`) : message });
      }

      onStateUpdated_expiredVisits(visits: readonly Visit[]) {
        this.onStateUpdated_canceledVisits(visits);
      }

      /** A patient who reads another page meanwhile would wait for a provider who waits for them. */
      onStateUpdated_startedVisitID(visitID: number | undefined) {
        this._closeInvitation?.();
        this._closeInvitation = undefined;
        const page = this.getNavigationService()?.getCurrentPage();
        if (visitID === undefined) return;
        const message = this.getStore(({ state, selectors }) => {
          const visit = selectors.getVisit(state, visitID);
          const viewer = selectors.getCurrentUser(state);
          // The patient may have been a guest in somebody else's visit.
          const isOfFamily = areOfOneFamily(selectors.getVisitPatient(state, visit), viewer);
          if (!isPatientUser(viewer) || !isOfFamily) return undefined;
          const full_name =
            selectors.getVisitProvider(state, visit)?.full_name_with_prefix ||
            this.langTerm('your_provider', '{^term}');
          return this.langTerm('waiting_to_join_modal_message', { full_name });
        });
        if (!message) return;
        // The home page has the visit on top, with all that joining it needs.
        const onPress = () => this.getApp()?.navigateTo({ flow: 'patientHome' });
        this.getApp()?.playSound('audio/patient-join-notification-sound.mp3');
        this._closeInvitation = this.showToast({
          type: 'info',
          message: this.sayWhose(message, this.getPatientInHand(visitID)),
          sticky: true,
          outlastsPages: true,
          action:
            page === 'UpcomingVisitPage' ? undefined : { caption: this.langTerm('join_visit'), onPress },
        });
      }

      /** A patient who has left the call could still come back into it. Those who are there go on to the survey. */
      onStateUpdated_visitsUnderWay(_visits: readonly Visit[], before: readonly Visit[] = []) {
        const ended = this.getStore(({ state, selectors }) =>
          selectors.isCurrentUserAPatient(state)
            ? before.find((visit) => isHistoricalVisit(selectors.getVisit(state, visit)))
            : undefined,
        );
        if (!ended || this.getNavigationService()?.getCurrentFlow() === 'visit') return;
        const message = this.langTerm('visit_has_ended');
        this.showToast({ type: 'info', message: this.sayWhose(message, this.getPatientInHand(ended.id)) });
      }

      /** Whoever was still writing as the visit ended would take it for said. */
      onStateUpdated_visitWithLostDraft(visit: Visit | undefined) {
        if (!visit) return;
        const message = this.langTerm('chat_message_not_sent');
        this.showToast({ type: 'warning', message: this.sayWhose(message, this.getPatientInHand(visit.id)) });
        this.getStore(({ dispatch, actions }) => dispatch(actions.updateChatDrafts({ [visit.id]: '' })));
      }
    },
);
