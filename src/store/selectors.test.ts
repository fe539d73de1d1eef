/*
 * Checks the store's selectors against small hand-made states. Nearly every test builds a fresh
 * store through `storeWith`, calls selectors with the state it returns and compares ids or plain
 * values, so no test relies on what another has stored. The tests that dispatch read the state
 * from the store again before they compare. The session test goes furthest: it carries a session
 * through JSON into a second store and reads it there.
 */
import { expect, test } from 'vitest';
import { DataStore, type StorePayload } from '.';

/**
 * `state` is what `getState` gave right after the update. A test that dispatches later must ask
 * `store` again, as the channel test does.
 */
function storeWith(data: NonNullable<NonNullable<StorePayload>['data']>, ui = {}) {
  const store = new DataStore();
  store.multiDispatchUpdate({ data, ui });
  return { store, selectors: store.selectors, state: store.getState() };
}

// The selector set is a merge of all that the modules export, so an exported constant would land
// among the selectors and fail here. `template` is taken out by name during that merge, which the
// second check guards.
test('every exported name of the selector set is a selector', () => {
  const { selectors } = new DataStore();
  expect(Object.entries(selectors).filter(([, selector]) => typeof selector !== 'function')).toEqual([]);
  expect(selectors).not.toHaveProperty('template');
});

test('a user without an e-mail address counts as missing', () => {
  const { selectors, state } = storeWith({
    users: [{ id: 1 }, { id: 2, email: 'a@b.test', role: 'physician', primary_practice_id: 3 }],
    practices: [{ id: 3, name: 'Three' }],
    session: { currentUserID: 1, currentPracticeID: 5 },
  });
  // Record 1 is stored and is the current user, yet without an address it isn't found.
  // `getAllUsers` still counts it, `getUsers` doesn't.
  expect(selectors.getCurrentUser(state)).toBeUndefined();
  expect(selectors.getAllUsers(state)).toHaveLength(2);
  expect(selectors.getUsers(state)).toHaveLength(1);
  expect(selectors.getProvider(state, { id: 2 })?.id).toBe(2);
  expect(selectors.getUserPractice(state, 2)?.name).toBe('Three');
});

// The chosen practice 5 gives way in one case: the parent belongs to it and the child doesn't, so
// the child's primary practice 3 is used. When the parent is new to 5 as well, as in the last row,
// 5 stands. Rows without a fourth entry give the parent practices 3 and 5.
test.each([
  ['a parent', {}, 5],
  ['a child who belongs to it', { is_dependent: true, practice_ids: [3, 5] }, 5],
  ['a child of another one', { is_dependent: true, practice_ids: [3] }, 3],
  ['a child whose parent is new there, too', { is_dependent: true, practice_ids: [3] }, 5, [3]],
])('the practice for %s, with number 5 chosen', (_, person, practice, practice_ids = [3, 5]) => {
  const { selectors, state } = storeWith({
    users: [
      { id: 1, email: 'p@b.test', practice_ids },
      { id: 2, email: 'a@b.test', primary_practice_id: 3, ...person },
    ],
    session: { masterUserID: 1, currentUserID: 2, currentPracticeID: 5 },
  });
  expect(selectors.getCurrentPracticeID(state)).toBe(practice);
});

test('finds a visit under both its ids and lists it once', () => {
  const visits = [
    { id: 12, obfuscated_id: 'ob', state: 'impending', scheduled_at: '2024-05-02T09:00:00Z', patient_id: 1 },
    { id: 13, state: 'scheduled', scheduled_at: '2024-05-01T09:00:00Z', patient_id: 1 },
    { id: 14, state: 'unscheduled', patient_id: 1 },
  ];
  const { selectors, state } = storeWith({ visits, session: { visit: { obfuscatedID: 'ob' } } });
  // `toBe` asks for the very same object, not an equal copy, whichever id is used.
  expect(selectors.getVisit(state, 'ob')).toBe(selectors.getVisit(state, 12));
  expect(selectors.getCurrentVisit(state)?.id).toBe(12);
  // A record that the store doesn't hold comes back as it was given.
  expect(selectors.getVisit(state, { id: 99 })).toEqual({ id: 99 });
  expect(selectors.getVisits(state).map(({ id }) => id)).toEqual([12, 13, 14]);
  expect(selectors.getScheduledVisits(state).map(({ id }) => id)).toEqual([12, 13]);
  // Sorted by time, 13 on the first of May comes before 12 on the second. The list above keeps the
  // stored order, and counts the impending visit as scheduled.
  expect(selectors.getPatientScheduledVisits(state, { id: 1 }).map(({ id }) => id)).toEqual([13, 12]);
  expect(selectors.getPendingSubmissionVisit(state)?.id).toBe(14);
});

