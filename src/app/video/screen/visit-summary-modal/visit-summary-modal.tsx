import type { ReactNode } from 'react';
import { AdvancedText, AlertModal, CLOSE_RESULT, Icon, type ModalButtonEntry } from '@/app/kit';
import { PrescriptionActions } from '@/app/prescriptions';
import { VideoChatActions } from '@/app/visits';
import { componentFactory, type Handler, type ResolveContext, type Values, View } from '@/framework';
import { withTimeLimit } from '@/utils';
import { getSummarySections, type SummarySection } from './summary-sections';
import { visitSummaryModalStyles } from './visit-summary-modal-styles';

interface VisitSummaryModalProps {
  /** The button's press while another patient waits. */
  onComplete?: Handler;
  /** The button's press while no other patient waits. */
  onReturn?: Handler;
}

/** Milliseconds after which a press no longer waits for the queue. */
const QUEUE_LIMIT = 4000;

/** The provider's checklist after a call. It follows what is signed and charged in the side bar meanwhile. */
export const VisitSummaryModal = componentFactory(
  'VisitSummaryModal',
  ({ Parent }) =>
    class VisitSummaryModal extends Parent<VisitSummaryModalProps, { sections: readonly SummarySection[] }> {
      static override styleSheet = visitSummaryModalStyles;
      static override defaultProps = { title: { term: 'summary' }, autoClose: false };

      declare _queueIsRead?: Promise<unknown>;

      override resolveState(context: ResolveContext<VisitSummaryModalProps>): Values {
        return this.own(super.resolveState(context), {
          sections: getSummarySections(context.state, context.selectors),
        });
      }

      /** Reads the visit's orders: those of a colleague, or from before a reload, are only at the service. */
      override componentMounting(): void {
        super.componentMounting();
        const isPrescribing = this.getStore(({ state, selectors }) =>
          selectors.getVisitEprescribeRequired(state),
        );
        if (isPrescribing && this.state.listState !== 'sending') void this.getPrescriptionsByVisitID();
        // The patient may have entered an allergy during the call.
        const healthRecord = this.getStore(({ state, selectors }) =>
          selectors.getUserHealthRecord(state, selectors.getCurrentVisitPatient(state)),
        );
        this.getHealthDocument(healthRecord, { force: true }).catch(console.error);
        this._queueIsRead = withTimeLimit(this._readQueue(), QUEUE_LIMIT).catch((error) =>
          console.warn('The queue could not be read: ', error),
        );
      }

      /** Reads who waits: after a reload the store may not know them yet. */
      async _readQueue() {
        const store = this.getStore();
        if (!store) return;
        const { selectors } = store;
        const queue = selectors.getQueue(store.getState());
        if (!queue) return;
        const providerID = selectors.getCurrentUserID(store.getState());
        const answer = await this.rarezeAPI('getVisits', { providerID, filters: { segment_id: queue.id } });
        await store.multiDispatchUpdate({ data: answer?.data });
      }

      override getButtons(): readonly ModalButtonEntry[] {
        const hasNext = Boolean(this.state.nextPatient);
        return [
          {
            caption: this.langTerm(hasNext ? 'complete_visit' : 'return_to_waiting_room'),
            testID: 'completeVisit',
            actionable: true,
            // A prescription may stand half-written in the side bar.
            onPress: async (press) => {
              await this._queueIsRead;
              if (!(await this.mayLeave())) return undefined;
              const next = this.state.nextPatient ? 'onComplete' : 'onReturn';
              return this.resolve(next, CLOSE_RESULT.confirmed, press);
            },
          },
        ];
      }

      renderSection({ langTerm, icon, completed, status, testID }: SummarySection): ReactNode {
        const tone = completed ? 'completed' : 'incomplete';
        return (
          <View key={testID} style={this.style('row')} testID={testID}>
            <Icon icon={icon} style={this.style('rowIcon')} />
            <AdvancedText style={this.style('label')}>{this.langTerm(langTerm)}</AdvancedText>
            <AdvancedText style={this.style('status', tone)}>{status}</AdvancedText>
            <Icon icon={completed ? 'fas-fa-check' : 'fal-fa-times'} style={this.style('statusIcon', tone)} />
          </View>
        );
      }

      override getContent(): ReactNode {
        return this.state.sections.map(this.renderSection);
      }
    },
  { parent: AlertModal, mixins: [VideoChatActions, PrescriptionActions] },
);
