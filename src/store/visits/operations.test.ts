/*
 * Runs visit selection against a real DataStore with a mocked API and vault, and checks the
 * location worked out for a visit in a table of cases. The worker writes session changes straight
 * into the store, and the selection test reads them back through `session`. Before each test the
 * store is built anew with visit 1 selected, and both mocks go back to answering without an error.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { DataStore, getVisitPatientLocation, type SessionChanges, selectVisit } from '..';

let store: DataStore;
const rarezeAPI = vi.fn();
const getHealthDocument = vi.fn();
const worker = {
  // Looks the variable up at each call, so that one worker follows the store that `beforeEach`
  // replaces.
  getStore: () => store,
  enterSession: async (session: SessionChanges) => {
    await store.multiDispatchSet({ data: { session } });
    return true;
  },
  rarezeAPI,
  getHealthDocument,
  waitOn: async <T>(_name: string, fn: () => T | PromiseLike<T>) => fn(),
  triggerAnalyticsEvent: vi.fn(),
  mayLeave: async () => true,
  getNavigationService: () => undefined,
};

beforeEach(() => {
  store = new DataStore();
  rarezeAPI.mockReset().mockResolvedValue({});
  getHealthDocument.mockReset().mockResolvedValue(undefined);
  store.multiDispatchUpdate({
    data: {
      visits: [
        { id: 1, state: 'scheduled' },
        { id: 2, state: 'active' },
      ],
      session: { currentlySelectedVisitID: 1, visit: { visitID: 1 } },
    },
  });
});

const session = () => store.getState().data.session;

test('the row that is marked and the visit that is worked with are always the same', async () => {
  // `selectVisit` marks row 2 before it loads, so after this one failure it has to return the mark
  // to visit 1, which the session still holds.
  getHealthDocument.mockRejectedValueOnce(new Error('no'));
  await expect(selectVisit.call(worker, { id: 2 })).rejects.toThrow('no');
  expect([session().currentlySelectedVisitID, session().visit.visitID]).toEqual([1, 1]);
  expect(await selectVisit.call(worker, { id: 2 })).toBe(true);
  expect([session().currentlySelectedVisitID, session().visit.visitID]).toEqual([2, 2]);
});

// In the last case neither the code nor the origin is known: the code serves as the name, and no
// caption is made.
test.each([
  [undefined, {}],
  [{}, { caption: '(No Location Set)' }],
  [{ patient_location: [] }, { caption: '(No Location Set)' }],
  [
    { patient_location: 'TX' },
    { state: 'TX', name: 'Texas', locationOrigin: 'provider_override', caption: 'Texas (Override)' },
  ],
  [
    { patient_location: [{}, { overridden_state_code: 'CA' }], state_geo_determined_by: 'geoip' },
    { state: 'CA', name: 'California', locationOrigin: 'geoip', caption: 'California (Geo IP)' },
  ],
  [
    { patient_location: 'ZZ', state_geo_determined_by: 'other' },
    { state: 'ZZ', name: 'ZZ', locationOrigin: 'other' },
  ],
])('where the patient of %j is', (visit, expected) => {
  expect(getVisitPatientLocation(visit && { id: 1, ...visit })).toEqual(expected);
});
