import { type Component, findEntries, mixinFactory } from '@/framework';
import { now } from '@/utils';
import type { ConfirmModalProps } from '../dialogs/confirm-modal/confirm-modal';

/** A hurried second press of the back button must not answer the question that the first one has opened. */
const HURRY_MS = 500;

/** Asks before a person leaves behind what they have typed. */
export const LeaveQuestion = mixinFactory(
  'LeaveQuestion',
  ({ Parent }) =>
    class LeaveQuestion extends Parent {
      declare _leaveQuestion?: { askedAt: number; close(): unknown };

      /** Whether anything typed would be lost with the page. */
      hasEntries(): boolean {
        return findEntries(() => true).length > 0;
      }

      /**
       * For every way out that the person chooses; the function names the forms that it ends, by default all. True
       * when there is nothing to lose. Otherwise they are asked, and false is to stay.
       */
      askToLeave(isLeft: (form: Component) => boolean = () => true): true | Promise<boolean> {
        const question = this._leaveQuestion;
        if (question) {
          if (now() - question.askedAt > HURRY_MS) question.close();
          return Promise.resolve(false);
        }
        const entries = findEntries(isLeft);
        if (entries.length === 0) return true;
        return new Promise((resolve) => {
          let leaves = false;
          const props: ConfirmModalProps = {
            title: this.langTerm('leave_without_saving'),
            message: this.langTerm('what_you_entered_will_be_lost'),
            denyButtonCaption: this.langTerm('stay_here'),
            confirmButtonCaption: this.langTerm('leave'),
            defaultAction: 'no',
            onConfirm: () => {
              leaves = true;
            },
            // Also when the page behind it is pushed away.
            onClose: () => {
              this._leaveQuestion = undefined;
              if (leaves) for (const entry of entries) entry.giveUp();
              resolve(leaves);
            },
          };
          const close = this.showConfirmModal(props) ?? (() => undefined);
          this._leaveQuestion = { askedAt: now(), close };
          void Promise.all(entries.map(({ ended }) => ended)).then(close);
        });
      }
    },
);
