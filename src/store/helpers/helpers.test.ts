/*
 * Checks the helpers for lists, forms, links, terms, users and visits, mostly through tables that
 * name a helper, its input and the expected answer. The helpers are reached through dataHelpers,
 * as the rest of the program gets them. Only the test of a practice's terms needs a store, and it
 * makes its own; the one that shuffles replaces Math.random and has to restore it.
 */
import { expect, test, vi } from 'vitest';
import { hmacSHA256, parseURIParts } from '@/utils';
import { DataStore, dataHelpers, type User } from '..';

const {
  arrayUnion,
  filterToUnique,
  flattenArray,
  flattenObject,
  formDataHasChanged,
  sortItemsByKey,
  toFormData,
  unifyTwilioEvent,
} = dataHelpers;

// The answers are worked out while this table is built, before any test runs, so a helper that
// throws here stops the whole file and not just its row. Some rows pin down less obvious rules:
// arrayUnion keeps the items of the second list that the first has too, repeats included, and
// takes "2" for 2. Items without the sort key go last in their old order. The branding has no
// APPLICATION.practiceHandle, so APPLICATION.practiceID comes next and wins over the plain
// practiceHandle.
test.each<[string, unknown, unknown]>([
  ['states', dataHelpers.stateList.length, 55],
  ['a state with a comma', dataHelpers.statesObject['VI'], 'Virgin Islands, U.S.'],
  ['a territory that is left out', dataHelpers.getStateName('AS'), undefined],
  ['a country', dataHelpers.getCountryName('US'), 'United States'],
  ['countries without a name', dataHelpers.countryList.filter(({ country, name }) => country === name), []],
  ['distinct items', filterToUnique([1, 2, 1, 3]), [1, 2, 3]],
  // @ts-expect-error: a text in place of a list
  ['distinct items of a text', filterToUnique('aa'), []],
  ['shared items', arrayUnion([2, 3], [1, 3, 3, '2']), [3, 3, '2']],
  ['nested lists', flattenArray([1, [2, [3, [4]]]]), [1, 2, 3, 4]],
  [
    'a nested record',
    flattenObject({ _meta: 1, address: { city: 'X', tags: ['a'] } }),
    { address_city: 'X', address_tags_0: 'a' },
  ],
  [
    'sorted items',
    sortItemsByKey('n', [{ n: 1 }, null, { n: 3 }, { n: 2 }], true),
    [{ n: 3 }, { n: 2 }, { n: 1 }],
  ],
  [
    'sorted items, of which some have no place',
    sortItemsByKey<{ n?: number; is?: string }>('n', [
      { n: 3 },
      { is: 'a' },
      { n: 2 },
      { is: 'b' },
      { n: 1 },
    ]),
    [{ n: 1 }, { n: 2 }, { n: 3 }, { is: 'a' }, { is: 'b' }],
  ],
  ['a form of two dates', formDataHasChanged({ at: new Date(1) }, { at: new Date(2) }), true],
  ['an unchanged form', formDataHasChanged({ a: { b: 1 } }, { a: { b: 1 } }), false],
  [
    'what changed in a form',
    formDataHasChanged({ a: 1, b: 2 }, { b: 3 }, (...change) => change),
    [
      ['a', 1, undefined],
      ['b', 2, 3],
    ],
  ],
  [
    'form fields',
    toFormData({ a: { b: [1, null] }, c: 'x' }),
    [
      { name: 'a[b][0]', value: 1 },
      { name: 'c', value: 'x' },
    ],
  ],
  [
    'a trait key',
    dataHelpers.getTraitableID({ ownerType: 'Practice', ownerID: 4, name: 'chat' }),
    'Practice:4:chat',
  ],
  [
    'a form key',
    dataHelpers.getHealthRecordFormID({ practiceID: 4 }),
    'Practice:4:current_health_record_form',
  ],
  [
    'a branding',
    dataHelpers.getPracticeHandleFromBranding({ APPLICATION: { practiceID: 'a' }, practiceHandle: 'b' }),
    'a',
  ],
  ['no branding', dataHelpers.getPracticeHandleFromBranding({}), undefined],
])('gives %s', (_, answer, expected) => {
  expect(answer).toEqual(expected);
});

