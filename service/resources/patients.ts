/*
 * Lets staff find, enter and check in patients, and searches providers and practice members.
 * Searches first gather the people whom the caller may look among, then narrow them by the
 * request, and most hand the result to answerUsers for paging. Entering a patient looks for
 * duplicates before it creates anyone, and entering a dependant finds or creates the guardian
 * first. Routes that enter patients or act for them assert that the caller is staff of the
 * practice in the path before they look anyone up.
 */
import type { Call, Routes } from '../core/calls';
import { secret } from '../core/codes';
import { document, page, resource } from '../core/documents';
import { flag, ids, list, number, only, record, required, text } from '../core/input';
import { both, type Wording } from '../core/language';
import { missing, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import { hasEmail } from '../people';
import type { User } from '../records';
import { assertStaff, isProvider, isStaff, practiceOfStaff, seesPrivately } from '../rights';
import { startSession } from '../sessions';
import { enterPractice, saveAddress } from './accounts';
import { addPatient, invite } from './enrollment';
import { nestedUser, userResource } from './user-views';

/** Is listed at the practice that the call is for. */
const isListed = ({ user, request }: Call, one: User) => {
  // When no practice applies to the call, nobody is filtered out here and other checks have to
  // narrow the list.
  const practice = practiceOfStaff(user, request);
  return practice === undefined || one.practice_ids.includes(practice);
};

/** A patient of the practice that the path names. Its front desk isn't told who the others are. */
const isPatientThere = ({ params }: Call, one: User) =>
  one.role === 'patient' && one.practice_ids.includes(Number(params['id']));

const byName = (one: User, other: User) => one.full_name.localeCompare(other.full_name);

/**
 * The total is the number of people before the search narrowed them, and matching holds those who
 * are left. If the request names fields, each person is reduced to these and the id; otherwise the
 * full view is given.
 */
function answerUsers({ world, user, data }: Call, matching: User[], total: number) {
  const { shown, meta } = page(matching, data, total);
  const fields = list(record(data['fields'])['patient']).map(text);
  return document(
    shown.map((one) =>
      fields.length > 0
        ? resource('patient', { id: one.id, ...only(one, fields) })
        : userResource(world, one, user),
    ),
    meta,
  );
}

/** A person is found by a part of their name or address, or by their whole id or date of birth. */
function fits({ id, full_name, email, dob }: User, search: string): boolean {
  // Turns 2015-03-09, with or without a time after it, into 03/09/2015, the form in which a
  // birthday is searched. The id and the birthday must match whole, so 12 does not find id 123 by
  // its id, while a part of the name or address is enough. An empty search fits everybody.
  const born = text(dob).replace(/^(\d+)-(\d+)-(\d+).*/, '$2/$3/$1');
  return (
    [String(id), born].includes(search) ||
    `${full_name} ${email}`.toLowerCase().includes(search.toLowerCase())
  );
}

/**
 * Looks among the patients of all practices, so callers have to check with isPatientThere before
 * they show whom it found.
 */
const findByEmail = ({ world }: Call, email: string) =>
  world.users.find((one) => one.role === 'patient' && hasEmail(one, email));

function searchPatients(call: Call) {
  const { world, user, data } = call;
  const id = number(data['id']);
  const status = text(data['status']);
  // The patients whom this user may see at this practice. Their number is the total that is
  // reported, whatever the filters below leave.
  const known = world.users.where(
    (one) => one.role === 'patient' && seesPrivately(user, one) && isListed(call, one),
  );
  // Each filter lets everybody through when its part of the request is absent. Pending and
  // enrolled are opposites by profile_valid, and any other status filters nothing.
  const matching = known
    .filter((one) => id === undefined || one.id === id)
    .filter((one) => status !== 'pending' || !one['profile_valid'])
    .filter((one) => status !== 'enrolled' || one['profile_valid'])
    .filter((one) => fits(one, text(data['search_term'])));
  const latest: Record<string, (one: User) => string> = {
    recently_enrolled: (one) => text(one['created_at']),
    // The latest completion among the patient's visits. Someone without a completed visit gets an
    // empty string and so comes last.
    recently_seen: ({ id: patient }) =>
      world.visits
        .where(({ patient_id }) => patient_id === patient)
        .map(({ completed_at }) => completed_at ?? '')
        .sort()
        .at(-1) ?? '',
  };
  const order = latest[text(data['activity'])];
  // The arguments are swapped so that the latest comes first. An unknown or absent activity sorts
  // by name. Sorting in place is harmless to the table, as the filters above made a new array.
  matching.sort(order ? (one, other) => order(other).localeCompare(order(one)) : byName);
  return answerUsers(call, matching, known.length);
}

function searchProviders(call: Call, practices: number[]) {
  // One practice in common is enough for a provider to be included.
  const known = call.world.users.where(
    (one) => isProvider(one) && one.practice_ids.some((id) => practices.includes(id)),
  );
  const matching = known.filter((one) => fits(one, text(call.data['search_term']))).sort(byName);
  return answerUsers(call, matching, known.length);
}

/** A patient entered by the practice, unless the same person is there already. */
function enter(call: Call, sent: Fields, invites: boolean): User {
  const { world, user, params } = call;
  assertStaff(user, params['id']);
  const { email, first_name, last_name } = required(sent, 'email', 'first_name', 'last_name');
  const patients = world.users.where(({ role }) => role === 'patient');
  // Leaves out patients of other practices, so a refusal can report a duplicate without showing
  // who it is.
  const named = (found: User[]) =>
    found.filter((one) => isPatientThere(call, one)).map((one) => nestedUser(world, one, user));
  // The front desk's forms know these two words, and show whom they found.
  const say = (word: string, sentence: Wording) => (sent['ref'] === 'advocate_app' ? word : sentence);
  // The address is compared with patients of every practice. Unlike a shared name and birthday,
  // this clash can't be waved through with ignore_duplicates.
  const same = findByEmail(call, email);
  if (same) {
    const message = say(
      'duplicate',
      both(
        'A patient with this email address exists already.',
        'Ya existe un paciente con este correo electrónico.',
      ),
    );
    // The patient is undefined here when the one with this address belongs to another practice.
    throw new Refusal(422, message, undefined, { user: { patient: named([same])[0] } });
  }
  // Only the first ten characters of the birthday count, so a time after the date makes no
  // difference. Two people of the same name who both lack a birthday count as alike too.
  const alike = patients.filter(
    (one) =>
      one.full_name.toLowerCase() === `${first_name} ${last_name}`.toLowerCase() &&
      text(one.dob).slice(0, 10) === text(sent['dob']).slice(0, 10),
  );
  if (alike.length > 0 && !flag(sent['ignore_duplicates'])) {
    const message = say(
      'probable duplicate',
      both(
        'A patient of this name and birthday exists already.',
        'Ya existe un paciente con este nombre y fecha de nacimiento.',
      ),
    );
    throw new Refusal(422, message, undefined, { users: named(alike) });
  }
  const patient = addPatient(world, world.practices.pick([params['id']]), sent, { email });
  // Set after addPatient, which applies the fields of the form, so a form cannot declare its own
  // profile complete.
  Object.assign(patient, { profile_valid: false, profile_valid_at: null });
  // Comes last, so that no invitation goes out for a patient who was refused.
  if (invites) invite(call, patient);
  return patient;
}

/** Who is checked in by their address alone. */
function findToCheckIn(call: Call): User {
  assertStaff(call.user, call.params['id']);
  const patient = findByEmail(call, text(call.data['email']));
  if (!patient)
    throw new Refusal(
      422,
      both('No patient has this email address.', 'Ningún paciente tiene este correo electrónico.'),
    );
  // The address is known, but only at another practice. The refusal says no more than that.
  if (!isPatientThere(call, patient)) throw new Refusal(422, 'duplicate');
  return patient;
}

/** A child entered by the practice. Address and number are the guarantor's, who gets an account when there is none. */
function enterDependent(call: Call): User {
  const { world, user, params, data } = call;
  // Splits the phone from the rest, so that the child can be entered without it below.
  const { phone, ...child } = data;
  assertStaff(user, params['id']);
  // The email is the guarantor's, and the last name is used for the child as well as for a new
  // guarantor.
  const { email, last_name } = required(data, 'email', 'first_name', 'last_name');
  const practices = world.practices.pick([params['id']]);
  const known = findByEmail(call, email);
  // An existing patient with this address becomes the guardian unchanged. Otherwise one is made
  // with just the last name, the phone and the address, and is left to complete the profile.
  const guardian =
    known ??
    addPatient(
      world,
      practices,
      { last_name, phone, profile_valid: false, profile_valid_at: null },
      { email },
    );
  if (!known && !flag(data['skip_welcome_email'])) invite(call, guardian);
  // Sign-in links go to the account's number, so staff can't replace a guardian's number here.
  const sent = guardian['phone_cell'] ? child : data;
  // The child gets a variant of the guardian's address with a secret after a plus sign, so that
  // the two addresses differ.
  const entered = addPatient(world, practices, sent, {
    email: email.replace('@', `+${secret(3)}@`),
    guardian,
  });
  // A new guardian completes it once they have registered.
  return Object.assign(entered, { profile_valid_at: guardian['profile_valid_at'] });
}

export const patientRoutes: Routes = {
  'PUT v3 /patients/search': searchPatients,
  'GET v2 /scheduling/patients': (call) => {
    const { world, user, data } = call;
    // The role of the caller is part of the condition, so somebody who is not staff gets an empty
    // list and not a refusal.
    const found = world.users
      .where((one) => one.role === 'patient' && isStaff(user) && seesPrivately(user, one))
      .filter((one) => isListed(call, one) && fits(one, text(data['search'])));
    return {
      scheduling: found.map((one) => ({
        ...nestedUser(world, one, user),
        guarantor_email: world.users.get(one.creator_user_id)?.email ?? null,
      })),
    };
  },

  'PUT v3 /practices/:id/providers/search': (call) => searchProviders(call, [Number(call.params['id'])]),
  'PUT v3 /providers/search': (call) => {
    // Without a practice for this call, the search covers all practices of the user.
    const practice = practiceOfStaff(call.user, call.request);
    return searchProviders(call, practice === undefined ? call.user.practice_ids : [practice]);
  },
  'PUT v3 /providers/bulk_show': (call) => {
    // Ids of people who are not providers are dropped without a word, so the answer can be shorter
    // than the request.
    const found = call.world.users.pick(ids(call.data['ids'])).filter((one) => isProvider(one));
    // The application takes this answer for an empty list.
    if (found.length === 0)
      return Response.json({ errors: ['specified-provider-not-found'] }, { status: 404 });
    return answerUsers(call, found, found.length);
  },
  'PUT v2 /practices/:id/members/search': ({ world, user, params, data }) => {
    assertStaff(user, params['id']);
    const members = world.users
      .where((one) => isStaff(one) && one.practice_ids.includes(Number(params['id'])))
      .filter((one) => fits(one, text(data['search_term'])));
    const { shown } = page(members, data);
    return { members: shown.map((one) => nestedUser(world, one, user)) };
  },

  'POST v2 /practices/:id/new_patient': (call) => {
    const { data } = call;
    // The two ways read skip_welcome_email differently: for a dependant it concerns the invitation
    // of a new guardian, otherwise that of the patient.
    const patient = flag(data['is_dependent'])
      ? enterDependent(call)
      : enter(call, data, !flag(data['skip_welcome_email']));
    const address = record(data['address']);
    // Saved only when there is a first line, and after the patient exists, since the patient has
    // to point to it.
    if (text(address['line1'])) patient.address_id = saveAddress(call, address).id;
    return { user: { patient_lite: nestedUser(call.world, patient, call.user) } };
  },
  'POST v2 /practices/:id/patients': (call) => {
    // The patient's fields may be wrapped in "patient" or stand directly in the request.
    const sent = 'patient' in call.data ? record(call.data['patient']) : call.data;
    // Wrapped fields or any name mean a new patient. A bare request without a name, such as one
    // with only an email, checks in somebody who exists already.
    const isNamed = 'patient' in call.data || text(sent['first_name']) || text(sent['last_name']);
    const patient = isNamed ? enter(call, sent, true) : findToCheckIn(call);
    return { patient: nestedUser(call.world, patient, call.user), addresses: [] };
  },
  'POST v2 /practices/:id/patients/:patientID/mimic': (call) => {
    const { world, user, params } = call;
    assertStaff(user, params['id']);
    const patient = world.users.get(params['patientID']);
    // An unknown id and a patient of another practice are refused alike.
    if (!patient || !isPatientThere(call, patient)) throw missing('This patient', 'user-not-found');
    enterPractice(world, patient, params['id']);
    // The session belongs to the patient and not to the member of staff, so calls with this token
    // act as the patient.
    return { success: true, secure_authentication_token: startSession(world, patient) };
  },
};
