/*
 * Asks a question with a denying and a confirming button. Either press goes through `resolve` with
 * the name of an owner's callback and a result, so that the owner is asked before the modal
 * closes. The buttons come from `getButtons`, which subclasses can adjust through its two
 * arguments.
 */
import { componentFactory, type Handler } from '@/framework';
import { formatVerbiageProp } from '@/language';
import type { ModalButton, ModalButtonEntry } from '../generic-modal/generic-modal';
import { MessageModal, type MessageModalProps } from '../message-modal/message-modal';
import { CLOSE_RESULT, type CloseEvent } from '../modal/modal';
import { confirmModalStyles } from './confirm-modal-styles';

export interface ConfirmModalProps extends MessageModalProps {
  confirmButtonCaption?: string | { term: string };
  denyButtonTestID?: string;
  confirmButtonTestID?: string;
  /** The answer whose button stands out on wide views. */
  defaultAction?: 'yes' | 'no';
  /** Asked before the modal closes; false keeps it open. The close button counts as a denial. */
  onDeny?: Handler<CloseEvent>;
  onConfirm?: Handler<CloseEvent>;
}

/** A question with two answers. */
export const ConfirmModal = componentFactory(
  'ConfirmModal',
  ({ Parent }) =>
    class ConfirmModal extends Parent<ConfirmModalProps> {
      static override styleSheet = confirmModalStyles;
      /**
       * `closeButtonEventName` sends the close button to `onDeny` as well, though with the
       * `closeButton` result, so the two ways of denying can still be told apart.
       */
      static override defaultProps = {
        title: '@zo/confirm',
        closeButtonProps: { testID: 'confirmModalClose' },
        closeButtonEventName: 'onDeny',
        denyButtonTestID: 'confirmModalDeny',
        confirmButtonTestID: 'confirmModalConfirm',
      };

      override getButtons(
        deny?: Partial<ModalButton>,
        confirm?: Partial<ModalButton>,
      ): readonly ModalButtonEntry[] {
        const { props } = this;
        // Neither button names a group, so `GenericModal` puts both in row `0`, the denial first.
        // An override is spread last and replaces what it names, so giving `onPress` also drops
        // the call of `resolve`.
        return [
          {
            caption: formatVerbiageProp(props.denyButtonCaption || '@zo/no') as string,
            testID: props.denyButtonTestID,
            actionable: props.defaultAction === 'no',
            onPress: (press) => this.resolve('onDeny', CLOSE_RESULT.denied, press),
            ...deny,
          },
          {
            caption: formatVerbiageProp(props.confirmButtonCaption || '@zo/yes') as string,
            testID: props.confirmButtonTestID,
            actionable: props.defaultAction === 'yes',
            onPress: (press) => this.resolve('onConfirm', CLOSE_RESULT.confirmed, press),
            ...confirm,
          },
        ];
      }
    },
  { parent: MessageModal },
);
export type ConfirmModal = InstanceType<typeof ConfirmModal>;
