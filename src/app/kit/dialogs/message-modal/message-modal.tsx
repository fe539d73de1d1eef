/*
 * Adds a text to the generic modal and shows it when that modal has no content of its own. The
 * message passes through `formatPropValue` on its way into the props, and `getContent` later
 * decides whether it is drawn.
 */
import type { ReactNode } from 'react';
import { componentFactory, type StyleInput } from '@/framework';
import { formatVerbiageProp } from '@/language';
import { noe } from '@/utils';
import { AdvancedText } from '../../advanced-text/advanced-text';
import { type ContentArguments, GenericModal, type GenericModalProps } from '../generic-modal/generic-modal';
import { messageModalStyles } from './message-modal-styles';

export interface MessageModalProps extends GenericModalProps {
  /**
   * Either something to draw or an object with a `term`, which `formatVerbiageProp` handles.
   */
  message?: ReactNode | { term: string };
  contextTextStyle?: StyleInput;
  denyButtonCaption?: string | { term: string };
}

/** What an alert and a question have in common: a text in the middle, and no close button. */
export const MessageModal = componentFactory(
  'MessageModal',
  ({ Parent }) =>
    class MessageModal extends Parent<MessageModalProps> {
      static override styleSheet = messageModalStyles;
      static override defaultProps = { closeButton: false };

      override formatPropValue(name: string, value: unknown) {
        const result = super.formatPropValue(name, value);
        // Runs on the parent's result, and for `message` alone; other props keep what the parent
        // made of them.
        return name === 'message' ? formatVerbiageProp(result) : result;
      }

      /**
       * Draws the message from the props unless the caller passes another one.
       */
      renderMessage({ message = this.props.message }: { message?: unknown } = {}): ReactNode {
        if (noe(message)) return null;
        return (
          <AdvancedText style={this.style('contentText', this.props.contextTextStyle)}>
            {message as ReactNode}
          </AdvancedText>
        );
      }

      override getContent(args: ContentArguments): ReactNode {
        const content = super.getContent(args);
        // The parent's content takes precedence, so a message is not drawn beside it.
        return noe(content) ? this.renderMessage() : content;
      }
    },
  { parent: GenericModal },
);
export type MessageModal = InstanceType<typeof MessageModal>;
