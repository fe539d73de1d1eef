/*
 * Checks carryChanges with one-letter items: each string is spread into a list, and a row gives
 * the name, began, own, stored and the expected result, in that order.
 */
import { expect, test } from 'vitest';
import { carryChanges } from './carry-changes';

test.each([
  ['an own addition goes first', 'A', 'BA', 'A', 'BA'],
  ['an own removal is carried out', 'AB', 'A', 'AB', 'A'],
  ["a colleague's addition stays", 'AB', 'CA', 'DAB', 'CDA'],
  ["a colleague's removal stays", 'AB', 'CAB', 'B', 'CB'],
  ['what both have added stands there once', 'A', 'BA', 'CBA', 'BCA'],
  ['what both have removed is gone', 'AB', 'A', 'A', 'A'],
])('%s', (_name, began, own, stored, result) => {
  expect(carryChanges([...began], [...own], [...stored], String)).toEqual([...result]);
});
