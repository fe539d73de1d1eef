import { type Fields, mapPayloadToID } from '../record-table';
import { _actionNameAlias } from '../template';

export interface ChatSession
  extends Fields<{
    /** The owner's id. */
    chat_sessionable_id: number;
    /** "visit" for the chat of a visit. */
    chat_sessionable_type: string;
    vault_id: string;
  }> {
  id: number;
}

export const template = { chat_sessions: _actionNameAlias('chatSessions', mapPayloadToID<ChatSession>()) };
