/*
 * Completes a sign-in by fetching the user with the token just received.
 */
import type { User } from '@/store';
import { get } from '@/utils';
import { type APIRoute, type MainEngine, TOKEN_HEADER_NAME } from '../engines';
import { getUser } from './current-user';

/** Reads the user whose new session a sign-in or registration was answered with. */
export async function completeSignIn(body: unknown, route: APIRoute<unknown, MainEngine>) {
  // The nested token is preferred; an empty one also falls through to the top level.
  const token =
    get<string>(body, 'current_user.secure_authentication_token') ||
    get<string>(body, 'secure_authentication_token');
  const answer = await route.call(getUser, { headers: { [TOKEN_HEADER_NAME]: token } });
  console.log('Login successful!');
  // May be undefined; current_user is then still answered, holding just the token.
  const user = answer?.current_user;
  return {
    ...answer,
    current_user: {
      ...user,
      secure_authentication_token: user?.secure_authentication_token || token,
    } as User,
    meta: { ...answer?.meta },
  };
}
