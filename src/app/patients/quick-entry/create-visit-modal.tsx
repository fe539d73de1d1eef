/*
 * Lets a provider fill in a quick-entry visit in a dialog and hands the finished choices to
 * onCreate. The choices live in the dialog's own state: QuickEntryFields shows them and sends back
 * a whole new set on a change, and the buttons read the same state to decide whether the visit can
 * be created.
 */
import type { ReactNode } from 'react';
import { CLOSE_RESULT, ConfirmModal, confirmModalStyles, type ModalButtonEntry } from '@/app/kit';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  rarezeStyleFactory,
  type Values,
} from '@/framework';
import { isComplete, NOTHING_CHOSEN, type QuickEntry, type QuickEntryChoices } from './quick-entry';
import { QuickEntryFields } from './quick-entry-fields';

interface CreateVisitModalProps {
  /** The dialog stays until this has finished. */
  onCreate?: Handler<QuickEntry>;
}

const createVisitModalStyles = rarezeStyleFactory(() => ({ container: { width: 420 } }), confirmModalStyles);

/** Asks what a quick-entry visit needs. */
export const CreateVisitModal = componentFactory(
  'CreateVisitModal',
  ({ Parent }) =>
    class CreateVisitModal extends Parent<CreateVisitModalProps, { choices: QuickEntryChoices }> {
      static override styleSheet = createVisitModalStyles;
      static override defaultProps = {
        ...ConfirmModal.defaultProps,
        autoClose: false,
        allowScrolling: false,
        closeButtonEventName: 'onClose',
      };

      /**
       * The title is set after the inherited props, so it wins over one that a caller passes.
       */
      override resolveProps(...args: Parameters<ConfirmModal['resolveProps']>): this['props'] {
        return { ...super.resolveProps(...args), title: this.langTerm('visit_details') };
      }

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ choices: NOTHING_CHOSEN }));
      }

      override getButtons(): readonly ModalButtonEntry[] {
        const { choices } = this.state;
        const isCreating = this.isWaiting('data');
        // The same 'data' mark that onPress sets through waitOn. While it is on, both buttons and
        // the fields are disabled, so the choices stay as they were sent.
        return super.getButtons(
          { caption: this.langTerm('cancel'), disabled: isCreating },
          {
            caption: this.langTerm('create_now'),
            actionable: true,
            disabled: isCreating || !isComplete(choices),
            waiting: isCreating,
            // The choices come last in the merge, so they win over a field of the same name in
            // press. The button stays disabled until isComplete holds, which is why they can go
            // out as a QuickEntry.
            onPress: (press) =>
              this.waitOn('data', () =>
                this.resolve('onCreate', CLOSE_RESULT.confirmed, { ...press, ...choices }),
              ),
          },
        );
      }

      override getContent(): ReactNode {
        return (
          <QuickEntryFields
            choices={this.state.choices}
            disabled={this.isWaiting('data')}
            onChange={(choices) => this.setState({ choices })}
            visitTypeTestID="createVisitVisitType"
            hidePopupOnBlur
          />
        );
      }
    },
  { parent: ConfirmModal },
);
