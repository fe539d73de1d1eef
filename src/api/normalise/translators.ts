/*
 * Brings nested answers for accounts, practices, visits, pharmacies and prescriptions into flat
 * lists. Each translator wraps the answer in an engine, gathers records from the paths where they
 * may stand, and drops nulls; most lists are then reduced to one record for each ID. Since later
 * records are laid over earlier ones, the order in which lists are passed decides which value
 * wins. The user translator passes its own result through the practice translator and merges the
 * two. The last functions serve callers too: one merges translated answers, the other renames
 * members for requests.
 */
import { langTerm } from '@/language';
import {
  type Address,
  getTraitableID,
  isProviderUser,
  type NotificationChannel,
  type Pharmacy,
  type Practice,
  type Prescription,
  type Trait,
  type User,
  type Visit,
} from '@/store';
import { get, isPlainObject, noe, TranslatorEngine } from '@/utils';
import { mergeRecords } from './merge';
import { inVault, type PHIReference, phiForUser, phiOfVisit } from './phi';
import type { ResponseMeta } from './tables';

/*
 * Some routes still answer in an older, nested form. These functions make the same flat tables of it that
 * the other answers come in.
 */

function engineFor(answer: unknown): TranslatorEngine {
  // Only null and undefined are refused. An object without the expected paths gives empty lists.
  if (answer == null) throw new TypeError('Can not translate invalid data');
  return new TranslatorEngine(answer);
}

/** One record for each id: what a later one says is laid over the earlier. */
const onePerID = <T extends object>(...lists: (readonly (T | null)[] | null | undefined)[]): T[] =>
  new TranslatorEngine()
    .join<T | null>(...lists)
    .filter()
    .collapse('id', mergeRecords)
    .value();

/** A pharmacy as the screens use it. */
export interface TranslatedPharmacy extends Omit<Pharmacy, WirePharmacyName> {
  /** In decimal degrees; not a number when unknown. */
  location: { lat: number; lng: number };
}

/**
 * The names that translation takes off a pharmacy, so that a value does not stand under two names.
 */
type WirePharmacyName = 'address1' | 'address2' | 'zip_code' | 'store_name' | 'pharmacy_id' | 'lat' | 'lng';
type WirePharmacy = Pharmacy & { zipCode?: string | null };

/**
 * Can be applied to a pharmacy that is translated already. Each wire name falls back to the
 * translated one, by `||` so that an empty text falls back too. Coordinates are parsed from text,
 * "33.4" to 33.4; with neither `lat` nor an earlier location both become NaN.
 */
function translatePharmacy(pharmacy: WirePharmacy): TranslatedPharmacy {
  const { address1, address2, zip_code, zipCode, store_name, pharmacy_id, lat, lng, ...rest } = pharmacy;
  return {
    ...rest,
    line1: address1 || rest.line1,
    line2: address2 || rest.line2,
    zip: zip_code || zipCode || rest.zip,
    name: store_name || rest.name,
    location:
      lat == null && rest.location
        ? rest.location
        : { lat: Number.parseFloat(String(lat)), lng: Number.parseFloat(String(lng)) },
    dosespot_pharmacy_id: pharmacy_id || rest.dosespot_pharmacy_id,
  };
}

export function translateGetPharmaciesResponse(answer: unknown): { pharmacies: TranslatedPharmacy[] } {
  const pharmacies = engineFor(answer).select<WirePharmacy | null>('pharmacies').filter();
  return { pharmacies: pharmacies.map(translatePharmacy).value() };
}

/** Users and prescriptions carry their pharmacy inside; the answer lists others beside them. */
function pharmaciesOf(
  engine: TranslatorEngine,
  owners: { pharmacy?: Pharmacy | null }[],
): TranslatedPharmacy[] {
  // The owners' pharmacies go first, so an entry of the answer's own list is laid over them.
  // Merging comes before translating, while all records still use the wire names.
  const own = owners.map((owner) => owner.pharmacy ?? null);
  return onePerID<WirePharmacy>(own, engine.select<WirePharmacy>('pharmacies').value()).map(
    translatePharmacy,
  );
}

type OlderUser = User & { practices?: OlderPractice[] | null; dependents?: User[] | null };
/**
 * An older practice may hold one address, a list of them, or only an ID.
 */
type OlderPractice = Practice & {
  addresses?: Address[] | null;
  address_id?: number | null;
  address_ids?: number[];
  members_meta?: User[] | null;
};

