import { secret } from './core/codes';
import type { User } from './records';
import type { World } from './world';

/** Seconds without a request after which a session ends. */
export const SESSION_TIMEOUT = 30 * 60;

export const SESSION_COOKIE = 'rareze_session';

export function startSession(world: World, user: User): string {
  const token = `${user.id}-${secret(28)}`;
  world.sessions.set(token, { userID: user.id, expires: Date.now() + SESSION_TIMEOUT * 1000 });
  return token;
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
