import { code, secret } from './core/codes';
import { both } from './core/language';
import type { Practice, Role, User } from './records';
import type { World } from './world';

export interface Person {
  first: string;
  last: string;
  email: string;
  role?: Role;
  gender: string | null;
  dob: string | null;
  guardian?: User;
  more?: Partial<User>;
}

export function joinPractice(user: User, { id, handle }: Practice): void {
  user.practice_ids.push(id);
  user.practice_handles.push(handle);
  user.roles.push({ role: user.role, practice_id: id, rolable_type: 'Practice', rolable_id: id });
}

/** Adds a person to a practice together with their children: a visit there can be for each of them. */
export function joinWithChildren(world: World, parent: User, practice: Practice): void {
  const isNew = (one: User) => !one.practice_ids.includes(practice.id);
  if (!isNew(parent)) return;
  const children = world.users.where(({ creator_user_id }) => creator_user_id === parent.id);
  for (const one of [parent, ...children].filter(isNew)) joinPractice(one, practice);
}

/** The patient's guardian, else the patient: the one who signs in and reads the mail. */
export const holderOf = (world: World, patient: User) => world.users.get(patient.creator_user_id) ?? patient;

const ownOrHolders = (name: 'card' | 'phone_cell') => (world: World, patientID: number) => {
  const patient = world.users.get(patientID);
  return patient && (patient[name] || holderOf(world, patient)[name]);
};

/** The card that pays for a patient: their own, else their guardian's. */
export const cardOf = ownOrHolders('card');

/** The number at which a patient is reached: parents enter none for their children. */
export const phoneOf = ownOrHolders('phone_cell');

/** An e-mail address stays the same one however it is written. */
export const hasEmail = (user: User, email: string) => user.email.toLowerCase() === email.toLowerCase();

/** A placeholder for the e-mail address of a guest who was invited by telephone. */
export const unknownAddress = () => `visit_attendee_${code(12)}_${code(10)}@example.test`.toLowerCase();

/** Frees the e-mail address of a visit's former guest for a new account, which has no part in that visit. */
export function takeAddressFromGuest(world: World, email: string): void {
  const guest = world.users.find((one) => one.role === 'attendee' && hasEmail(one, email));
  if (guest) guest.email = unknownAddress();
}

/** A user record with everything that belongs to it: vault, notification channel and secrets. */
export function addPerson(world: World, practices: Practice[], person: Person): User {
  const { first, last, role = 'patient', guardian } = person;
  const vault = world.vault.create();
  const isProvider = role === 'physician';
  const name = `${first} ${last}`.trim();
  const doctor = person.gender === 'female' ? 'Dra.' : 'Dr.';
  const obfuscated_id = secret();
  takeAddressFromGuest(world, person.email);
  const user = world.users.add({
    obfuscated_id,
    email: person.email,
    role,
    roles: [],
    prefix: isProvider ? both('Dr.', doctor) : '',
    first_name: first,
    middle_name: '',
    last_name: last,
    suffix: '',
    full_name: name,
    full_name_with_prefix: isProvider ? both(`Dr. ${name}`, `${doctor} ${name}`) : name,
    gender: person.gender,
    dob: person.dob,
    phone_cell: null,
    // Shared with the guardian until the dependant gets an address or pharmacy of their own.
    address_id: guardian?.address_id ?? null,
    pharmacy_id: guardian?.pharmacy_id ?? null,
    timezone: null,
    // Until they choose one, everybody reads the language of their device.
    locale: null,
    primary_practice_id: practices[0]?.id ?? null,
    practice_ids: [],
    practice_handles: [],
    notification_channel: `notifications_${obfuscated_id}`,
    is_dependent: Boolean(guardian),
    creator_user_id: guardian?.id ?? null,
    current_visit_id: null,
    profile_valid: true,
    profile_valid_at: new Date().toISOString(),
    has_mfa_data: false,
    pending_integration: null,
    test_mode: false,
    last_preflight_run: null,
    last_preflight_passed: null,
    card: null,
    preferred_card: null,
    processor_mode: 'alt',
    payment_method_enabled: true,
    eprescribe_enabled: true,
    insurance_enabled: true,
    health_record_enabled_items: ['allergies', 'medications', 'conditions'],
    insurance_last_validated_at: null,
    insurance_validation_result: null,
    enablement_configs: {},
    vault_vault_id: vault,
    vault_health_doc_id: world.vault.add(vault, {}),
    created_at: new Date().toISOString(),
    preferences: [],
    verbiages: [],
    ...(isProvider && { is_available: true, is_schedulable: true, occupied_time: 0 }),
    ...person.more,
  });
  for (const practice of practices) joinPractice(user, practice);
  world.accounts.add({
    id: user.id,
    password: null,
    locked: false,
    failures: 0,
    vault_access_token: secret(),
    vault_access_key: secret(12),
    vault_secret_key: code(32),
  });
  return user;
}
