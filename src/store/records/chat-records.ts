/*
 * Keeps the chat records in a table by id and finds those that take part in a visit's chat. A
 * lookup goes from the visit to its chat session, from that session's id to the group of records
 * that carry it, and, where one person is wanted, to the record with that user's id. The message
 * selectors use the same group to decide which messages belong to a visit.
 */
import { groupRecords } from '../group-records';
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias } from '../template';
import { getVisitChatSession } from './chat-sessions';
import type { User } from './users';
import type { Visit } from './visits';

/** One person's part in a chat session. */
export interface ChatRecord
  extends Fields<{
    chat_session_id: number;
    user_id: number;
    document_id: string;
    last_read_at: string;
    isTyping: boolean;
    audioNotified: boolean;
  }> {
  id: number;
}

export const template = { chat_records: _actionNameAlias('chatRecords', mapPayloadToID<ChatRecord>()) };

export const getChatRecords = createSelector('data.chat_records', (records) => mapToArray(records));

export const getChatRecord = (state: StoreState, record: Reference<ChatRecord>) =>
  recordAt(state.data.chat_records, getModelID(record));

/**
 * Groups the whole table without regard to a visit, which is why the result is a lookup function
 * that is called with a session id afterwards.
 */
const recordsBySession = createSelector(getChatRecords, (records) =>
  groupRecords(records, ({ chat_session_id }) => chat_session_id),
);

export const getVisitChatRecords = (state: StoreState, visit: Reference<Visit>) =>
  recordsBySession(state)(getVisitChatSession(state, visit)?.id);

export function getChatRecordForVisitAndUser(
  state: StoreState,
  visit: Reference<Visit>,
  user: Reference<User>,
): ChatRecord | undefined {
  // Without an id the search has to stop here: undefined would equal the user_id of a record that
  // lacks one, and somebody else's record would come back.
  const userID = getModelID(user);
  return userID === undefined
    ? undefined
    : getVisitChatRecords(state, visit).find(({ user_id }) => user_id === userID);
}