test('orders visit types by available providers, then by name, capitals first', () => {
  const visit_types = [
    { id: 1, name: 'beta' },
    { id: 2, name: 'alpha', has_available_providers: true },
    { id: 3, name: 'Beta', has_available_providers: true },
  ];
  const { selectors, state } = storeWith({ visit_types });
  // 3 and 2 have providers and so precede 1. Between them "Beta" wins over "alpha", because a
  // capital B sorts before a small a.
  expect(selectors.getVisitTypes(state).map(({ id }) => id)).toEqual([3, 2, 1]);
  // With several types and none chosen there is no current one. A single type is taken without a
  // choice, unless it belongs to another practice, as 15 against 12 below.
  expect(selectors.getCurrentVisitType(state)).toBeUndefined();
  const single = storeWith({ visit_types: [visit_types[0]] });
  expect(selectors.getCurrentVisitType(single.state)?.id).toBe(1);
  const elsewhere = storeWith({
    visit_types: [{ id: 1, practice_id: 15 }],
    practices: [{ id: 12 }],
    session: { currentPracticeID: 12 },
  });
  expect(selectors.getCurrentVisitType(elsewhere.state)).toBeUndefined();
});

// The visit leads to both sources: its type 2, and its preferred physician 7, whose membership for
// that type is asked first. A text of spaces counts as blank and passes the question on.
test.each([
  [
    'the membership of the provider, who need not be stored',
    { billing_require_credit_card: 'never' },
    'required',
    'never',
  ],
  [
    'the visit type when the membership is blank',
    { billing_require_credit_card: ' ' },
    'required',
    'required',
  ],
  ['the default when both are blank', {}, '', 'as-required'],
])("a visit type's setting comes from %s", (_, membership, ofType, expected) => {
  const { selectors, state } = storeWith({
    visit_types: [{ id: 2, name: 'General', billing_require_credit_card: ofType }],
    visit_type_memberships: [{ id: 1, visit_type_id: 2, user_id: 7, ...membership }],
    visits: [{ id: 12, visit_type_id: 2, preferred_physician_id: 7 }],
    session: { visit: { visitID: 12 } },
  });
  expect(selectors.getVisitTypePreference(state, 'billing_require_credit_card', 'as-required')).toBe(
    expected,
  );
  // The type does have an id, 2, but it isn't handed out as a setting.
  expect(selectors.getVisitTypePreference(state, 'id', 'default')).toBe('default');
});

test('finds the address that a record names before the one it holds', () => {
  const { selectors, state } = storeWith({ addresses: [{ id: 4, city: 'Reno' }] });
  const address = { id: 9, city: 'Old' };
  expect(selectors.getModelAddress(state, { address_ids: [4], address })?.city).toBe('Reno');
  // Address 5 isn't stored, so the record's own copy serves.
  expect(selectors.getModelAddress(state, { address_id: 5, address })?.city).toBe('Old');
  expect(selectors.getModelAddress(state, 4)?.city).toBe('Reno');
  expect(selectors.getModelAddress(state, null)).toBeUndefined();
});

// The page matters only while a visit is selected, so a patient on the call page still gives
// "patient". Visit 2 isn't stored and therefore can't count as scheduled.
test.each([
  ['a call', { currentlySelectedVisitID: 1 }, 'VideoChatPage', 'active-visit'],
  ['a scheduled visit', { currentlySelectedVisitID: 1 }, 'WaitingRoomPage', 'scheduled'],
  ['another visit', { currentlySelectedVisitID: 2 }, 'WaitingRoomPage', 'visit'],
  ['a patient', { currentlySelectedPatientID: 1 }, 'VideoChatPage', 'patient'],
  ['nothing', {}, 'VideoChatPage', 'unknown'],
])('the side bar shows %s', (_, session, page, mode) => {
  const visits = [{ id: 1, state: 'Scheduled' }];
  const { selectors, state } = storeWith({ visits, session }, { currentRoute: { page } });
  expect(selectors.getCurrentSidebarMode(state)).toBe(mode);
});

