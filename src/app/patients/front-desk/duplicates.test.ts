import { expect, test } from 'vitest';
import { findDuplicates, findPatientPractice } from './duplicates';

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

test.each([
  [{ practice_ids: [12, 13], primary_practice_id: 12 }, 13],
  [{ practice_ids: [12], primary_practice_id: 12 }, 12],
  [{}, 13],
])('with practice 13 in the form, %j is signed in at %i', (membership, practiceID) => {
  expect(findPatientPractice({ id: 1, ...membership }, 13)).toBe(practiceID);
});
