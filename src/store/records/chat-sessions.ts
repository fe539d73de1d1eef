/*
 * Keeps the chat sessions in a table by id and finds the one that belongs to a visit. A session
 * names its owner by a type and an id, so the sessions of visits are picked out first and then
 * grouped by owner id. A visit's session is the first of its group.
 */
import { getCurrentVisitID, getVisit } from '../core/visits';
import { groupRecords } from '../group-records';
import { getModelID, mapToArray, type Reference, recordAt } from '../read-table';
import { type Fields, mapPayloadToID } from '../record-table';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import { _actionNameAlias } from '../template';
import type { Visit } from './visits';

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

export const getChatSessions = createSelector('data.chat_sessions', (sessions) => mapToArray(sessions));

export const getChatSession = (state: StoreState, session: Reference<ChatSession>) =>
  recordAt(state.data.chat_sessions, getModelID(session));

/**
 * The filter has to come before the grouping, because the group key holds the owner's id alone: a
 * session with owner id 5 of another type would otherwise turn up as the chat of visit 5.
 */
const sessionsByVisit = createSelector(getChatSessions, (sessions) =>
  groupRecords(
    sessions.filter(({ chat_sessionable_type }) => chat_sessionable_type === 'visit'),
    ({ chat_sessionable_id }) => chat_sessionable_id,
  ),
);

/**
 * If the visit isn't found in the store, the id in the reference itself is used, so its session
 * can still be found. A visit without sessions gives undefined.
 */
export const getVisitChatSession = (state: StoreState, visit: Reference<Visit>) =>
  sessionsByVisit(state)(getVisit(state, visit)?.id ?? getModelID(visit))[0];

export const getCurrentVisitChatSession = (state: StoreState) =>
  getVisitChatSession(state, getCurrentVisitID(state));
