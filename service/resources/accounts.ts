/*
 * Serves the requests with which people change their own account and those they act for: profile,
 * addresses, picture, e-mail address, agreements, identity codes and ways of being notified. A
 * handler first finds the person or record through a check of rights, then changes the stored
 * record in place, and answers with a view of it or a plain confirmation. Profile changes pass
 * through one function that holds back the service's own members and derives the names again.
 * Addresses pass through another that checks them and decides between changing a record and adding
 * one.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { document, page, resource } from '../core/documents';
import { flag, list, number, record, required, text } from '../core/input';
import { both, inLanguage } from '../core/language';
import { invalid, missing, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import { sendCode } from '../outbox';
import { hasEmail, joinWithChildren, takeAddressFromGuest } from '../people';
import { tellUser } from '../realtime/announce';
import type { Address, User } from '../records';
import { actsFor, assertStaff, isProvider, reachOwnUser, reachUser } from '../rights';
import type { World } from '../world';
import { checkPassword } from './sessions';
import { dependentsOf, nestedUser, openPractices, ownResource, ownView, userResource } from './user-views';

/** Members that belong to the service; the rest of a profile is the person's to change. */
const KEPT = [
  'id',
  'obfuscated_id',
  'email',
  'role',
  'roles',
  'practice_ids',
  'practice_handles',
  'last_practice_id',
  'is_dependent',
  'creator_user_id',
  'current_visit_id',
  'notification_channel',
  'vault_vault_id',
  'vault_health_doc_id',
  'preferences',
  'verbiages',
  'address',
  'address_id',
  'live_status',
];

/** Where the person begins from now on. Parents join the practice of a child by going over to it. */
export function enterPractice(world: World, user: User, practiceID: unknown): void {
  // An unknown practice, or one that isn't open to the user, changes nothing and raises no error,
  // so a profile change sent along with it still succeeds.
  const practice = world.practices.get(practiceID);
  if (!practice || !openPractices(world, user).includes(practice.id)) return;
  // Joining comes first, so that the primary practice is one the user belongs to. For a member it
  // does nothing.
  joinWithChildren(world, user, practice);
  user.primary_practice_id = practice.id;
}

/**
 * Takes over what was sent, then derives the rest from the result, so a full name sent by the
 * client is overwritten. Kept members are skipped silently and not refused.
 */
export function changeProfile(user: User, changes: Fields): void {
  for (const [name, value] of Object.entries(changes)) if (!KEPT.includes(name)) user[name] = value;
  // A health document can be set once, and not replaced.
  user.vault_health_doc_id ||= text(changes['vault_health_doc_id']);
  // Turns true once both names, the date of birth and the gender are filled in; emptying one of
  // them later doesn't turn it back through this line.
  user['profile_valid'] ||= Boolean(user.first_name && user.last_name && user['dob'] && user['gender']);
  user.full_name = [user.first_name, user.last_name].filter(Boolean).join(' ');
  // Evaluated once for each language below, because the prefix can differ: Ana Ruiz may be "Dr.
  // Ana Ruiz" in English and "Dra. Ana Ruiz" in Spanish. An empty prefix leaves no leading space.
  const addressed = () => [user['prefix'], user.full_name].filter(Boolean).join(' ');
  user['full_name_with_prefix'] = both(inLanguage('en', addressed), inLanguage('es', addressed));
}

/** Agreements whose names for people differ from those that the application sends. */
const AGREEMENTS: Record<string, string> = {
  practice_tos: 'practice agreement',
  rareze_tos: 'rareze agreements',
};

/**
 * Each row holds a member, the code of its refusal and the message. They are checked in this
 * order, and the first blank one decides the answer.
 */
const PARTS = [
  ['line1', 'address-line1-address-cant-be-blank', 'The address needs a street.'],
  ['city', 'address-city-city-cant-be-blank', 'The address needs a city.'],
  ['state', 'address-state-state-cant-be-blank', 'The address needs a state.'],
  ['zip', 'address-zip-zip-code-cant-be-blank', 'The address needs a ZIP code.'],
] as const;

