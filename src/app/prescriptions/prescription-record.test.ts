/*
 * Checks the rules that prescription records are judged by: who counts as pediatric, how a
 * medication's name is split, which orders belong to a visit and when a failed order is still
 * open. The functions are called directly with small records.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { hasFailedOrder, isPediatric, ofVisit, splitMedicationName } from './prescription-record';

/**
 * Counted back from today, so the ages stay right whenever the tests run. `bornAgo(19)` is a 19th
 * birthday today, the first day on which a patient counts as an adult.
 */
const bornAgo = (years: number) => moment().subtract(years, 'years').format('YYYY-MM-DD');

test.each([
  [{ age: 0 }, true],
  [{ age: 18 }, true],
  [{ age: 19 }, false],
  [{ dob: bornAgo(18) }, true],
  [{ dob: bornAgo(19) }, false],
  [{}, false],
])('a patient with %j needs height and weight: %s', (patient, expected) => {
  expect(isPediatric({ id: 1, ...patient })).toBe(expected);
});

test.each([
  ['Ibuprofen (oral - tablet)', 'Ibuprofen', 'oral - tablet'],
  ['Vitamin D (D3) (oral) extra', 'Vitamin D (D3)', 'oral'],
  ['(oral)', '(oral)', ''],
  ['Gauze', 'Gauze', ''],
])('%s is shown in two lines', (name, shortName, deliveryForm) => {
  expect(splitMedicationName(name)).toEqual({ shortName, deliveryForm });
});

test('only the prescriptions of the visit count', () => {
  // The third record has no visit at all and must match neither the visit 7 nor an undefined one.
  const held = [{ id: 1, visit_id: 7 }, { id: 2, visit_id: 8 }, { id: 3 }];
  expect(ofVisit(held, 7)).toEqual([held[0]]);
  expect(ofVisit(held, undefined)).toEqual([]);
});

test.each([
  ['alone', undefined, true],
  ['sent together with another of the same drug', { date_prescribed: '2026-05-06T10:00:00Z' }, true],
  ['before one of another strength', { strength: '250 mg' }, true],
  ['written anew, which failed, too', { error_message: 'Closed' }, true],
  ['written anew', {}, false],
])('an order that failed, %s, is left to be done: %s', (_, other, expected) => {
  const order = { id: 2, drug_name: 'Amoxicillin', strength: '500 mg' };
  const failed = { ...order, error_message: 'Closed', error_date: '2026-05-06T10:01:00Z' };
  // Prescribed four minutes after the failure at 10:01, so it replaces the failed order unless
  // `other` changes that. A date of 10:00 lies before the failure and replaces nothing.
  const anew = { ...order, id: 3, date_prescribed: '2026-05-06T10:05:00Z', ...other };
  expect(hasFailedOrder(other ? [failed, anew] : [failed])).toBe(expected);
});
