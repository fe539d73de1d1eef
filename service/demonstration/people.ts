import { code, secret } from '../core/codes';
import type { Practice, Role, User } from '../records';
import type { World } from '../world';

export const PASSWORD = 'Telehealth-1';

/** Who can sign in, and what they are there to show. */
export const ACCOUNTS = [
  ['patient@example.test', 'a patient with two children'],
  ['provider@example.test', 'a provider with patients waiting'],
  ['provider2@example.test', 'a second provider, in a visit'],
  ['frontdesk@example.test', 'the front desk'],
  ['owner@example.test', 'the owner of the practice'],
  ['locked@example.test', 'a locked account'],
] as const;

interface Person {
  first: string;
  last: string;
  email: string;
  role?: Role;
  gender: 'female' | 'male';
  dob: string;
  guardian?: User;
  /** Can't sign in. */
  noAccount?: boolean;
  more?: Partial<User>;
}

export interface People {
  elena: User;
  noah: User;
  lily: User;
  george: User;
  sofia: User;
  hannah: User;
  marcus: User;
  amara: User;
  daniel: User;
  priya: User;
  tomas: User;
}

/** A user record with everything that belongs to it: vault, notification channel and sign-in. */
export function addPerson(world: World, practices: Practice[], person: Person): User {
  const { first, last, role = 'patient', guardian } = person;
  const vault = world.vault.create();
  const isProvider = role === 'physician';
  const obfuscated_id = secret();
  const user = world.users.add({
    obfuscated_id,
    email: person.email,
    role,
    roles: practices.map(({ id }) => ({ role, practice_id: id, rolable_type: 'Practice', rolable_id: id })),
    prefix: isProvider ? 'Dr.' : '',
    first_name: first,
    middle_name: '',
    last_name: last,
    suffix: '',
    full_name: `${first} ${last}`,
    full_name_with_prefix: `${isProvider ? 'Dr. ' : ''}${first} ${last}`,
    gender: person.gender,
    dob: person.dob,
    phone_cell: '2075550142',
    address_id: guardian?.address_id ?? null,
    pharmacy_id: guardian?.pharmacy_id ?? null,
    timezone: null,
    locale: 'en',
    primary_practice_id: practices[0]?.id ?? null,
    practice_ids: practices.map(({ id }) => id),
    practice_handles: practices.map(({ handle }) => handle),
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
  if (!person.noAccount && !guardian) addAccount(world, user, PASSWORD);
  return user;
}

export function addAccount(world: World, user: User, password: string): void {
  world.accounts.add({
    id: user.id,
    password,
    locked: false,
    failures: 0,
    vault_access_token: secret(),
    vault_access_key: secret(12),
    vault_secret_key: code(32),
  });
}

const portrait = (seed: number) => {
  const url = `/media/portraits/${seed}.svg`;
  return { large_url: url, medium_url: url, thumb_url: url, tiny_url: url };
};

export function addPeople(world: World, practice: Practice): People {
  const add = (first: string, last: string, email: string, more: Partial<Person> = {}) =>
    addPerson(world, [practice], {
      first,
      last,
      email: `${email}@example.test`,
      gender: 'female',
      dob: '1986-04-12',
      ...more,
    });
  const provider = (specialty: string, seed: number, away = false): Partial<Person> => ({
    role: 'physician',
    more: { specialty, ...portrait(seed), is_available: !away },
  });

  const amara = add('Amara', 'Osei', 'provider', provider('Family medicine', 1));
  const daniel = add('Daniel', 'Whitlock', 'provider2', {
    ...provider('Family medicine', 2),
    gender: 'male',
  });
  const priya = add('Priya', 'Raman', 'raman', { ...provider('Dermatology', 3), noAccount: true });
  const tomas = add('Tomas', 'Berg', 'berg', {
    ...provider('Internal medicine', 4, true),
    gender: 'male',
    noAccount: true,
  });
  add('Renee', 'Calloway', 'frontdesk', { role: 'advocate' });
  add('Victor', 'Almeida', 'owner', { role: 'owner', gender: 'male' });

  const elena = add('Elena', 'Marsh', 'patient', { more: portrait(5) });
  elena.address_id = world.addresses.add({
    line1: '82 Cove Road',
    line2: 'Apt 3',
    city: 'Portland',
    state: 'ME',
    zip: '04103',
    country_iso: 'US',
    latitude: 43.6831,
    longitude: -70.2884,
  }).id;
  elena.pharmacy_id = world.pharmacies.all()[0]?.id ?? null;
  const child = (first: string, dob: string, gender: Person['gender']) =>
    add(first, 'Marsh', `patient+${first.toLowerCase()}`, { dob, gender, guardian: elena });
  const years = (count: number) => `${new Date().getFullYear() - count}-03-09`;
  const noah = child('Noah', years(9), 'male');
  const lily = child('Lily', years(5), 'female');

  const other = (first: string, last: string, seed: number, more: Partial<Person> = {}) =>
    add(first, last, `${first}.${last}`.toLowerCase(), { noAccount: true, more: portrait(seed), ...more });
  const george = other('George', 'Tanaka', 6, { gender: 'male', dob: '1958-11-02' });
  const sofia = other('Sofia', 'Reyes', 7, { dob: '1997-07-21' });
  const hannah = other('Hannah', 'Cole', 8, { dob: '1979-01-30' });
  const marcus = other('Marcus', 'Lee', 9, { gender: 'male', dob: '1990-09-15' });

  const locked = add('Peter', 'Hale', 'locked', { gender: 'male' });
  world.accounts.get(locked.id)!.locked = true;
  return { elena, noah, lily, george, sofia, hannah, marcus, amara, daniel, priya, tomas };
}
