/*
 * Turns documents of the service into tables of records that `mergeResponseData` can join. Each
 * document goes through `mutateFastJSONResponse` first; the functions then lift or rework what is
 * nested in its records, and several also pick out the one record that the document is about. When
 * there is no document to read, a function either goes on with `EMPTY` or returns undefined, which
 * a route takes for an invalid answer. No state is kept between calls.
 */
import {
  type ChatSession,
  type CustomVerbiage,
  isPatientUser,
  type Practice,
  type User,
  type Visit,
  type VisitType,
  type VisitTypeMembership,
} from '@/store';
import { get } from '@/utils';
import { duplicateTraitableFilter } from './merge';
import { mutateFastJSONResponse } from './normalise';
import { inVault, phiForUser, phiOfVisit } from './phi';
import type { NormalizedResponse } from './tables';

/**
 * One object serves all empty answers, and `mutateVisitTypeMembershipsResponse` hands out its
 * `data` as it stands, so nothing may write into it.
 */
const EMPTY: NormalizedResponse = { data: {}, meta: {} };

/** The record that the document is about, when it is about one. */
function primaryRecord<T extends { id: unknown }>(document: unknown, records: readonly T[] = []) {
  // In a list, `data` is an array without `attributes`, so no id is found and no record is picked.
  // The id is the one in the attributes, since the strict comparison would miss 5 when given "5".
  const id = get(document, 'data.attributes.id');
  return id === undefined ? undefined : records.find((record) => record.id === id);
}

export interface UserResponse extends NormalizedResponse {
  /** As it came, with its pharmacy inside. */
  current_user?: User;
}

/**
 * Moves each nested pharmacy into its own table and leaves its id behind: pharmacy 4 becomes
 * `pharmacy_id: 4`, and a user with neither gets null. The availability flag is set only for users
 * who are not patients, false when `is_schedulable` is missing. `current_user` is looked up among
 * the records from before this change.
 */
export function mutateUserResponse(document: unknown): UserResponse {
  const { data, meta } = mutateFastJSONResponse(document) ?? EMPTY;
  const users = (data.users ?? []).filter(Boolean);
  return {
    data: {
      ...data,
      users: users.map(({ pharmacy, ...user }) => ({
        ...user,
        pharmacy_id: (pharmacy?.id ?? user.pharmacy_id ?? null) as number | null,
        ...(isPatientUser(user) ? {} : { is_scheduling_available: Boolean(user.is_schedulable) }),
      })),
      phi: inVault(users.map(phiForUser)),
      channels: users.flatMap((user) => user.notification_channels ?? []),
      preferences: duplicateTraitableFilter(users.flatMap((user) => user.preferences ?? [])),
      verbiages: duplicateTraitableFilter(users.flatMap((user) => user.verbiages ?? [])),
      pharmacies: users.flatMap((user) => user.pharmacy ?? []),
    },
    meta: { ...meta, total_users: meta.total },
    current_user: primaryRecord(document, users),
  };
}

/** The people of a visit can come as short records: what these leave out stays as it is known. */
export function mutateParticipantsResponse(document: unknown): UserResponse {
  const { data, ...answer } = mutateUserResponse(document);
  // `mutateUserResponse` has filled gaps with null and false, which would pass for real values
  // once merged. A pharmacy id therefore stays only when it is not null, and the flag only when
  // `is_schedulable` came along: `{ id: 1, role: 'physician' }` leaves with neither.
  const users = data.users?.map(({ pharmacy_id, is_scheduling_available, ...user }) => ({
    ...user,
    ...(pharmacy_id != null && { pharmacy_id }),
    ...(user.is_schedulable != null && { is_scheduling_available }),
  }));
  return { ...answer, data: { ...data, users } };
}

export interface PracticeResponse extends NormalizedResponse {
  practice?: Practice;
}

export function mutatePracticeResponse(document: unknown): PracticeResponse | undefined {
  const normalized = mutateFastJSONResponse(document);
  // Unlike an answer about users or visits, one without practices to read is not taken for an
  // empty list.
  if (!normalized) return undefined;
  const { data, meta } = normalized;
  const practices = data.practices ?? [];
  return {
    data: {
      ...data,
      preferences: duplicateTraitableFilter(practices.flatMap((practice) => practice.preferences ?? [])),
      verbiages: duplicateTraitableFilter(practices.flatMap((practice) => practice.verbiages ?? [])),
    },
    meta: { ...meta, total_practices: meta.total },
    practice: primaryRecord(document, practices),
  };
}

