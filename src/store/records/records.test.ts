/*
 * Checks the store's selectors, and some of its updates, against small hand-made states. Each test
 * loads its data through `storeWith`, which fills a new `DataStore` and hands back its state
 * together with its selectors, so no records pass from one test to the next. The clock and the
 * time zone lie outside the store and are therefore reset after each test. The `state` handed back
 * is the one after loading; a test that goes on dispatching has to ask the store for it again.
 */
import { afterEach, describe, expect, test, vi } from 'vitest';
import { DataStore, handleTZUpdateForUser, type StorePayload, type User } from '..';

type Data = NonNullable<NonNullable<StorePayload>['data']>;

/**
 * Each argument is dispatched as an update of its own, so a test can let later data meet records
 * that are already there.
 */
function storeWith(...changes: Data[]) {
  const store = new DataStore();
  for (const data of changes) store.multiDispatchUpdate({ data });
  return { store, state: store.getState(), ...store.selectors };
}
const ids = (records: readonly { id: unknown }[]) => records.map(({ id }) => id);

const PROVIDER: User = { id: 1, email: 'p@x.test', role: 'physician' };
const PATIENT: User = { id: 2, email: 'a@x.test', role: 'patient' };

// A new store doesn't undo either of these: `handleTZUpdateForUser` takes no store, and fake
// timers replace the global clock.
afterEach(() => {
  vi.useRealTimers();
  handleTZUpdateForUser(null);
});

describe('people', () => {
  const at = (status_updated_ms: number, status: string) => ({ status, status_updated_ms });
  // The stored presence has the time 2000. An answer from 1000 loses to it, one from 2000 wins
  // although it isn't newer, and an answer without a presence leaves the stored one alone.
  test.each([
    ['an older answer', at(1000, 'not_present'), 'present'],
    ['an answer of the same time', at(2000, 'not_present'), 'not_present'],
    ['an answer without one', undefined, 'present'],
  ])('%s leaves the newest presence', (_, live_status, expected) => {
    // Without a presence the key is left out altogether, not set to undefined. The new `full_name`
    // shows that the rest of the record is taken over even when its presence is too old.
    const incoming = { ...PATIENT, full_name: 'New', ...(live_status && { live_status }) };
    const { state, getUser } = storeWith(
      { users: [{ ...PATIENT, live_status: at(2000, 'present') }] },
      { users: [incoming] },
    );
    expect(getUser(state, 2)).toMatchObject({ full_name: 'New', live_status: { status: expected } });
  });

  test('dependants are those of the person asked for, and of nobody else', () => {
    const child = { ...PATIENT, is_dependent: true };
    // Only user 3 meets every condition: 4 was created by somebody else, and 5 has no e-mail
    // address.
    const { state, ...select } = storeWith({
      users: [
        PATIENT,
        { ...child, id: 3, creator_user_id: 2, pending_integration: { id: 8 } },
        { ...child, id: 4, creator_user_id: 9 },
        { ...child, id: 5, creator_user_id: 2, email: null },
      ],
      session: { currentUserID: 2, masterUserID: 2 },
    });
    expect(ids(select.getDependents(state))).toEqual([3]);
    // An unknown person gives an empty list, not the dependants of the current user.
    expect(ids(select.getDependents(state, 99))).toEqual([]);
    expect(ids(select.getGuarantorAndDependents(state))).toEqual([2, 3]);
    // User 3 is the only one with a `pending_integration`. The current user has none, so nothing
    // is required of them.
    expect(ids(select.getUsersForMFA(state))).toEqual([3]);
    expect(select.isCurrentUserMFARequired(state)).toBe(false);
    expect(select.getNextPatient(state, 2)).toMatchObject({ id: 3 });
    // Where nobody follows, the answer is false, not undefined.
    expect(select.getNextPatient(state, 99)).toBe(false);
  });

  test('a parent who has turned to one child still answers for themselves and the other one', () => {
    const child = { ...PATIENT, is_dependent: true, creator_user_id: 2 };
    // The current user is the child 3 while the master user is still the parent 2, and the family
    // is built from the parent. Visit ids are the patient's id plus 10, so 12, 13 and 14 are the
    // family's, and 15 belongs to the child of user 9.
    const { state, ...select } = storeWith({
      users: [PATIENT, { ...child, id: 3 }, { ...child, id: 4 }, { ...child, id: 5, creator_user_id: 9 }],
      visits: [2, 3, 4, 5].map((patient_id) => ({ id: 10 + patient_id, patient_id, state: 'submitted' })),
      session: { currentUserID: 3, masterUserID: 2 },
    });
    expect(ids(select.getGuarantorAndDependents(state))).toEqual([2, 3, 4]);
    expect(ids(select.getFamilyVisitsUnderWay(state))).toEqual([12, 13, 14]);
  });

  // The first argument may be one text or a list. It needn't equal an enabled item:
  // "allergies_medications" counts for "allergies", and capitals make no difference. With nothing
  // enabled, nothing is required.
  test.each([
    ['allergies_medications', ['allergies'], true],
    ['ALLERGIES', ['allergies'], true],
    [['', 'surgeries'], ['allergies'], false],
    ['allergies', [], false],
  ])('whether %j must be filled in when %j must', (items, health_record_enabled_items, expected) => {
    const { state, isHealthRecordRequired } = storeWith({
      users: [{ ...PATIENT, health_record_enabled_items }],
      session: { masterUserID: 2 },
    });
    expect(isHealthRecordRequired(state, items)).toBe(expected);
  });

  test("an insurance is validated today by the user's own clock", () => {
    // It is 01:00 UTC on 2 March, two hours after the validation at 23:00 on 1 March. In New York,
    // five hours behind, the two times are 20:00 and 18:00 on the same 1 March.
    vi.useFakeTimers({ now: Date.parse('2024-03-02T01:00:00Z') });
    const { state, getUserInsuranceIsValidatedToday } = storeWith({
      users: [
        {
          ...PATIENT,
          insurance_last_validated_at: '2024-03-01T23:00:00Z',
          insurance_validation_result: { validated: true },
        },
      ],
    });
    handleTZUpdateForUser('UTC');
    expect(getUserInsuranceIsValidatedToday(state, 2)).toBe(false);
    // The state is the same object as before, so an answer remembered by the state alone would be
    // out of date here.
    handleTZUpdateForUser('America/New_York');
    expect(getUserInsuranceIsValidatedToday(state, 2)).toBe(true);
  });
});

