/*
 * Turns a visit record into what a viewer is sent, either as a resource with related ones or in a
 * nested form. Both build on visitView, which adds chat counts worked out for that viewer, so the
 * same visit can look different to two people.
 */
import { type Resource, resource } from '../core/documents';
import type { Fields } from '../core/tables';
import type { ChatSession, User, Visit } from '../records';
import type { World } from '../world';
import { nestedUser, userResource } from './user-views';

export function visitView(world: World, visit: Visit, viewer: User): Visit {
  const chat = world.chatSessions.get(visit.chat_session_id);
  // Without a chat session the counts are left out rather than set to zero.
  return { ...visit, ...(chat && chatCounts(world, chat, viewer)) };
}

function chatCounts(world: World, session: ChatSession, viewer: User): Fields {
  const records = world.chatRecords.where(({ chat_session_id }) => chat_session_id === session.id);
  const readAt = records.find(({ user_id }) => user_id === viewer.id)?.last_read_at ?? '';
  // A document without a list of messages adds none, instead of failing the whole visit.
  const messages = records.flatMap(({ document_id }) => {
    const messages = world.vault.read(session.vault_id, document_id)?.['messages'];
    return Array.isArray(messages) ? (messages as { user_id: number; created_at: string }[]) : [];
  });
  // Of five messages, two by the viewer and one of the others later than readAt, the total is 5
  // and the unread count 1. The times are compared as text, so they need one sortable format.
  return {
    chat_message_count: messages.length,
    chat_unread_message_count: messages.filter(
      ({ user_id, created_at }) => user_id !== viewer.id && created_at > readAt,
    ).length,
  };
}

export function visitResource(world: World, visit: Visit, viewer: User): Resource {
  const patient = world.users.get(visit.patient_id);
  const provider = world.users.get(visit.preferred_physician_id);
  const { attachments } = visit;
  // Related attachments fill the empty list.
  return resource(
    'visit',
    { ...visitView(world, visit, viewer), attachments: [] },
    {
      patient: patient && userResource(world, patient, viewer),
      provider: provider && userResource(world, provider, viewer),
      attachments: attachments.map((attachment) => resource('attachment', attachment)),
    },
  );
}

/** The older, nested form: a visit with the people it names. */
export function nestedVisit(world: World, visit: Visit, viewer: User): Fields {
  const people = world.users.pick([visit.patient_id, visit.preferred_physician_id]);
  return {
    visit: visitView(world, visit, viewer),
    users: people.map((user) => nestedUser(world, user, viewer)),
    addresses: [],
    pharmacies: [],
    meta: {},
  };
}
