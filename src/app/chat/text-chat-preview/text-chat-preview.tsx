/*
 * Picks the newly arrived messages out of the visit's chat and shows them as bubbles that can be
 * pressed. Each update of the message list is filtered by time, author and the ids already seen;
 * what remains goes to the `onNewMessages` callback and then, cut to the limit, into the state. A
 * delay empties that state again, while pressing a bubble only reports its message.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  type Handler,
  type ResolveContext,
  rarezeStyleFactory,
  Text,
  TouchableOpacity,
  type Values,
} from '@/framework';
import type { ChatMessage, ID } from '@/store';
import { VisitChat } from '../text-chat/visit-chat';

interface TextChatPreviewProps {
  previewLimit?: number;
  onNewMessages?: Handler<{ messages: readonly ChatMessage[] }>;
  onMessagePress?: Handler<{ message: ChatMessage }>;
}

const SHOWN_MS = 4000;

const textChatPreviewStyles = rarezeStyleFactory((theme) => ({
  bubble: {
    alignSelf: 'flex-start',
    maxWidth: '100%',
    marginTop: theme.DEFAULT_PADDING / 4,
    marginLeft: theme.DEFAULT_PADDING / 2,
    padding: theme.DEFAULT_PADDING / 2,
    borderRadius: 10,
    borderWidth: 1,
    borderColor: 'rgba(0, 0, 0, 0.9)',
    backgroundColor: 'rgba(0, 0, 0, 0.8)',
  },
  name: { ...theme.FONT_SEMIBOLD, fontSize: theme.FONT_SIZE_XTINY, color: 'white' },
  message: { ...theme.FONT_REGULAR, fontSize: theme.FONT_SIZE_TINY, color: 'white' },
}));

/** Shows for a moment what the others have just written. It marks nothing as read. */
export const TextChatPreview = componentFactory(
  'TextChatPreview',
  ({ Parent }) =>
    class TextChatPreview extends Parent<TextChatPreviewProps, { previewMessages: readonly ChatMessage[] }> {
      static override styleSheet = textChatPreviewStyles;

      /**
       * Messages created before this moment count as old, so that opening the preview doesn't
       * replay the chat's history.
       */
      readonly _componentConstructTime = Date.now();
      /**
       * The update handler gets the whole list, not just the additions, so without these ids a
       * message would be previewed again at the next update.
       */
      readonly _seen = new Set<ID>();

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), this.getState({ previewMessages: [] }));
      }

      getNewMessages(messages: readonly ChatMessage[]): ChatMessage[] {
        // A missing or unreadable time parses to NaN, which would spoil `Math.max`; 0 leaves the
        // construction time to decide.
        const lastReadAt = Date.parse(this.state.chatRecord?.last_read_at ?? '') || 0;
        // The later of the two counts: read up to 1000 and constructed at 5000, a message from
        // 3000 is old.
        const since = Math.max(lastReadAt, this._componentConstructTime);
        const news = messages.filter(({ chat_message_id, user_id, created_at }) => {
          // A message without a readable time gives NaN, which is not less than anything, so it
          // counts as new.
          const isOld = Date.parse(created_at ?? '') < since;
          return !isOld && !this.isMine(user_id) && !this._seen.has(chat_message_id);
        });
        for (const { chat_message_id } of news) this._seen.add(chat_message_id);
        return news;
      }

      onStateUpdated_messages(all: readonly ChatMessage[]) {
        // Runs ahead of the check for mounting, because it also marks the messages as seen: what
        // came before mounting isn't shown afterwards.
        const messages = this.getNewMessages(all);
        if (!this.isMounted() || messages.length === 0) return;
        const { previewLimit = 2 } = this.props;
        // The callback gets all the new messages, even those that the limit keeps off the screen.
        this.callProvidedCallback('onNewMessages', { messages });
        // The newest are kept: with a limit of 2, showing a and b when c arrives leaves b and c.
        this.setState({ previewMessages: [...this.state.previewMessages, ...messages].slice(-previewLimit) });
        // The count of seen ids grows with each batch, which gives each batch's delay a name of
        // its own.
        this.delay(() => this.setState({ previewMessages: [] }), SHOWN_MS, `empty${this._seen.size}`);
      }

      override render(): ReactNode {
        return this.state.previewMessages.map((message) => {
          const name = this.getMessageUserName(this.getMessageUser(message.user_id), message.user_name);
          return (
            <TouchableOpacity
              key={message.chat_message_id}
              role="button"
              testID="chatPreview"
              style={this.style('bubble')}
              onPress={() => this.callProvidedCallback('onMessagePress', { message })}
            >
              {name ? <Text style={this.style('name')}>{name}</Text> : null}
              <Text style={this.style('message')} numberOfLines={4}>
                {message.message}
              </Text>
            </TouchableOpacity>
          );
        });
      }
    },
  { parent: VisitChat },
);
