/*
 * Answers drug searches from a fixed catalogue and keeps each user's favourite prescriptions. The
 * catalogue is flattened once, on loading, into one record per strength, and the lookups by id or
 * by name and strength read those records. A client narrows its choice in steps: quick search
 * gives names, strength search gives the strengths of one name, and select gives the full record.
 * Favourites live in a table of the world and are matched to the user who saved them.
 */
import { OK, type Routes } from '../core/calls';
import { number, required, text } from '../core/input';
import { both } from '../core/language';
import { missing, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';

/** The dispense units of these drugs and of common supplies, by their ids. */
export const UNIT_NAMES: Record<number, string> = {
  4: 'Capsule',
  8: 'Gram',
  11: 'Kit',
  15: 'Milliliter',
  26: 'Tablet',
  32: 'Each',
  76: 'Strip',
  90: 'Lancet',
};

/** Name with delivery form, dispense unit, and each strength with its schedule: 0 unless it is controlled. */
const CATALOGUE: [string, number, Record<string, number>][] = [
  ['Acetaminophen-Codeine (oral - tablet)', 26, { '300 mg-30 mg': 3, '300 mg-60 mg': 3 }],
  ['Albuterol (inhalation - aerosol)', 8, { '90 mcg/inh': 0 }],
  ['Alprazolam (oral - tablet)', 26, { '0.25 mg': 4, '0.5 mg': 4 }],
  ['Amlodipine (oral - tablet)', 26, { '2.5 mg': 0, '5 mg': 0, '10 mg': 0 }],
  ['Amoxicillin (oral - capsule)', 4, { '250 mg': 0, '500 mg': 0 }],
  ['Amoxicillin (oral - suspension)', 15, { '250 mg/5 mL': 0, '400 mg/5 mL': 0 }],
  ['Atorvastatin (oral - tablet)', 26, { '10 mg': 0, '20 mg': 0, '40 mg': 0 }],
  ['Azithromycin (oral - tablet)', 26, { '250 mg': 0, '500 mg': 0 }],
  ['Benzonatate (oral - capsule)', 4, { '100 mg': 0, '200 mg': 0 }],
  ['Cetirizine (oral - tablet)', 26, { '5 mg': 0, '10 mg': 0 }],
  ['Hydrocortisone (topical - cream)', 8, { '1%': 0, '2.5%': 0 }],
  ['Ibuprofen (oral - tablet)', 26, { '400 mg': 0, '600 mg': 0 }],
  ['Lisinopril (oral - tablet)', 26, { '5 mg': 0, '10 mg': 0, '20 mg': 0 }],
  ['Metformin (oral - tablet)', 26, { '500 mg': 0, '850 mg': 0 }],
  ['Oxycodone (oral - tablet)', 26, { '5 mg': 2, '10 mg': 2 }],
];

/** One record for each strength of each drug. */
const DRUGS = CATALOGUE.flatMap(([name, dispense_unit_id, strengths], drug) =>
  Object.entries(strengths).map(([strength, schedule], index) => ({
    name,
    strength,
    dispense_unit_id,
    schedule: String(schedule),
    lexi_gen_product_id: 1000 + 10 * drug + index,
    lexi_drug_syn_id: 2000 + drug,
    lexi_synonym_type_id: 59,
  })),
);

/**
 * Ids come from positions in the catalogue: 1000 + 10 × drug + strength, both counted from 0.
 * Alprazolam is drug 2 and 0.5 mg its strength 1, which gives 1021. A drug inserted in the middle
 * therefore shifts the ids of those after it, and an eleventh strength would collide with the next
 * drug. The result is undefined when no id matches.
 */
export const findDrugByID = (productID: unknown) =>
  DRUGS.find(({ lexi_gen_product_id }) => lexi_gen_product_id === number(productID));

/**
 * Both parts must match exactly, including case and the delivery form in brackets, as the search
 * routes return them.
 */
export const findDrug = (name: string, strength: string) =>
  DRUGS.find((drug) => drug.name === name && drug.strength === strength);

/** "Lisinopril 10 mg tablet": orders name their drug with its strength, unlike the drug search. */
export const getOrderedName = ({ name, strength }: { name: string; strength: string }) =>
  name.replace(/\(.* - (.*)\)/, `${strength} $1`);

/** What tells one favourite from another. */
const COMBINATION = [
  'name',
  'strength',
  'frequency',
  'dose',
  'dispense',
  'days_supply',
  'refills',
  'instructions',
];

export const drugRoutes: Routes = {
  'POST v2 /dose_spot/medication_quick_search.json': ({ data }) => {
    // Any part of a name matches, whatever its case. An empty term is part of every name and so
    // lists the whole catalogue.
    const term = text(data['term']).toLowerCase();
    return CATALOGUE.map(([name]) => name).filter((name) => name.toLowerCase().includes(term));
  },
  'POST v2 /dose_spot/medication_strength_search.json': ({ data }) =>
    DRUGS.filter(({ name }) => name === text(data['medication'])).map(({ strength }) => strength),
  'POST v2 /dose_spot/medication_select.json': ({ data }) => {
    const { medication, strength } = required(data, 'medication', 'strength');
    const drug = findDrug(medication, strength);
    // A known name with a strength that it does not come in is refused just like an unknown name.
    if (!drug) throw missing('This medication');
    return drug;
  },
  'POST v2 /dose_spot/save_to_favorites.json': ({ world, user, data }) => {
    // Only the name has to be sent. The other parts of the combination may be absent and are
    // compared as they are.
    required(data, 'name');
    const favorites = world.own('favorite_medications');
    // A favourite is the same only if it belongs to this user and all eight parts agree. The same
    // drug with another number of refills is a new favourite, and two users can save the same
    // combination.
    const isSame = (favorite: Fields) =>
      favorite['user_id'] === user.id &&
      COMBINATION.every((name) => text(favorite[name]) === text(data[name]));
    if (favorites.find(isSame))
      throw new Refusal(
        422,
        both('This combination is a favorite already.', 'Esta combinación ya está en sus favoritos.'),
      );
    // The order matters: what follows the spread overrides it, so an id in the request is dropped
    // and the owner is the caller, whatever user_id was sent.
    favorites.add({ ...data, id: undefined, user_id: user.id });
    return OK;
  },
  'POST v2 /dose_spot/favorites_quick_search.json': ({ world, user, data }) => {
    const term = text(data['term']).toLowerCase();
    // The owner is checked together with the term, so an empty term lists all of the user's own
    // favourites and nobody else's.
    return world
      .own('favorite_medications')
      .where(({ user_id, name }) => user_id === user.id && text(name).toLowerCase().includes(term));
  },
};