export interface VisitResponse extends NormalizedResponse {
  visit?: Visit;
}

/**
 * The vault entries keep an order: those of each visit, then those of the people. Users keep their
 * pharmacy nested here, although it is also listed in its own table.
 */
export function mutateVisitResponse(document: unknown): VisitResponse {
  const { data, meta } = mutateFastJSONResponse(document) ?? EMPTY;
  const { visits = [], users = [] } = data;
  return {
    data: {
      ...data,
      pharmacies: users.flatMap((user) => user.pharmacy ?? []),
      phi: inVault([...visits.flatMap(phiOfVisit), ...users.map(phiForUser)]),
    },
    meta: { ...meta, total_visits: meta.total },
    visit: primaryRecord(document, visits),
  };
}

export interface VisitTypeResponse extends NormalizedResponse {
  visit_type?: VisitType;
}

export function mutateVisitTypesResponse(document: unknown): VisitTypeResponse | undefined {
  const normalized = mutateFastJSONResponse(document);
  if (!normalized) return undefined;
  const { data, meta } = normalized;
  return {
    data,
    meta: { ...meta, total_visit_types: meta.total },
    visit_type: primaryRecord(document, data.visit_types),
  };
}

export interface VisitTypeMembershipResponse extends NormalizedResponse {
  visit_type_membership?: VisitTypeMembership;
}

/** Without `data`, as when no membership was found, the tables are empty. */
export function mutateVisitTypeMembershipsResponse(document: unknown): VisitTypeMembershipResponse {
  const { data, meta } = mutateFastJSONResponse(document) ?? EMPTY;
  return {
    data,
    meta: {
      ...meta,
      total_visit_type_memberships: meta.total,
      total_visit_type_memberships_in_set: meta.total_in_set,
    },
    visit_type_membership: primaryRecord(document, data.visit_type_memberships),
  };
}

export interface ChatSessionResponse extends NormalizedResponse {
  chatSession?: ChatSession;
  chatSessionID?: number;
}

/** The records have a table of their own. */
type EmbeddingSession = ChatSession & { chat_records?: unknown };

/**
 * Sessions drop their nested records, and a missing type counts as "visit", while "Visit" is
 * lowered to it. `isTyping` stands before the spread, so a value in the record itself wins. The
 * single session is given only when there is exactly one, even if it came in a list.
 */
export function mutateChatSessions(document: unknown): ChatSessionResponse | undefined {
  const normalized = mutateFastJSONResponse(document);
  if (!normalized) return undefined;
  const { data, meta } = normalized;
  const sessions = (data.chat_sessions ?? []).map(({ chat_records, ...session }: EmbeddingSession) => ({
    ...session,
    chat_sessionable_type: (session.chat_sessionable_type || 'visit').toLowerCase(),
  }));
  return {
    data: {
      ...data,
      chat_sessions: sessions,
      chat_records: (data.chat_records ?? []).map((record) => ({ isTyping: false, ...record })),
    },
    meta: { ...meta },
    ...(sessions.length === 1 ? { chatSession: sessions[0], chatSessionID: sessions[0]!.id } : {}),
  };
}

/** Lists every text that can be customised, with its content where it has been. */
export function mutateCustomVerbiages(document: unknown): NormalizedResponse | undefined {
  const normalized = mutateFastJSONResponse(document);
  if (!normalized) return undefined;
  const { data, meta } = normalized;
  // Encoding the three parts as JSON keeps them apart whatever characters a name holds. It also
  // keeps types apart: owner 1 and owner "1" give different keys.
  const key = ({ owner_type, owner_id, name }: CustomVerbiage) =>
    JSON.stringify([owner_type, owner_id, name]);
  const contents = new Map(
    (data.custom_verbiages ?? []).map((verbiage) => [key(verbiage), verbiage.content]),
  );
  // The list follows the definitions, so a stored text without one drops out, and a definition
  // without a stored text has undefined content. The composed id, such as "Practice:1:hello",
  // replaces the stored record's own and is what later merges match on.
  const definitions = ((meta.definitions as CustomVerbiage[]) ?? []).map((definition) => ({
    ...definition,
    id: `${definition.owner_type}:${definition.owner_id}:${definition.name}`,
    content: contents.get(key(definition)),
  }));
  return { data: { ...data, custom_verbiages: definitions }, meta: { ...meta, definitions } };
}