test('shuffles a copy, and every item stays', () => {
  const list = [1, 2, 3, 4, 5];
  // A fixed 0 makes the shuffle repeatable, so that an exact order can be expected.
  vi.spyOn(Math, 'random').mockReturnValue(0);
  expect(dataHelpers.shuffleArray(list)).toEqual([2, 3, 4, 5, 1]);
  // The list that was passed in must keep its order, since callers may still be showing it.
  expect(list).toEqual([1, 2, 3, 4, 5]);
  // Left in place, the fixed 0 would reach the tests that follow.
  vi.restoreAllMocks();
});

test('takes card details out of what held them, and nothing else', () => {
  const card = { number: '4111', cvc: '123', name: 'Ann' };
  // The fields are deleted from the object itself, so there is no result to check. The null and
  // the text show that values which can't hold fields are passed over; deleting from null would
  // throw.
  dataHelpers.purgeCCInfoFromMemory(card, null, 'text');
  expect(card).toEqual({ name: 'Ann' });
});

test('gives the events of a call one shape', () => {
  // The user's number is the part of the identity before the underscore, and is expected as the
  // number 42, not as text.
  const participant = { sid: 'S1', identity: '42_phone' };
  expect(unifyTwilioEvent('videoSessionStreamCreated', { participant }, { visitID: 7 })).toMatchObject({
    userID: 42,
    id: 42,
    stream: { streamId: 'S1', userID: 42, visitID: 7, audioTracks: {}, videoTracks: {}, dataTracks: {} },
  });
  // Without a participant the track's sid serves as the stream's id.
  const level = unifyTwilioEvent('videoPublisherAudioLevel', { trackSid: 'T1' }, { visitID: 7 });
  expect(level).toMatchObject({ streamId: 'T1', visitID: 7 });
  // The event is its own stream, the same object and not a copy, so it can't be turned into JSON
  // as it stands.
  expect(level['stream']).toBe(level);
  // An event of this kind passes through as it came, without even the visit's id.
  expect(unifyTwilioEvent('videoSubscriberConnected', { a: 1 }, { visitID: 7 })).toEqual({ a: 1 });
});

test('signs an attachment link that lasts a year, the same all day', () => {
  // The "&" in the key shows that the query is escaped; unescaped, it would end the parameter
  // early.
  const record = { access_key: 'k&', blob_id: 'b', vault_id: 'v', vault_secret_key: 'secret' };
  const { host, pathname, params } = parseURIParts(
    dataHelpers.getAttachmentLink('https://vault.test', record),
  );
  const expiration = String(params['expiration']);
  // Signs the expiration found in the link once more. The digest comes as hex digits, which have
  // to become bytes before they are written as base64.
  const signature = Buffer.from(hmacSHA256('secret', expiration), 'hex').toString('base64');
  expect([host, pathname, params['access_key']]).toEqual(['vault.test', '/download/', 'k&']);
  // The link uses the URL-safe alphabet, with "-" for "+" and "_" for "/", while any "=" at the
  // end stays.
  expect(params['signature']).toBe(signature.replaceAll('+', '-').replaceAll('/', '_'));
  // The request names the blob and the vault and nothing else; the vault's secret serves to sign
  // and must not appear in it.
  expect(JSON.parse(atob(String(params['request'])))).toEqual({ blob_id: 'b', vault_id: 'v' });
  // The expiration is written in UTC but set to midnight on the device's clock, hence the local
  // getters. All links made on one day share it, and so their signature.
  const midnight = new Date(expiration);
  expect([midnight.getHours(), midnight.getMinutes(), midnight.getMilliseconds()]).toEqual([0, 0, 0]);
});

