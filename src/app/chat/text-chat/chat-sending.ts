import moment from 'moment';
import { writeOnce } from '@/api';
import { mixinFactory } from '@/framework';
import { holdSession } from '@/platform';
import type { ChatMessage, Visit } from '@/store';
import { ChatDraft } from './chat-draft';
import { VisitChat } from './visit-chat';

const TYPING_NOTICE_GAP_MS = 2000;
/** By how much the service's clock may differ. */
const CLOCK_TOLERANCE_MS = 120_000;

/** Sends what is typed, and tells the others that somebody types. */
export const ChatSending = mixinFactory(
  'ChatSending',
  ({ Parent }) =>
    class ChatSending extends Parent {
      _lastTypingNoticeSentAt = 0;
      /** A message that failed, though it may have gone out. */
      declare _unclear?: { message: string; isSent: () => boolean };

      async sendMessage(text: string): Promise<void> {
        const { visit } = this.state;
        if (!visit || !text.trim() || this.isWaiting('data')) return;
        this.getInput()?.clearValue();
        this._unclear = undefined;
        // The action shows its failure.
        await holdSession(this.runDataAction('sendMessage', visit, text.trim())).catch(() =>
          this.keepDraft(text),
        );
      }

      /** One's own messages of that text, in that visit's chat: the state may name the next visit by now. */
      listSent(visit: Visit, text: string): ChatMessage[] {
        const messages =
          this.getStore(({ state, selectors }) => selectors.getVisitChatMessages(state, visit)) ?? [];
        return messages.filter(({ user_id, message }) => this.isMine(user_id) && message === text);
      }

      async sendMessageAction(visit: Visit, message: string): Promise<void> {
        try {
          const joinedID = this.state.chatRecord && visit.chat_session_id;
          // Creating also joins, which a guest has to do before their first message, and reads what is there.
          const chatSessionID = joinedID || (await this.createChatSession(visit));
          // Earlier messages could say the same. Those that weren't read yet are told by their time.
          const before = this.listSent(visit, message).map((one) => one.chat_message_id);
          let since = moment.now() - CLOCK_TOLERANCE_MS;
          const isSent = () =>
            this.listSent(visit, message).some(
              (one) => !before.includes(one.chat_message_id) && Date.parse(one.created_at ?? '') > since,
            );
          await writeOnce(this.getStore(), {
            subject: `message of ${visit.id}`,
            known: () => since,
            send: async () => {
              const answer = await this.rarezeAPI('sendChatMessage', { chatSessionID, message });
              if (!answer) throw new Error('The message was not answered');
              await this.storeForVisit(visit, answer.data);
              return true;
            },
            find: async (firstTry) => {
              since = firstTry;
              // It may have come over the channel. A message that is there twice does less harm than a chat that can't
              // be read and therefore takes no more.
              if (!isSent()) await this.getChatSessionAction(visit, chatSessionID).catch(() => undefined);
              return isSent();
            },
          }).catch((failure) => {
            this._unclear = { message, isSent };
            throw failure;
          });
        } catch (cause) {
          throw new Error(this.langTerm('sending_chat_message_failed'), { cause });
        }
      }

      /** A message that failed, and has come to the chat since, is not there to be sent again. */
      dropSentMessage() {
        const { _unclear: unclear } = this;
        if (!unclear?.isSent()) return;
        this._unclear = undefined;
        if (this.getTypedText().trim() === unclear.message) this.getInput()?.clearValue();
        void this.attempt('sendMessage', () => undefined);
      }

      /** Answers the session's id. */
      async createChatSession(visit: Visit): Promise<number> {
        const answer = await this.rarezeAPI('createChatSession', { visitID: visit.id });
        const data = answer && (await this.setupChatSession(answer.data));
        if (!data || !answer.chatSession) throw new Error('The chat was not opened');
        const { id } = answer.chatSession;
        await this.storeForVisit(visit, {
          ...data,
          visits: [{ id: visit.id, chat_session_id: id, vtime: Date.now() }],
        });
        return id;
      }

      getCurrentVisitChannel() {
        const name = this.getCurrentVisitChannelName();
        return name ? this.getApp()?.pusher?.channel(name) : undefined;
      }

      sendTypingNotice() {
        const { chatRecord } = this.state;
        const channel = this.getCurrentVisitChannel();
        const isDue = Date.now() - this._lastTypingNoticeSentAt >= TYPING_NOTICE_GAP_MS;
        if (!chatRecord || !channel?.subscribed || !isDue) return;
        channel.trigger('client-typingNotice', { chatRecordID: chatRecord.id });
        this._lastTypingNoticeSentAt = Date.now();
      }
    },
  { parent: VisitChat, mixins: [ChatDraft] },
);
