/*
 * Wraps the text chat in the common panel. The read-only flag is worked out from the store's
 * current visit whenever the state is resolved, and `render` passes it to the chat together with
 * the focus and blur handlers of the panel's own props.
 */
import type { ReactNode } from 'react';
import { PanelBase, panelBaseStyles } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { TextChat, type TextChatProps } from '../text-chat/text-chat';

interface ChatPanelProps extends Pick<TextChatProps, 'onTextFieldFocus' | 'onTextFieldBlur'> {
  hidePanel?: boolean;
}

/**
 * `minHeight: 0` lets the container become smaller than its content, which a flex item on the web
 * otherwise refuses.
 */
const chatPanelStyles = rarezeStyleFactory(
  () => ({ container: { flexShrink: 1, flexBasis: 0, minHeight: 0, mobile: { paddingHorizontal: 0 } } }),
  panelBaseStyles,
);

/** The current visit's chat. */
export const ChatPanel = componentFactory(
  'ChatPanel',
  ({ Parent }) =>
    class ChatPanel extends Parent<ChatPanelProps, { isReadOnly: boolean }> {
      static override styleSheet = chatPanelStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          isReadOnly: selectors.isChatReadOnly(state, selectors.getCurrentVisit(state)),
        });
      }

      override render(): ReactNode {
        const { hidePanel, onTextFieldFocus, onTextFieldBlur } = this.props;
        // Returning null takes the chat out of the tree instead of merely covering it, so showing
        // the panel again mounts a new one.
        if (hidePanel) return null;
        return super.render(
          <TextChat
            // What was typed for one patient must not stand in the next one's chat.
            key={this.state.visit?.id}
            testID="visit-chat"
            viewOnly={this.state.isReadOnly}
            onTextFieldFocus={onTextFieldFocus}
            onTextFieldBlur={onTextFieldBlur}
          />,
        );
      }
    },
  { parent: PanelBase },
);
