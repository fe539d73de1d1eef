/*
 * Shows a message whose default button closes the modal with the `denied` result. It extends
 * `MessageModal` by default properties and its own `getButtons`, from which the generic modal
 * fills the button row.
 */
import { componentFactory } from '@/framework';
import { formatVerbiageProp } from '@/language';
import type { ModalButton, ModalButtonEntry } from '../generic-modal/generic-modal';
import { MessageModal, type MessageModalProps } from '../message-modal/message-modal';
import { CLOSE_RESULT } from '../modal/modal';
import { alertModalStyles } from './alert-modal-styles';

export interface AlertModalProps extends MessageModalProps {
  /** Marks the button. */
  defaultAction?: boolean;
}

/** A message with one button. */
export const AlertModal = componentFactory(
  'AlertModal',
  ({ Parent }) =>
    class AlertModal extends Parent<AlertModalProps> {
      static override styleSheet = alertModalStyles;
      static override defaultProps = { title: '@zo/alert', closeButtonProps: { testID: 'alertModalClose' } };

      /**
       * `override` is spread last, so a subclass can replace single members, even `onPress`, and
       * keep the rest.
       */
      override getButtons(override?: Partial<ModalButton>): readonly ModalButtonEntry[] {
        return [
          {
            caption: formatVerbiageProp(this.props.denyButtonCaption || '@zo/okay') as string,
            testID: 'alertModalConfirm',
            focussed: this.props.defaultAction,
            // The event name is undefined, so no callback is named for `close` to ask.
            onPress: (press) => this.resolve(undefined, CLOSE_RESULT.denied, press),
            ...override,
          },
        ];
      }
    },
  { parent: MessageModal },
);
export type AlertModal = InstanceType<typeof AlertModal>;
