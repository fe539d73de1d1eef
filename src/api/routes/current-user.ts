import { answers, type ID, mainRoute, path, TOKEN_HEADER_NAME } from '../engines';
import { mutateUserResponse } from '../normalise';

interface GetUserProps {
  /** Reads the person that an invitation is for. */
  invitationToken?: string | null;
  /** Reads a dependant of `userID`. */
  dependentID?: ID | null;
  userID?: ID | null;
  forceProfileCompleteness?: boolean | null;
  /** Asks whether the browser's cookie lets anybody in. */
  withCookie?: boolean;
}

/** Reads who is signed in, or whom an invitation or a guarantor names. */
export const getUser = mainRoute({
  request(props: GetUserProps, route) {
    const { invitationToken, dependentID, userID, forceProfileCompleteness, withCookie } = props;
    const data = {
      members_lite: true,
      force_check_profile_completeness: forceProfileCompleteness ? true : undefined,
    };
    if (invitationToken) {
      return {
        url: path`/current_user/user_from_invite`,
        API_VERSION: 3,
        needsAuthorization: false,
        data: { ...data, token: invitationToken },
      };
    }
    if (dependentID) {
      route.require('userID');
      return { url: path`/current_user/${userID}/dependents/${dependentID}`, API_VERSION: 3, data };
    }
    // A sign-in reads the user with its new token before the engine holds one. Later, a refusal ends the session.
    const isSignIn = withCookie || route.props.headers || !route.engine.getAuthToken();
    return { url: path`/current_user`, API_VERSION: 3, needsAuthorization: !isSignIn, data };
  },
  mutator: mutateUserResponse,
  beforeSuccess(answer, { engine, props, request }) {
    const token = answer.current_user?.secure_authentication_token;
    // A dependant's record never decides whose session this is.
    const isOwn = props.invitationToken || !props.dependentID;
    if (!token || !isOwn) return answer;
    if (props.headers?.[TOKEN_HEADER_NAME]) engine.setAuthToken(token);
    else engine.renewAuthToken(token, request.headers?.[TOKEN_HEADER_NAME]);
    return answer;
  },
});

/** Whose session that token opens, or the browser's cookie. The present session stays as it is. */
export const getSessionOwner = mainRoute({
  request: ({ token }: { token?: string }) => ({
    url: path`/current_user`,
    API_VERSION: 3,
    needsAuthorization: false,
    headers: { [TOKEN_HEADER_NAME]: token ?? null },
    data: { members_lite: true },
  }),
  mutator: mutateUserResponse,
});

export const keepAlive = mainRoute({
  require: ['userID'],
  request: ({ userID }: { userID: ID }) => ({
    method: 'POST',
    url: path`/current_user/${userID}/session_keepalive`,
  }),
  mutator: answers<{ secure_authentication_token?: string | null; vault_access_token?: string | null }>(),
});
