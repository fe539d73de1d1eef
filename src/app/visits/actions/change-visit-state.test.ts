/*
 * Checks the steps of a visit against a real `DataStore` and a caller whose requests are answered
 * from `routes`. The cases turn on what is stored when a request fails, when its answer comes
 * late, or when a colleague holds the visit. `beforeEach` builds a new store and new routes, so a
 * test may replace either freely.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { DataStore, type SessionChanges } from '@/store';
import { cancelVisit, changeVisitState, reassignVisit } from './change-visit-state';

let store: DataStore;
let routes: Record<string, () => unknown>;
/**
 * Because `rarezeAPI` is async, a route that throws becomes a rejected request, and a name without
 * a route answers undefined.
 */
const component = {
  getStore: () => store,
  enterSession: async (session: SessionChanges) => {
    await store.multiDispatchSet({ data: { session } });
    return true;
  },
  rarezeAPI: async (name: string) => routes[name]?.(),
} as unknown as Parameters<typeof cancelVisit>[0];

const refuse = () => {
  throw new Error('no');
};
const stateOf = (id: number) => store.selectors.getVisit(store.getState(), id)?.state;

beforeEach(() => {
  store = new DataStore();
  // As the real one, which answers what its function makes of the store.
  component.getStore = vi.fn((read?: (store: unknown) => unknown) =>
    read ? read({ ...store, state: store.getState(), selectors: store.selectors }) : store,
  ) as unknown as typeof component.getStore;
  routes = { cancelVisit: () => ({ success: true }) };
  // User 5 is signed in and working with visit 1; visit 2 is active beside it.
  store.multiDispatchUpdate({
    data: {
      visits: [
        { id: 1, state: 'scheduled' },
        { id: 2, state: 'active' },
      ],
      session: { currentUserID: 5, visit: { visitID: 1 } },
    },
  });
});

// Canceling visit 1 clears it from the session, while canceling visit 2 leaves the session on 1.
test.each([
  [1, null],
  [2, 1],
])('canceling visit %s while visit 1 is worked with leaves visit %s', async (id, left) => {
  await cancelVisit(component, { id });
  expect([stateOf(id), store.getState().data.session.visit.visitID]).toEqual(['canceled', left]);
});

test('a visit that the service does not cancel stays', async () => {
  routes = { cancelVisit: refuse };
  await expect(cancelVisit(component, { id: 1 })).rejects.toThrow('no');
  expect([stateOf(1), store.getState().data.session.visit.visitID]).toEqual(['scheduled', 1]);
});

// Both requests fail, so only the store can tell. Visit 2 was stored as `completed` before the
// failure, which proves `end`; nothing stored proves `cancel` for visit 1, so that one must
// reject.
test('a step that the live connection has told of is done, although the service can’t be asked', async () => {
  const endAndLoseAnswer = () => {
    void store.multiDispatchUpdate({ data: { visits: [{ id: 2, state: 'completed' }] } });
    refuse();
  };
  routes = { updateVisitState: endAndLoseAnswer, getVisit: refuse };
  await changeVisitState(component, { id: 2 }, 'end');
  await expect(changeVisitState(component, { id: 1 }, 'cancel')).rejects.toThrow();
});

// A failed step counts as done only if the visit read afterwards fits it. A canceled visit doesn't
// prove `end`, and a pending one proves `initiate` only for user 5, who is signed in. Where it
// isn't proved, the first error comes back and visit 2 stays `active`.
test.each([
  ['end', { state: 'completed' }, 'completed'],
  ['end', { state: 'canceled' }, undefined],
  ['cancel', { state: 'canceled' }, 'canceled'],
  ['submit', { state: 'scheduled' }, 'scheduled'],
  ['initiate', { state: 'pending', preferred_physician_id: 5 }, 'pending'],
  ['initiate', { state: 'pending', preferred_physician_id: 6 }, undefined],
] as const)(
  'after a failure, "%s" is done when the service has %j: %s',
  async (transition, found, reached) => {
    routes = { updateVisitState: refuse, getVisit: () => ({ visit: { id: 2, ...found } }) };
    const change = changeVisitState(component, { id: 2 }, transition);
    if (reached) await change;
    else await expect(change).rejects.toThrow('no');
    expect(stateOf(2)).toBe(reached ?? 'active');
  },
);

// The store reaches `active` before the answer `pending` arrives, so that answer must be dropped.
test('an answer that comes after the next step doesn’t take it back', async () => {
  routes = {
    updateVisitState: async () => {
      await store.multiDispatchUpdate({ data: { visits: [{ id: 1, state: 'active' }] } });
      return 'pending';
    },
  };
  await changeVisitState(component, { id: 1 }, 'initiate');
  expect(stateOf(1)).toBe('active');
});

// Provider 6 holds the pending visit. The refusal comes from the stored visit alone, before any
// request is made.
test.each([
  ['canceled', () => cancelVisit(component, { id: 1 })],
  ['reassigned', () => reassignVisit(component, { id: 1 }, { id: 7 })],
])('a visit that a colleague has begun isn’t %s', async (_, decide) => {
  await store.multiDispatchUpdate({
    data: { visits: [{ id: 1, state: 'pending', preferred_physician_id: 6 }] },
  });
  const request = vi.fn();
  routes = { getVisit: request, cancelVisit: request, updatePreferedPhysician: request };
  await expect(decide()).rejects.toThrow('already started');
  expect(request).not.toHaveBeenCalled();
});
