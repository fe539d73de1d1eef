import { langTerm } from '@/language';
import { getPractice } from '../core/people';
import { createTraitSelectors, type Owners, type ValueLike } from '../core/trait-levels';
import { getTraitableID } from '../helpers/record-ids';
import { PREFERENCE_DEFAULTS, type PreferenceName } from '../preference-defaults';
import { type Reference, recordAt } from '../read-table';
import { mapPayloadToKeys, recordEntry } from '../record-table';
import type { StoreState } from '../state';
import type { Practice } from './practices';
import type { User } from './users';

/** A named value of a practice, user, visit or visit type: a setting (preference) or a text (verbiage). */
export interface Trait {
  /** The record's key in its table, such as "Practice:12:chat_enabled". */
  id?: string;
  /** "Practice", "User", "Visit" or "VisitType". */
  owner_type: string;
  owner_id: number;
  name: string;
  value?: unknown;
}

export type Preference = Trait;
export type Verbiage = Trait;

const traitTable = () =>
  mapPayloadToKeys<Trait>(getTraitableID, (trait, id, _index, ts) =>
    recordEntry(trait.id === id ? trait : { ...trait, id }, ts),
  );

export const template = { preferences: traitTable(), verbiages: traitTable() };

export const {
  all: getAllPreferences,
  map: getPreferences,
  practiceList: getPracticePreferences,
  userList: getUserPreferences,
  visitList: getVisitPreferences,
  practiceTrait: getPracticePreference,
  userTrait: getUserPreference,
  visitTrait: getVisitPreference,
  practiceValue,
  userValue,
  value: anyValue,
} = createTraitSelectors('preferences');

type Fallback<Name extends PreferenceName> = (typeof PREFERENCE_DEFAULTS)[Name];
type Value<Name extends PreferenceName> = ValueLike<Fallback<Name>>;

/** The value of a preference, or its default where it has none. */
export const getPracticePreferenceValue = <Name extends PreferenceName>(
  state: StoreState,
  name: Name,
  fallback: Fallback<Name> = PREFERENCE_DEFAULTS[name],
  practice?: Reference<Practice>,
): Value<Name> => practiceValue(state, name, fallback, practice);

export const getUserPreferenceValue = <Name extends PreferenceName>(
  state: StoreState,
  name: Name,
  fallback: Fallback<Name> = PREFERENCE_DEFAULTS[name],
  practice?: Reference<Practice>,
  user?: Reference<User>,
): Value<Name> => userValue(state, name, fallback, practice, user);

export const getPreferenceValue = <Name extends PreferenceName>(
  state: StoreState,
  name: Name,
  fallback: Fallback<Name> = PREFERENCE_DEFAULTS[name],
  ...owners: Owners
): Value<Name> => anyValue(state, name, fallback, ...owners);

/** @alias */
export const getVisitPreferenceValue = getPreferenceValue;

export const {
  all: getAllVerbiages,
  map: getVerbiages,
  practiceList: getPracticeVerbiages,
  userList: getUserVerbiages,
  visitList: getVisitVerbiages,
  practiceTrait: getPracticeVerbiage,
  userTrait: getUserVerbiage,
  visitTrait: getVisitVerbiage,
  practiceValue: getPracticeVerbiageValue,
  userValue: getUserVerbiageValue,
  value: getVerbiageValue,
  value: getVisitVerbiageValue,
} = createTraitSelectors('verbiages');

export const getPreferenceByID = (state: StoreState, id: string) => recordAt(state.data.preferences, id);

/** The insurance kinds that a practice accepts, the current one when none is given; false when it accepts none. */
export function practiceAcceptsInsurance(
  state: StoreState,
  practice?: Reference<Practice>,
): ('manual' | 'supported')[] | false {
  const kinds = (['manual', 'supported'] as const).filter((kind) =>
    getPracticePreferenceValue(state, `accept_${kind}_insurance`, undefined, practice),
  );
  return kinds.length > 0 && kinds;
}

/** The terms that a patient of the practice accepts; nothing when it has none of its own. */
export function getPracticeTOS(state: StoreState, reference: Reference<Practice>) {
  const practice = getPractice(state, reference);
  if (!practice?.custom_terms) return undefined;
  const practiceName = practice.name || "practice's";
  return {
    terms:
      getPracticeVerbiageValue(state, 'custom_tos', '') ||
      langTerm('custom_terms', { practiceName, handle: practice.handle }),
    validateMessage: langTerm('you_must_accept_practice_name_terms_of_use', { practiceName }),
  };
}
