import { expect, test } from 'vitest';
import { findStep } from './video-chat-route';

const PATIENT = { id: 1, role: 'patient' };
const CHILD = { id: 2, role: 'patient', is_dependent: true, creator_user_id: 1 };
const PROVIDER = { id: 3, role: 'physician' };
const COLLEAGUE = { id: 4, role: 'physician' };
const SCHEDULER = { id: 5, role: 'scheduler' };
const GUEST = { id: 6, role: 'patient' };

test.each([
  ['a patient', PATIENT, PATIENT, 'impending', false, 'begin_impending'],
  ['a patient', PATIENT, PATIENT, 'submitted', true, undefined],
  ['a parent', PATIENT, CHILD, 'impending', false, 'begin_impending'],
  ['a guest', GUEST, PATIENT, 'impending', true, undefined],
  ['a provider', PROVIDER, PATIENT, 'submitted', true, 'initiate'],
  ['a provider', PROVIDER, PATIENT, 'impending', true, 'initiate'],
  ['a provider after a reload', PROVIDER, PATIENT, 'submitted', false, undefined],
  ['a provider', PROVIDER, PATIENT, 'active', true, undefined],
  ['a provider', PROVIDER, PATIENT, 'completed', true, undefined],
  ['a provider', PROVIDER, PATIENT, 'scheduled', true, undefined],
  ['a colleague', COLLEAGUE, PATIENT, 'submitted', true, undefined],
  ['a scheduler', SCHEDULER, PATIENT, 'submitted', true, undefined],
])('%s (%o) comes into the call of %o, %s; by a link or the lobby: %s; and takes the step %s', (...row) => {
  const [, user, patient, state, byLinkOrLobby, step] = row;
  expect(findStep({ id: 9, state, preferred_physician_id: 3 }, user, patient, byLinkOrLobby)).toBe(step);
});

test('a provider takes a visit that is nobody’s yet', () => {
  expect(findStep({ id: 9, state: 'submitted' }, COLLEAGUE, PATIENT, true)).toBe('initiate');
});