describe('providers of a visit type', () => {
  // Provider 7 is the least occupied but has no membership, so choosing them would show that
  // membership was ignored. The session names no visit type; type 4 is the only one there is, and
  // the selectors for the current type use it.
  const data = (currentUserID: number): Data => ({
    users: [
      PATIENT,
      { ...PROVIDER, is_available: true, is_scheduling_available: true, occupied_time: 30 },
      { ...PROVIDER, id: 6, is_available: true, occupied_time: 10 },
      { ...PROVIDER, id: 7, is_available: true, occupied_time: 0 },
    ],
    visit_types: [{ id: 4, main_provider: true, force_first_available: true }],
    visit_type_memberships: [
      { id: 1, visit_type_id: 4, user_id: 1, unschedulable_for_patients: true },
      { id: 2, visit_type_id: 4, user_id: 6, main_provider: false },
    ],
    session: { currentUserID },
  });

  test('only its members, the least occupied first', () => {
    const { state, ...select } = storeWith(data(1));
    // The list itself isn't sorted by occupation: provider 1 with 30 stands before provider 6 with
    // 10.
    expect(ids(select.getVisitTypeProviders(state, 4))).toEqual([1, 6]);
    expect(ids(select.getVisitTypeProviders(state, 99))).toEqual([]);
    // Membership 2 sets `main_provider` to false, which outweighs the type's true. Membership 1
    // says nothing about it, so provider 1 gets the type's value.
    expect(ids(select.getCurrentVisitTypeMainProviders(state))).toEqual([1]);
    // Of the two members, 6 is less occupied (10 against 30). Among the main providers only 1 is
    // left, hence the different answer on the next line.
    expect(select.getFirstAvailableProvider(state)?.id).toBe(6);
    expect(select.getFirstAvailableMainProvider(state)?.id).toBe(1);
    expect(select.shouldForceFirstAvailable(state)).toBe(true);
  });

  // User 1 is a provider and user 2 a patient. Membership 1 is closed to patients only, so the
  // same data gives them different answers.
  test.each([
    [1, true],
    [2, false],
  ])('user %s sees that provider 1 can be scheduled: %s', (userID, expected) => {
    const { state, getCurrentVisitTypeProviders, getProvider } = storeWith(data(userID));
    expect(getCurrentVisitTypeProviders(state)[0]!.is_scheduling_available).toBe(expected);
    // The restriction shows only in the visit type's list. The stored user must stay as it was,
    // since other selectors read the same record.
    expect(getProvider(state, 1)!.is_scheduling_available).toBe(true);
  });
});