/**
 * Refuses an address that another account uses, in whatever case it is written. Guests don't
 * count, as takeAddressFromGuest can free theirs afterwards. The owner is left out so that they
 * can keep their address or change just its capitals.
 */
export function assertNewEmail(world: World, email: string, owner?: User): void {
  if (!/^\S+@\S+\.\S+$/.test(email)) throw invalid('This is no email address.');
  const isTaken = (one: User) => one !== owner && one.role !== 'attendee' && hasEmail(one, email);
  if (world.users.find(isTaken)) {
    throw new Refusal(422, 'This email address is in use.', 'duplicate-user-detected');
  }
}

/**
 * Makes 12345-6789 and 123456789 compare as the same ZIP code.
 */
const withoutHyphen = (zip: unknown) => text(zip).replace('-', '');

/**
 * Changes the address with the given id in place, so everybody who points to it sees the change.
 * Without an id, or with one that finds nothing, it adds a new address. The checks come first, so
 * a refused address leaves the stored one untouched.
 */
export function saveAddress(call: Call, sent: Fields, id?: number | null): Address {
  for (const [name, code, message] of PARTS) if (!text(sent[name])) throw new Refusal(422, message, code);
  const zip = text(sent['zip']);
  // Accepts 12345, 123456789 and 12345-6789.
  if (!/^\d{5}(-?\d{4})?$/.test(zip)) {
    throw new Refusal(
      422,
      'The ZIP code must have 5 or 9 digits.',
      'address-zip-code-must-be5-or9-digits-long',
    );
  }
  // Without a known address the comparison below always finds a difference, so a new address
  // counts as moved.
  const known = call.world.addresses.get(id);
  // Coordinates belong to a place: those of the former one would mislead the search for pharmacies.
  const hasMoved =
    withoutHyphen(zip) !== withoutHyphen(known?.zip) ||
    PARTS.some(([name]) => name !== 'zip' && text(sent[name]) !== known?.[name]);
  // After a move only coordinates sent along count, and without them they become null. For the
  // same place the stored ones remain unless new ones were sent: adding only a second line keeps
  // the latitude.
  const { latitude, longitude }: Fields = hasMoved ? sent : { ...known, ...sent };
  // What was sent is spread first, so that the cleaned values below win over it. The id is blanked
  // so that a client can't choose or change it.
  const address = {
    ...sent,
    id: undefined,
    line1: text(sent['line1']),
    line2: text(sent['line2']) || null,
    city: text(sent['city']),
    state: text(sent['state']),
    zip,
    latitude: number(latitude) ?? null,
    longitude: number(longitude) ?? null,
  };
  // The blank id would otherwise overwrite the known one, so it is put back last.
  return known ? Object.assign(known, address, { id: known.id }) : call.world.addresses.add(address);
}

/** A person's record after a change, in the older form. */
const own = ({ world, user, token }: Call) => {
  // Answered as a list with one entry, or an empty one for a person without an address.
  const address = world.addresses.get(user.address_id);
  return {
    current_user: { ...nestedUser(world, user, user), ...ownView(world, user, token) },
    dependents: dependentsOf(world, user).map((one) => nestedUser(world, one, user)),
    addresses: address ? [address] : [],
  };
};

/**
 * Finds an address by the id in the path and checks the right to it through whoever it belongs to:
 * a person first, otherwise a practice, for which the user must be staff there.
 */
function reachAddress({ world, user, params }: Call): Address {
  const address = world.addresses.get(params['id']);
  // Either link is enough: the address may name its user, or a user may have it as their main
  // address. An additional address has only the first link, a shared one may match several people,
  // and the first found is used.
  const owner = world.users.find(
    ({ id, address_id }) => address?.['user_id'] === id || address_id === address?.id,
  );
  const practice = world.practices.find(({ address_id }) => address_id === address?.id);
  // An unknown id and an address that nobody claims get the same answer.
  if (!address || !(owner || practice)) throw missing('This address');
  if (owner) reachUser(world, user, owner.id);
  else assertStaff(user, practice?.id);
  return address;
}

