/*
 * Runs the translators of the older nested answers on small handwritten ones and compares the flat
 * result. Each test builds its own input and shares nothing with the others. `toEqual` is used
 * where surplus members would matter, such as nested records that should have been taken out, and
 * `toMatchObject` where only some members count. Lists under `toMatchObject` must still agree in
 * length and order.
 */
import { expect, it, test } from 'vitest';
import {
  defaultKeyNameTranslator,
  mergeTranslatedResponses,
  translateGetPharmaciesResponse,
  translateGetPracticesResponse,
  translateGetUserResponse,
  translateGetVisitResponse,
  translatePrescriptionResponse,
  translateScheduledVisitsResponse,
} from '.';

test('a pharmacy', () => {
  const wire = {
    id: 1,
    store_name: 'Corner',
    address1: '1 Main St',
    zip_code: '85001',
    lat: '33.4',
    lng: '-112',
    pharmacy_id: 9,
  };
  // The null beside the pharmacy has to vanish, or the first entry would not be the translated
  // one.
  const [pharmacy] = translateGetPharmaciesResponse({ pharmacies: [null, wire] }).pharmacies;
  const translated = {
    id: 1,
    name: 'Corner',
    line1: '1 Main St',
    zip: '85001',
    location: { lat: 33.4, lng: -112 },
    dosespot_pharmacy_id: 9,
  };
  expect(pharmacy).toEqual(translated);
  // Translating twice must change nothing. The second time there is no `lat`, so the location
  // already made is kept, and `name`, `line1` and `zip` stand in for the wire names.
  expect(translateGetPharmaciesResponse({ pharmacies: [pharmacy] }).pharmacies).toEqual([translated]);
});

test('an account with its dependants, practices and providers', () => {
  // Dependant 2 comes twice, nested in the account and beside it, each time with other members;
  // pharmacy 7 comes from both people.
  const answer = {
    current_user: {
      id: 1,
      dob: '1980-02-29T00:00:00.000Z',
      vault_vault_id: 'v1',
      vault_health_doc_id: 'd1',
      practices: [{ id: 5, address: { id: 50 }, preferences: [{ owner_type: 'Practice', name: 'x' }] }],
      pharmacy: { id: 7, store_name: 'Corner' },
      notification_channels: [{ id: 3 }],
      dependents: [
        { id: 2, dob: '2015-06-01', vault_vault_id: 'v2', vault_health_doc_id: 'd2', pharmacy: { id: 7 } },
      ],
    },
    dependents: [{ id: 2, first_name: 'Kim' }],
    members: [
      { id: 8, role: 'physician' },
      { id: 9, role: 'owner' },
    ],
    mfa_data: { sms: '1' },
  };
  const translated = translateGetUserResponse(answer);
  // Dependant 2 is one record with the members of both places. Member 9 is missing because only
  // physicians are taken from `members`.
  expect(translated.users).toMatchObject([
    { id: 1, dob: '1980-02-29' },
    { id: 2, dob: '2015-06-01', first_name: 'Kim' },
    { id: 8 },
  ]);
  // The preference came without an owner's ID and gets 5 from the practice that held it.
  expect(translated).toMatchObject({
    currentUser: { id: 1 },
    practices: [{ id: 5, address_ids: [50], preferences: [{ owner_id: 5 }] }],
    addresses: [{ id: 50 }],
    pharmacies: [{ id: 7, name: 'Corner' }],
    phi: [{ id: 'd1' }, { id: 'd2' }],
    channels: [{ id: 3 }],
    hasMfaData: true,
  });
});