describe('lists of visits', () => {
  const visits = [
    { id: 1, state: 'scheduled', scheduled_at: '2024-03-02T10:00:00Z', patient_id: 2, practice_id: 3 },
    { id: 2, state: 'submitted', created_at: '2024-03-02T08:00:00Z', patient_id: 2, practice_id: 3 },
    {
      id: 3,
      state: 'submitted',
      created_at: '2024-03-02T07:00:00Z',
      practice_id: 4,
      preferred_physician_id: 1,
    },
    { id: 4, state: 'completed', completed_at: '2024-03-01T08:00:00Z', patient_id: 2 },
    { id: 5, state: 'canceled', completed_at: '2024-03-01T09:00:00Z', patient_id: 2, canceled_by: 2 },
    { id: 6, state: 'confirmed', obfuscated_id: 'six', current_segment_id: 8 },
  ];
  // The current user is provider 1, whom visit 3 prefers, and the current practice is 3, while
  // visit 3 belongs to practice 4.
  const data = {
    visits,
    users: [PATIENT, PROVIDER],
    practices: [{ id: 3 }],
    session: { currentUserID: 1, currentPracticeID: 3 },
  };

  // Visit 1 is only scheduled, so it is upcoming but neither submitted nor active. Visits 4 and 5
  // are over, and the general history lists them in the order in which they were loaded.
  test.each([
    ['getUpcomingVisits', [1, 2, 3, 6]],
    ['getSubmittedAndActiveVisits', [2, 3, 6]],
    ['getSubmittedVisitsForCurrentUser', [3]],
    ['getCanceledByVisits', [5]],
    ['getVisitHistory', [4, 5]],
  ] as const)('%s', (name, expected) => {
    const { state, ...select } = storeWith(data);
    // The table is `as const`, which keeps the names literal; with plain strings `name` couldn't
    // index the selectors by type.
    expect(ids(select[name](state))).toEqual(expected);
  });

  test('who waits longest, who waits elsewhere, and the history of a patient', () => {
    const { state, ...select } = storeWith(data);
    // Visit 3 was created at 07:00 and visit 2 at 08:00, so 3 has waited longer, although it is in
    // another practice.
    expect(select.getNextActiveVisit(state)?.id).toBe(3);
    expect(select.getNotCurrentPracticeSubmittedVisit(state)?.id).toBe(3);
    // One patient's history has the latest first: visit 5 ended at 09:00, visit 4 at 08:00.
    expect(ids(select.getPatientVisitHistory(state, 2))).toEqual([5, 4]);
    expect(ids(select.getVisitsBySegment(state, { id: 8 }))).toEqual([6]);
    // Four visits share patient 2 and give one entry, keyed by the user's id. Visits 3 and 6 name
    // no patient and add nothing.
    expect(select.getPatientsFromVisits(state)).toEqual({ 2: PATIENT });
  });

  test("a calendar's visits follow the clock and the time zone", () => {
    vi.useFakeTimers({ now: Date.parse('2024-03-02T09:59:00Z') });
    const { state, getScheduledVisitsWithDetails: select } = storeWith(data);
    const show = () => {
      // Only visit 1 has a scheduled time, so it is the first. It carries no duration, and its end
      // comes out 15 minutes after its start.
      const { start, end, completed, patient } = select(state)[0]!;
      return [start.format('HH:mm'), end.format('HH:mm'), completed, patient?.id];
    };
    handleTZUpdateForUser('UTC');
    expect(show()).toEqual(['10:00', '10:15', false, 2]);
    // While neither the clock nor the zone has moved, the very same array has to come back, or
    // whatever compares by reference would see a change on each call.
    expect(select(state)).toBe(select(state));
    // Two minutes take the clock from 09:59 to 10:01. That is past the start but before the end at
    // 10:15, and the visit already counts as completed. Tokyo is nine hours ahead, so 10:00
    // becomes 19:00.
    vi.advanceTimersByTime(120_000);
    handleTZUpdateForUser('Asia/Tokyo');
    expect(show()).toEqual(['19:00', '19:15', true, 2]);
  });
});

