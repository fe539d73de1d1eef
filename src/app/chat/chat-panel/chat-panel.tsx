import type { ReactNode } from 'react';
import { PanelBase, panelBaseStyles } from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import { isVisitComplete } from '@/store';
import { TextChat, type TextChatProps } from '../text-chat/text-chat';

interface ChatPanelProps extends Pick<TextChatProps, 'onTextFieldFocus' | 'onTextFieldBlur'> {
  hidePanel?: boolean;
}

const chatPanelStyles = rarezeStyleFactory(
  () => ({ container: { flexShrink: 1, flexBasis: 0, minHeight: 0, mobile: { paddingHorizontal: 0 } } }),
  panelBaseStyles,
);

/** The current visit's chat. After the visit it can only be read, unless the visit's type keeps it open. */
export const ChatPanel = componentFactory(
  'ChatPanel',
  ({ Parent }) =>
    class ChatPanel extends Parent<ChatPanelProps, { postVisitChatEnabled: boolean }> {
      static override styleSheet = chatPanelStyles;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visitType = selectors.getVisitType(state, selectors.getCurrentVisit(state)?.visit_type_id);
        return {
          ...super.resolveState(context),
          postVisitChatEnabled: Boolean(visitType?.post_visit_messaging_enabled),
        };
      }

      isChatViewOnly(): boolean {
        return isVisitComplete(this.state.visit) && !this.state.postVisitChatEnabled;
      }

      override render(): ReactNode {
        const { hidePanel, onTextFieldFocus, onTextFieldBlur } = this.props;
        if (hidePanel) return null;
        return super.render(
          <TextChat
            // What was typed for one patient must not stand in the next one's chat.
            key={this.state.visit?.id}
            testID="visit-chat"
            viewOnly={this.isChatViewOnly()}
            onTextFieldFocus={onTextFieldFocus}
            onTextFieldBlur={onTextFieldBlur}
          />,
        );
      }
    },
  { parent: PanelBase },
);