async function uploadAvatar(call: Call, id: unknown) {
  const { world, user, request } = call;
  const person = reachOwnUser(world, user, id);
  // A body that can't be parsed counts as empty, so it ends in the same refusal as a missing file.
  const file = (await request.parseBody().catch(() => ({}) as Fields))['file'];
  if (!(file instanceof File) || !file.type.startsWith('image/')) throw invalid('Please choose a picture.');
  const bytes = new Uint8Array(await file.arrayBuffer());
  const blob = world.vault.keep(world.openFiles, { filename: file.name, type: file.type, bytes });
  setAvatar(person, `/media/files/${blob}`);
  const { large_url: large, medium_url: medium, tiny_url: tiny, thumb_url: thumb } = person;
  // Goes to the user who uploaded, who may be a guardian; the id in the data says whose picture
  // changed.
  tellUser(world, user, 'avatarUploadComplete', { user_id: person.id, large, medium, tiny, thumb });
  return OK;
}

/**
 * One picture serves all four sizes, and null clears them together.
 */
function setAvatar(person: User, url: string | null): void {
  Object.assign(person, { large_url: url, medium_url: url, thumb_url: url, tiny_url: url });
}

function removeAvatar({ world, user }: Call, id: unknown) {
  setAvatar(reachOwnUser(world, user, id), null);
  return OK;
}

