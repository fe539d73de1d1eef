import moment from 'moment';
import { expect, test } from 'vitest';
import {
  hasFailedOrder,
  isPediatric,
  nameWithStrength,
  ofVisit,
  splitMedicationName,
} from './prescription-record';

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

test('a strength is named once', () => {
  expect(nameWithStrength('Ibuprofen', '400 mg')).toBe('Ibuprofen, 400\u00a0mg');
  expect(nameWithStrength('Ibuprofen 400 mg', '400 mg')).toBe('Ibuprofen 400 mg');
});

test('only the prescriptions of the visit count', () => {
  const held = [{ id: 1, visit_id: 7 }, { id: 2, visit_id: 8 }, { id: 3 }];
  expect(ofVisit(held, 7)).toEqual([held[0]]);
  expect(ofVisit(held, undefined)).toEqual([]);
});

test.each([
  ['alone', {}, true],
  ['after one that was sent', { id: 1 }, true],
  ['before one of another strength', { id: 3, strength: '250 mg' }, true],
  ['written anew, which failed, too', { id: 3, error_message: 'Closed' }, true],
  ['written anew', { id: 3 }, false],
])('an order that failed, %s, is left to be done: %s', (_, other, expected) => {
  const order = { id: 2, drug_name: 'Amoxicillin', strength: '500 mg' };
  const orders = [{ ...order, error_message: 'Closed' }];
  expect(hasFailedOrder('id' in other ? [...orders, { ...order, ...other }] : orders)).toBe(expected);
});
