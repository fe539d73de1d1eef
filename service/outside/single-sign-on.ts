/*
 * Plays both the identity provider and the application's end of a sign-in. The form posts to
 * /identity/sign_in, which stores a grant and redirects to the application's address with its code
 * and the state it was given. That address passes both on to its callback, which trades the code
 * for a session token. The grant in the world's table is what links the two halves.
 */
import { escapeHTML } from '@/utils';
import { type OpenCall, open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { text } from '../core/input';
import { both } from '../core/language';
import { Refusal } from '../core/refusals';
import type { Stored } from '../core/tables';
import { checkPassword } from '../resources/sessions';
import { startSession } from '../sessions';
import { drawPage } from '../web-ui/layout';

/**
 * Stands for one successful sign-in of user_id until the callback takes it.
 */
interface Grant extends Stored {
  code: string;
  user_id: number;
}

const REDIRECT = '/users/auth/local';

/** The record by which the application finds this identity provider. */
export function identityProvider(address: string, hostname?: string) {
  const { origin } = new URL(address);
  const provider = new URL(origin);
  if (hostname) provider.hostname = hostname;
  const { protocol, host } = provider;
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
    post_logout_redirect_uri: `${provider.origin}/identity/sign_out?post_logout_redirect_uri=${origin}/identity/signed_out`,
  };
}

/** The origin that the person came from. The provider leads back only to the service's own host names. */
function originOfReturn({ request }: OpenCall, address: unknown): string {
  const own = new URL(request.url);
  const wanted = URL.canParse(text(address)) ? new URL(text(address)) : own;
  // The port must match, and localhost must be the whole name or follow a dot: patient.localhost
  // passes, mylocalhost doesn't. Anything else falls back to the origin of the request.
  return wanted.port === own.port && /(^|\.)localhost$/.test(wanted.hostname) ? wanted.origin : own.origin;
}

function signInPage({ data }: OpenCall, problem = '') {
  // Fills a field from the request, so that state, redirect_uri and the typed email survive a
  // failed attempt. The password field doesn't use it and comes back empty.
  const value = (name: string) => `name="${name}" value="${escapeHTML(text(data[name]))}"`;
  return drawPage({
    title: String(both('Identity provider', 'Proveedor de identidad')),
    body: `<form class="text" method="post" action="/identity/sign_in"><input type="hidden" ${value('state')}>
<input type="hidden" ${value('redirect_uri')}>
<p role="alert">${escapeHTML(problem)}</p>
<label>${both('Email', 'Correo electrónico')} <input type="email" ${value('email')} autocomplete="username" required></label>
<label>${both('Password', 'Contraseña')} <input name="password" type="password" autocomplete="current-password" required></label>
<button>${both('Sign in', 'Iniciar sesión')}</button></form>`,
  });
}

/**
 * A 303 makes the browser follow with GET, even after the form's POST.
 */
const redirect = (location: string) => new Response(null, { status: 303, headers: { location } });

function grant(call: OpenCall) {
  const state = text(call.data['state']);
  try {
    const user = checkPassword(call, call.data['email'], call.data['password'], 422);
    const { code } = call.world.own<Grant>('sign_on_grants').add({ code: secret(), user_id: user.id });
    // Only the origin of redirect_uri counts; the path is always REDIRECT.
    const origin = originOfReturn(call, call.data['redirect_uri']);
    return redirect(`${origin}${REDIRECT}?${new URLSearchParams({ state, code })}`);
  } catch (error) {
    // A refusal shows the form again with its message. Other errors are passed on, so that they
    // don't pass for a wrong password.
    if (!(error instanceof Refusal)) throw error;
    return signInPage(call, error.message);
  }
}

export const singleSignOnRoutes: Routes = {
  'GET root /identity/oauth2/v2.0/authorize': open((call) => signInPage(call)),
  'POST root /identity/sign_in': open(grant),
  'GET root /identity/sign_out': open((call) =>
    redirect(`${originOfReturn(call, call.data['post_logout_redirect_uri'])}/identity/signed_out`),
  ),
  'GET root /identity/signed_out': open(() =>
    drawPage({
      title: String(both('Signed out', 'Sesión cerrada')),
      body: `<p class="lead">${both('You are signed out.', 'Cerró la sesión.')}</p>`,
    }),
  ),

  [`GET root ${REDIRECT}`]: open(({ data }) => {
    const query = new URLSearchParams({ state: text(data['state']), code: text(data['code']) });
    return redirect(`${REDIRECT}/callback?${query}`);
  }),
  /** Hands the session over as text in the page; each grant serves once. */
  [`GET root ${REDIRECT}/callback`]: open(({ world, data }) => {
    const grants = world.own<Grant>('sign_on_grants');
    // Without a code in the request nothing matches, as every grant holds a string.
    const found = grants.find(({ code }) => code === data['code']);
    const user = world.users.get(found?.user_id);
    // Removed as soon as it is found, so loading the same address again answers success: false.
    if (found) grants.remove(found.id);
    const answer = user
      ? { success: true, secure_authentication_token: startSession(world, user) }
      : { success: false };
    return drawPage({
      title: String(both('Signing in', 'Iniciando sesión')),
      body: `<pre>${JSON.stringify(answer)}</pre>`,
    });
  }),
};