describe('the current visit', () => {
  const visit = {
    id: 12,
    patient_id: 2,
    preferred_physician_id: 1,
    practice_id: 3,
    visit_type_id: 4,
    health_doc_id: 'doc',
  };

  test('its patient and provider are always let in; of the others, those of this visit', () => {
    // The stored record "provider:12" contradicts the visit on purpose: it is denied and names
    // user 99. The patient has no stored record at all.
    const { state, ...select } = storeWith({
      users: [PATIENT, PROVIDER, { id: 7 }],
      visits: [visit],
      visit_attendees: [
        { id: 'provider:12', status: 'denied', user_id: 99, screenShare: true },
        { id: 5, visit_id: 12, user_id: 6, status: 'removed', allowed_at: 'x' },
        { id: 6, visit_id: 12, user_id: 7, status: 'waiting_for_permission' },
        { id: 7, visit_id: 13, user_id: 8, status: 'allowed' },
      ],
      session: { visit: { visitID: 12 } },
    });
    // The patient's and the provider's entries come first, with ids made of the role and the
    // visit's id. A removed attendee stays in this list; attendee 7 belongs to visit 13.
    expect(ids(select.getVisitAttendees(state, 12))).toEqual(['patient:12', 'provider:12', 5, 6]);
    // User and status follow from the visit and override the stored ones, whereas other fields,
    // such as `screenShare`, are kept.
    expect(select.getVisitAttendee(state, 'provider:12')).toMatchObject({
      user_id: 1,
      status: 'allowed',
      screenShare: true,
    });
    expect(ids(select.getAllowedVisitAttendees(state, 12))).toEqual(['patient:12', 'provider:12']);
    // Attendee 5 was let in once, as `allowed_at` is set, and has been removed since. Patient and
    // provider are allowed now and so don't appear here.
    expect(ids(select.getOnceAllowedVisitAttendees(state, 12))).toEqual([5]);
    // No visit is passed, so the one in the session counts, which is 12.
    expect(ids(select.getPendingVisitAttendees(state))).toEqual([6]);
    expect(select.getAllowedVisitAttendeesWithUsers(state, 12)[0]!.user).toBe(select.getUser(state, 2));
    expect(select.getVisitAttendeeForUser(state, 12, 1)?.id).toBe('provider:12');
    // A guest who was invited by telephone has no e-mail address.
    expect(select.getVisitAttendeeForUser(state, 12, 7)?.id).toBe(6);
    // Attendee 7 names visit 13, but that visit isn't in the store, and the list stays empty.
    expect(select.getVisitAttendees(state, 13)).toEqual([]);
    expect(select.getAteendeeMembership(state, 'patient:12')).toBeUndefined();
  });

  test('its questions come with their answers', () => {
    // The form comes from the visit type, saved answers from the document that `health_doc_id`
    // names, and answers still being given from the session. An answer is either plain text or an
    // object with its own `response`, and both shapes occur here.
    const { state, getVisitIntakeForm, getCurrentVisitIntakeForm } = storeWith({
      visits: [visit],
      visit_types: [
        {
          id: 4,
          active_intake_form: {
            reasons: [{ name: 'reason', label: 'Why?' }],
            descriptions: [
              { name: 'since', value: 'today' },
              { name: 'note', kind: 'message', value: 'Read this' },
              { name: 'side', kind: 'options', options: ['Left', 'Right'] },
            ],
          },
        },
      ],
      phi: [
        {
          id: 'doc',
          vaultID: 'v',
          document: {
            reason: { name: 'reason', response: { response: 'Cough' }, label: 'Reason' },
            description: [
              { name: 'note', response: 'no' },
              { name: 'side', label: '¿Qué lado?', response: 'Derecho' },
              { name: 'pain', label: 'How strong?', response: { response: 'Very' } },
              { name: 'rash', label: 'Any rash?', response: { response: '' } },
            ],
          },
        },
      ],
      session: {
        visit: {
          visitID: 12,
          questions: [
            { name: 'reason', response: 'Rash' },
            { name: 'since', response: { response: '' } },
          ],
        },
      },
    });
    // The form sets the order, reasons before descriptions, and answers to questions that it no
    // longer has come last. A message keeps the form's text even if an answer "no" is stored for
    // it. "Derecho" isn't among the options, so it is added to them.
    expect(getVisitIntakeForm(state, 12)).toEqual([
      { name: 'reason', kind: 'text', isReason: true, label: 'Reason', value: 'Cough' },
      // "today" is the default value of the practice's form, not an answer.
      { name: 'since', kind: 'text', isReason: false, label: undefined, value: undefined },
      { name: 'note', kind: 'message', isReason: false, label: undefined, value: 'Read this' },
      {
        name: 'side',
        kind: 'options',
        isReason: false,
        label: '¿Qué lado?',
        value: 'Derecho',
        options: ['Left', 'Right', 'Derecho'],
      },
      // The practice has taken this question out of the form since.
      { name: 'pain', kind: 'text', isReason: false, label: 'How strong?', value: 'Very' },
    ]);
    // The current form takes its answers from the session alone: "side" has no value although the
    // document holds "Derecho", and "pain", which only the document knows, is missing.
    expect(getCurrentVisitIntakeForm(state).map(({ value }) => value)).toEqual([
      'Rash',
      // The patient has emptied it.
      '',
      'Read this',
      undefined,
    ]);
  });

  test.each([
    ['2024-03-02T15:00:00Z', 'a7'],
    ['2024-03-02T15:01:00Z', null],
  ])('the appointment in the provider’s own calendar at %s', (scheduledAt, expected) => {
    // The calendar has local date and time without a zone, the month first. The offset of -300
    // minutes makes 10:00 there 15:00 UTC, and the start has to match to the minute: 15:01 finds
    // nothing.
    const appointments = [{ appointmentid: 'a7', date: '03/02/2024', starttime: '10:00' }];
    const { state, getCurrentVisitAthenaAppointmentID } = storeWith({
      users: [{ ...PROVIDER, integration_schedulability: { offset: -300, appointments } }],
      visits: [visit],
      session: { visit: { visitID: 12, scheduledAt } },
    });
    expect(getCurrentVisitAthenaAppointmentID(state)).toBe(expected);
  });

  // Both conditions have to hold; either one alone leaves the time fixed for the patient.
  test.each([
    [true, true, true],
    [true, false, false],
    [false, true, false],
  ])(
    'the patient chooses the time: provider %s, visit %s',
    (is_scheduling_available, needs_patient_confirmation, expected) => {
      const { state, getCurrentVisitScheduledTimeCanSelect } = storeWith({
        users: [{ ...PROVIDER, is_scheduling_available }],
        visits: [{ ...visit, needs_patient_confirmation }],
        session: { visit: { visitID: 12 } },
      });
      expect(getCurrentVisitScheduledTimeCanSelect(state)).toBe(expected);
    },
  );
});

