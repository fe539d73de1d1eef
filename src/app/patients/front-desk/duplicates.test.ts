/*
 * Checks that the refusal's wording, in either letter case, decides where patients are read from:
 * one patient becomes a list, a missing one an empty list, and another reason gives undefined.
 */
import { expect, test } from 'vitest';
import { findDuplicates } from './duplicates';

const [ann, bea] = [{ id: 1 }, { id: 2 }];

test.each([
  ['Duplicate', { user: { patient: ann } }, [ann]],
  ['Probable Duplicate', { users: [ann, bea] }, [ann, bea]],
  ['duplicate', { user: {} }, []],
  ['probable duplicate', {}, []],
  ['Email is invalid', { users: [ann] }, undefined],
])('the refusal "%s" with %j', (message, body, candidates) => {
  expect(findDuplicates(message, { response: { body } })).toEqual(candidates);
});
