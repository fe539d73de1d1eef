/*
 * Checks how `loadVisitIntoSession` makes a visit the one that is worked with: what it writes to
 * the session, what it keeps or clears, and which failures it survives. A real `DataStore` is
 * combined with a hand-made worker in place of the server, the vault and the navigation. Each test
 * starts signed in as the provider. Health documents are promises that the tests settle
 * themselves, which lets them decide the order in which overlapping loads get their answers.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { createResolvable, type Resolvable } from '@/utils';
import type { Visit } from '..';
import { DataStore } from '../data-store';
import type { User } from '../records/users';
import { loadVisitIntoSession, type VisitWorker } from './load-into-session';

const PROVIDER = { id: 1, email: 'p@x.test', role: 'physician' };
const PATIENT = { id: 2, email: 'a@x.test', role: 'patient' };
/**
 * Shares the parent's e-mail address, so the two can be told apart by id, not by address.
 */
const CHILD = { id: 3, email: 'a@x.test', role: 'patient', is_dependent: true, creator_user_id: 2 };
const A = {
  id: 10,
  obfuscated_id: 'a',
  patient_id: 2,
  preferred_physician_id: 1,
  visit_type_id: 5,
  state: 'active',
};
const B = { id: 11, patient_id: 3, state: 'active' };

let store: DataStore;
/** The documents on their way, by visit. */
let documents: Record<string, Resolvable<unknown>>;
/**
 * Tests replace single methods of it; `beforeEach` builds it anew, so no replacement reaches the
 * next test.
 */
let worker: VisitWorker;
let hasGoneOn: boolean;

// The documents stay pending until a test settles them. A load of `inA` or `inB` waits for its
// document, while one of plain `A` or `B` finds none under its id and goes on at once.
beforeEach(() => {
  store = new DataStore();
  documents = { a: createResolvable(), b: createResolvable() };
  hasGoneOn = false;
  worker = {
    mayLeave: async () => true,
    getStore: () => store,
    enterSession: async (session) => {
      await store.multiDispatchSet({ data: { session } });
      return true;
    },
    // Visit type 5 is the one record this server knows. Other routes succeed with empty data.
    rarezeAPI: (route) =>
      Promise.resolve({ data: route === 'getVisitType' ? { visit_types: [{ id: 5 }] } : {} }),
    getHealthDocument: (record) => documents[String(record.documentID)] ?? Promise.resolve(undefined),
    waitOn: async (_name, fn) => fn(),
    triggerAnalyticsEvent: () => undefined,
    // The inner function is asked later whether the user has moved to another page, so it reads
    // `hasGoneOn` at that moment, not when the watch began.
    getNavigationService: () => ({ watchArrivals: () => () => hasGoneOn }),
  };
  signIn(PROVIDER);
});

/**
 * Sets the current and the master user alike. The two part when a guardian acts for a dependant,
 * as tested further down.
 */
function signIn(user: User) {
  store.multiDispatchUpdate({
    data: {
      users: [PROVIDER, PATIENT, CHILD],
      visits: [A, B],
      session: { currentUserID: user.id, masterUserID: user.id },
    },
  });
}

/**
 * The function takes its worker as `this`, hence `call`.
 */
const load = (visit: object) => loadVisitIntoSession.call(worker, visit as Visit);
const session = () => store.getState().data.session;
const inA = { ...A, health_doc_id: 'a' };
const inB = { ...B, health_doc_id: 'b' };

// The provider signed in has id 1 and the visit belongs to provider 3, so the membership found
// must be the visit's, not the reader's.
test('a colleague reads what the visit’s provider charges for its type', async () => {
  const membership = { id: 7, visit_type_id: 5, user_id: 3, billing_default_price_cents: 6000 };
  const readOthers = worker.rarezeAPI;
  worker.rarezeAPI = (route, props) =>
    route === 'getVisitTypeMemberships'
      ? { data: { visit_type_memberships: [membership] } }
      : readOthers(route, props);
  await load({ ...A, visit_type_id: 5, preferred_physician_id: 3 });
  const { getVisitTypeMembershipFromVisitTypeAndProvider: find } = store.selectors;
  expect(find(store.getState(), 5, 3)).toMatchObject(membership);
});

test('the visit, its patient and what they answered become those that are worked with', async () => {
  // One answer stands alone and the others in a list with a null. The session gets a single flat
  // list, reasons first, without the null.
  documents['a']!.resolve({
    reason: { name: 'reason', response: 'Cough' },
    description: [{ name: 'since' }, null],
  });
  expect(await load(inA)).toBe(true);
  expect(session()).toMatchObject({
    currentUserID: 1,
    currentlySelectedPatientID: 2,
    currentlySelectedVisitID: 10,
    visit: {
      visitID: 10,
      obfuscatedID: 'a',
      patientID: 2,
      providerID: 1,
      visitTypeID: 5,
      questions: [{ name: 'reason', response: 'Cough' }, { name: 'since' }],
    },
  });
  expect(store.selectors.getVisitType(store.getState(), 5)).toBeDefined();
});

