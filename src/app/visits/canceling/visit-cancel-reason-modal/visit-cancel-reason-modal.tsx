import { AlertModal, type AlertModalProps, CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { componentFactory } from '@/framework';
import { isVisitComplete, type Visit } from '@/store';
import { CancelReasonForm } from '../cancel-reason-form';
import { visitCancelReasonModalStyles } from './visit-cancel-reason-modal-styles';

export interface VisitCancelReasonModalProps extends AlertModalProps {
  visit: Visit;
  /** Cancels the visit, once a reason is given. It shows its own failure. */
  beforeSubmit?(): unknown;
  onSubmit?(): unknown;
}

/** Asks why, has its opener cancel the visit, and then stores the reason. */
export const VisitCancelReasonModal = componentFactory(
  'VisitCancelReasonModal',
  ({ Parent }) =>
    class VisitCancelReasonModal extends Parent<VisitCancelReasonModalProps> {
      static override styleSheet = visitCancelReasonModalStyles;
      // Whoever thinks better of it, or is refused, needs a way out.
      static override defaultProps = {
        title: { term: 'why_are_you_canceling_your_visit' },
        closeButton: true,
      };

      /** The opener's step is under way or has succeeded, and only the reason is left to store. */
      declare _isCanceled?: boolean;

      /** Whoever has just said yes to canceling may take this question for a mere courtesy. */
      override async leave(close: () => unknown): Promise<unknown> {
        const answer = await super.leave(close);
        // The other side may have ended it meanwhile.
        const isOver = this.getStore(({ state, selectors }) =>
          isVisitComplete(selectors.getVisit(state, this.props.visit)),
        );
        if (answer !== false && !this._isCanceled && !isOver)
          this.showToast({ type: 'info', message: this.langTerm('visit_was_not_canceled') });
        return answer;
      }

      async _cancelVisit(): Promise<void> {
        if (this._isCanceled) return;
        this._isCanceled = true;
        try {
          await this.props.beforeSubmit?.();
        } catch (error) {
          this._isCanceled = false;
          throw error;
        }
      }

      async onSubmit(): Promise<false> {
        try {
          const reason = await this.readCancelReason();
          await this._cancelVisit();
          await this.runDataAction('updateCancelReason', reason);
          this.getApp()?.mediaStatsManagerLogCtrlEvent?.({ event: 'cancelVisit', reason });
          await this.resolve('onSubmit', CLOSE_RESULT.confirmed);
        } catch {
          // Each step has shown its own failure, and Submit can be pressed again.
        }
        return false;
      }

      override getButtons(): readonly ModalButtonEntry[] {
        return [
          {
            caption: this.langTerm('submit'),
            testID: 'visitCancelReasonModalSubmit',
            actionable: true,
            onPress: this.onSubmit,
          },
        ];
      }

      override getContent() {
        return this.renderCancelReasonForm();
      }
    },
  { parent: AlertModal, mixins: [CancelReasonForm] },
);
