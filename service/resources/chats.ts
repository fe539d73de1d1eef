/*
 * Runs the chat of a visit. A visit has one session with a vault of its own, and each participant
 * has a chat record pointing to a document there that holds that person's messages. `openChat`
 * creates the session on first use, `addParticipant` adds records as people turn up, and `say`
 * writes a message before announcing it. Access to a session is decided by its visit.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { document, type Resource, resource } from '../core/documents';
import { required } from '../core/input';
import type { Wording } from '../core/language';
import { missing, Refusal } from '../core/refusals';
import { holderOf } from '../people';
import { tellUser, tellVisit } from '../realtime/announce';
import type { ChatRecord, ChatSession, User, Visit } from '../records';
import { reachVisit, worksAt } from '../rights';
import type { World } from '../world';

/**
 * A message as it lies in the vault. The open record type leaves room for further fields, such as
 * the text and the writer's name.
 */
interface ChatMessage extends Record<string, unknown> {
  chat_message_id: string;
  user_id: number;
  created_at: string;
}

const recordsOf = (world: World, session: ChatSession) =>
  world.chatRecords.where(({ chat_session_id }) => chat_session_id === session.id);

/**
 * The records hold who takes part and when they last read. The messages are not included, only the
 * id of the document that has them.
 */
const sessionResource = (world: World, session: ChatSession): Resource =>
  resource('chat_session', session, {
    chat_records: recordsOf(world, session).map((one) => resource('chat_record', one)),
  });

/** Everybody's messages stand in a document of their own, under their chat record. */
function addParticipant(world: World, visit: Visit, session: ChatSession, user: User): ChatRecord {
  // Makes the function harmless to repeat: a known participant gets their record back, and no
  // second document or announcement is made.
  const known = recordsOf(world, session).find(({ user_id }) => user_id === user.id);
  if (known) return known;
  const added = world.chatRecords.add({
    chat_session_id: session.id,
    user_id: user.id,
    document_id: world.vault.add(session.vault_id, { messages: [] }),
    last_read_at: null,
  });
  tellVisit(world, visit, 'chatSessionUserAdded', { ...added });
  // The newcomer is also told personally, with the ids needed to find the chat.
  tellUser(world, user, 'chatSessionUserAdded', { visit_id: visit.id, chat_session_id: session.id });
  return added;
}

/** Patients speak for themselves or through who looks after them, so that one is the participant. */
const patientSide = (world: World, visit: Visit): User | undefined => {
  const patient = world.users.get(visit.patient_id);
  return patient && holderOf(world, patient);
};

export function openChat(world: World, visit: Visit, user: User): ChatSession {
  let session = world.chatSessions.get(visit.chat_session_id);
  if (!session) {
    session = world.chatSessions.add({
      chat_sessionable_id: visit.id,
      chat_sessionable_type: 'visit',
      vault_id: world.vault.create(),
    });
    // Ties the session to the visit, so the next `openChat` finds it instead of making another.
    visit.chat_session_id = session.id;
    tellVisit(world, visit, 'chatSessionCreated', { ...session });
  }
  // The same person may stand here twice, as when the provider opens the chat. `addParticipant`
  // then returns the existing record, so provider and patient's side still make two records.
  const sides = [patientSide(world, visit), world.users.get(visit.preferred_physician_id), user];
  for (const side of sides) if (side) addParticipant(world, visit, session, side);
  return session;
}

/** The message is in the vault before anybody hears of it. */
export function say(
  world: World,
  visit: Visit,
  session: ChatSession,
  user: User,
  message: Wording,
): ChatMessage {
  // Somebody who writes without having taken part before becomes a participant here, which also
  // creates the document that is read below.
  const record = addParticipant(world, visit, session, user);
  const said: ChatMessage = {
    chat_message_id: secret(12),
    chat_record_id: record.id,
    message,
    user_id: user.id,
    user_name: user.full_name,
    created_at: new Date().toISOString(),
  };
  const { messages } = world.vault.read(session.vault_id, record.document_id) as { messages: ChatMessage[] };
  // The document is written whole, with the new message last, so the earlier ones have to be read
  // first and carried along.
  world.vault.write(session.vault_id, record.document_id, { messages: [...messages, said] });
  // The event says who wrote and in which session but leaves the text out; clients read that from
  // the vault.
  tellVisit(world, visit, 'visitChatMessageSent', { user_id: user.id, chat_session_id: session.id });
  return said;
}

function reachChat({ world, user, params }: Call): { session: ChatSession; visit: Visit } {
  const session = world.chatSessions.get(params['id']);
  if (!session) throw missing('This chat');
  // A session has no access rule of its own: its visit is looked up and has to be reachable for a
  // call.
  return { session, visit: reachVisit(world, user, session.chat_sessionable_id, 'call') };
}

export const chatRoutes: Routes = {
  'POST v3 /visits/:id/chat_sessions': ({ world, user, params }) => {
    const visit = reachVisit(world, user, params['id'], 'call');
    return document(sessionResource(world, openChat(world, visit, user)));
  },
  'GET v3 /chat_sessions/:id': (call) => document(sessionResource(call.world, reachChat(call).session)),
  'POST v3 /chat_sessions/:id/chat_messages': (call) => {
    const { world, user, data } = call;
    const { session, visit } = reachChat(call);
    const { message } = required(data, 'message');
    // Once a visit is canceled only the practice may go on writing. Other states, finished ones
    // included, do not close the chat here.
    if (visit.state === 'canceled' && !worksAt(user, visit.practice_id)) {
      throw new Refusal(422, 'This visit has ended.', 'visit-already-ended');
    }
    const said = say(world, visit, session, user, message);
    return document(resource('chat_message', { id: said.chat_message_id, ...said }));
  },
  'POST v3 /chat_sessions/:id/chat_last_read_at': (call) => {
    const { session, visit } = reachChat(call);
    // A colleague who takes the visit over reads before they write.
    addParticipant(call.world, visit, session, call.user).last_read_at = new Date().toISOString();
    return OK;
  },
};
