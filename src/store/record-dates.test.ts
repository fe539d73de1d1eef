/*
 * Checks that a late answer never undoes what happened after it was asked for. The first test
 * stores a visit, takes a moment, applies the changes of a case and then delivers the answer; the
 * second does the same for visits that the table doesn't have. Moments come from a counter, so the
 * order of the calls decides the outcome, not the clock.
 */
import { expect, test } from 'vitest';
import { DataStore, dateRecord, nextMoment } from '.';

/**
 * Dispatched without a date, it counts as written here. The helper below spreads it into a new
 * object each time, because a date belongs to one object and the first one given stays.
 */
const VISIT = { id: 10, obfuscated_id: 'v10', state: 'submitted', patient_id: 2, attachments: [] };
/** The answer to a question that was sent at the moment. */
const read = (at: number, changes: object = {}) => dateRecord({ ...VISIT, ...changes }, at);

type Actions = DataStore['actions'];

// In the case of the copied record only the message count differs from what is stored, so only
// that member gets a new age and the answer's "pending" still enters.
test.each<[string, (actions: Actions) => object[], object | undefined]>([
  ['nothing else', () => [], { state: 'pending', patient_status: 'ready' }],
  [
    'a change',
    (actions) => [actions.updateVisits({ id: 10, state: 'canceled' })],
    { state: 'canceled', patient_status: 'ready' },
  ],
  [
    'a word that confirms what is stored',
    (actions) => [actions.updateVisits(dateRecord({ id: 10, state: 'submitted' }))],
    { state: 'submitted', patient_status: 'ready' },
  ],
  [
    'a change of a copy of the whole record',
    (actions) => [actions.updateVisits({ ...VISIT, chat_unread_message_count: 1 })],
    { state: 'pending', chat_unread_message_count: 1 },
  ],
  [
    'a newer answer',
    (actions) => [actions.updateVisits(read(nextMoment(), { state: 'active' }))],
    { state: 'active', patient_status: 'ready' },
  ],
  ['its removal', (actions) => [actions.updateVisits({ id: 10 }, true)], undefined],
  [
    'its removal and return',
    (actions) => [
      actions.updateVisits({ id: 10 }, true),
      actions.updateVisits({ ...VISIT, state: 'active' }),
    ],
    { state: 'active', patient_status: 'ready' },
  ],
])('an answer that comes after %s', (_, changes, expected) => {
  const store = new DataStore();
  const { dispatch, actions, selectors } = store;
  dispatch(actions.updateVisits(VISIT));
  // Must lie between the first write and the changes: with the visit stored at 1, this is 2 and a
  // change is 3, so the answer loses to the change but not to the first write.
  const asked = nextMoment();
  // The case builds its actions only now, so a moment that it takes is later than the question.
  for (const action of changes(actions)) dispatch(action as Parameters<typeof dispatch>[0]);
  dispatch(actions.updateVisits(read(asked, { state: 'pending', patient_status: 'ready' })));
  const visit = selectors.getVisit(store.getState(), 10);
  if (expected) expect(visit).toMatchObject(expected);
  else expect(visit).toBeUndefined();
});

test('what is told of an unknown record is not stored, and holds against an answer that was asked for before', () => {
  const store = new DataStore();
  const { dispatch, actions, selectors } = store;
  const getState = (id: number) => selectors.getVisit(store.getState(), id)?.state;
  const asked = nextMoment();
  dispatch(actions.updateVisits([{ id: 10, state: 'canceled' }], 'ifKnown'));
  dispatch(actions.updateVisits([{ id: 11, state: 'canceled' }], 'ifKnown'));
  expect(getState(10)).toBeUndefined();
  dispatch(actions.updateVisits(read(asked)));
  dispatch(actions.updateVisits(read(nextMoment(), { id: 11, obfuscated_id: 'v11' })));
  // Visit 10 was asked for before the news and enters with "canceled" laid over it; visit 11 was
  // asked for afterwards, so its own state stands.
  expect([getState(10), getState(11)]).toEqual(['canceled', 'submitted']);
});
