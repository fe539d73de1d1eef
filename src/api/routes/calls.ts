/*
 * Covers the live side of visits: reading the data of a video session, starting telephone and
 * video calls, and the device check before a visit. Each route is one request and no state is kept
 * between them. Only the two pretest routes depend on each other, because the second needs an id
 * that the first answers.
 */
import { answers, type ID, mainRoute, path } from '../engines';

interface VideoSession {
  session?: string;
  token?: string;
  api_key?: string;
  legacy_video?: boolean | null;
  provider_type?: string | null;
}

export const getVisitSessionInfo = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({ url: path`/visits/${visitID}/get_video_session_info` }),
  mutator: answers<VideoSession>(),
});

export const updateVisitConnectionIdByToken = mainRoute({
  require: ['visitID'],
  // Only the visit is required; the token and the connection id are passed on as given, null
  // included.
  request: (props: { visitID: ID; token?: string | null; connectionId?: ID | null }) => ({
    method: 'PUT',
    url: path`/visits/${props.visitID}/update_connection_id_by_token`,
    data: { token: props.token, connection_id: props.connectionId },
  }),
});

/** Calls the patient by telephone. */
export const startSIPCall = mainRoute({
  require: ['visitID'],
  request: ({ visitID }: { visitID: ID }) => ({ method: 'POST', url: path`/visits/${visitID}/sip_start` }),
});

/** Opens a video call that belongs to no visit. */
export const createCall = mainRoute({
  require: ['practiceID', 'allowGuestPolicy'],
  // The body's key is practiceId here but practice_id in createRoom, so the two bodies cannot be
  // shared.
  request: ({ practiceID, allowGuestPolicy }: { practiceID: ID; allowGuestPolicy: string }) => ({
    method: 'POST',
    url: path`/video_call`,
    API_VERSION: 4,
    data: { practiceId: practiceID, allowGuestPolicy },
  }),
  mutator: answers<{ token?: string }>(),
});

/** Opens a room for a visit at once and answers the link into it. */
export const createRoom = mainRoute({
  require: ['practiceID'],
  request: ({ practiceID }: { practiceID: ID }) => ({
    method: 'POST',
    url: path`/express/create_room`,
    API_VERSION: 3,
    data: { practice_id: practiceID },
  }),
  // Answers the bare link, or undefined when the body has no invite_url.
  mutator: (body) => (body as { invite_url?: string }).invite_url,
});

export const lobbyPretestCheck = mainRoute({
  require: ['visitId', 'client'],
  /** `client` names the browser. */
  request: ({ visitId, client }: { visitId: ID; client: string }) => ({
    method: 'PUT',
    url: path`/visits/${visitId}/pretest`,
    API_VERSION: 3,
    data: { client },
  }),
  mutator: answers<{ required?: boolean; arrivalId?: ID }>(),
});

/**
 * previsitArrivalId is the arrivalId that lobbyPretestCheck answers, so that check has to come
 * first.
 */
interface PretestOutcome {
  visitId: ID;
  previsitArrivalId: ID;
  /** False when camera or microphone was refused. */
  isSuccessful: boolean;
}

export const lobbyPretestOutcome = mainRoute({
  require: ['visitId', 'previsitArrivalId', 'isSuccessful'],
  request: ({ visitId, previsitArrivalId, isSuccessful }: PretestOutcome) => ({
    method: 'POST',
    url: path`/visits/${visitId}/pretest/${previsitArrivalId}/outcome`,
    API_VERSION: 3,
    data: { success: isSuccessful },
  }),
});
