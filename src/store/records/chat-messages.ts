import { getVisitType } from '../core/visit-types';
import { getVisit } from '../core/visits';
import { sortItemsByKey } from '../helpers/lists';
import { isVisitOver } from '../helpers/visit-states';
import { mapToArray } from '../read-table';
import { type Fields, mapPayloadToKeys } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias, createReducer, type ID } from '../template';
import { getVisitChatRecords } from './chat-records';
import type { Visit } from './visits';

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

/** After the visit, unless the visit's type keeps its chat open. */
export const isChatReadOnly = (state: StoreState, visit: Visit | undefined): boolean =>
  isVisitOver(visit) && !getVisitType(state, visit?.visit_type_id)?.post_visit_messaging_enabled;

/** A visit that ended before what was typed in its chat was sent. */
export const getVisitWithLostDraft = (state: StoreState): Visit | undefined =>
  Object.entries(state.data.chatDrafts)
    .map(([id, draft]) => (draft?.trim() ? getVisit(state, id) : undefined))
    .find((visit) => isChatReadOnly(state, visit));
