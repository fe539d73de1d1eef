import { secret } from './core/codes';
import { both } from './core/language';
import { Refusal } from './core/refusals';
import type { User, Visit } from './records';
import type { World } from './world';

/** Seconds without a request after which a session ends. */
export const SESSION_TIMEOUT = 30 * 60;

export const SESSION_COOKIE = 'rareze_session';

/** Seconds for which a link that signs in can be opened. */
const LINK_LIFETIME = 24 * 60 * 60;

export function startSession(world: World, user: User, visit?: Visit): string {
  const token = `${user.id}-${secret(28)}`;
  const seconds = visit ? LINK_LIFETIME : SESSION_TIMEOUT;
  world.sessions.set(token, { userID: user.id, expires: Date.now() + seconds * 1000, visitID: visit?.id });
  return token;
}

export const scopesOf = (world: World, token: string) =>
  world.sessions.get(token)?.visitID ? ['quick_entry_visit'] : [];

/** False for all other visits in a session that is for one. */
export function isInScope(world: World, token: string | undefined, { id, obfuscated_id }: Visit): boolean {
  const only = token && world.sessions.get(token)?.visitID;
  return !only || only === id || world.visits.get(only)?.obfuscated_id === obfuscated_id;
}

/** What a session for one visit may write beside that visit: where its person is, their consent, and the call's own. */
const OPEN_WRITES =
  /bulk_show|sign_(in|out)|session_keepalive|pusher|location_override|terms_agreements|update_locale|media_stats|preflight|chat_sessions|darerorud|price_calculations|\/vault\//;

export function assertInScope(
  world: World,
  token: string | undefined,
  { method, path }: { method: string; path: string },
): void {
  const only = world.visits.get(token && world.sessions.get(token)?.visitID);
  if (!only) return;
  const [, named] = /\/visits(?:_room)?\/(\w+)/.exec(path) ?? [];
  const isOpen = named
    ? [String(only.id), only.obfuscated_id].includes(named)
    : method === 'GET' || OPEN_WRITES.test(path);
  if (isOpen) return;
  const message = both('This link is for one visit only.', 'Este enlace es solo para una visita.');
  throw new Refusal(403, message, 'session-scope-forbidden');
}

/** Who holds this token. Every use keeps the session alive. */
export function userOfSession(world: World, token: string | undefined): User | undefined {
  const session = token && world.sessions.get(token);
  if (!session) return undefined;
  if (session.expires < Date.now()) {
    world.sessions.delete(token);
    return undefined;
  }
  session.expires = Date.now() + SESSION_TIMEOUT * 1000;
  return world.users.get(session.userID);
}
