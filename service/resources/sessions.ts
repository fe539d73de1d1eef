import { OK, type OpenCall, open, type Routes } from '../core/calls';
import { document, resource } from '../core/documents';
import { record, text } from '../core/input';
import { both } from '../core/language';
import { Refusal } from '../core/refusals';
import { hasEmail, joinWithChildren } from '../people';
import type { User } from '../records';
import { reachOwnUser } from '../rights';
import { SESSION_COOKIE, scopesOf, startSession, userOfSession } from '../sessions';
import { ownResource, userResource } from './user-views';

const FAILURES_BEFORE_LOCK = 5;
const LEFT = ['', 'one', 'two', 'three'];

/** At the sign-in the application has a sentence for each of these, in the person's own language. */
const describeFailure = (left = 0) =>
  LEFT[left]
    ? `login-only-${LEFT[left]}-more-attempts-before-account-is-locked`
    : 'login-invalid-email-or-password';

/** The person with this address and password. During a session refuse with 422: a 401 would end it. */
export function checkPassword(
  { world }: OpenCall,
  email: unknown,
  password: unknown,
  status: 401 | 422 = 401,
): User {
  const wrong = (left?: number) =>
    new Refusal(
      status,
      status === 401
        ? describeFailure(left)
        : both(
            'The email address or the password is wrong.',
            'El correo electrónico o la contraseña son incorrectos.',
          ),
    );
  const user = world.users.find((one) => hasEmail(one, text(email)));
  const account = user && world.accounts.get(user.id);
  if (!user || !account?.password) throw wrong();
  if (!account.locked && account.password === password) {
    account.failures = 0;
    return user;
  }
  account.failures += 1;
  account.locked ||= account.failures >= FAILURES_BEFORE_LOCK;
  if (!account.locked) throw wrong(FAILURES_BEFORE_LOCK - account.failures);
  throw new Refusal(
    status,
    'For your safety your account has been temporarily locked.',
    'login-account-temporarily-locked',
  );
}

/** A patient may join the practice that they opened, if they agree. */
function assertMember({ world, request, data }: OpenCall, user: User): void {
  const practice = world.practices.get(request.header('practice-id'));
  if (!practice || user.practice_ids.includes(practice.id)) return;
  if (user.role !== 'patient') throw new Refusal(403, 'You do not work at this practice.', 'not-authorized');
  if (!data['consent']) throw new Refusal(403, 'not_belong_to_practice', 'not-belong-to-practice');
  joinWithChildren(world, user, practice);
}

function signIn(call: OpenCall): string {
  const { world, data } = call;
  const given = record(data['user']);
  const token = text(data['secure_authentication_token']) || text(given['secure_authentication_token']);
  const user = token ? userOfSession(world, token) : checkPassword(call, given['email'], given['password']);
  if (!user)
    throw new Refusal(
      401,
      both(
        'Your session has ended. Please sign in again.',
        'Su sesión ha terminado. Inicie sesión de nuevo.',
      ),
    );
  assertMember(call, user);
  // The device's timezone counts until the person chooses one.
  user.timezone ||= text(given['timezone']) || null;
  const session = token || startSession(world, user);
  call.cookies.set(SESSION_COOKIE, session);
  return session;
}

/** The path and query of an address on this host; the start page for any other. */
function ownPath(address: string, origin: string): string {
  const target = URL.canParse(address, origin) ? new URL(address, origin) : undefined;
  // One slash at the start: two would lead to another host.
  return target?.origin === origin ? target.pathname.replace(/^\/+/, '/') + target.search : '/';
}

export const sessionRoutes: Routes = {
  'POST v3 /users/sign_in.json': open((call) => {
    const token = signIn(call);
    const { id } = userOfSession(call.world, token)!;
    const attributes = { id, secure_authentication_token: token };
    return document(resource('session', attributes), { scopes: scopesOf(call.world, token) });
  }),

  'POST v1 /users/sign_in.json': open((call) => {
    const token = signIn(call);
    return { current_user: { secure_authentication_token: token } };
  }),

  /** The same from a form in a browser window, which then goes on to a page of this service. */
  'POST v3 /users/sign_in': open((call) => {
    signIn(call);
    const location = ownPath(text(call.data['redirect_to']), new URL(call.request.url).origin);
    return new Response(null, { status: 303, headers: { location } });
  }),

  'GET root /users/sign_out.json': open(({ world, token, cookies }) => {
    if (token) world.sessions.delete(token);
    cookies.set(SESSION_COOKIE, null);
    return OK;
  }),

  'GET v3 /current_user': ({ world, user, token }) => document(ownResource(world, user, token)),
  'GET v3 /current_user/:userID/dependents/:id': ({ world, user, params }) =>
    document(userResource(world, reachOwnUser(world, user, params['id']), user, 'dependent')),

  'POST v2 /current_user/:userID/session_keepalive': ({ world, user, token }) => ({
    success: true,
    secure_authentication_token: token,
    vault_access_token: world.accounts.get(user.id)?.vault_access_token,
  }),

  'GET v3 /preflight/auth': () => OK,
  'POST v3 /preflight': () => OK,
};