export const accountRoutes: Routes = {
  'PATCH v2 /current_user/:id': (call) => {
    // The id in the path is text and is compared as a number. Another person's id is answered like
    // one that doesn't exist.
    if (Number(call.params['id']) !== call.user.id) throw missing('This account');
    const sent = record(call.data['current_user']);
    changeProfile(call.user, sent);
    // The profile change above skips this member, so it takes effect only here, where the practice
    // is checked.
    enterPractice(call.world, call.user, sent['last_practice_id']);
    return own(call);
  },
  'PATCH v2 /current_user/:creator/dependents/:id': (call) => {
    const { world, user, data, params } = call;
    const person = reachOwnUser(world, user, params['id']);
    const sent = record(data['dependent']);
    changeProfile(person, sent);
    // The address may come beside the dependant or inside it; the one beside it goes first.
    const address = record(data['address'] ?? sent['address']);
    // Points to the user's own address record and copies nothing, so later changes to it apply to
    // both. With neither this flag nor a street, the address stays as it is.
    if (sent['address_same_as_user'] === true) person.address_id = user.address_id;
    else if (text(address['line1'])) {
      // A shared address must not be changed in place, or the guardian would move as well. If both
      // have address 7, passing null adds a new one, say 8, for the dependant while the guardian
      // keeps 7.
      const isShared = person.address_id === user.address_id;
      person.address_id = saveAddress(call, address, isShared ? null : person.address_id).id;
    }
    return { dependent: nestedUser(world, person, user) };
  },
  'GET v2 /current_user': own,
  'GET v2 /current_user/': own,

  'POST v2 /users/:userID/addresses': (call) => {
    const person = reachUser(call.world, call.user, call.params['userID']);
    // The user's id is written into the address so that reachAddress finds its owner even when it
    // isn't the main one.
    const address = saveAddress(call, { ...record(call.data['address']), user_id: person.id });
    // A person's main address stays: this one is added to it.
    person.address_id ??= address.id;
    // A child whom the practice entered before had none to share.
    for (const one of dependentsOf(call.world, person)) one.address_id ??= person.address_id;
    return { address, mfa_data: null };
  },
  'PUT v2 /users/:userID/addresses/:id': (call) => ({
    address: saveAddress(call, record(call.data['address']), reachAddress(call).id),
    mfa_data: null,
  }),
  'PUT v2 /addresses/:id': (call) => saveAddress(call, record(call.data['address']), reachAddress(call).id),
  'GET v2 /addresses/:id': (call) => ({ address: reachAddress(call) }),

  'PUT v2 /current_user/:userID/update_email': (call) => {
    const { world, user, data } = call;
    const email = required(data, 'email').email;
    // The password is checked against the present address, before anything changes.
    checkPassword(call, user.email, data['current_password'], 422);
    assertNewEmail(world, email, user);
    // Comes after the checks, so a refused change doesn't cost a guest their address, and before
    // the assignment, so the two don't hold it at once.
    takeAddressFromGuest(world, email);
    user.email = email;
    return OK;
  },
  'PUT v3 /current_user/update_locale': ({ user, data }) => {
    const { locale } = required(data, 'locale');
    if (!['en', 'es'].includes(locale)) throw invalid('This language is not known.');
    user.locale = locale;
    return OK;
  },
  'PUT v2 /users/:id': ({ world, user, params, data }) => {
    const person = reachOwnUser(world, user, params['id']);
    if (text(data['timezone'])) person.timezone = text(data['timezone']);
    // When both are sent the override wins, and the flag marks the time zone as chosen by hand.
    const lasting = text(data['timezone_override']);
    if (lasting) Object.assign(person, { timezone: lasting, has_overridden_timezone: true });
    return OK;
  },
  'POST v2 /current_user/:userID/set_location_override.json': ({ world, user, data }) => {
    // The list of members is left out, and the rest replaces the former location as a whole.
    const { members_lite: _lite, ...location } = data;
    user['location_override'] = location;
    user['location_state_code'] = text(data['state_code']) || null;
    user['is_location_blocked'] = false;
    // Providers who share at least one practice with the user.
    const members = world.users.where(
      (one) => isProvider(one) && one.practice_ids.some((id) => user.practice_ids.includes(id)),
    );
    return { success: true, practice_members_ids: members.map(({ id }) => id) };
  },

  'GET v3 /users/:userID/user_terms_agreements': ({ world, user, params, data }) => {
    const person = reachUser(world, user, params['userID']);
    const agreements = world.own('terms_agreements').where(({ user_id }) => user_id === person.id);
    const { shown, meta } = page(agreements, data);
    return document(
      shown.map((one) => resource('terms_agreement', one)),
      meta,
    );
  },
  'POST v3 /users/:userID/user_terms_agreements': ({ world, user, params, data }) => {
    const person = reachOwnUser(world, user, params['userID']);
    for (const agreement of list(data['agreements']).map(record)) {
      const { name, content } = required(agreement, 'name', 'content');
      const practice = world.practices.get(agreement['practice_id']);
      // A patient who accepts the agreement of a known practice joins it together with their
      // children; joining again has no effect.
      if (practice && name === 'practice_tos' && user.role === 'patient')
        joinWithChildren(world, user, practice);
      world.own('terms_agreements').add({
        user_id: person.id,
        practice_id: number(agreement['practice_id']) ?? null,
        name,
        friendly_terms_name: AGREEMENTS[name] ?? name.replace(/_/g, ' '),
        content,
        created_at: new Date().toISOString(),
      });
    }
    return OK;
  },

  'POST v2 /current_user/:id/avatar': (call) => uploadAvatar(call, call.params['id']),
  'DELETE v2 /current_user/:id/avatar': (call) => removeAvatar(call, call.params['id']),
  'POST v2 /current_user/:creator/dependents/:id/avatar': (call) => uploadAvatar(call, call.params['id']),
  'DELETE v2 /current_user/:creator/dependents/:id/avatar': (call) => removeAvatar(call, call.params['id']),

  'PUT v3 /current_user/welcome': (call) => {
    const { world, user, data, token } = call;
    // Without an id the request is about the user themselves.
    const person = reachOwnUser(world, user, data['user_id'] ?? user.id);
    // Besides storing the time, this derives the full name again and may mark the profile as
    // valid.
    changeProfile(person, { profile_valid_at: new Date().toISOString() });
    return document(
      person.id === user.id ? ownResource(world, user, token) : userResource(world, person, user),
    );
  },
  'GET v2 /patients/:userID/visit_history': ({ world, user, params }) => {
    const person = reachUser(world, user, params['userID']);
    // Only visits that came to an end by these states count; an expired one is left out.
    const visits = world.visits.where(
      ({ patient_id, state }) =>
        patient_id === person.id && ['completed', 'paid', 'canceled'].includes(state),
    );
    return { visit_ids: visits.map(({ id }) => id) };
  },
  'PUT v2 /current_user/:userID/set_target_practice': (call) => {
    const { user, data } = call;
    // A missing or unreadable id becomes 0, which is refused below unless it is among the user's
    // practices.
    const id = number(record(data['current_user'])['target_practice_id']) ?? 0;
    if (!user.practice_ids.includes(id))
      throw new Refusal(403, 'This is not your practice.', 'not-authorized');
    user['target_practice_id'] = id;
    return { current_user: own(call) };
  },

  'POST v2 /current_user/:userID/create_or_update_profile': ({ user, data }) => {
    // Replaces the whole profile, so a body that isn't sent again is lost.
    user['profile'] = { body: text(record(data['user'])['body']), published: flag(data['publish']) };
    return OK;
  },
  'POST v2 /current_user/:userID/unpublish_profile': ({ user }) => {
    // Keeps the body and withdraws only the publication.
    user['profile'] = { ...record(user['profile']), published: false };
    return OK;
  },
};