test("asks for the practice's own terms only where it has some", () => {
  const store = new DataStore();
  const practice = { id: 3, name: 'Oak', custom_terms: true };
  const terms = {
    id: 1,
    owner_type: 'Practice',
    owner_id: 3,
    name: 'custom_practice_terms',
    content: 'OUR TERMS',
  };
  // The terms belong to the practice by owner_type and owner_id, and the session makes that
  // practice the current one.
  store.multiDispatchUpdate({
    data: { practices: [practice], custom_verbiages: [terms], session: { currentPracticeID: 3 } },
  });
  expect(dataHelpers.getPracticeTOS(store, practice)).toEqual({
    terms: 'OUR TERMS',
    validateMessage: expect.stringContaining('Oak'),
  });
  // The practice's name has to come before its own terms, on the same line, and the terms have to
  // end the text.
  expect(dataHelpers.getPracticeSignInTOS(store, practice).terms).toMatch(/Oak.* OUR TERMS$/);
  // The store still holds the terms, but this practice lacks the custom_terms flag, and the flag
  // decides.
  expect(dataHelpers.getAddPracticeTOS(store, { id: 3, name: 'Oak' }).terms).not.toContain('OUR TERMS');
});

/**
 * A user whose account role is patient and whose primary practice is 3, with one further role in a
 * practice of choice. That lets a row show whether a role counts in the user's own practice or in
 * another one.
 */
const inPractice = (role: string, practice_id: number) => ({
  id: 1,
  role: 'patient',
  primary_practice_id: 3,
  roles: [{ role, practice_id }],
});

// A physician's role in practice 4 doesn't count for a user of practice 3. A patient's role makes
// an attendee a patient, but not someone whose account role is physician. Support is an admin user
// without having the admin role.
test.each<[keyof typeof dataHelpers, User | undefined, boolean]>([
  ['isProviderUser', inPractice('physician', 3), true],
  ['isProviderUser', inPractice('physician', 4), false],
  ['isVisitManagerUser', inPractice('Owner', 3), true],
  ['isSchedulerUser', inPractice('scheduler', 3), false],
  ['isPatientUser', { id: 1, role: 'patient' }, true],
  ['isPatientUser', { ...inPractice('patient', 3), role: 'attendee' }, true],
  ['isPatientUser', { ...inPractice('patient', 3), role: 'physician' }, false],
  ['isGuarantorUser', { id: 1, role: 'patient' }, false],
  ['isDependentUser', { id: 1, role: 'patient' }, false],
  ['isAdminUser', { id: 1, role: 'support' }, true],
  ['isAdminRoleUser', { id: 1, role: 'support' }, false],
  ['isPatientOrAttendeeUser', { id: 1, role: 'attendee' }, true],
  ['isPatientUser', undefined, false],
])('%s of %j is %s', (name, user, expected) => {
  // The helpers differ in their parameters, so the cast gives them one shape; the compiler checks
  // that a name exists, not that its helper takes a user.
  expect((dataHelpers[name] as (user?: User) => boolean)(user)).toBe(expected);
});

// A visit can be given as a record or by its state alone. No visit at all counts as ended and not
// as scheduled. A canceled visit is complete but not historical, and a pending one has its patient
// in the visit only when it has no scheduled time.
test.each<[keyof typeof dataHelpers, unknown, boolean]>([
  ['isVisitPending', 'SUBMIT', true],
  ['isVisitPending', { state: 'confirmed' }, false],
  ['isVisitEndedState', 'confirmed', false],
  ['isVisitEndedState', 'impending', true],
  ['isVisitEndedState', undefined, true],
  ['isVisitCanceled', 'provider_canceled', true],
  ['isHistoricalVisit', 'canceled', false],
  ['isVisitComplete', 'canceled', true],
  ['isVisitPatientInVisit', { state: 'pending', scheduled_at: '2024-05-01' }, false],
  ['isVisitPatientInVisit', { state: 'pending' }, true],
  ['isVisitScheduled', undefined, false],
])('%s of %j is %s', (name, visit, expected) => {
  expect((dataHelpers[name] as (visit: unknown) => boolean)(visit)).toBe(expected);
});