export interface TranslatedPractices {
  /**
   * The main practice, as the same object that stands in `practices`; undefined when the answer
   * names none.
   */
  practice?: OlderPractice;
  practices: OlderPractice[];
  addresses: Address[];
  users: User[];
  preferences: Trait[];
  verbiages: Trait[];
}

export interface TranslatedUser extends TranslatedPractices {
  /** The signed-in account as it came. */
  currentUser?: User;
  pharmacies: TranslatedPharmacy[];
  phi: PHIReference[];
  channels: NotificationChannel[];
  hasMfaData: boolean;
}

/** The last record's traits come first, each list in its own order. */
const traitsOf = (
  records: Partial<Record<'preferences' | 'verbiages', Trait[] | null>>[],
  kind: 'preferences' | 'verbiages',
) => [...records].reverse().flatMap((record) => record[kind] ?? []);

/**
 * Works in two passes. The first collects people and what is nested in them; the second gives the
 * collected practices their address IDs and their traits an owner.
 */
export function translateGetUserResponse(answer: unknown): TranslatedUser {
  const engine = engineFor(answer);
  // Joins what stands at the given paths into one list, without the nulls. A path that the answer
  // lacks adds nothing.
  const list = <T>(...paths: string[]) =>
    engine
      .join<T | null>(...paths)
      .filter()
      .value() as T[];

  // The order is that of precedence: a dependant nested in `current_user` is laid over the same
  // one listed beside it.
  const users = list<OlderUser>(
    'current_user',
    'user',
    'dependent',
    'dependents',
    'current_user.dependent',
    'current_user.dependents',
    'patients',
  );
  const practices = onePerID(...users.map((user) => user.practices));
  // Users stand last so that `traitsOf`, which reverses the records, puts their traits before
  // those of the practices.
  const owners = [...practices, ...users];
  const signedIn = list<User>('current_user', 'user')[0];
  // The signed-in person may be among the members. Their account is laid over the member entry
  // here, because physicians come after users in the merge below and would otherwise win with the
  // lesser record.
  const physicians = onePerID(list<User>('practice_members', 'members'))
    .filter((member) => member.role === 'physician')
    .map((member) => (member.id === signedIn?.id ? { ...member, ...signedIn } : member));

  const translated = {
    currentUser: get<User>(answer, 'current_user'),
    practices,
    addresses: onePerID(list<Address>('addresses', 'address')),
    pharmacies: pharmaciesOf(engine, users),
    // The first ten characters are the day of birth, whatever time zone the rest speaks of.
    users: onePerID<User>(users, physicians).map((user) =>
      user.dob ? { ...user, dob: user.dob.slice(0, 10) } : user,
    ),
    preferences: [...traitsOf(owners, 'preferences'), ...list<Trait>('preferences')],
    verbiages: [...traitsOf(owners, 'verbiages'), ...list<Trait>('verbiages')],
    phi: onePerID(inVault(users.map(phiForUser))),
    channels: onePerID(...users.map((user) => user.notification_channels)),
    hasMfaData: !noe(get(answer, 'mfa_data')),
  };
  // The second pass reads the `practices` and `addresses` just made: practice 5 with address 50
  // gets `address_ids` of [50]. No single `practice` is in that input, so nothing is filled in
  // from a main one.
  return mergeTranslatedResponses(translated, translateGetPracticesResponse(translated));
}

/** Every practice gets what only the main practice of the answer says, and its traits under its own id. */
export function translateGetPracticesResponse(answer: unknown): TranslatedPractices {
  const engine = engineFor(answer);
  const primary = get<OlderPractice>(answer, 'practice');
  // The main practice comes first; if the list names it again, the two become one record below.
  const received = engine.join<OlderPractice>('practice', 'practices').value().flat().filter(Boolean);
  const addresses = onePerID(
    engine.select<Address>('addresses').value(),
    ...received.map((practice) => addressesOf(practice)),
  );
  const traits = (practice: OlderPractice, kind: 'preferences' | 'verbiages') =>
    [...(primary?.[kind] ?? []), ...(practice[kind] ?? [])].map((trait) => {
      // The owner has to be replaced before the ID is made, as the ID contains it:
      // "Practice:1:chat" becomes "Practice:2:chat". The trait itself is copied, so the main
      // practice keeps its own.
      const own = { ...trait, owner_id: practice.id };
      return { ...own, id: getTraitableID(own) };
    });

  const practices = onePerID(
    received.map((practice) => {
      // Only members that the practice lacks are filled in; one that it gives as null stays null.
      // The nested addresses are taken off, since they are in `addresses` and the practice names
      // them by ID.
      const { address, addresses: several, ...rest } = { ...primary, ...practice };
      const address_id = practice.addresses?.[0]?.id ?? practice.address_id;
      return {
        ...rest,
        // Left out when unknown, since an empty one would replace the address that the store has.
        ...(address_id ? { address_id } : {}),
        address_ids: addressesOf(practice).map(({ id }) => id),
        preferences: traits(practice, 'preferences'),
        verbiages: traits(practice, 'verbiages'),
      };
    }),
  );
  // Members come after practices, so their traits are first in the joined lists.
  const owners = [...practices, ...engine.select<User>('members').filter().value()];
  // Those in `members_meta` get the role of physician here, whatever role they came with.
  return {
    addresses,
    users: practices.flatMap((practice) =>
      (practice.members_meta ?? []).map((member) => ({ ...member, role: 'physician' })),
    ),
    practice: primary && practices.find((practice) => practice.id === primary.id),
    practices,
    preferences: traitsOf(owners, 'preferences'),
    verbiages: traitsOf(owners, 'verbiages'),
  };
}

