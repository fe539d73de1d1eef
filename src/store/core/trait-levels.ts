/*
 * Selectors of one kind of trait, answered as lists, as single traits or as plain values. Each
 * call turns its optional owners into ids with `resolveOwners`, and `levels` then fetches one
 * table of names per level: three from the grouped trait table, the visit type's from its own
 * record. `find`, `readValue` and `overlay` settle which level wins. An unchanged level has to
 * come back as the same table object, because the memoized functions compare their arguments by
 * reference.
 */
import { lruMemoize } from 'reselect';
import { get, isBlank } from '@/utils';
import { isPatientUser } from '../helpers/user-roles';
import { mapToArray, type Reference } from '../read-table';
import type { RecordTable } from '../record-table';
import type { Practice } from '../records/practices';
import type { Trait } from '../records/traits';
import type { User } from '../records/users';
import type { VisitType } from '../records/visit-types';
import type { Visit } from '../records/visits';
import { createSelector } from '../selector';
import type { StoreState } from '../state';
import type { ID } from '../template';
import { getCurrentPracticeID, getCurrentUserID, getUser } from './people';
import { getCurrentVisitTypeID, getVisitType } from './visit-types';
import { getCurrentVisitID, getVisit } from './visits';

/** Whose traits are wanted: the current ones where left out, none of a level where -1. */
export type Owners = [
  practice?: Reference<Practice>,
  user?: Reference<User>,
  visit?: Reference<Visit>,
  visitType?: Reference<VisitType>,
];

/** Traits by name. */
type Traits = Readonly<Record<string, Trait | undefined>>;
/**
 * The order is the precedence. `find` searches from the front, `overlay` assigns from the back,
 * and callers pick levels by position, so a reordering has to be made in all of them.
 */
type Levels = [user: Traits, visitType: Traits, visit: Traits, practice: Traits];

/** What a value is taken for, going by the caller's default. */
export type ValueLike<Fallback> = Fallback extends null | undefined
  ? unknown
  : Fallback extends boolean
    ? boolean
    : Fallback extends number
      ? number
      : Fallback extends string
        ? string
        : Fallback;

/**
 * Without a prototype, a name such as "constructor" finds nothing. Being one shared object, it
 * also keeps the memoized results for owners that have no traits.
 */
const NONE: Traits = Object.create(null);

/**
 * The selectors of one kind of trait. Of a name that is set at several levels the user's trait wins, then the
 * visit type's, the visit's and the practice's. A blank value wins too, and then gives the caller's default.
 */
export function createTraitSelectors(kind: 'preferences' | 'verbiages') {
  const all = createSelector(
    (state: StoreState): RecordTable<Trait> => state.data[kind],
    (table) => mapToArray(table),
  );
  // No owner is an input here, so one grouping serves every combination of owners.
  const getByOwner = createSelector(all, groupByOwner);

  function levels(state: StoreState, owners: Owners): Levels {
    const { practice, user, visit, visitType } = resolveOwners(state, owners);
    // A `Map` compares keys without converting them: the id 5 doesn't find traits stored under
    // '5'.
    const ownedBy = (type: string, id: unknown) => getByOwner(state).get(type)?.get(id) ?? NONE;
    return [
      ownedBy('user', user),
      byName(getVisitType(state, visitType)?.[kind]),
      ownedBy('visit', visit),
      ownedBy('practice', practice),
    ];
  }

  // Later sources overwrite earlier ones, hence the reverse order. The levels come as four
  // arguments because the array around them is new on each call and would never match the cache.
  // `lruMemoize` keeps one result by default, so calls that alternate between owners build a new
  // object each time.
  const overlay = lruMemoize(
    (...[user, visitType, visit, practice]: Levels): Record<string, Trait> =>
      Object.assign({}, practice, visit, visitType, user),
  );
  // Practice and user have a cache each, so that reading one list doesn't push out the other.
  const listPractice = lruMemoize(toList);
  const listUser = lruMemoize(toList);
  // Leaves out what a stronger level overrides: if the visit sets "a" and "b" and the user sets
  // "a", only "b" is listed. The practice is weaker than the visit and needs no check.
  const listVisit = lruMemoize((user: Traits, visitType: Traits, visit: Traits) =>
    toList(visit).filter(({ name }) => !user[name] && !visitType[name]),
  );

  /** The practice's own traits alone. */
  const practiceLevel = (state: StoreState, practice?: Reference<Practice>) =>
    levels(state, [practice, -1, -1, -1]);
  /** The user's traits over the practice's. */
  const userLevels = (state: StoreState, practice?: Reference<Practice>, user?: Reference<User>) => {
    // The visit is left out rather than given as -1: for a patient, `resolveOwners` needs the
    // current visit to find the clinician whose traits apply.
    const [ofUser, , , ofPractice] = levels(state, [practice, user]);
    return [ofUser, ofPractice];
  };

  return {
    all,
    map: (state: StoreState, ...owners: Owners) => overlay(...levels(state, owners)),

    practiceList: (state: StoreState, practice?: Reference<Practice>) =>
      listPractice(practiceLevel(state, practice)[3]),
    userList: (state: StoreState, practice?: Reference<Practice>, user?: Reference<User>) =>
      listUser(userLevels(state, practice, user)[0]!),
    visitList: (
      state: StoreState,
      practice?: Reference<Practice>,
      user?: Reference<User>,
      visit?: Reference<Visit>,
    ) => {
      const [ofUser, ofVisitType, ofVisit] = levels(state, [practice, user, visit]);
      return listVisit(ofUser, ofVisitType, ofVisit);
    },

    practiceTrait: (state: StoreState, name: string, practice?: Reference<Practice>) =>
      find(practiceLevel(state, practice), name),
    userTrait: (state: StoreState, name: string, practice?: Reference<Practice>, user?: Reference<User>) =>
      find(userLevels(state, practice, user), name),
    visitTrait: (
      state: StoreState,
      name: string,
      practice?: Reference<Practice>,
      user?: Reference<User>,
      visit?: Reference<Visit>,
    ) => find(levels(state, [practice, user, visit]), name),

    // Without a fallback `F` is `undefined`, which makes the result `unknown`: the caller has to
    // narrow it.
    practiceValue: <F = undefined>(
      state: StoreState,
      name: string,
      fallback?: F,
      practice?: Reference<Practice>,
    ) => readValue(practiceLevel(state, practice), name, fallback),
    userValue: <F = undefined>(
      state: StoreState,
      name: string,
      fallback?: F,
      practice?: Reference<Practice>,
      user?: Reference<User>,
    ) => readValue(userLevels(state, practice, user), name, fallback),
    value: <F = undefined>(state: StoreState, name: string, fallback?: F, ...owners: Owners) =>
      readValue(levels(state, owners), name, fallback),
  };
}