test.each([
  ['active', 4, false],
  ['completed', 4, true],
  ['expired', 4, true],
  ['completed', 5, false],
])('the chat of a visit that is %s, of type %s, can only be read: %s', (state, visit_type_id, expected) => {
  // Type 5 allows messages after the visit, so its completed visit stays writable. Type 4 doesn't,
  // and its chat closes once the visit is completed or expired.
  const types = [{ id: 4 }, { id: 5, post_visit_messaging_enabled: true }];
  // `state` is already the visit's state from the table, so the store's state is reached through
  // `world`.
  const { isChatReadOnly, ...world } = storeWith({ visit_types: types });
  expect(isChatReadOnly(world.state, { id: 12, state, visit_type_id })).toBe(expected);
});

test('the chat of a visit holds its own messages in order', () => {
  // Messages reach a visit in two steps, from message to chat record and from record to chat
  // session. Records 1 and 2 are in session 2, which is visit 12's; record 3, and with it message
  // "d", belongs to visit 13.
  const { state, ...select } = storeWith({
    chat_sessions: [
      { id: 1, chat_sessionable_id: 12, chat_sessionable_type: 'Visit' },
      { id: 2, chat_sessionable_id: 12, chat_sessionable_type: 'visit' },
      { id: 3, chat_sessionable_id: 13, chat_sessionable_type: 'visit' },
    ],
    chat_records: [
      { id: 1, chat_session_id: 2, user_id: 5 },
      { id: 2, chat_session_id: 2, user_id: 6 },
      { id: 3, chat_session_id: 3, user_id: 5 },
    ],
    chat_messages: [
      { chat_message_id: 'b', chat_record_id: 2, created_at: '2' },
      { chat_message_id: 'a', chat_record_id: 1, created_at: '2' },
      { chat_message_id: 'c', chat_record_id: 1, created_at: '1' },
      { chat_message_id: 'd', chat_record_id: 3, created_at: '0' },
    ],
  });
  // Session 1 names the same visit but has the type "Visit"; only the lower-case "visit" matches.
  expect(select.getVisitChatSession(state, 12)?.id).toBe(2);
  expect(select.getChatRecordForVisitAndUser(state, { id: 12 }, 6)?.id).toBe(2);
  // "c" is the oldest. "b" and "a" have the same time and stay in the order in which they were
  // loaded.
  expect(select.getVisitChatMessages(state, 12).map((message) => message.chat_message_id)).toEqual([
    'c',
    'b',
    'a',
  ]);
  expect(select.getVisitChatMessages(state, 99)).toEqual([]);
});

