import { getCurrentTimezone, type User } from '@/store';
import { get } from '@/utils';
import { type APIRoute, mainRoute, path, TOKEN_HEADER_NAME } from '../engines';
import type { NormalizedResponse } from '../normalise';
import { completeSignIn } from './complete-sign-in';
import { getUser } from './current-user';

interface SignInProps {
  /** Signs in with a token in place of e-mail and password. */
  secure_authentication_token?: string | null;
  email?: string | null;
  password?: string | null;
  /** Given to join the practice that the account doesn't belong to yet. */
  consent?: unknown;
  tags?: unknown;
}

interface SignInAnswer extends NormalizedResponse {
  current_user?: User;
}

/** What a sign-in answers when the account doesn't belong to the practice: `meta.belongs_to_practice` is false. */
function notInPractice(route: APIRoute): SignInAnswer {
  route.abort();
  return { data: {}, meta: { belongs_to_practice: false } };
}

export const createSession = mainRoute({
  request: ({ secure_authentication_token, email, password, consent, tags }: SignInProps) => ({
    method: 'POST',
    url: path`/users/sign_in.json`,
    API_VERSION: 3,
    needsAuthorization: false,
    data: {
      secure_authentication_token: secure_authentication_token || undefined,
      consent,
      tags,
      user: secure_authentication_token
        ? undefined
        : { email, password, tags, timezone: getCurrentTimezone()?.name },
    },
  }),
  async beforeSuccess(body, route): Promise<SignInAnswer> {
    const token = get<string>(body, 'data.attributes.secure_authentication_token');
    const user = await route.call(getUser, { headers: { [TOKEN_HEADER_NAME]: token } });
    return {
      ...body,
      ...user,
      data: { ...(body.data as object), ...user?.data },
      meta: { ...(body.meta as object), ...user?.meta },
    };
  },
  beforeError(failure, route) {
    const isOutsider = get(failure, 'body.error_codes[0]') === 'not-belong-to-practice';
    return isOutsider ? notInPractice(route) : undefined;
  },
});

/** The sign-in of the service's first version. */
export const loginUser = mainRoute({
  request({ secure_authentication_token, email, password, consent, tags }: SignInProps, route) {
    if (!secure_authentication_token) route.require('email', 'password');
    return {
      method: 'POST',
      url: path`/users/sign_in.json`,
      API_VERSION: 1,
      needsAuthorization: false,
      data: {
        user: secure_authentication_token
          ? { secure_authentication_token, tags }
          : { timezone: getCurrentTimezone()?.name, email, password, tags },
        lite: 'true',
        members_lite: true,
        consent: consent || undefined,
      },
    };
  },
  beforeSuccess: (body, route) => completeSignIn(body, route),
  beforeError(failure, route) {
    const isOutsider = get(failure, 'body.errors[0]') === 'not_belong_to_practice';
    return isOutsider ? notInPractice(route) : undefined;
  },
});

export const logout = mainRoute({
  request(_props: unknown, { engine }) {
    // This one request still carries the old token: its headers were read before.
    engine.setAuthToken(null);
    return { url: path`/users/sign_out.json`, API_VERSION: 'root', needsAuthorization: false };
  },
});

export const preflightAuth = mainRoute({
  request: () => ({ url: path`/preflight/auth`, API_VERSION: 3 }),
});

interface PreflightProps {
  /** How many of the checks failed. */
  failureCount: number;
  duration: number;
  /** What the checks measured. */
  details: object;
}

export const preflight = mainRoute({
  require: ['failureCount', 'duration', 'details'],
  request: ({ failureCount, duration, details }: PreflightProps) => ({
    method: 'POST',
    url: path`/preflight`,
    API_VERSION: 3,
    data: { failureCount, duration, details },
  }),
});
