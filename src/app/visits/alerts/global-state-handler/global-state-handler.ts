import { type Closer, componentFactory, type ResolveContext, type Toast, type Values } from '@/framework';
import {
  areOfOneFamily,
  getGuarantorID,
  getModelID,
  isPatientOrAttendeeUser,
  isPatientUser,
  nameFirst,
  type StoreContext,
  VISIT_STATES,
  type Visit,
} from '@/store';

interface GlobalState {
  canceledVisits: readonly Visit[];
  /** Its provider has come, and waits for the patient, who isn't in the call. */
  startedVisitID: number | undefined;
  visitWithLostDraft: Visit | undefined;
}

/** Draws nothing: tells of visits that are canceled, and of what would go unnoticed on another page. */
export const GlobalStateHandler = componentFactory(
  'GlobalStateHandler',
  ({ Parent }) =>
    class GlobalStateHandler extends Parent<object, GlobalState> {
      readonly handledCanceledVisitIDs = new Set<number>();
      declare _closeInvitation?: Closer;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const isInCall = state.ui.currentRoute?.page === 'VideoChatPage';
        const started = selectors
          .getVisitsUnderWay(state)
          .find((visit) => visit.state === VISIT_STATES.PENDING);
        return this.own(super.resolveState(context), {
          canceledVisits: selectors.getCanceledByVisits(state),
          startedVisitID: isInCall ? undefined : started?.id,
          visitWithLostDraft: selectors.getVisitWithLostDraft(state),
        });
      }

      /** Announces each visit once, and one for each change of them. */
      onStateUpdated_canceledVisits(visits: readonly Visit[]) {
        const unseen = visits.filter(({ id }) => !this.handledCanceledVisitIDs.has(id));
        // Without `vtime` the visit came with a list, not by an event: it was canceled long ago.
        for (const { id, vtime } of unseen) if (!vtime) this.handledCanceledVisitIDs.add(id);
        const visit = unseen.find(({ vtime }) => vtime);
        if (!visit) return;
        this.handledCanceledVisitIDs.add(visit.id);
        const notice = this.getStore((context) => this._describeCancellation(context, visit));
        if (notice) this.showToast(notice);
      }

      /** The announcement in the words for this viewer; nothing when they take no part in the visit. */
      _describeCancellation({ state, selectors }: StoreContext, visit: Visit): Toast | undefined {
        const viewer = selectors.getCurrentUser(state);
        const patient = selectors.getVisitPatient(state, visit);
        const provider = selectors.getVisitProvider(state, visit);
        const initiatorID = getModelID(visit.canceled_by);
        if (viewer && viewer.id === initiatorID)
          return { type: 'success', message: this.langTerm('you_have_successfully_canceled_your_visit') };
        // Staff hold a child's record, but not that of the parent who cancels for it.
        const isByGuarantor = patient && getGuarantorID(patient) === initiatorID;
        const initiator = isByGuarantor ? patient : selectors.getUser(state, initiatorID);
        const isByPatient = isPatientOrAttendeeUser(initiator);
        // The page that is about the visit goes with it.
        const outlastsPages = visit.id === selectors.getCurrentVisitID(state);
        const tell = (text: string): Toast => ({
          type: 'error',
          message: this._namePatient(text, visit.id),
          outlastsPages,
        });
        if (isPatientOrAttendeeUser(viewer) && !isByPatient) {
          const providerName = provider?.full_name;
          return tell(this.langTerm('your_provider_has_canceled_your_visit', { providerName }));
        }
        if (!viewer || viewer.id !== provider?.id) return undefined;
        const patientName = initiator?.full_name;
        return tell(
          isByPatient
            ? this.langTerm('your_patient_has_canceled_your_visit', { patientName })
            : this.langTerm('another_provider_has_canceled_your_visit'),
        );
      }

      /** Names the visit's patient, except to themselves. */
      _namePatient(message: string, visitID: number): string {
        const patient = this.getPatientInHand(visitID);
        const isReader = this.getStore(
          ({ state, selectors }) => selectors.getMasterUserID(state) === patient?.id,
        );
        return isReader ? message : nameFirst(message, patient);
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
          // The patient may have been a guest in another patient's visit.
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
        const action =
          page === 'UpcomingVisitPage' ? undefined : { caption: this.langTerm('join_visit'), onPress };
        this.getApp()?.playSound('audio/patient-join-notification-sound.mp3');
        this._closeInvitation = this.showToast({
          type: 'info',
          message: this._namePatient(message, visitID),
          sticky: true,
          // Its button is all that closes it, so it goes with its page.
          outlastsPages: !action,
          action,
        });
      }

      /** Tells that a chat message wasn't sent because the visit ended while it was being written. */
      onStateUpdated_visitWithLostDraft(visit: Visit | undefined) {
        if (!visit) return;
        const message = this.langTerm('chat_message_not_sent');
        this.showToast({
          type: 'warning',
          message: this._namePatient(message, visit.id),
          outlastsPages: true,
        });
        this.getStore(({ dispatch, actions }) => dispatch(actions.updateChatDrafts({ [visit.id]: '' })));
      }
    },
);
