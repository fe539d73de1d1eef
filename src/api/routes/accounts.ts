/*
 * Routes that register, change and locate accounts and their dependants. Each one builds a request
 * from its props, and most turn the answer into flat tables with the translators of the older
 * form. Outgoing records pass through `withBirthDate` where they may hold a date of birth, and
 * those for registration also get snake-case names. Saving an account with a new address takes two
 * requests in a row, because the address has a route of its own; for a dependant one is enough.
 */
import type { Address, User } from '@/store';
import { capitalize, firstOf, get, isPlainObject, noe } from '@/utils';
import { answers, type ID, mainRoute, path, TOKEN_HEADER_NAME } from '../engines';
import {
  defaultKeyNameTranslator,
  mutateUserResponse,
  type TranslatedUser,
  translateGetUserResponse,
  type UserResponse,
} from '../normalise';
import { completeSignIn } from './complete-sign-in';
import { type UserInput, withBirthDate } from './user-input';

interface CreateUserProps {
  /** Registers this account. */
  user?: UserInput | null;
  /** Adds this dependant to `userID` instead. */
  dependent?: UserInput | null;
  /**
   * Needed only together with `dependent`.
   */
  userID?: ID | null;
  /**
   * Sent only with a dependant; registering an account leaves it out.
   */
  address?: object | null;
  /**
   * Neither request sends it; for a dependant it is handed back in the result.
   */
  email?: string | null;
  /** Ends the present session first. */
  clearToken?: boolean | null;
}

interface CreatedDependent extends TranslatedUser {
  dependent_id?: number;
  email?: string | null;
  secure_authentication_token?: string | null;
}

/** Registers an account and signs it in, or adds a dependant to one. */
export const createUser = mainRoute({
  // The presence of `dependent` picks the request, and each branch requires its own props, as no
  // fixed list would fit both.
  request({ user, dependent, userID, address, clearToken }: CreateUserProps, route) {
    // Done before either request is described, so the old token is gone by the time one is sent.
    if (clearToken) route.engine.setAuthToken(null);
    if (dependent) {
      route.require('userID');
      return {
        method: 'POST',
        url: path`/current_user/${userID}/dependents.json`,
        data: {
          members_lite: true,
          address: defaultKeyNameTranslator(address),
          dependent: defaultKeyNameTranslator(withBirthDate(dependent)),
        },
      };
    }
    route.require('user');
    return {
      method: 'PUT',
      url: path`/users/invitation.json`,
      API_VERSION: 'root',
      needsAuthorization: false,
      headers: clearToken ? { [TOKEN_HEADER_NAME]: null } : {},
      data: { members_lite: true, user: defaultKeyNameTranslator(withBirthDate(user ?? {})), lite: true },
    };
  },
  // A new account goes on to the sign-in steps. For a dependant the answer is only translated,
  // with the token taken from the account or else from the top of the answer.
  async beforeSuccess(body, route): Promise<Partial<UserResponse & CreatedDependent>> {
    if (!route.props.dependent) return completeSignIn(body, route);
    const translated = translateGetUserResponse(body);
    return {
      ...translated,
      dependent_id: get(body, 'dependent.id'),
      email: route.props.email,
      secure_authentication_token:
        translated.currentUser?.secure_authentication_token || get(body, 'secure_authentication_token'),
    };
  },
  // The first of the four members that holds something explains the failure. When none does, this
  // adds nothing and throws nothing.
  beforeError(failure, route) {
    const body = get(failure, 'body');
    const errors = ['errors', 'error', 'message', 'status'].map((name) => get(body, name)).find(Boolean);
    if (errors) route.throwError(failure, describeRefusal(errors));
  },
});

/** "base" holds what concerns no single field. */
function describeRefusal(errors: unknown): unknown {
  // A list is joined with commas, and a plain text passes through unchanged.
  if (Array.isArray(errors)) return errors.map((text) => capitalize(String(text))).join(', ');
  if (!isPlainObject(errors)) return errors;
  // Only the first text of each field is used: { email: ["is invalid", "is too short"], phone:
  // ["is missing"] } reads "Email is invalid, Phone is missing".
  return Object.entries(errors)
    .map(([field, texts]) => `${field === 'base' ? '' : capitalize(field)} ${firstOf(texts as string[])}`)
    .join(', ');
}

interface UpdateUserProps {
  user: User;
  /** The changed fields. */
  userData: UserInput & { last_practice_id?: ID | null };
  /** False asks for no record in return; the result is then empty. */
  requiresResponse?: boolean;
}

/**
 * What the address route answers; `mfa_data` matters to `updateUser`, which notes on the account
 * whether there is any.
 */
interface UpdatedAddress {
  address: Address;
  mfa_data?: unknown;
}