/**
 * Tests whether the trait exists, not what its value is, so a trait with a blank value still ends
 * the search.
 */
const find = (levels: readonly Traits[], name: string) => levels.find((traits) => traits[name])?.[name];

/** A name can go on into the value: "video_solution.video_provider". */
function readValue<F>(levels: readonly Traits[], path: string, fallback: F | undefined): ValueLike<F> {
  // Cuts at the first character that isn't a word character: "a.b.c" gives the name "a" and the
  // member "b.c", while "a" alone has no member.
  const [, name = '', member] = /^(\w*)(?:\W(.*))?$/s.exec(path) ?? [];
  const value = find(levels, name)?.value;
  const wanted = member ? get(value, member) : value;
  // The blank test comes after the member was read, so a member missing from the winning trait
  // gives the fallback; weaker levels aren't asked for it. The cast checks nothing at run time: a
  // stored '5' stays a string even where the fallback is a number.
  return (isBlank(wanted) ? fallback : wanted) as ValueLike<F>;
}

const toList = (traits: Traits) => Object.values(traits) as Trait[];

/**
 * Keyed by the array itself, so the same list gives the same table and an entry can go when its
 * list does. A list changed in place would keep its old table; it has to be replaced.
 */
const lookups = new WeakMap<readonly Trait[], Traits>();

/** The traits that a visit type carries itself. */
function byName(list: readonly Trait[] | null | undefined): Traits {
  if (!list) return NONE;
  let traits = lookups.get(list);
  if (!traits) {
    // Empty entries are skipped, and of two traits with one name the later wins.
    traits = Object.assign(
      Object.create(null),
      ...list.filter(Boolean).map((trait) => ({ [trait.name]: trait })),
    );
    lookups.set(list, traits!);
  }
  return traits!;
}

/**
 * Builds type, then owner id, then name: a trait "a" of type "User" and owner 7 ends up at
 * `get('user').get(7).a`. A later trait with the same three replaces the earlier one.
 */
function groupByOwner(traits: readonly Trait[]) {
  const groups = new Map<string, Map<unknown, Record<string, Trait>>>();
  for (const trait of traits) {
    // `levels` asks in small letters, so the stored type has to be lowered to match.
    const type = String(trait.owner_type).toLowerCase();
    if (!groups.has(type)) groups.set(type, new Map());
    const owners = groups.get(type)!;
    if (!owners.has(trait.owner_id)) owners.set(trait.owner_id, Object.create(null));
    owners.get(trait.owner_id)![trait.name] = trait;
  }
  return groups;
}

/**
 * The ids of the owners. For a patient the user level belongs to the clinician of the visit in question; a
 * patient's own traits never count.
 */
function resolveOwners(state: StoreState, [practice, user, visit, visitType]: Owners) {
  // Comes first because the patient case below looks up this visit. -1 isn't nullish, so it passes
  // `??` and keeps a level empty.
  const visitID = idOf(visit) ?? getCurrentVisitID(state);
  let userID = idOf(user) ?? getCurrentUserID(state);
  // A visit that isn't found, or has no clinician, gives -1 and so no user level, rather than the
  // patient's own.
  if (isPatientUser(getUser(state, userID))) userID = getVisit(state, visitID)?.preferred_physician_id ?? -1;
  return {
    practice: idOf(practice) ?? getCurrentPracticeID(state),
    user: userID,
    visit: visitID,
    visitType: idOf(visitType) ?? getCurrentVisitTypeID(state),
  };
}

function idOf(owner: Reference<{ id: ID }>): ID | undefined {
  // `undefined` stands for the current owner, and 0, null and '' count as left out too. A record
  // without an id gives -1 instead, so it never picks up the current owner's traits.
  if (!owner) return undefined;
  return typeof owner === 'object' ? (owner.id ?? -1) : owner;
}
