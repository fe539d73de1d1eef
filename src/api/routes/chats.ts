/*
 * Opens, reads and writes the text chat of a visit. A chat is first reached through its visit; the
 * later routes work with the id of the chat session instead, so a caller must have that id before
 * reading, sending or marking as read.
 */
import { type ID, mainRoute, path } from '../engines';
import { mutateChatSessions, mutateFastJSONResponse } from '../normalise';

/** Opens the text chat of a visit, or joins it. */
export const createChatSession = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({
    method: 'POST',
    url: path`/visits/${visitID}/chat_sessions`,
    API_VERSION: 3,
  }),
  mutator: mutateChatSessions,
});

export const getChatSession = mainRoute({
  require: ['chatSessionID'],
  // Uses the same mutator as createChatSession, so a session reads alike whether just opened or
  // fetched again.
  request: ({ chatSessionID }: { chatSessionID: ID }) => ({
    url: path`/chat_sessions/${chatSessionID}`,
    API_VERSION: 3,
  }),
  mutator: mutateChatSessions,
});

export const sendChatMessage = mainRoute({
  require: ['chatSessionID', 'message'],
  request: ({ chatSessionID, message }: { chatSessionID: ID; message: string }) => ({
    method: 'POST',
    url: path`/chat_sessions/${chatSessionID}/chat_messages`,
    API_VERSION: 3,
    data: { message },
  }),
  mutator: mutateFastJSONResponse,
});

export const updateChatLastReadAt = mainRoute({
  require: ['chatSessionID'],
  // Sends no time of its own, only the session's id.
  request: ({ chatSessionID }: { chatSessionID: ID }) => ({
    method: 'POST',
    url: path`/chat_sessions/${chatSessionID}/chat_last_read_at`,
    API_VERSION: 3,
  }),
});
