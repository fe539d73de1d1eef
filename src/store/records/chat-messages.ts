import { sortItemsByKey } from '../helpers/lists';
import { mapToArray } from '../read-table';
import { type Fields, mapPayloadToKeys } from '../record-table';
import { createSelector } from '../selector';
import { _actionNameAlias, createReducer, type ID } from '../template';
import { getVisitChatRecords } from './chat-records';

export interface ChatMessage
  extends Fields<{
    id: ID;
    /** The writer's chat record. */
    chat_record_id: number;
    message: string;
    user_id: number;
    user_name: string;
    created_at: string;
  }> {
  chat_message_id: ID;
}

type ChatDrafts = Record<ID, string | undefined>;

function mergeDrafts(this: ChatDrafts, drafts?: ChatDrafts | null): ChatDrafts {
  return { ...this, ...drafts };
}

export const template = {
  /** What was typed and not sent when a chat closed, by the id of its visit. */
  chatDrafts: createReducer(mergeDrafts, {}),
  chat_messages: _actionNameAlias('chatMessages', mapPayloadToKeys<ChatMessage>('chat_message_id')),
};

export const getChatMessages = createSelector('data.chat_messages', (messages) => mapToArray(messages));

/** Oldest first. */
export const getVisitChatMessages = createSelector(
  getChatMessages,
  getVisitChatRecords,
  (messages, writers) => {
    const writerIDs = new Set<ID | null | undefined>(writers.map(({ id }) => id));
    return sortItemsByKey(
      'created_at',
      messages.filter(({ chat_record_id }) => writerIDs.has(chat_record_id)),
    );
  },
);
