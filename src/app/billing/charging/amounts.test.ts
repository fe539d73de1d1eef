/*
 * Runs typeDigits as a reducer over whole key sequences, and pins which values readAmount takes as
 * money.
 */
import { expect, it } from 'vitest';
import { readAmount, typeDigits } from './amounts';

// In the last row the key 00 would make six digits, so it is dropped whole, and the 5 still fits.
it.each([
  [['1', '0', '5'], '105'],
  [['0', '00', '1', '00'], '100'],
  [['1', '2', '3', '4', '5', '6'], '12345'],
  [['1', '2', '3', '4', '00', '5'], '12345'],
])('the keys %j make %s cents', (keys, cents) => {
  expect(keys.reduce(typeDigits, '')).toBe(cents);
});

it.each([
  [19.99, 19.99],
  ['$1,234.50', 1234.5],
  ['.29', 0.29],
  ['0', 0],
  ['', undefined],
  ['12,50', undefined],
  ['15$19.99', undefined],
  ['-5', undefined],
  ['1.005', undefined],
  ['1e3', undefined],
])('%j is the amount %s', (typed, dollars) => {
  expect(readAmount(typed)).toBe(dollars);
});