test('practices fill in from the main one, each with its traits as its own', () => {
  // The trait names practice 1 as its owner, so the copy for practice 2 needs a new owner and a
  // new ID.
  const trait = { owner_type: 'Practice', owner_id: 1, name: 'chat' };
  const translated = translateGetPracticesResponse({
    practice: { id: 1, timezone: 'America/Phoenix', preferences: [trait] },
    practices: [{ id: 2, name: 'Second', members_meta: [{ id: 8 }] }],
  });
  expect(translated.practice).toMatchObject({ id: 1 });
  // The second practice keeps its own name and takes only the time zone, which it lacks, from the
  // first.
  expect(translated.practices).toMatchObject([
    { id: 1 },
    { id: 2, name: 'Second', timezone: 'America/Phoenix' },
  ]);
  expect(translated.preferences.map(({ id }) => id)).toEqual(
    expect.arrayContaining(['Practice:1:chat', 'Practice:2:chat']),
  );
  expect(translated.users).toEqual([{ id: 8, role: 'physician' }]);
});

test('a visit, without the providers whose records are whole elsewhere', () => {
  // The dependant is nested in the patient, and the attachment has no vault of its own: it takes
  // the visit's.
  const translated = translateGetVisitResponse({
    visit: { id: 1, vault_id: 'v', health_doc_id: 'd', attachments: [{ id: 4, blob_id: 'b' }] },
    users: [
      {
        id: 7,
        role: 'patient',
        address: { id: 3 },
        middle_name: null,
        dependents: [{ id: 6, role: 'patient' }],
      },
      { id: 8, role: 'physician' },
    ],
  });
  expect(translated.visit).toMatchObject({ id: 1 });
  // Compared exactly: the null `middle_name` and the nested `dependents` must be gone, and
  // `address` has become `address_id`. The dependant stands before the patient who holds it.
  expect(translated.users).toEqual([
    { id: 6, role: 'patient' },
    { id: 7, role: 'patient', address_id: 3 },
  ]);
  expect(translated.addresses).toEqual([{ id: 3 }]);
  expect(translated.phi.map(({ id }) => id)).toEqual(expect.arrayContaining(['b', 'd']));
});

test('scheduled visits', () => {
  // The groups are given in the opposite order to the expected one, which shows that the
  // translator sets the order.
  const answer = {
    impending: [{ id: 2, aasm_state: 'impending' }],
    scheduled: [{ id: 1, aasm_state: 'scheduled' }],
    meta: { total: 2 },
  };
  expect(translateScheduledVisitsResponse(answer)).toEqual({
    visits: [
      { id: 1, state: 'scheduled' },
      { id: 2, state: 'impending' },
    ],
    users: [],
    meta: { total: 2 },
  });
});

test('prescriptions', () => {
  // One case for each rule: 1 and 2 go by status, 3 has none but is marked `is_dme`, 4 is left out
  // of both lists despite that mark, and 5 needs a message.
  const prescriptions = [
    { id: 1, status: 'Edited' },
    { id: 2, status: 'Sending', pharmacy: { id: 7 } },
    { id: 3, status: null, is_dme: true },
    { id: 4, status: 'Deleted', is_dme: true },
    { id: 5, status: 'Error', error_message: null },
  ];
  const { pharmacies, visit } = translatePrescriptionResponse({ prescriptions });
  expect(visit.prescription).toMatchObject({
    savedPrescription: [
      { id: 1, status: 'saved' },
      { id: 3, status: 'saved' },
    ],
    submittedPrescription: [
      { id: 2, status: 'submitted' },
      { id: 5, status: 'submitted', error_message: expect.stringMatching(/./) },
    ],
    savedPrescriptionIDs: [1, 3],
  });
  expect(pharmacies).toMatchObject([{ id: 7 }]);
});

it('refuses to translate nothing, and to merge lists', () => {
  expect(() => translateGetUserResponse(undefined)).toThrow('Can not translate invalid data');
  // An array is refused even as the second answer, when a valid one has been merged before it.
  expect(() => mergeTranslatedResponses({ users: [] }, [])).toThrow(
    'Do not know how to merge an array response',
  );
});

test('the names of members', () => {
  // `visitTypeID` has two places to split and a capital "ID"; `_meta` must not come through.
  const record = { firstName: 1, userID: 2, visitTypeID: 3, address_same_as_user: 4, _meta: 5 };
  expect(defaultKeyNameTranslator(record)).toEqual({
    first_name: 1,
    user_id: 2,
    visit_type_id: 3,
    address_same_as_user: 4,
  });
});