test('a visit that a parent has passed to their child since it was listed opens with the child', async () => {
  const visit = { ...A, patient_id: CHILD.id };
  const readOthers = worker.rarezeAPI;
  // The server already names the child as patient, while the `A` passed in still names the parent.
  // With `force` the server's version has to win.
  worker.rarezeAPI = (route, props) =>
    route === 'getVisit' ? { visit, data: { visits: [visit], users: [CHILD] } } : readOthers(route, props);
  await loadVisitIntoSession.call(worker, A as Visit, { force: true });
  expect(session()).toMatchObject({ currentlySelectedPatientID: CHILD.id, visit: { patientID: CHILD.id } });
  expect(store.selectors.getCurrentVisitPatient(store.getState())).toMatchObject({ id: CHILD.id });
});

// The first load moves the session to visit 10, so the earlier choice of type 6 gives way to the
// visit's own type 5. At the second load visit 10 is already open, and type 6 stays.
test('the type chosen for a new request doesn’t count for another visit, but stays with its own', async () => {
  signIn(PATIENT);
  const choose = () => worker.enterSession({ currentVisitTypeID: 6 });
  const past = { ...A, state: 'completed' };
  await choose();
  await load(past);
  expect(store.selectors.getCurrentVisitTypeID(store.getState())).toBe(5);
  await choose();
  await load(past);
  expect(session().currentVisitTypeID).toBe(6);
});

test.each([
  ['submitted', undefined, []],
  ['active', undefined, []],
  ['active', { reason: { response: 'Cough' } }, [{ response: 'Cough' }]],
])('a vault that is away keeps nobody out of a visit that is %s (%#)', async (state, document, questions) => {
  // Puts a copy of the document into the store before the vault fails. In the last row the
  // questions come from that copy; in the others there is none, and the list is empty.
  store.dispatch(store.actions.updatePHI({ id: 'a', vaultID: 'vault', document }));
  store.dispatch(store.actions.updateVisits(inA));
  worker.getHealthDocument = () => Promise.reject(new Error('away'));
  expect(await load({ ...inA, state })).toBe(true);
  expect(session().visit).toMatchObject({ visitID: inA.id, questions });
});

test('a vault that doesn’t answer holds up a call for some seconds only', async () => {
  vi.useFakeTimers();
  const loading = load(inA);
  // The document of `inA` is never settled here, so only the passing of time can end the wait.
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  // If the load were still pending, "waits" would win the race. It is listed second, so a load
  // that has finished comes first.
  expect(await Promise.race([loading, 'waits'])).toBe(true);
});

test('a visit whose answers and type are gone for good can be entered without them', async () => {
  // The status sits where the loader is to find it, under `response`. Both the document and the
  // visit type fail with this 404.
  const fail = () => Promise.reject(Object.assign(new Error('Not found'), { response: { status: 404 } }));
  worker.getHealthDocument = fail;
  worker.rarezeAPI = (route) => (route === 'getVisitType' ? fail() : {});
  expect(await load(inA)).toBe(true);
  expect(session().visit).toMatchObject({ visitID: 10, questions: [] });
});

test('a guest with an account of their own enters the visit, though its answers are kept from them', async () => {
  worker.getHealthDocument = () =>
    Promise.reject(Object.assign(new Error('No access'), { response: { status: 403 } }));
  // For the visit's own provider a 403 is an error that reaches the caller. User 4 is neither its
  // provider nor its patient, and enters without the answers.
  await expect(load(inA)).rejects.toThrow('No access');
  signIn({ id: 4, email: 'aunt@x.test', role: 'patient' });
  store.multiDispatchUpdate({ data: { users: [{ id: 4, email: 'aunt@x.test', role: 'patient' }] } });
  expect(await load(inA)).toBe(true);
});

