import { escapeHTML } from '@/utils';
import { type OpenCall, open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { text } from '../core/input';
import { Refusal } from '../core/refusals';
import type { Stored } from '../core/tables';
import { checkPassword } from '../resources/sessions';
import { startSession } from '../sessions';
import { page } from './pages';

interface Grant extends Stored {
  code: string;
  user_id: number;
}

const REDIRECT = '/users/auth/local';

/** The record by which the application finds this identity provider. */
export function identityProvider(address: string) {
  const { protocol, host, origin } = new URL(address);
  return {
    is_default: true,
    status: 'active',
    user_type: 'patient',
    provider_scheme: protocol.replace(':', ''),
    provider_host: host,
    domain_name: 'identity',
    client_id: 'rareze',
    redirect_uri: origin + REDIRECT,
    scope: 'openid,offline_access',
    policy_name: 'sign_in',
    idphandle: 'local',
    post_logout_redirect_uri: `${origin}/identity/sign_out?post_logout_redirect_uri=${origin}/identity/signed_out`,
  };
}

function signInPage(state: string, email = '', problem = '') {
  return page(
    'Identity provider',
    `<form method="post" action="/identity/sign_in"><input type="hidden" name="state" value="${escapeHTML(state)}">
<p role="alert">${escapeHTML(problem)}</p>
<label>Email <input name="email" type="email" value="${escapeHTML(email)}" autocomplete="username" required></label>
<label>Password <input name="password" type="password" autocomplete="current-password" required></label>
<button>Sign in</button></form>`,
  );
}

const redirect = (location: string) => new Response(null, { status: 303, headers: { location } });

function grant(call: OpenCall) {
  const state = text(call.data['state']);
  try {
    const user = checkPassword(call, call.data['email'], call.data['password'], 422);
    const { code } = call.world.own<Grant>('sign_on_grants').add({ code: secret(), user_id: user.id });
    return redirect(`${REDIRECT}?${new URLSearchParams({ state, code })}`);
  } catch (error) {
    if (!(error instanceof Refusal)) throw error;
    return signInPage(state, text(call.data['email']), error.message);
  }
}

export const singleSignOnRoutes: Routes = {
  'GET root /identity/oauth2/v2.0/authorize': open(({ data }) => signInPage(text(data['state']))),
  'POST root /identity/sign_in': open(grant),
  'GET root /identity/sign_out': open(({ request }) => {
    const { origin, searchParams } = new URL(request.url);
    const target = new URL(searchParams.get('post_logout_redirect_uri') ?? '/identity/signed_out', origin);
    return redirect(target.origin === origin ? target.href : '/identity/signed_out');
  }),
  'GET root /identity/signed_out': open(() => page('Signed out', '<p>You are signed out.</p>')),

  [`GET root ${REDIRECT}`]: open(({ data }) => {
    const query = new URLSearchParams({ state: text(data['state']), code: text(data['code']) });
    return redirect(`${REDIRECT}/callback?${query}`);
  }),
  /** Hands the session over as text in the page; each grant serves once. */
  [`GET root ${REDIRECT}/callback`]: open(({ world, data }) => {
    const grants = world.own<Grant>('sign_on_grants');
    const found = grants.find(({ code }) => code === data['code']);
    const user = world.users.get(found?.user_id);
    if (found) grants.remove(found.id);
    const answer = user
      ? { success: true, secure_authentication_token: startSession(world, user) }
      : { success: false };
    return page('Signing in', `<pre>${JSON.stringify(answer)}</pre>`);
  }),
};
