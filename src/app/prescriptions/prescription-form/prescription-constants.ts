/**
 * Holds the fixed choices and limits of the prescription form: how often a drug is taken, the
 * units it is dispensed in, the types of supply, and the longest texts. A frequency's label is
 * stored and later looked up by exact match, its note becomes the end of the written directions,
 * and its multiplier turns dose and days into an amount. Units are found by id when directions are
 * written and by name when a saved order is read. Changing a label, an id or a name therefore
 * affects orders that exist already, not just the lists on screen.
 */
interface Frequency {
  /** In English for everyone: prescriptions and favourites store this text. */
  label: string;
  /** Ends the directions to the patient. */
  note: string;
  /** Doses a day. */
  multiplier: number;
  /** Without a fixed schedule the amount can't be computed, and is typed in place of a dose. */
  needs_dispense_input?: boolean;
}

/**
 * The amount is dose × days × multiplier: 1 for 30 days every other day gives 1 × 30 × 0.5 = 15,
 * and every 8 hours counts as 3 doses a day. Notes must differ from each other, since
 * `readDirections` finds the frequency by writing the sentence for each row and comparing. "(qid)"
 * and "(q6h)" share the multiplier 4 and are told apart by their notes alone. A label that isn't
 * listed counts as 0 doses a day.
 */
export const DIRECTIONS: readonly Frequency[] = [
  { label: 'As Directed', note: 'as directed.', multiplier: 0, needs_dispense_input: true },
  { label: '(prn) As needed', note: 'as needed.', multiplier: 0, needs_dispense_input: true },
  { label: '(qd) Every day', note: 'every day.', multiplier: 1 },
  { label: '(qod) Every other day', note: 'every other day.', multiplier: 0.5 },
  { label: '(bid) Twice a day', note: 'twice a day.', multiplier: 2 },
  { label: '(tid) Three times a day', note: 'three times a day.', multiplier: 3 },
  { label: '(qid) Four times a day', note: 'four times a day.', multiplier: 4 },
  { label: '(q4h) Every 4 hrs', note: 'every 4 hours.', multiplier: 6 },
  { label: '(q6h) Every 6 hrs', note: 'every 6 hours.', multiplier: 4 },
  { label: '(q8h) Every 8 hrs', note: 'every 8 hours.', multiplier: 3 },
  { label: '(qhs) At bed time', note: 'at bed time.', multiplier: 1 },
];

/**
 * A unit as it is chosen, stored and written out. The entry keeps the id; the name is looked up
 * from it again when needed.
 */
interface DispenseUnit {
  /** The e-prescribing service's id. */
  id: number;
  /**
   * Used in two written forms: with "(s)" added when an edited order is sent, as in "Tablet(s)",
   * and pluralized by the dose in the directions, as in "2 Tablets". Reading a saved order cuts
   * the "(s)" off and ignores case.
   */
  name: string;
  /** Offered for new prescriptions. */
  active: boolean;
}

/**
 * Sorted by name, which is the order the select box shows; the ids follow no order. Inactive units
 * must stay in the list: an order saved with "Syringe(s)" finds its id 24 here, and a read-only
 * form takes its caption from here too.
 */
