import { AlertModal, type AlertModalProps, CLOSE_RESULT, type ModalButtonEntry } from '@/app/kit';
import { type Closer, componentFactory } from '@/framework';
import type { Visit } from '@/store';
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
      // The close button leaves the visit as it is, also after the service has refused to cancel it.
      static override defaultProps = {
        title: { term: 'why_are_you_canceling_your_visit' },
        closeButton: true,
      };

      /** The cancellation is under way or done, and only the reason may be left to store. */
      declare _isCanceled?: boolean;

      override showValidationError(message: string): Closer {
        this.showModalError(message);
        return this.clearModalError;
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
