/*
 * Checks which tabs a person is offered and how long a chart stays due. listTabs fills a fresh
 * store with one practice, one visit and the whole cast, signs in the chosen viewer and returns
 * the tab ids as one string. The table then varies the viewer, the visit and the route, so that
 * two neighbouring rows often differ in a single condition. The second table needs no store, as
 * isChartDue looks at the visit and the clock alone.
 */
import moment from 'moment';
import { expect, it } from 'vitest';
import { DataStore, type Visit } from '@/store';
import { isChartDue, listSideBarTabs } from './side-bar-tabs';

const IDS = {
  physician: 1,
  patient: 2,
  attendee: 3,
  colleague: 4,
  scheduler: 5,
  neighbour: 6,
  child: 7,
  visit_manager: 8,
};
/**
 * Names in the cast that are not roles themselves. Others fall through to their own key, so
 * physician gets the role physician, while neighbour becomes a second patient who is no relation
 * of the first.
 */
const ROLES: Record<string, string> = { colleague: 'physician', neighbour: 'patient', child: 'patient' };

/**
 * Null for changes still stores the visit but leaves it out of the session, so that only patient 2
 * is selected.
 */
async function listTabs(
  viewer: keyof typeof IDS,
  changes: Partial<Visit> | null,
  page: string,
): Promise<string> {
  const store = new DataStore();
  // The changes are spread last and may replace a default. With patient_id 7 the visit is the
  // child's, and the session below follows, as it reads the id from here.
  const visit = {
    id: 10,
    practice_id: 9,
    patient_id: 2,
    preferred_physician_id: 1,
    visit_type_id: 5,
    ...changes,
  };
  // Both practice preferences are on in every row, so a missing chart or scheduler tab comes from
  // the person, the visit or the page.
  const preferences = ['charting_enabled', 'scheduling_enabled'].map((name) => ({
    owner_type: 'Practice',
    owner_id: 9,
    name,
    value: true,
  }));
  await store.multiDispatchUpdate({
    ui: { currentRoute: { page } },
    data: {
      users: Object.entries(IDS).map(([role, id]) => ({
        id,
        email: `${role}@x.test`,
        role: ROLES[role] ?? role,
        is_dependent: role === 'child',
        creator_user_id: role === 'child' ? IDS.patient : null,
        payment_method_enabled: true,
        card: { last4: '4242' },
      })),
      practices: [{ id: 9, handle: 'north' }],
      preferences,
      visit_types: [{ id: 5, eprescribe_enabled: true, chat_enabled: true }],
      visits: [visit],
      session: {
        masterUserID: IDS[viewer],
        currentUserID: IDS[viewer],
        currentPracticeID: 9,
        currentlySelectedPatientID: 2,
        ...(changes && {
          currentlySelectedVisitID: 10,
          visit: { visitID: 10, patientID: visit.patient_id, providerID: 1, visitTypeID: 5 },
        }),
      },
    },
  });
  // Joining the ids lets one comparison check the order of the tabs as well as their choice.
  return listSideBarTabs(store.getState(), store.selectors).join(' ');
}

const [HOME, CALL] = ['WaitingRoomPage', 'VideoChatPage'];

it.each<[keyof typeof IDS, Partial<Visit> | null, string, string]>([
  ['physician', { state: 'submitted' }, HOME, 'summary profile attachments chart eprescribe chat'],
  ['physician', { state: 'completed' }, HOME, 'summary profile attachments chart eprescribe payments chat'],
  ['colleague', { state: 'completed' }, HOME, 'summary profile attachments chart eprescribe chat'],
  ['physician', { state: 'scheduled' }, HOME, 'summary profile attachments chart scheduler chat'],
  ['scheduler', { state: 'scheduled' }, HOME, 'summary profile attachments scheduler chat'],
  ['visit_manager', { state: 'scheduled' }, HOME, 'summary profile attachments scheduler chat'],
  ['patient', { state: 'scheduled' }, HOME, 'summary profile attachments chat'],
  [
    'physician',
    { state: 'completed', kind: 'quick_entry' },
    HOME,
    'summary profile attachments chart eprescribe chat',
  ],
  ['patient', { state: 'completed', kind: 'quick_entry' }, HOME, 'attachments chat'],
  [
    'physician',
    { state: 'active' },
    CALL,
    'summary profile attachments chart eprescribe payments chat attendees inVisitScheduler',
  ],
  ['patient', { state: 'active' }, CALL, 'summary profile attachments chat attendees inVisitScheduler'],
  ['patient', { state: 'active', patient_id: IDS.child }, CALL, 'summary profile attachments chat attendees'],
  ['attendee', { state: 'active' }, CALL, 'attachments chat attendees'],
  // Invited, and a patient of the practice, too.
  ['neighbour', { state: 'active' }, CALL, 'attachments chat attendees'],
  ['physician', null, HOME, 'profile'],
  ['attendee', null, HOME, ''],
])('%s, visit %o, on %s', async (viewer, visit, page, tabs) => {
  expect(await listTabs(viewer, visit, page)).toBe(tabs);
});

/**
 * Runs while the table is built, a little before the tests. The five minutes to spare in the first
 * row keep that delay from tipping it over the limit.
 */
const ago = (minutes: number) => moment().subtract(minutes, 'minutes').toISOString();

it.each([
  [{ completed_at: ago(49 * 60 - 5) }, true],
  [{ completed_at: ago(49 * 60) }, false],
  [{ completed_at: null }, true],
  [{ signed_at: ago(1) }, false],
  [{ state: 'active' }, false],
])('the chart of a visit with %o is due: %s', (visit, isDue) => {
  // The row is spread last, so it can replace the completed state too.
  expect(isChartDue({ id: 1, state: 'completed', ...visit })).toBe(isDue);
});
