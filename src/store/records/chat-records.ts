import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias } from '../template';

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