test('texts and forms belong to one practice or visit type', () => {
  // The practice and the visit type both have the id 3, so only `owner_type` tells their texts
  // apart.
  const { state, ...select } = storeWith({
    practices: [{ id: 3 }],
    visit_types: [{ id: 3 }],
    custom_verbiages: [
      { id: 1, owner_type: 'VisitType', owner_id: 3, name: 'hello', content: 'type' },
      { id: 2, owner_type: 'Practice', owner_id: 3, name: 'hello', default: 'default' },
    ],
    health_record_forms: [{ practice_id: 3, questions: [{ name: 'diet', options: ['vegan'] }] }],
    manual_insurance_forms: [{ practice_id: 4, fields: [{}] }],
    session: { currentPracticeID: 3 },
  });
  // This text has no `content`, so its `default` is used.
  expect(select.getCurrentPracticeCustomVerbiage(state, 'hello')).toBe('default');
  expect(select.getCurrentVisitTypeCustomVerbiage(state, 'hello')).toBe('type');
  expect(select.getCurrentPracticeHealthRecordFormOption(state, 'diet')).toEqual(['vegan']);
  expect(select.getCurrentPracticeHealthRecordFormOption(state, 'sleep')).toEqual([]);
  // The only insurance form belongs to practice 4, so the current practice gets an empty list.
  expect(select.getCurrentPracticeManualInsuranceFormFields(state)).toEqual([]);
});

