import { getTraitableID } from '../helpers/record-ids';
import { mapPayloadToKeys, recordEntry } from '../record-table';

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

const traits = () =>
  mapPayloadToKeys<Trait>(getTraitableID, (trait, id, _index, ts) =>
    recordEntry(trait.id === id ? trait : { ...trait, id }, ts),
  );

export const template = { preferences: traits(), verbiages: traits() };
