/*
 * Brings new people in: patients invited by a practice, patients who register by themselves, and
 * dependants whom a guardian adds. An invitation is a stored token that points to a user who
 * exists already, and its link is sent by email. Registering redeems the token, or creates a
 * patient when none was sent, then sets the password and starts a session. Patients of all three
 * kinds are made by addPatient, which routes for staff can call as well.
 */
import { type Call, type OpenCall, open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { document } from '../core/documents';
import { record, required, text } from '../core/input';
import { both } from '../core/language';
import { missing, Refusal } from '../core/refusals';
import type { Fields, Stored } from '../core/tables';
import { reachable, send } from '../outbox';
import { addPerson, hasEmail } from '../people';
import type { Practice, User } from '../records';
import { SESSION_COOKIE, startSession } from '../sessions';
import type { World } from '../world';
import { assertNewEmail, changeProfile, saveAddress } from './accounts';
import { newPassword } from './passwords';
import { nestedUser, userResource } from './user-views';

interface Invitation extends Stored {
  /**
   * Goes out in the link and comes back at registration, where it is the only key to the entry.
   */
  token: string;
  user_id: number;
}

const invitations = (world: World) => world.own<Invitation>('invitations');

/** Invites a person whom the practice has entered to choose a password. */
export function invite(call: OpenCall, user: User): void {
  const { token } = invitations(call.world).add({ token: secret(), user_id: user.id });
  const practice = call.world.practices.get(user.primary_practice_id);
  // The address must be encoded: a plus sign, which the addresses made in createDependent contain,
  // would otherwise be read as a space in a query.
  const query = `command=navigate&flow=enrollment&invitationToken=${token}&email=${encodeURIComponent(user.email)}`;
  send(
    call.world,
    'email',
    user.email,
    both(`${practice?.name} invites you.`, `${practice?.name} le invita a crear su cuenta.`),
    reachable(call, `/r?${query}`),
  );
}

/** A patient made from what a form sent. */
export function addPatient(
  world: World,
  practices: Practice[],
  sent: Fields,
  { email, guardian }: { email: string; guardian?: User },
): User {
  // The basic facts go to addPerson, and the remaining fields follow through changeProfile. An
  // empty gender or date of birth is passed as null.
  const patient = addPerson(world, practices, {
    first: text(sent['first_name']),
    last: text(sent['last_name']),
    email,
    gender: text(sent['gender']) || null,
    dob: text(sent['dob']) || null,
    guardian,
  });
  // The address and the passwords are taken out so that they do not reach changeProfile. Callers
  // save an address on their own, with saveAddress.
  const { address: _address, password: _password, password_confirmation: _again, phone, ...profile } = sent;
  // A form's phone is passed on as phone_cell. As the profile is spread after it, a phone_cell
  // sent under its own name wins over phone.
  changeProfile(patient, text(phone) ? { phone_cell: phone, ...profile } : profile);
  return patient;
}

function register(call: OpenCall) {
  const { world, data, cookies } = call;
  const sent = record(data['user']);
  // Checked before anything is changed, so a password that is refused creates no patient and
  // leaves the invitation in place.
  const password = newPassword(sent);
  const invitation = invitations(world).find(({ token }) => token === sent['invitation_token']);
  let user = world.users.get(invitation?.user_id);
  // A token that leads to no user is refused here. Without this check it would fall through and
  // register a new patient.
  if (text(sent['invitation_token']) && !user) {
    throw new Refusal(422, both('This invitation has expired.', 'Esta invitación ha caducado.'));
  }
  if (!user) {
    const { email } = required(sent, 'email');
    assertNewEmail(world, email);
    // An unknown or absent invited_by_id falls back to the first practice, so at least one
    // practice has to exist.
    const practice = world.practices.get(sent['invited_by_id']) ?? world.practices.all()[0]!;
    // Only the time zone is passed on, so the new patient has no name yet and the profile is
    // marked as not valid.
    user = addPatient(world, [practice], { timezone: sent['timezone'] }, { email });
    Object.assign(user, { profile_valid: false, profile_valid_at: null });
  }
  // Removed once the password has been accepted, so an invitation serves for one registration.
  if (invitation) invitations(world).remove(invitation.id);
  world.accounts.get(user.id)!.password = password;
  const token = startSession(world, user);
  cookies.set(SESSION_COOKIE, token);
  return { current_user: { id: user.id, email: user.email, secure_authentication_token: token } };
}

/** The profile counts as complete only once the dependant is welcomed. */
export function createDependent(world: World, guardian: User, sent: Fields): User {
  // Everybody needs an address of their own; a dependant's mail goes to the guardian.
  const name = text(sent['first_name']).toLowerCase().replace(/\W/g, '');
  // Characters outside ASCII letters, digits and the underscore are dropped from the name: "José"
  // gives "jos" and "Mary-Ann" gives "maryann". The secret keeps dependants with the same first
  // name apart.
  const email = guardian.email.replace('@', `+${name}${secret(2)}@`);
  // The dependant joins the practices of the guardian.
  const dependent = addPatient(world, world.practices.pick(guardian.practice_ids), sent, { email, guardian });
  return Object.assign(dependent, { profile_valid_at: null });
}

function addDependent(call: Call) {
  const { world, user, data } = call;
  const sent = record(data['dependent']);
  required(sent, 'first_name', 'last_name', 'dob');
  // Dependants are patients too, so the role alone is not enough to keep them from adding
  // dependants of their own.
  if (user.role !== 'patient' || user.is_dependent) {
    throw new Refusal(422, 'Only a patient can add a dependant.', 'family-accounts-disabled-for-practice');
  }
  const dependent = createDependent(world, user, sent);
  // The address may stand beside the dependant or inside it, and the one beside it is taken first.
  const address = record(data['address'] ?? sent['address']);
  if (text(address['line1']) && sent['address_same_as_user'] !== true) {
    dependent.address_id = saveAddress(call, address).id;
  }
  return { dependent: nestedUser(world, dependent, user) };
}

export const enrollmentRoutes: Routes = {
  'PUT root /users/invitation.json': open(register),
  'GET v3 /current_user/user_from_invite': open(({ world, data }) => {
    // Only looks the invitation up. It stays in the table until register redeems it.
    const invitation = invitations(world).find(({ token }) => token === data['token']);
    const user = world.users.get(invitation?.user_id);
    if (!user) throw missing('This invitation', 'user-not-found');
    return document(userResource(world, user, user));
  }),
  'POST v2 /users/email_enroll': open(({ world, data }) => {
    const { email } = required(data, 'email');
    const user = world.users.find((one) => hasEmail(one, email));
    // An address whose account has a password already gets the same answer as an unknown one,
    // since there is nothing left to enroll.
    if (!user || world.accounts.get(user.id)?.password) {
      throw missing('An invitation for this address', 'user-not-found');
    }
    const { id, role, first_name } = user;
    return { success: true, data: { id, email, role, first_name } };
  }),
  'POST v2 /current_user/:userID/dependents.json': addDependent,
};
