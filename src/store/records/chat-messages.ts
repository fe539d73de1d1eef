import { type Fields, mapPayloadToKeys } from '../record-table';
import { _actionNameAlias, type ID } from '../template';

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

export const template = {
  chat_messages: _actionNameAlias('chatMessages', mapPayloadToKeys<ChatMessage>('chat_message_id')),
};