/** Saves changes to an account or, through its guarantor, to a dependant. */
export const updateUser = mainRoute({
  require: ['user', 'userData'],
  // A dependant goes under another member name and to a URL below the account that created it, so
  // `creator_user_id` must be set on a dependant.
  request({ user, userData, requiresResponse = true }: UpdateUserProps) {
    const changes = {
      [user.is_dependent ? 'dependent' : 'current_user']: withBirthDate(userData),
      address: addressOf(user, userData),
      requires_response: requiresResponse,
    };
    return {
      method: 'PATCH',
      url: user.is_dependent
        ? path`/current_user/${user.creator_user_id}/dependents/${user.id}`
        : path`/current_user/${user.id}`,
      data: { members_lite: true, ...changes },
    };
  },
  async beforeSuccess(body, route): Promise<Partial<TranslatedUser>> {
    const { user, userData, requiresResponse = true } = route.props;
    // Leaves before the check below, as an answer without a record is what was asked for. The
    // separate saving of an address is skipped as well.
    if (!requiresResponse) return {};
    if (!body.current_user && !body.dependent) {
      throw new Error('Error while updating user: Server returned an invalid response');
    }
    const address = addressOf(user, userData);
    // A dependant's address was saved with the request itself, and without a changed address there
    // is nothing more to send.
    if (user.is_dependent || !address) return translateGetUserResponse(body);
    // Waits for the address, since its ID is needed in the account. If the person has none yet,
    // `address.id` is undefined and the route creates one.
    const saved = await route.call(updateUserAddress, { userID: user.id, addressID: address.id, address });
    // The saved address goes last in the list, so it is laid over an older copy with the same ID
    // that the first answer may hold.
    return translateGetUserResponse({
      ...body,
      current_user: {
        ...(body.current_user as User),
        address_id: saved?.address.id,
        has_mfa_data: !noe(saved?.mfa_data),
      },
      addresses: [...((body.addresses as Address[]) ?? []), saved?.address],
    });
  },
});

/** The person's own address as changed. */
function addressOf(user: User, userData: UserInput) {
  // Undefined tells both callers that the address is not among the changes.
  if (!userData.address) return undefined;
  const address = userData.address as Address;
  // Tried in this order: the ID on the account, the first of its list, then that of the nested
  // address. An ID given with the changes comes before all three.
  const ownID = user.address_id ?? user.address_ids?.[0] ?? user.address?.id;
  return {
    ...address,
    id: (userData.address_id as ID | undefined) ?? ownID,
    latitude: get(address, 'details.geometry.location.lat'),
    longitude: get(address, 'details.geometry.location.lng'),
  };
}

interface UpdateAddressProps {
  userID: ID;
  /** Without it the address is a new one. */
  addressID?: ID | null;
  address: object;
}

/** Saves an account's address. A dependant's goes with `updateUser`. */
export const updateUserAddress = mainRoute({
  require: ['userID', 'address'],
  // The ID decides between changing and adding: with 50 it is a PUT to `/addresses/50`, without
  // one a POST to the collection.
  request: ({ userID, addressID, address }: UpdateAddressProps) => ({
    method: addressID ? 'PUT' : 'POST',
    url: addressID ? path`/users/${userID}/addresses/${addressID}` : path`/users/${userID}/addresses`,
    data: { address },
  }),
  mutator: answers<UpdatedAddress>(),
});

export const updateUserEmail = mainRoute({
  require: ['userID', 'email', 'currentPassword'],
  // The current password goes along with the new address, and the route requires it like the other
  // two props.
  request: ({ userID, email, currentPassword }: { userID: ID; email: string; currentPassword: string }) => ({
    method: 'PUT',
    url: path`/current_user/${userID}/update_email`,
    data: { email, current_password: currentPassword },
  }),
});

export const updateUserLocale = mainRoute({
  require: ['locale'],
  /** "en" or "es". */
  request: ({ locale }: { locale: string }) => ({
    method: 'PUT',
    url: path`/current_user/update_locale`,
    API_VERSION: 3,
    data: { locale },
  }),
});

interface UpdateTimezoneProps {
  user: User;
  newTimezoneName: string;
  /** Keeps the zone even when the device is in another one. */
  dontAskAgain: boolean;
}

export const updateUserTimezone = mainRoute({
  require: ['user', 'newTimezoneName', 'dontAskAgain'],
  // Only one of the two fields is sent, so an ordinary change of zone leaves the override
  // unmentioned.
  request: ({ user, newTimezoneName, dontAskAgain }: UpdateTimezoneProps) => ({
    method: 'PUT',
    url: path`/users/${user.id}`,
    data: dontAskAgain ? { timezone_override: newTimezoneName } : { timezone: newTimezoneName },
  }),
});

/** Tells where the patient is; the answer lists the providers who may serve there. */
export const userSetLocationOverride = mainRoute({
  require: ['userID', 'data'],
  // `members_lite` is written after the caller's data, so that data can not switch it off.
  request: ({ userID, data }: { userID: ID; data: { state_code?: string | null } }) => ({
    method: 'POST',
    url: path`/current_user/${userID}/set_location_override.json`,
    data: { ...data, members_lite: true },
  }),
  mutator: answers<{ practice_members_ids?: number[] }>(),
});

export const forceProfileCompleteness = mainRoute({
  request: () => ({
    url: path`/current_user/`,
    data: { force_check_profile_completeness: true, members_lite: true },
  }),
  mutator: translateGetUserResponse,
});

/** Notes that the user has been welcomed. */
export const welcomeUser = mainRoute({
  require: ['userID'],
  // The URL names no account, so the ID travels in the body.
  request: ({ userID }: { userID: ID }) => ({
    method: 'PUT',
    url: path`/current_user/welcome`,
    API_VERSION: 3,
    data: { user_id: userID },
  }),
  mayBeEmpty: true,
  mutator: mutateUserResponse,
});

interface SetTargetPracticeProps {
  userID: ID;
  targetPracticeID: ID;
}

export const setTargetPracticeID = mainRoute({
  require: ['userID', 'targetPracticeID'],
  request: ({ userID, targetPracticeID }: SetTargetPracticeProps) => ({
    method: 'PUT',
    url: path`/current_user/${userID}/set_target_practice`,
    data: { current_user: { target_practice_id: targetPracticeID } },
  }),
  mayBeEmpty: true,
  // The answer may be empty. The empty object in its place gives empty lists, where undefined
  // would make the translator throw.
  mutator: (body) => translateGetUserResponse(get(body, 'current_user', {})),
});