describe('the newest call wins', () => {
  test.each([
    ['the first answers last', ['b', 'a']],
    ['the first answers first', ['a', 'b']],
  ])('%s', async (_, order) => {
    const shown: unknown[] = [];
    // Notes the patient after every change of the store, so that even a short appearance of the
    // overtaken visit's patient is caught at the end.
    store.subscribe(({ data }) => shown.push(data.session.visit.patientID));
    const loads = [load(inA), load(inB)];
    for (const name of order) {
      documents[name]!.resolve({});
      // Gives one load the time to finish before the next document arrives. Without the pause both
      // orders would come to nearly the same.
      await new Promise((resolve) => setTimeout(resolve, 10));
    }
    // The overtaken load answers false even where its document came first.
    expect(await Promise.all(loads)).toEqual([false, true]);
    expect(session()).toMatchObject({ currentlySelectedPatientID: 3, visit: { visitID: 11, patientID: 3 } });
    expect(shown).not.toContain(2);
  });

  test('an overtaken call does not settle while the session holds an earlier visit', async () => {
    // Reads the session at the moment the first load settles. It must find visit 11 there,
    // although document "a" arrives while "b" is still pending.
    const first = load(inA).then(() => session().visit.visitID);
    load(inB);
    documents['a']!.resolve({});
    await new Promise((resolve) => setTimeout(resolve, 10));
    documents['b']!.resolve({});
    expect(await first).toBe(11);
  });

  // Each change happens while the load waits for its document. Three go through the store; the
  // last one shows in the navigation watcher alone.
  test.each<[string, () => unknown]>([
    ['another account signed in', () => signIn(PATIENT)],
    [
      'the selection was cleared',
      () => store.dispatch(store.actions.setSessionCurrentlySelectedVisitID(null)),
    ],
    ['the session went to another visit', () => store.dispatch(store.actions.setSessionVisitVisitID(99))],
    [
      'another page was chosen',
      () => {
        hasGoneOn = true;
      },
    ],
  ])('an answer changes nothing after %s', async (_, change) => {
    // Selects the visit beforehand, so that clearing the selection is a real change.
    store.dispatch(store.actions.setSessionCurrentlySelectedVisitID(10));
    const first = load(inA);
    change();
    documents['a']!.resolve({});
    expect(await first).toBe(false);
    // Still null, as in a fresh session: the late answer wrote no patient.
    expect(session().visit.patientID).toBeNull();
  });
});

test('nothing of the visit before stays with the next; the same visit keeps its own', async () => {
  // Settles both documents in advance, as this test is about what is kept, not about order.
  for (const document of Object.values(documents)) document.resolve({});
  const { actions } = store;
  await load(inA);
  store.multiDispatchUpdate({
    data: { session: { visit: { prescription: { savedPrescription: [{ id: 7 }] } } } },
  });
  store.dispatch(actions.updateSessionVisitPrescriptionSelectedPrescriptionID(7));
  store.dispatch(actions.setSessionVisitPharmacy({ id: 8 }));

  await load(inA);
  expect(session().visit).toMatchObject({ pharmacy: { id: 8 }, prescription: { selectedPrescriptionID: 7 } });

  // The same visit with another patient counts as a new start: pharmacy and chosen prescription
  // go.
  await load({ ...inA, patient_id: 3 });
  expect(session().visit).toMatchObject({ pharmacy: null, prescription: { selectedPrescriptionID: null } });

  store.dispatch(actions.setSessionVisitPharmacy({ id: 8 }));
  // These survive a reload of the same visit and patient. On the way to visit 11 the times and
  // `skipPayment` are cleared, but the audio device stays, being independent of the visit.
  const choices = { scheduledAt: 'noon', startedAt: 5, skipPayment: true, video: { audioDeviceId: 'desk' } };
  store.multiDispatchUpdate({ data: { session: { visit: choices } } });
  await load({ ...inA, patient_id: 3 });
  expect(session().visit).toMatchObject(choices);
  await load(inB);
  expect(session().visit).toMatchObject({
    visitID: 11,
    obfuscatedID: null,
    providerID: null,
    visitTypeID: null,
    scheduledAt: null,
    startedAt: null,
    skipPayment: null,
    video: { audioDeviceId: 'desk' },
    pharmacy: null,
    prescription: { savedPrescription: {}, selectedPrescriptionID: null },
  });
});

// The visit's patient is the child, whose creator is user 2. Before the visit begins the guardian
// acts as the child, in an active one as themselves. The provider stays user 1 throughout.
test.each([
  ['a guardian plans the visit of a dependant', PATIENT, 'unsubmitted', 3],
  ['a guardian plans the visit of a dependant', PATIENT, 'Scheduled', 3],
  ['a guardian checks in for a dependant', PATIENT, 'impending', 3],
  ['a guardian looks at the visit of a dependant', PATIENT, 'active', 2],
  ['a provider opens a visit', PROVIDER, 'unsubmitted', 1],
])('%s: who is acted for (%#)', async (_, user, state, expected) => {
  signIn(user);
  await load({ ...B, state });
  expect(session().currentUserID).toBe(expected);
});

test('a failure leaves the session as it was and reaches the caller', async () => {
  await load(B);
  const before = session();
  documents['a']!.reject(new Error('no vault'));
  // A completed visit isn't opened without its answers, unlike the active one above whose vault
  // was away.
  await expect(load({ ...inA, state: 'completed' })).rejects.toThrow('no vault');
  // `toBe` compares identity: the failed load must not even have replaced the session by an equal
  // copy.
  expect(session()).toBe(before);
});
