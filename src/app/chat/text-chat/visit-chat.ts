/*
 * Connects a component to the chat of the current visit. State is resolved from the store; when it
 * gains or changes a session id, the component swaps its channel and asks the server for the chat.
 * The answer is filled up with messages from the vault and written to the store, from where it
 * comes back as state, so messages have one way in. Only isLoaded lives in the component itself,
 * set when a load ends.
 */
import type { RecordTables } from '@/api';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { ChatMessage, ChatRecord, User, Visit } from '@/store';
import { wantChatChannel } from './chat-channel';

interface VisitChatState {
  visit: Visit | undefined;
  chatSessionID: number | undefined;
  chatRecords: readonly ChatRecord[];
  /** The signed-in account's: a parent writes for their child under their own name. */
  chatRecord: ChatRecord | undefined;
  masterUser: User | undefined;
  messages: readonly ChatMessage[];
  participants: readonly { user: User | undefined }[];
  /** How many messages of others wait to be read. */
  unread: number;
  /** Whether the messages could be read; nothing until that is known. */
  isLoaded: boolean | undefined;
}

/** What every view of the current visit's chat needs: its messages, their senders and its channel. */
export const VisitChat = componentFactory(
  'VisitChat',
  ({ Parent }) =>
    class VisitChat extends Parent<object, VisitChatState> {
      /**
       * Set while a channel is held; calling it gives the channel back.
       */
      declare _releaseChannel?: () => void;

      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const visit = selectors.getCurrentVisit(state);
        const masterUser = selectors.getMasterUser(state);
        // The store knows nothing of isLoaded, so it is carried over from the present state. A
        // null session id becomes undefined and a null unread count 0, so later code has one empty
        // value to test for.
        return this.own(super.resolveState(context), {
          ...this.getState({ isLoaded: undefined }),
          visit,
          masterUser,
          chatRecords: selectors.getVisitChatRecords(state, visit),
          chatRecord: selectors.getChatRecordForVisitAndUser(state, visit, masterUser),
          messages: selectors.getVisitChatMessages(state, visit),
          participants: selectors.getAllowedVisitAttendeesWithUsers(state, visit),
          chatSessionID: visit?.chat_session_id ?? undefined,
          unread: visit?.chat_unread_message_count ?? 0,
        });
      }

      override componentMounted() {
        super.componentMounted();
        // Covers a session id that is there from the start, as the handler for its changes does
        // nothing before mounting.
        this.followChatSession();
      }

      override componentUnmounting() {
        this.unsubscribeFromChatChannel();
        super.componentUnmounting();
      }

      onStateUpdated_chatSessionID() {
        if (this.isMounted()) this.followChatSession();
      }

      onStateUpdated_participants(
        participants: readonly unknown[],
        previous: readonly unknown[] | undefined,
      ) {
        // Someone who joins may bring a record and document of their own, so going from 2 to 3
        // loads the chat again and going from 3 to 2 does not. The first value has no previous one
        // and is left to mounting.
        if (previous && participants.length > previous.length) this.loadChatSession();
      }

      /** A new message comes alone: those before it, which could not be read, are asked for again. */
      onStateUpdated_unread(unread: number, previous: number | undefined) {
        if (this.isMounted() && this.state.isLoaded === false && unread > (previous ?? 0))
          this.loadChatSession();
      }

      getCurrentVisitChannelName(): string | undefined {
        const id = this.state.visit?.obfuscated_id;
        // Without the id there is no name, and subscribeToChatChannel then holds no channel at
        // all.
        return id ? `presence-visit-chat-${id}` : undefined;
      }

      subscribeToChatChannel() {
        const store = this.getStore();
        const name = this.state.chatSessionID && this.getCurrentVisitChannelName();
        // Released before the check below, so a change to a visit without a chat also lets go of
        // the old channel.
        this.unsubscribeFromChatChannel();
        if (store && name) this._releaseChannel = wantChatChannel(store, name);
      }

      unsubscribeFromChatChannel() {
        this._releaseChannel?.();
        // Cleared so that a second call, such as unmounting after a change of session, does not
        // release the same channel twice.
        this._releaseChannel = undefined;
      }

      followChatSession() {
        this.subscribeToChatChannel();
        this.loadChatSession();
      }

      loadChatSession() {
        // The session id is read from this same visit, so once it is set the visit is too; the
        // visit! below rests on that.
        const { visit, chatSessionID } = this.state;
        if (!chatSessionID) return;
        // The chat shows the failure in its place.
        this.waitOn('getChatSession', () => this.getChatSessionAction(visit!, chatSessionID)).then(
          () => this.setState({ isLoaded: true }),
          () => this.setState({ isLoaded: false }),
        );
      }

      /**
       * Takes the visit as an argument, so a late answer is stored under the visit it was asked
       * for even if another is current by then.
       */
      async getChatSessionAction(visit: Visit, chatSessionID: number): Promise<void> {
        const answer = await this.rarezeAPI('getChatSession', { chatSessionID });
        const data = answer && (await this.setupChatSession(answer.data));
        if (data) await this.storeForVisit(visit, data);
      }

      /** Adds the messages, which stand in a vault document for each participant. */
      async setupChatSession(data: RecordTables): Promise<RecordTables | undefined> {
        const { chat_sessions: sessions, chat_records: records, chat_messages: known = [] } = data;
        const vaultAccessToken = this.state.masterUser?.vault_access_token;
        // Without a session, a record or the account's vault token no document can be asked for,
        // and the caller stores nothing.
        if (!sessions?.length || !records?.length || !vaultAccessToken) return undefined;
        // One document that can't be read rejects the whole, so no partial chat is stored and
        // loadChatSession reports the failure.
        const lists = await Promise.all(
          records.map(async ({ chat_session_id, document_id: documentID }) => {
            const vaultID = sessions.find(({ id }) => id === chat_session_id)?.vault_id;
            // A record without a vault or document adds no messages and does not fail the others.
            if (!vaultID || !documentID) return [];
            const answer = await this.vozezaAPI('getDocument', { vaultAccessToken, vaultID, documentID });
            return (answer?.document?.messages ?? []) as ChatMessage[];
          }),
        );
        // The lists are joined in the order of the records, not by time.
        return { ...data, chat_messages: [...known, ...lists.flat()] };
      }

      /** Stores an answer, unless it comes after a sign-out, which has removed the visit from the store. */
      async storeForVisit(visit: Visit, data: RecordTables): Promise<void> {
        const store = this.getStore();
        if (store?.selectors.getVisit(store.getState(), visit.id)) await store.multiDispatchUpdate({ data });
      }

      isMine(userID: ChatMessage['user_id']): boolean {
        return userID === this.state.masterUser?.id;
      }

      getMessageUser(userID: ChatMessage['user_id']): User | undefined {
        return this.getStore(({ state, selectors }) => selectors.getUser(state, userID));
      }

      getMessageUserName(user: User | undefined, fallback?: string | null): string {
        // A prefixed name made only of spaces is trimmed to nothing and falls through to the next.
        // The result is never undefined, so callers can test it for being empty.
        return user?.full_name_with_prefix?.trim() || user?.full_name || fallback || '';
      }
    },
);