test('a health document keeps what it knows while it loads and changes', async () => {
  // Stands for a load under way. Only its identity matters, as the entry has to hold this very
  // promise.
  const load = Promise.resolve();
  const { store, getPHIDocument, getCurrentUserHealthRecord, awaitingUserHealthRecord } = storeWith({
    users: [{ ...PATIENT, vault_health_doc_id: 'doc' }],
    session: { currentUserID: 2 },
  });
  const update = (item: object) => store.dispatch(store.actions.updatePHI(item));
  const entry = () => getPHIDocument(store.getState(), 'doc');

  // The item arrives under other names: `blob_id` becomes both `id` and `documentID`, and
  // `filename` becomes `fileName`. With no document in it, the entry waits for data and doesn't
  // count as a health record yet.
  update({ blob_id: 'doc', filename: 'a.pdf', dirty: true });
  expect(entry()).toMatchObject({ id: 'doc', documentID: 'doc', awaitingData: true, fileName: 'a.pdf' });
  expect(getCurrentUserHealthRecord(store.getState())).toBeUndefined();
  update({ id: 'doc', vaultID: 'v', awaitingData: load });
  expect(entry()!.awaitingData).toBe(load);
  expect(awaitingUserHealthRecord(store.getState(), 2)).toBe(true);
  // The arriving document ends the waiting. `dirty` and `fileName` come from the first update and
  // must survive the later ones, which don't mention them.
  update({ id: 'doc', vaultID: 'v', document: { phh: {} } });
  expect(getCurrentUserHealthRecord(store.getState())).toMatchObject({
    awaitingData: false,
    dirty: true,
    fileName: 'a.pdf',
    document: { phh: {} },
  });
  const { document } = entry()!;
  // A document with equal content but a new identity must not replace the old object, so that
  // whatever compares by reference sees no change.
  update({ id: 'doc', vaultID: 'v', document: { phh: {} } });
  expect(entry()!.document).toBe(document);
});

test('a patient without an e-mail address has a health record, too', () => {
  const { state, getUserPHH } = storeWith({
    users: [{ ...PATIENT, email: null, vault_health_doc_id: 'doc' }],
    phi: [{ id: 'doc', vaultID: 'v', document: { phh: { allergies_medications: ['Penicillin'] } } }],
  });
  expect(getUserPHH(state, PATIENT.id)).toEqual({ allergies_medications: ['Penicillin'] });
});

// The provider's role is physician, but the extra role "advocate" opens segment 1, whose roles are
// separated by colons. Segment 3 belongs to practice 4, and segment 4 names no owner and so
// appears in every practice.
test.each([
  [{ ...PROVIDER, roles: [{ role: 'advocate' }] }, [1, 2, 4]],
  [PATIENT, [2, 4]],
])('segments of the waiting room for %j', (user, expected) => {
  const { state, getVisitSegmentsForPracticeAndUser } = storeWith({
    users: [user],
    visit_segments: [
      { id: 1, name: 'Mine', owner_type: 'Practice', owner_id: 3, roles: 'scheduler:advocate' },
      { id: 2, name: 'All', owner_type: 'Practice', owner_id: 3, roles: '' },
      { id: 3, name: 'Elsewhere', owner_type: 'Practice', owner_id: 4 },
      { id: 4, name: 'Everywhere', owner_type: 'Practice' },
    ],
  });
  expect(ids(getVisitSegmentsForPracticeAndUser(state, 3, user.id))).toEqual(expected);
});

// With nothing selected, the unsaved view "waiting" counts 1. View 7 has two providers and one
// status, which makes 3. View 8 is for another area, so the unsaved view counts again.
test.each([
  [null, 1],
  [7, 3],
  [8, 1],
])('filters set in an area with view %s selected: %s', (selectedFilterViewID, expected) => {
  const view = { practice_id: 3, area: 'waiting' };
  const { state, getPersonalFilterViewFilterCountForPracticeAndArea } = storeWith({
    personal_filter_views: [
      { ...view, id: 'waiting', ephemeral: true, data: { provider_ids: [1] } },
      { ...view, id: 7, data: { provider_ids: [1, 2], patient_statuses: ['late'] } },
      { ...view, id: 8, area: 'history', data: { provider_ids: [1, 2] } },
    ],
    session: { selectedFilterViewID },
  });
  expect(getPersonalFilterViewFilterCountForPracticeAndArea(state, 3, 'waiting')).toBe(expected);
});
