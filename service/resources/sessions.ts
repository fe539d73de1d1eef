import { OK, type OpenCall, open, type Routes } from '../core/calls';
import { document, resource } from '../core/documents';
import { record, text } from '../core/input';
import { Refusal } from '../core/refusals';
import type { User } from '../records';
import { startSession, userOfSession } from '../sessions';
import { ownResource } from './user-views';

const FAILURES_BEFORE_LOCK = 5;

/** The person with this e-mail address and password. */
export function checkPassword({ world }: OpenCall, email: unknown, password: unknown): User {
  const wrong = new Refusal(401, 'The email address or the password is wrong.');
  const wanted = text(email).toLowerCase();
  const user = wanted ? world.users.find((one) => one.email.toLowerCase() === wanted) : undefined;
  const account = user && world.accounts.get(user.id);
  if (!user || !account) throw wrong;
  if (!account.locked && account.password === password) {
    account.failures = 0;
    return user;
  }
  account.failures += 1;
  account.locked ||= account.failures >= FAILURES_BEFORE_LOCK;
  if (!account.locked) throw wrong;
  throw new Refusal(
    401,
    'For your safety your account has been temporarily locked.',
    'login-account-temporarily-locked',
  );
}

function signIn(call: OpenCall): string {
  const { world, data } = call;
  const given = record(data['user']);
  const token = text(data['secure_authentication_token']) || text(given['secure_authentication_token']);
  const user = token ? userOfSession(world, token) : checkPassword(call, given['email'], given['password']);
  if (!user) throw new Refusal(401, 'Your session has ended. Please sign in again.');
  const session = token || startSession(world, user);
  call.setCookie(session);
  return session;
}

export const sessionRoutes: Routes = {
  'POST v3 /users/sign_in.json': open((call) => {
    const token = signIn(call);
    const { id } = userOfSession(call.world, token)!;
    const attributes = { id, secure_authentication_token: token };
    return document(resource('session', attributes), { scopes: [] });
  }),

  'POST v1 /users/sign_in.json': open((call) => {
    const token = signIn(call);
    return { current_user: { secure_authentication_token: token } };
  }),

  'GET root /users/sign_out.json': open(({ world, token, setCookie }) => {
    if (token) world.sessions.delete(token);
    setCookie(null);
    return OK;
  }),

  'GET v3 /current_user': ({ world, user, token }) => document(ownResource(world, user, token)),

  'POST v2 /current_user/:userID/session_keepalive': ({ world, user, token }) => ({
    success: true,
    secure_authentication_token: token,
    vault_access_token: world.accounts.get(user.id)?.vault_access_token,
  }),

  'GET v3 /preflight/auth': () => OK,
  'POST v3 /preflight': () => OK,
};
