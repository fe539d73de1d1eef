/*
 * Checks findWayIn against a table of arrivals, with plain objects and no store or page. Each row
 * gives the user, the state of the visit, what differs from a plain arrival on a phone, and the
 * expected way. The difference is spread last, so a row can replace the patient as well as the
 * flags.
 */
import { expect, test } from 'vitest';
import { findWayIn } from './video-chat-route';

const PATIENT = { id: 1, role: 'patient' };
/**
 * User 1 created this account, so PATIENT acts as the parent in the rows where the child is the
 * visit's patient.
 */
const CHILD = { id: 2, role: 'patient', is_dependent: true, creator_user_id: 1 };
const PROVIDER = { id: 3, role: 'physician' };
/**
 * A physician too, but not the preferred one of the visits in the table, hence "enter" where
 * PROVIDER gets "initiate".
 */
const COLLEAGUE = { id: 4, role: 'physician' };
const SCHEDULER = { id: 5, role: 'scheduler' };
const GUEST = { id: 6, role: 'patient' };

const ON_A_PHONE = { isMobile: true, byLink: false, fromLobby: false, hasAgreed: false, hasHome: true };
const BY_LINK = { byLink: true };
const AGREED = { byLink: true, hasAgreed: true };
const FROM_LOBBY = { fromLobby: true };

test.each([
  [PATIENT, 'submitted', {}, 'enter'],
  [PATIENT, 'impending', {}, 'begin_impending'],
  [PATIENT, 'impending', BY_LINK, 'ask'],
  [PATIENT, 'impending', AGREED, 'begin_impending'],
  [PATIENT, 'impending', { patient: CHILD }, 'begin_impending'],
  [PATIENT, 'scheduled', BY_LINK, 'home'],
  [PATIENT, 'scheduled', { patient: CHILD }, 'home'],
  [PATIENT, 'scheduled', { hasHome: false }, 'enter'],
  [PATIENT, 'completed', BY_LINK, 'passOn'],
  [PATIENT, 'expired', { isMobile: false }, 'passOn'],
  [GUEST, 'scheduled', {}, 'enter'],
  [GUEST, 'impending', FROM_LOBBY, 'enter'],
  [PROVIDER, 'submitted', {}, 'enter'],
  [PROVIDER, 'submitted', BY_LINK, 'ask'],
  [PROVIDER, 'submitted', AGREED, 'initiate'],
  [PROVIDER, 'impending', FROM_LOBBY, 'initiate'],
  [PROVIDER, 'scheduled', AGREED, 'enter'],
  [PROVIDER, 'active', FROM_LOBBY, 'enter'],
  [PROVIDER, 'completed', {}, 'passOn'],
  [PROVIDER, 'completed', { isMobile: false }, 'enter'],
  [COLLEAGUE, 'submitted', AGREED, 'enter'],
  [SCHEDULER, 'submitted', AGREED, 'enter'],
])('%o comes to a visit that is %s, with %o: %s', (user, state, situation, way) => {
  const visit = { id: 9, state, preferred_physician_id: PROVIDER.id };
  expect(findWayIn({ ...ON_A_PHONE, visit, user, patient: PATIENT, ...situation })).toBe(way);
});

test('a provider begins a visit that has no provider yet', () => {
  // No preferred_physician_id here: findWayIn accepts undefined as well as the user's own ID, so
  // the colleague may begin this visit.
  const visit = { id: 9, state: 'submitted' };
  const arrival = { ...ON_A_PHONE, ...FROM_LOBBY, visit, user: COLLEAGUE, patient: PATIENT };
  expect(findWayIn(arrival)).toBe('initiate');
});
