/*
 * Creates the people of the demonstration in one practice: providers, staff, a mother with her
 * children, and other patients. The inner function add fills in defaults, stores a person through
 * addPerson and sets a password where the address is listed in ACCOUNTS; provider, child and other
 * are shorthands around it. The returned users are what addPatients, addVisits and
 * addPrescriptions go on to work with. Pharmacies should be in the world beforehand, because Elena
 * takes the first one.
 */
import { both, type Wording } from '../core/language';
import { addPerson, type Person } from '../people';
import type { Practice, User } from '../records';
import type { World } from '../world';

export const PASSWORD = 'Telehealth-1';

/** Who can sign in, and what they are there to show. */
export const ACCOUNTS = [
  ['patient@example.test', 'a patient with two children'],
  ['provider@example.test', 'a provider with patients waiting'],
  ['provider2@example.test', 'a second provider, in a visit'],
  ['frontdesk@example.test', 'the front desk'],
  ['owner@example.test', 'the owner of the practice'],
  ['manager@example.test', 'a visit manager, who holds no calls'],
  ['scheduler@example.test', 'a scheduler, who books for others at a desk'],
  ['locked@example.test', 'a locked account'],
  ['family@example.test', 'a parent of three, in two practices'],
  ['clinician@example.test', 'a provider in the same two'],
] as const;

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

/**
 * One SVG serves for the four sizes, since it scales without loss.
 */
export const portrait = (seed: number) => {
  const url = `/media/portraits/${seed}.svg`;
  return { large_url: url, medium_url: url, thumb_url: url, tiny_url: url };
};

export function addPeople(world: World, practice: Practice): People {
  function add(first: string, last: string, name: string, more: Partial<Person> = {}): User {
    const email = `${name}@example.test`;
    // The nested more is merged by hand, because the spread above it would otherwise replace the
    // whole object and lose the default phone number. A person with a guardian gets no number of
    // their own, unless more.more gives one.
    const user = addPerson(world, [practice], {
      first,
      last,
      email,
      gender: 'female',
      dob: '1986-04-12',
      ...more,
      more: { phone_cell: more.guardian ? null : '2075550142', ...more.more },
    });
    // The address has to match an entry of ACCOUNTS exactly. Priya, Tomas and the children aren't
    // listed, so no password is set for them here. The account must exist under the user's id by
    // now.
    if (ACCOUNTS.some(([address]) => address === email)) world.accounts.get(user.id)!.password = PASSWORD;
    return user;
  }
  // Daniel and Tomas spread this and set their gender after it, so that it overrides the default
  // in add. The flag away becomes is_available: false, and only Tomas passes it.
  const provider = (specialty: Wording, seed: number, away = false): Partial<Person> => ({
    role: 'physician',
    more: { specialty, ...portrait(seed), is_available: !away },
  });

  const amara = add('Amara', 'Osei', 'provider', provider(both('Family medicine', 'Medicina familiar'), 1));
  const daniel = add('Daniel', 'Whitlock', 'provider2', {
    ...provider(both('Family medicine', 'Medicina familiar'), 2),
    gender: 'male',
  });
  const priya = add('Priya', 'Raman', 'raman', provider(both('Dermatology', 'Dermatología'), 3));
  const tomas = add('Tomas', 'Berg', 'berg', {
    ...provider(both('Internal medicine', 'Medicina interna'), 4, true),
    gender: 'male',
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
  // This is the id of the record, not its pharmacy_id number. With no pharmacies in the world it
  // becomes null.
  elena.pharmacy_id = world.pharmacies.all()[0]?.id ?? null;
  // Elena must have been added first, as she is the guardian. The address is a variant of hers:
  // Noah's begins with patient+noah.
  const child = (first: string, dob: string, gender: Person['gender']) =>
    add(first, 'Marsh', `patient+${first.toLowerCase()}`, { dob, gender, guardian: elena });
  // The age is reached on 9 March. In 2030, years(9) gives 2021-03-09, so until that day Noah is
  // still 8.
  const years = (count: number) => `${new Date().getFullYear() - count}-03-09`;
  const noah = child('Noah', years(9), 'male');
  const lily = child('Lily', years(5), 'female');

  // The names make up the address, so George Tanaka's begins with george.tanaka. A nested more in
  // the last argument would replace the portrait, not add to it.
  const other = (first: string, last: string, seed: number, more: Partial<Person> = {}) =>
    add(first, last, `${first}.${last}`.toLowerCase(), { more: portrait(seed), ...more });
  const george = other('George', 'Tanaka', 6, { gender: 'male', dob: '1958-11-02' });
  const sofia = other('Sofia', 'Reyes', 7, { dob: '1997-07-21' });
  const hannah = other('Hannah', 'Cole', 9, { dob: '1979-01-30' });
  const marcus = other('Marcus', 'Lee', 8, { gender: 'male', dob: '1990-09-15' });

  const locked = add('Peter', 'Hale', 'locked', { gender: 'male' });
  // Locked after add has set the password, so it is the lock, and not a wrong password, that keeps
  // this account out.
  world.accounts.get(locked.id)!.locked = true;
  add('Nina', 'Sorensen', 'manager', { role: 'visit_manager' });
  add('Ingrid', 'Holm', 'scheduler', { role: 'scheduler' });
  return { elena, noah, lily, george, sofia, hannah, marcus, amara, daniel, priya, tomas };
}