export const UNITS: readonly DispenseUnit[] = [
  { id: 34, name: 'Ampule', active: false },
  { id: 35, name: 'Applicator', active: true },
  { id: 36, name: 'Applicatorful', active: false },
  { id: 1, name: 'Bag', active: false },
  { id: 37, name: 'Bar', active: false },
  { id: 38, name: 'Bead', active: false },
  { id: 39, name: 'Blister', active: true },
  { id: 40, name: 'Block', active: false },
  { id: 41, name: 'Bolus', active: false },
  { id: 2, name: 'Bottle', active: false },
  { id: 3, name: 'Box', active: false },
  { id: 42, name: 'Can', active: false },
  { id: 43, name: 'Canister', active: false },
  { id: 44, name: 'Caplet', active: true },
  { id: 4, name: 'Capsule', active: true },
  { id: 45, name: 'Carton', active: false },
  { id: 5, name: 'Cartridge', active: false },
  { id: 46, name: 'Case', active: false },
  { id: 47, name: 'Cassette', active: false },
  { id: 6, name: 'Container', active: false },
  { id: 48, name: 'Cylinder', active: false },
  { id: 49, name: 'Disk', active: false },
  { id: 50, name: 'Dose Pack', active: false },
  { id: 51, name: 'Dual Packs', active: false },
  { id: 32, name: 'Each', active: true },
  { id: 52, name: 'Film', active: true },
  { id: 18, name: 'Fluid Ounce', active: false },
  { id: 85, name: 'French', active: false },
  { id: 53, name: 'Gallon', active: false },
  { id: 8, name: 'Gram', active: true },
  { id: 33, name: 'Gum', active: true },
  { id: 54, name: 'Implant', active: true },
  { id: 55, name: 'Inhalation', active: false },
  { id: 9, name: 'Inhaler', active: false },
  { id: 56, name: 'Inhaler Refill', active: false },
  { id: 57, name: 'Insert', active: true },
  { id: 58, name: 'Intravenous Bag', active: false },
  { id: 86, name: 'Kilogram', active: false },
  { id: 11, name: 'Kit', active: true },
  { id: 90, name: 'Lancet', active: true },
  { id: 12, name: 'Liter', active: false },
  { id: 13, name: 'Lozenge', active: true },
  { id: 7, name: 'Metric Drop', active: false },
  { id: 59, name: 'Milimeter', active: false },
  { id: 87, name: 'Milliequivalent', active: false },
  { id: 14, name: 'Milligram', active: false },
  { id: 15, name: 'Milliliter', active: true },
  { id: 60, name: 'Nebule', active: false },
  { id: 61, name: 'Needle Free Injection', active: false },
  { id: 62, name: 'Oscular System', active: false },
  { id: 63, name: 'Ounce', active: false },
  { id: 20, name: 'Package', active: false },
  { id: 21, name: 'Packet', active: true },
  { id: 64, name: 'Pad', active: true },
  { id: 65, name: 'Paper', active: false },
  { id: 28, name: 'Patch', active: true },
  { id: 83, name: 'Pen Needle', active: true },
  { id: 22, name: 'Pint', active: false },
  { id: 66, name: 'Pouch', active: false },
  { id: 67, name: 'Pound', active: false },
  { id: 84, name: 'Pre-filled Pen Syringe', active: false },
  { id: 68, name: 'Puff', active: false },
  { id: 88, name: 'Pump', active: false },
  { id: 69, name: 'Quart', active: false },
  { id: 70, name: 'Ring', active: true },
  { id: 71, name: 'Sachet', active: false },
  { id: 72, name: 'Scoopful', active: false },
  { id: 73, name: 'Sponge', active: true },
  { id: 74, name: 'Spray', active: false },
  { id: 75, name: 'Stick', active: true },
  { id: 76, name: 'Strip', active: true },
  { id: 23, name: 'Suppository', active: true },
  { id: 77, name: 'Swab', active: true },
  { id: 24, name: 'Syringe', active: false },
  { id: 25, name: 'Tablespoon', active: false },
  { id: 26, name: 'Tablet', active: true },
  { id: 78, name: 'Tabminder', active: false },
  { id: 79, name: 'Tampon', active: false },
  { id: 27, name: 'Teaspoon', active: false },
  { id: 80, name: 'Tray', active: false },
  { id: 81, name: 'Troche', active: true },
  { id: 29, name: 'Tube', active: false },
  { id: 19, name: 'Unspecified', active: true },
  { id: 31, name: 'Vial', active: false },
  { id: 82, name: 'Wafer', active: true },
];

/**
 * The choices for a supply's `medicationType`. The texts themselves are stored, so they are shown
 * untranslated.
 */
export const DME_TYPES = ['Supply', 'Medication', 'Compound'];

/**
 * Upper limit of the refills field, which takes whole numbers and can't be left empty: no refills
 * is entered as 0.
 */
export const MAX_REFILL = 99;
/**
 * Counted in characters. Directions written by the form stay well below it: "Use 2 Suppositories
 * every other day." has 36. The limit matters for typed text, and is applied by the field;
 * `toRequestValues` trims but doesn't shorten.
 */
export const DIRECTIONS_MAX_LENGTH = 140;
/**
 * For the note to the pharmacy, which may stay empty.
 */
export const DIRECTIONS_TO_PHARMACY_MAX_LENGTH = 210;
