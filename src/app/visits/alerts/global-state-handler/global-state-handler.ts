import { componentFactory, type ResolveContext, type Values } from '@/framework';
import { getModelID, type Visit } from '@/store';
import { getCancellationNotice } from './cancellation-notice';

interface GlobalState {
  canceledVisits: readonly Visit[];
  visitWithLostDraft: Visit | undefined;
}

/** Draws nothing: announces each canceled visit once, and one for each change of them. */
export const GlobalStateHandler = componentFactory(
  'GlobalStateHandler',
  ({ Parent }) =>
    class GlobalStateHandler extends Parent<object, GlobalState> {
      readonly handledCanceledVisitIDs = new Set<number>();

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return {
          ...super.resolveState(context),
          canceledVisits: selectors.getCanceledByVisits(state),
          visitWithLostDraft: selectors.getVisitWithLostDraft(state),
        };
      }

      onStateUpdated_canceledVisits(visits: readonly Visit[]) {
        const visit = visits.find(({ id }) => !this.handledCanceledVisitIDs.has(id));
        if (!visit) return;
        this.handledCanceledVisitIDs.add(visit.id);
        const notice = this.getStore(({ state, selectors }) => {
          const viewer = selectors.getCurrentUser(state);
          const initiator = selectors.getUser(state, getModelID(visit.canceled_by));
          const provider = selectors.getVisitProvider(state, visit);
          const patient = selectors.getVisitPatient(state, visit);
          return viewer && getCancellationNotice({ viewer, initiator, provider, patient });
        });
        if (!notice) return;
        const message = this.sayWhose(notice.message, this.getPatientInHand(visit.id));
        this.showToast({ ...notice, message });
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