// A provider's page follows from `areaMode`, whatever the route says; anyone else gets the page of
// the route.
test.each([
  ['physician', 'SchedulerPage'],
  ['patient', 'HomePage'],
])("a %s's side bar stands beside %s", (role, page) => {
  const { selectors, state } = storeWith(
    { users: [{ id: 1, email: 'a@b.test', role }], session: { currentUserID: 1 } },
    { currentRoute: { page: 'HomePage' }, intentParams: { areaMode: 'appointments' } },
  );
  expect(selectors.getCurrentSidebarSubMode(state)).toBe(page);
});

// A list of states blocks, an asterisk lifts that, and `always_geoblock` overrides both. Without
// any list nothing is blocked.
test.each([
  [{ locations_served: { state: ['TX'] } }, true],
  [{ locations_served: { state: ['TX'], asterisk: true } }, false],
  [{ locations_served: { state: ['TX'], asterisk: true }, always_geoblock: true }, true],
  [{}, false],
])('a practice with %j blocks by location: %s', (practice, blocked) => {
  const { selectors, state } = storeWith({
    practices: [{ id: 3, ...practice }],
    session: { currentPracticeID: 3 },
  });
  expect(selectors.isLocationBlockingEnabled(state)).toBe(blocked);
});

test('the session can be handed on and taken back, without credentials', () => {
  const channel = { channel: 'presence-visit-chat-ob', channelType: 'chat' } as const;
  const { store, selectors, state } = storeWith({
    session: {
      currentUserID: 3,
      currentUserAuthData: { password: 'secret' },
      notificationChannels: [channel],
      visit: { visitID: 12, prescription: { savedPrescription: [{ id: 8, drug_name: 'X' }] } },
    },
  });
  // The trip through JSON shows that the copy is plain data, which survives being stored as text.
  const saved = JSON.parse(JSON.stringify(selectors.getSessionForDispatch(state)));
  expect(saved).not.toHaveProperty('currentUserAuthData');

  const next = new DataStore();
  next.multiDispatchSet({ data: { session: saved } });
  const { session } = next.getState().data;
  expect(selectors.getNotificationChannels(next.getState())).toEqual([channel]);
  expect(session).toMatchObject({ currentUserID: 3, currentUserAuthData: null, visit: { visitID: 12 } });
  // The copy holds the prescriptions as a list; setting it builds the table again, keyed by id 8,
  // with the record under `data`.
  expect(session.visit.prescription.savedPrescription[8]!.data).toEqual({ id: 8, drug_name: 'X' });

  // The second argument, true, takes the given channels out instead of adding them.
  store.dispatch(store.actions.updateSessionNotificationChannels([channel], true));
  expect(selectors.getNotificationChannels(store.getState())).toEqual([]);
});

// The reducer copies the new parameters without looking at the present ones, so `src` is gone
// after the first update. Without an argument the copy is empty, not undefined.
test('intent parameters are replaced as a whole', () => {
  const { store } = storeWith({}, { intentParams: { src: 'mail' } });
  store.dispatch(store.actions.updateUIIntentParams({ email: 'a@b.test' }));
  expect(store.getState().ui.intentParams).toEqual({ email: 'a@b.test' });
  store.dispatch(store.actions.updateUIIntentParams());
  expect(store.getState().ui.intentParams).toEqual({});
});

// Blank values don't all read alike: `accept_insurance` gives false, `request_questions` true.
// Settings with no preference at all are reported as false, and `unused` must not show up, since
// `toEqual` fails on an extra key that has a value.
test('tells the metrics how the practice is set up', () => {
  const owner = { owner_type: 'Practice', owner_id: 3 };
  const { selectors, state } = storeWith({
    users: [{ id: 1, email: 'a@b.test', dob: '2000-01-01' }],
    session: { currentUserID: 1, currentPracticeID: 3 },
    preferences: [
      { ...owner, name: 'accept_insurance', value: '' },
      { ...owner, name: 'request_questions', value: '' },
      { ...owner, name: 'chat_enabled', value: true },
      { ...owner, name: 'unused', value: '' },
    ],
  });
  const { config, currentUser } = selectors.getMetricsConfig(state);
  expect(config).toEqual({
    insurance_enabled: false,
    chart_question_templates: false,
    chart_questions: false,
    patient_health_conditions: false,
    request_questions: true,
    using_custom_styles: false,
    chat_enabled: true,
  });
  // A lower bound, because the exact age changes with the day on which the test runs.
  expect(currentUser.age).toBeGreaterThan(20);
});
