/*
 * Runs record tables through a real store to pin down how entries are merged, listed and removed.
 * The later tests use visits, which have an entry under each of two keys, and check that both
 * entries stay one record while different visits stay apart.
 */
import { expect, test } from 'vitest';
import { DataStore, mapToArray } from '.';

test('merges, replaces and removes records', () => {
  const store = new DataStore();
  const { actions } = store;
  const users = () => store.getState().data.users;
  const incoming = { id: 7, email: 'a@b.test', full_name: 'Ann' };

  // Null is skipped, and a record without an id has no key to be stored under.
  store.dispatch(actions.updateUsers([incoming, null, { email: 'no id' }]));
  expect(Object.keys(users())).toEqual(['7']);
  // A record new to the table is stored as the very object that came, not a copy.
  expect(users()[7]!.data).toBe(incoming);

  // An explicit undefined overwrites the stored value; only a member that is left out keeps it.
  store.dispatch(actions.updateUsers({ id: 7, full_name: 'Ann B', email: undefined }));
  expect(users()[7]).toMatchObject({ awaitingData: false, data: { id: 7, full_name: 'Ann B' } });
  expect(users()[7]!.data!.email).toBeUndefined();

  // A bare id drops the stored data and leaves a placeholder.
  store.dispatch(actions.updateUsers([7]));
  expect(users()[7]).toMatchObject({ awaitingData: true, data: null });

  // Setting, unlike updating, discards the records that aren't in the list.
  store.dispatch(actions.setUsers([{ id: 8 }]));
  expect(Object.keys(users())).toEqual(['8']);
  store.dispatch(actions.updateUsers([{ id: 8 }], true));
  expect(users()).toEqual({});
});

test('lists numeric keys in order, then the others as they came', () => {
  const store = new DataStore();
  store.dispatch(store.actions.updateCustomVerbiages([{ id: 'z' }, { id: 30 }, { id: 'a' }, { id: 4 }]));
  expect(mapToArray(store.getState().data.custom_verbiages).map(({ id }) => id)).toEqual([4, 30, 'z', 'a']);
  expect(mapToArray(undefined)).toEqual([]);
});

test.each([
  ['its id', { id: 12, state: 'active' }],
  ['its obfuscated id', { obfuscated_id: 'ob', state: 'active' }],
])('a visit changed under %s is changed under both', (_, change) => {
  const store = new DataStore();
  const { actions } = store;
  // The two entries begin apart: each knows something that the other doesn't.
  store.dispatch(actions.updateVisits({ id: 12, patient_id: 1 }));
  store.dispatch(actions.updateVisits({ obfuscated_id: 'ob', kind: 'quick_entry' }));
  // Having both keys, this record finds both entries and joins them into one.
  store.dispatch(actions.updateVisits({ id: 12, obfuscated_id: 'ob', state: 'pending' }));

  // The change names one key only. The other is found in the stored record once that has been
  // merged in.
  store.dispatch(actions.updateVisits(change));
  const { 12: byID, ob } = store.getState().data.visits;
  expect(byID!.data).toEqual({
    id: 12,
    obfuscated_id: 'ob',
    patient_id: 1,
    kind: 'quick_entry',
    state: 'active',
  });
  expect(ob!.data).toBe(byID!.data);

  // Removal under one key must clear the other too, or a stale entry would remain.
  store.dispatch(actions.updateVisits(change, true));
  expect(store.getState().data.visits).toEqual({});
});

test.each([[[5, 123]], [[123, 5]]])('visits whose ids cross never mix, in the order %j', (order) => {
  const visits = { 5: { id: 5, obfuscated_id: '123', patient_id: 1 }, 123: { id: 123, kind: 'quick_entry' } };
  const store = new DataStore();
  for (const id of order) store.dispatch(store.actions.updateVisits(visits[id as 5 | 123]));
  const stored = store.getState().data.visits;
  expect([stored[5]!.data, stored[123]!.data]).toEqual([visits[5], visits[123]]);
});