/**
 * The listed addresses, then the single one. The table and `address_ids` are both made with this,
 * so an ID in the one has its record in the other.
 */
const addressesOf = (practice: OlderPractice): Address[] =>
  [...(practice.addresses ?? []), practice.address].filter((address) => address != null);

export interface TranslatedVisits {
  visits: Visit[];
  users: User[];
  addresses: Address[];
  pharmacies: TranslatedPharmacy[];
  phi: PHIReference[];
  meta?: ResponseMeta;
}

/**
 * Addresses, pharmacies and health documents are taken from all users, providers included; only
 * the list of users leaves providers out.
 */
function translateGetVisitsResponse(answer: unknown): TranslatedVisits {
  const engine = engineFor(answer);
  const users = usersOfVisits(engine);
  const visits = engine
    .select<Visit>(noe(get(answer, 'visits')) ? 'visit' : 'visits')
    .filter()
    .value();
  return {
    visits,
    users: withoutProviders(users),
    addresses: onePerID(
      users.map((user) => user.address ?? null),
      engine.select<Address>('addresses').value(),
    ),
    pharmacies: pharmaciesOf(engine, users),
    phi: onePerID(inVault([...users.map(phiForUser), ...visits.flatMap(phiOfVisit)])),
    meta: get(answer, 'meta'),
  };
}

export function translateGetVisitResponse(answer: unknown): TranslatedVisits & { visit?: Visit } {
  const translated = translateGetVisitsResponse(answer);
  // Undefined when the answer has no visit.
  return { ...translated, visit: translated.visits[0] };
}

export function translateScheduledVisitsResponse(
  answer: unknown,
): Pick<TranslatedVisits, 'visits' | 'users' | 'meta'> {
  const engine = engineFor(answer);
  // The order of these names is the order of the result, whatever the order in the answer.
  // `aasm_state` becomes `state`, and a visit without it keeps the `state` it has.
  const visits = engine
    .join<(Visit & { aasm_state?: string }) | null>(
      'scheduled',
      'scheduling',
      'impending',
      'unsubmitted',
      'unscheduled',
    )
    .filter()
    .map(({ aasm_state, ...visit }) => ({ ...visit, state: aasm_state ?? visit.state }));
  return {
    visits: visits.value(),
    users: withoutProviders(usersOfVisits(engine)),
    meta: get(answer, 'meta'),
  };
}

function usersOfVisits(engine: TranslatorEngine): OlderUser[] {
  const users = engine.select<OlderUser | null>('users').filter().value();
  // Dependants go first so that a user's own entry is laid over the one nested in somebody else's.
  return onePerID<OlderUser>(...users.map((user) => user.dependents), users);
}

/** The answers hold only a part of a provider's record, which must not replace the whole one. */
const withoutProviders = (users: OlderUser[]): User[] =>
  users
    .filter((user) => !isProviderUser(user))
    .map(({ dependents, practices, address, ...user }) => {
      // The nested address gives way to its ID; without one the user's own `address_id` is kept.
      const members = Object.entries({ ...user, address_id: address?.id ?? user.address_id });
      // Null and undefined members are left out, while false, zero and empty text stay.
      return { ...Object.fromEntries(members.filter(([, value]) => value != null)), id: user.id } as User;
    });

