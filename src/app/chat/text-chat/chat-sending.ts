import { writeOnce } from '@/api';
import { mixinFactory } from '@/framework';
import { holdSession } from '@/platform';
import type { ChatMessage, Visit } from '@/store';
import { ChatDraft } from './chat-draft';
import { VisitChat } from './visit-chat';

const TYPING_NOTICE_GAP_MS = 2000;
/** By how much the service's clock may differ from the device's. */
const CLOCK_TOLERANCE_MS = 120_000;

interface SentMessage {
  text: string;
  /** The messages before it: one of them could have the same text. */
  before: readonly ChatMessage['chat_message_id'][];
  /** Milliseconds since the epoch. Messages that weren't loaded, and that `before` lacks, are older than this. */
  since: number;
}

/** By visit, the last message that failed, though it may have gone out. Its chat may be closed for a while. */
const makeUnclear = () => new Map<number, SentMessage>();

/** Sends chat messages, and tells the other participants while one is being typed. */
export const ChatSending = mixinFactory(
  'ChatSending',
  ({ Parent }) =>
    class ChatSending extends Parent {
      _lastTypingNoticeSentAt = 0;

      async sendMessage(text: string): Promise<void> {
        const { visit } = this.state;
        if (!visit || !text.trim() || this.isWaiting('data')) return;
        this.getInput()?.clearValue();
        this.getUnclear().delete(visit.id);
        // The action shows its failure.
        await holdSession(this.runDataAction('sendMessage', visit, text.trim())).catch(() =>
          this.keepDraft(text),
        );
      }

      /** The messages of that visit's chat. The component's state may already be about the next visit. */
      getMessages(visit: Visit): readonly ChatMessage[] {
        return this.getStore(({ state, selectors }) => selectors.getVisitChatMessages(state, visit)) ?? [];
      }

      hasArrived(visit: Visit, { text, before, since }: SentMessage): boolean {
        return this.getMessages(visit).some(
          ({ chat_message_id: id, user_id, message, created_at }) =>
            this.isMine(user_id) &&
            message === text &&
            !before.includes(id) &&
            Date.parse(created_at ?? '') > since,
        );
      }

      async sendMessageAction(visit: Visit, message: string): Promise<void> {
        try {
          const joinedID = this.state.chatRecord && visit.chat_session_id;
          // Creating also joins, which a guest has to do before their first message, and reads what is there.
          const chatSessionID = joinedID || (await this.createChatSession(visit));
          const sent: SentMessage = {
            text: message,
            before: this.getMessages(visit).map(({ chat_message_id }) => chat_message_id),
            since: Date.now() - CLOCK_TOLERANCE_MS,
          };
          const isSent = () => this.hasArrived(visit, sent);
          await writeOnce(this.getStore(), {
            subject: `message of ${visit.id}`,
            known: () => sent.since,
            send: async () => {
              const answer = await this.rarezeAPI('sendChatMessage', { chatSessionID, message });
              if (!answer) throw new Error('The message was not answered');
              await this.storeForVisit(visit, answer.data);
              return true;
            },
            find: async (firstTry) => {
              sent.since = firstTry;
              // It may have come over the channel. Where the chat can't be read, it counts as not sent: a message that is
              // there twice does less harm than a chat that takes no more.
              if (!isSent()) await this.getChatSessionAction(visit, chatSessionID).catch(() => undefined);
              return isSent();
            },
          }).catch((failure) => {
            this.getUnclear().set(visit.id, sent);
            throw failure;
          });
        } catch (cause) {
          throw new Error(this.langTerm('sending_chat_message_failed'), { cause });
        }
      }

      getUnclear(): Map<number, SentMessage> {
        return this.getStore()!.signIn.own(makeUnclear);
      }

      override takeDraft() {
        super.takeDraft();
        this.dropSentMessage();
      }

      /** A message that failed, and has come to the chat since, is not there to be sent again. */
      dropSentMessage() {
        const { visit } = this.state;
        const unclear = visit && this.getUnclear().get(visit.id);
        if (!unclear || !this.hasArrived(visit, unclear)) return;
        this.getUnclear().delete(visit.id);
        if (this.getTypedText().trim() === unclear.text) this.getInput()?.clearValue();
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