/** Proving that a health record found elsewhere is the person's own. */
export const identityRoutes: Routes = {
  'GET v2 /current_user/:userID/get_integration_match_data': ({ world, user, params }) => {
    const person = reachOwnUser(world, user, params['userID']);
    // A dependant's code goes to the one who asks for it.
    const digits = text(user['phone_cell']).slice(-4);
    // The telephone number is masked down to its last four digits, so 5550123 shows as
    // xxx-xxx-0123 for both kinds of call.
    const auth = { sms: `xxx-xxx-${digits}`, voice: `xxx-xxx-${digits}`, email: user.email };
    return { success: true, data: [{ patientid: person.id, auth }] };
  },
  'POST v2 /integrations/authenticate': ({ world, user, data }) => {
    const person = reachOwnUser(world, user, data['dependent_id']);
    const type = required(data, 'type').type;
    // Only the type "email" goes to the e-mail address; every other type uses the telephone
    // number.
    const code = sendCode(world, type, type === 'email' ? user.email : text(user['phone_cell']));
    // Kept under the id of the person whose record is matched, not of the one who receives the
    // code, because the next step looks it up by that id.
    world.own('identity_codes').add({ id: person.id, code });
    return OK;
  },
  'POST v2 /integrations/token/authenticate': ({ world, user, data }) => {
    const person = reachOwnUser(world, user, data['dependent_id']);
    // Without a code requested before, the lookup gives undefined, which equals no text, so the
    // answer is the same as for a wrong code.
    if (world.own('identity_codes').get(person.id)?.['code'] !== text(data['token'])) {
      throw new Refusal(422, both('This code is wrong.', 'Este código es incorrecto.'));
    }
    Object.assign(person, { has_mfa_data: false, pending_integration: null });
    return OK;
  },
  'POST v2 /integrations/skip': ({ world, user, data }) => {
    const person = reachOwnUser(world, user, data['dependent_id']);
    // Leaves the person in the same state as a correct code does, but without asking for one.
    Object.assign(person, { has_mfa_data: false, pending_integration: null });
    return OK;
  },
};

export const channelRoutes: Routes = {
  'POST v2 /notification_channels': ({ world, user, data }) => {
    const { kind } = required(data, 'kind');
    return world.notificationChannels.add({
      user_id: user.id,
      kind,
      target: text(data['target']),
      default: flag(data['default']),
      is_active: flag(data['is_active']),
    });
  },
  'PUT v2 /notification_channels/:id': (call) => {
    const channel = reachChannel(call);
    // The id and the owner are taken out of what was sent, so a change can't hand the channel to
    // somebody else.
    const { id: _id, user_id: _user, ...changes } = call.data;
    return Object.assign(channel, changes);
  },
  'DELETE v2 /notification_channels/:id': (call) => {
    // The right to the channel is checked before the removal, as reachChannel throws when it
    // fails.
    call.world.notificationChannels.remove(reachChannel(call).id);
    return OK;
  },
};

/**
 * Finds a channel that belongs to the user or to somebody they act for. An unknown id, a lost
 * owner and a stranger's channel all get the same answer.
 */
function reachChannel({ world, user, params }: Call) {
  const channel = world.notificationChannels.get(params['id']);
  const owner = world.users.get(channel?.user_id);
  if (!channel || !owner || !actsFor(user, owner)) throw missing('This way of notifying');
  return channel;
}