export interface TranslatedPrescriptions {
  pharmacies: TranslatedPharmacy[];
  /** Goes into the session: the prescriptions of the visit being charted. */
  visit: {
    prescription: {
      savedPrescription: Prescription[];
      submittedPrescription: Prescription[];
      savedPrescriptionIDs: number[];
    };
  };
}

const SAVED = ['Entered', 'Edited'];
/**
 * A status in neither list, such as "Deleted", keeps a prescription out of the result.
 */
const SUBMITTED = ['eRxSent', 'Sending', 'PharmacyVerified', 'Error'];

export function translatePrescriptionResponse(answer: unknown): TranslatedPrescriptions {
  const engine = engineFor(answer);
  const prescriptions = engine
    .select<(Prescription & { status?: string | null; is_dme?: boolean; pharmacy?: Pharmacy }) | null>(
      'prescriptions',
    )
    .filter()
    .value();
  // `is_dme` decides only when there is no status: such an item counts as saved, one with neither
  // is dropped.
  const isSaved = ({ status, is_dme }: (typeof prescriptions)[number]) =>
    status == null ? Boolean(is_dme) : SAVED.includes(status);
  // Sorting must use the status as received, which is then replaced by the one word for its group.
  const savedPrescription = prescriptions.filter(isSaved).map((item) => ({ ...item, status: 'saved' }));
  const submittedPrescription = prescriptions
    .filter((item) => SUBMITTED.includes(item.status ?? ''))
    .map((item) => ({
      ...item,
      status: 'submitted',
      // A failed prescription without a reason would read as sent.
      ...(item.status === 'Error' && {
        error_message: item.error_message || langTerm('prescription_failed_without_reason'),
      }),
    }));
  return {
    pharmacies: pharmaciesOf(engine, prescriptions),
    visit: {
      prescription: {
        savedPrescription,
        submittedPrescription,
        savedPrescriptionIDs: savedPrescription.map(({ id }) => id).filter((id) => id != null),
      },
    },
  };
}

/** Several translated answers in one: lists of the same name are joined, one record for each id. */
export function mergeTranslatedResponses<A extends object, B extends object>(first: A, second: B): A & B;
export function mergeTranslatedResponses(...answers: (object | null | undefined)[]): Record<string, unknown>;
/**
 * Lists of users 1, 2 and 2, 3 become one list with a single record each for 1, 2 and 3. Null
 * answers are skipped. Any other value of a later answer replaces the earlier, even when it is
 * undefined.
 */
export function mergeTranslatedResponses(...answers: (object | null | undefined)[]): Record<string, unknown> {
  const merged: Record<string, unknown> = {};
  for (const answer of answers) {
    if (Array.isArray(answer)) throw new TypeError('Do not know how to merge an array response');
    for (const [name, value] of Object.entries(answer ?? {})) {
      const before = merged[name];
      // A single value joins the list as one more record, and a null one is filtered out. The
      // first list of a name is stored as it is and reduced only when a second value arrives.
      if (Array.isArray(before)) merged[name] = onePerID(before, [value].flat());
      else if (isPlainObject(value)) merged[name] = { ...(before as object), ...value };
      else merged[name] = value;
    }
  }
  return merged;
}

/**
 * May answer several members for one, or null to leave the member out.
 */
type MemberTranslator = (name: string, value: unknown) => Record<string, unknown> | null | undefined;

/** "userID" becomes "user_id". Members whose names begin with "_" are dropped. */
export function defaultKeyNameTranslator<T extends object | null | undefined>(
  record: T,
  translateMember?: MemberTranslator,
): T extends object ? Record<string, unknown> : T;
export function defaultKeyNameTranslator(
  record: object | null | undefined,
  translateMember: MemberTranslator = (name, value) => ({ [toSnakeCase(name)]: value }),
): Record<string, unknown> | null | undefined {
  // Nothing stays nothing, so an optional part of a request can be passed without a check.
  if (record == null) return record;
  const members = Object.entries(record).filter(([name]) => !name.startsWith('_'));
  // Only the outer names change, not those of nested objects. If two members end up with the same
  // name, the later one wins.
  return Object.assign({}, ...members.map(([name, value]) => translateMember(name, value)));
}

/**
 * "visitTypeID" first becomes "visit_type_iD", since the "D" has no unused letter before it to
 * match; the second step then lowers the "ID" part. Names already in this form pass unchanged.
 */
const toSnakeCase = (name: string) =>
  name
    .replace(/([^_])([A-Z])/g, (_, before, letter) => `${before}_${letter.toLowerCase()}`)
    .replace(/_id/i, '_id');
