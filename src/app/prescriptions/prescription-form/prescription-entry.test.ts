/*
 * Checks the pure functions between the form's entry and the service's orders: computing the
 * amount, writing directions and reading them back, and converting in both directions. Most cases
 * are tables that change one thing about a shared base, so each row shows the effect of a single
 * rule. No form is rendered here.
 */
import { expect, test } from 'vitest';
import { UNITS } from './prescription-constants';
import {
  computeDispense,
  EMPTY_ENTRY,
  entryOfPrescription,
  isAllowedSchedule,
  isOrderOf,
  toEditedPrescription,
  toRequestValues,
  writeDirections,
} from './prescription-entry';

/**
 * Ids from `UNITS`, picked for their plurals: Tablets, Capsules, Suppositories, Patches.
 */
const [TABLET, CAPSULE, SUPPOSITORY, PATCH] = [26, 4, 23, 28];

// 0.1 × 3 is 0.30000000000000004 in floating point, so that row needs the rounding to five
// decimals. Empty days and an unknown frequency both count as 0. An empty dose or "1-2" is no
// number, and leaves the amount as typed.
test.each([
  ['1', '10', '(bid) Twice a day', '20'],
  ['1', '30', '(qod) Every other day', '15'],
  ['2.5', '7', '(q8h) Every 8 hrs', '52.5'],
  ['0.1', '3', '(qd) Every day', '0.3'],
  ['1', '', '(qd) Every day', '0'],
  ['1', '10', 'a frequency of old', '0'],
  ['', '10', '(qd) Every day', 'as typed'],
  ['1', '10', 'As Directed', '0'],
  ['1-2', '10', '(bid) Twice a day', 'as typed'],
])('a dose of "%s" for "%s" days %s comes to %s', (dose, duration, frequency, amount) => {
  expect(computeDispense({ ...EMPTY_ENTRY, dose, duration, frequency, dispense: 'as typed' })).toBe(amount);
});

// Any dose other than 1 takes the plural, hence "0.5 Patches"; an empty dose counts as 0 for this
// and drops out of the sentence. Without a unit or a fixed schedule the dose is left out as well.
test.each([
  ['1', TABLET, '(qd) Every day', 'Use 1 Tablet every day.'],
  ['2', CAPSULE, '(bid) Twice a day', 'Use 2 Capsules twice a day.'],
  ['2', SUPPOSITORY, '(qhs) At bed time', 'Use 2 Suppositories at bed time.'],
  ['.5', PATCH, '(qod) Every other day', 'Use 0.5 Patches every other day.'],
  ['', TABLET, '(qd) Every day', 'Use Tablets every day.'],
  ['1', TABLET, '(prn) As needed', 'Use as needed.'],
  ['1', null, '(qd) Every day', 'Use every day.'],
])('directions for "%s" of unit %s, %s', (dose, dispenseUnitID, frequency, directions) => {
  expect(writeDirections({ ...EMPTY_ENTRY, dose, dispenseUnitID, frequency })).toBe(directions);
});

// Text that doesn't start with a number, and no schedule at all, must count as not allowed. The
// number 0 is included because a check for truthiness would lose it.
test.each([
  ['0', true],
  [0, true],
  ['2', false],
  ['', false],
  ['II', false],
  [null, false],
])('schedule %j is allowed: %s', (schedule, allowed) => {
  expect(isAllowedSchedule(schedule)).toBe(allowed);
});

const saved = {
  id: 1,
  drug_name: 'Metformin ER 500 mg',
  strength: '500 mg',
  dispense_unit: 'Tablet(s)',
  quantity: 60,
  days_supply: 30,
  refills: 0,
  instructions: 'Use 2 Tablets every day.',
};
/**
 * Agrees with the directions of `saved`: 2 tablets every day for 30 days make its quantity of 60.
 */
const summary = { id: 1, medication_name: 'Metformin ER (oral)', frequency: '(qd) Every day', dose: 2 };
const KNOWN = { medicationName: 'Metformin ER (oral)', frequency: '(qd) Every day', dose: '2' };

// In the last row the summary is out of date. It would give "Use 1 Tablet twice a day.", which
// isn't what the order says, so the dose and frequency are read from the directions. Typed
// directions can't be read that way, and the summary's values stay.
test.each([
  ['completed by its summary', {}, {}, KNOWN],
  [
    'completed where the directions were typed',
    { instructions: 'Use 1 Tablet for 7 days, then 2.' },
    {},
    KNOWN,
  ],
  [
    'completed where the amount was typed, too',
    { instructions: 'Use 1 Tablet for 7 days, then 2.', quantity: 53 },
    {},
    { ...KNOWN, dispense: '53' },
  ],
  ['never shown with the dose before', {}, { dose: 1, frequency: '(bid) Twice a day' }, KNOWN],
])('a saved prescription is %s', (_name, order, note, shown) => {
  expect(entryOfPrescription({ ...saved, ...order }, { ...summary, ...note })).toMatchObject({
    dispense: '60',
    dispenseUnitID: TABLET,
    refills: '0',
    substitutionAllowed: true,
    ...shown,
  });
});

test.each([
  ['itself', {}, true],
  ['another strength of its drug', { lexi_gen_product_id: '8' }, false],
  ['another amount', { dispense: '30' }, false],
  ['other directions', { directionsToPatient: 'Use 2 Tablets twice a day.' }, false],
])('an order is taken for %s: %s', (_name, changes, isTaken) => {
  const entry = { medicationName: 'Metformin ER (oral)', lexi_gen_product_id: '7', dispense: '60' };
  // The changes come last, so they replace the matching values.
  const values = { ...entry, directionsToPatient: saved.instructions, ...changes };
  // The ids are 7 and '7', the amounts 60 and '60': the service's numbers must match the form's
  // texts.
  expect(isOrderOf({ ...saved, lexi_gen_product_id: 7 }, values)).toBe(isTaken);
});

test('a dose that the form hides is not sent', () => {
  expect(toRequestValues({ ...EMPTY_ENTRY, dose: '2', frequency: 'As Directed' }, true)).toMatchObject({
    dose: '',
  });
});

test('an edit that changes the drug sends no id of the former one', () => {
  // `toEqual` ignores undefined members, so the `dispense_unit` that finds no unit here doesn't
  // count as a difference.
  const saved = { id: 7, rx_cui: 197361, lexi_gen_product_id: 1, lexi_drug_syn_id: 2 };
  expect(toEditedPrescription(saved, { lexi_gen_product_id: 9 }, true)).toEqual({
    id: 7,
    lexi_gen_product_id: 9,
  });
  expect(toEditedPrescription(saved, { refills: '2' }, false)).toEqual({ ...saved, refills: '2' });
});

test('an edit sends no former unit beside the new one', () => {
  const former = { id: 7, dispense_unit: 'Capsule(s)' };
  expect(toEditedPrescription(former, { dispenseUnitID: TABLET }, false)).toMatchObject({
    dispense_unit: 'Tablet(s)',
  });
});

test('a unit is named as the service names it', () => {
  // Syringe is inactive, yet must be found. The filter also shows that its id belongs to one row.
  const { dispenseUnitID } = entryOfPrescription({ id: 1, dispense_unit: 'Syringe(s)' });
  expect(UNITS.filter(({ id }) => id === dispenseUnitID)).toMatchObject([{ name: 'Syringe' }]);
});
