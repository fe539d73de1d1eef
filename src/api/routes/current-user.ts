import { answers, type ID, mainRoute, path, TOKEN_HEADER_NAME } from '../engines';
import { mutateUserResponse } from '../normalise';

interface GetUserProps {
  /** Reads the person that an invitation is for. */
  invitationToken?: string | null;
  /** Reads a dependant of `userID`. */
  dependentID?: ID | null;
  userID?: ID | null;
  forceProfileCompleteness?: boolean | null;
}

/** Reads who is signed in, or whom an invitation or a guarantor names. */
export const getUser = mainRoute({
  request(props: GetUserProps, route) {
    const { invitationToken, dependentID, userID, forceProfileCompleteness } = props;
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
    // A sign-in reads the user before the engine holds a token: with a new one, or with the browser's cookie.
    return { url: path`/current_user`, API_VERSION: 3, needsAuthorization: false, data };
  },
  mutator: mutateUserResponse,
  beforeSuccess(answer, { engine, props, signIn }) {
    const token = answer.current_user?.secure_authentication_token;
    // A dependant's record never decides whose session this is.
    const isOwn = props.invitationToken || !props.dependentID;
    // A sign-in that was given up needs its token all the same, to be ended at the service.
    const isSignIn = Boolean(props.headers?.[TOKEN_HEADER_NAME]);
    if (token && isOwn && (isSignIn || !signIn?.hasEnded)) engine.setAuthToken(token);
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
