import moment from 'moment';
import { expect, test, vi } from 'vitest';
import { RequestVisitButton } from '@/app/chrome';
import { press } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import { PATIENT, signIn, VISIT, type World } from '@/app/visits/for-tests';
import type { ComponentClass, NavigationServices } from '@/framework';
import type { RouteDeclaration, RouteHookArguments } from '@/navigation';
import { standIn } from '@/utils/for-tests';
import { upcomingVisitRoutes } from './routes';

const UpcomingVisitPage = Pages['PatientHomeUpcomingVisitPage'] as ComponentClass;

/** Answers where the home page leads on to, if it doesn't show. */
function comeHome({ store }: World, rarezeAPI: (route: string) => Promise<object>) {
  const app = { rarezeAPI, attempt: async () => true };
  const home = upcomingVisitRoutes['patientHome'] as RouteDeclaration;
  const args = { store, state: store.getState(), selectors: store.selectors, useRedirectBackRoute() {} };
  return home.willMount?.call(
    standIn<NavigationServices>({}),
    standIn<RouteHookArguments>({ ...args, app, navigationService: { stackPush() {} } }),
  );
}

test('a parent stays at home whose account names no visit, while a child still waits', async () => {
  const world = await signIn(PATIENT, 'phone', []);
  const waiting = { data: { visits: [VISIT] } };
  const answer = async (route: string) => (route === 'getVisits' ? waiting : { data: { visits: [] } });
  expect(await comeHome(world, answer)).toBeUndefined();
  await world.show(<UpcomingVisitPage />);
  await press('Join Visit');
  await world.close();
});

test('an appointment to which a patient was invited as a guest is none of their own', async () => {
  const world = await signIn(PATIENT, 'phone', []);
  const appointment = { ...VISIT, patient_id: 5, state: 'scheduled', scheduled_at: '2031-03-05T20:45:00Z' };
  const invited = { data: { visits: [appointment] } };
  const answer = async (route: string) => (route === 'getVisits' ? invited : { data: { visits: [] } });
  expect(await comeHome(world, answer)).toEqual({ flow: 'requestVisit', reset: true });
  expect(world.store.selectors.getScheduledVisits(world.store.getState())).toEqual([]);
  await world.close();
});

test('a parent can join the visit of each child who waits, and none that they were a guest in', async () => {
  const world = await signIn(PATIENT, 'phone', []);
  const child = { role: 'patient', is_dependent: true, creator_user_id: PATIENT.id };
  await world.update({
    users: [
      { ...child, id: 3, email: 'noah@x.test', full_name: 'Noah Marsh' },
      { ...child, id: 4, email: 'ella@x.test', full_name: 'Ella Marsh' },
      { id: 5, email: 'ruth@x.test', role: 'patient', full_name: 'Ruth Bell' },
    ],
    visits: [3, 4, 5].map((patient_id) => ({ ...VISIT, id: 10 + patient_id, patient_id })),
  });
  world.routes['getUser'] = () => ({ current_user: { current_visit_id: 13 } });
  await world.show(<UpcomingVisitPage />);
  const buttons = () => [...world.page.querySelectorAll('[data-testid="rejoinVisit"]')];
  const named = buttons().map((button) => button.parentElement?.textContent);
  expect(named).toEqual([expect.stringContaining('Noah Marsh'), expect.stringContaining('Ella Marsh')]);
  await press(buttons()[1]!);
  expect(world.store.selectors.getCurrentVisitID(world.store.getState())).toBe(14);
  await world.close();
});

test.each([
  ['joins a visit of today', {}, [1, 0]],
  ['asks first where the patient is, whose visit was booked days ago', { created_at: '2020-01-01' }, [0, 1]],
  ['leaves the check-in to its button', { needs_patient_confirmation: true }, [0, 0]],
])('a press on the card of an appointment %s', async (_, more, expected) => {
  const now = new Date().toISOString();
  const visit = { ...VISIT, state: 'impending', scheduled_at: now, created_at: now, ...more };
  const world = await signIn(PATIENT, 'phone', [visit]);
  const join = vi.fn(async () => {});
  const ask = vi.fn();
  const watch = (page: object | null) => {
    if (page) Object.assign(page, { changePracticeAndJoinVisit: join, specifyLocation: ask });
  };
  await world.show(<UpcomingVisitPage ref={watch} />);
  await press('General Visit');
  expect([join, ask].map(({ mock }) => mock.calls.length)).toEqual(expected);
  await world.close();
});

test.each([
  [
    'the appointment that they put off, before a draft',
    ['unsubmitted', 'unscheduled'],
    0,
    'ScheduleVisitPage',
  ],
  ['a request of today, behind its questions', ['unsubmitted'], 0, 'GeneralAllergiesQuestionPage'],
  ['one of last week, with what they wrote then', ['unsubmitted'], 7, 'VisitDetailsPage'],
])('a patient without appointments goes on with %s', async (_, states, days, page) => {
  const created_at = moment().subtract(days, 'days').toISOString();
  const visits = states.map((state, index) => ({ ...VISIT, id: 12 - index, state, created_at }));
  const world = await signIn(PATIENT, 'phone', []);
  const { store } = world;
  const target = await comeHome(world, async () => ({ data: { visits } }));
  expect(target).toEqual({ flow: 'editVisit', page });
  expect(store.selectors.getPendingSubmissionVisit(store.getState())?.id).toBe(visits.at(-1)!.id);

  await world.show(<RequestVisitButton />);
  await press('Resume Request');
  await vi.waitFor(() => expect(world.navigateTo.mock.lastCall?.[0]).toEqual(target));
  await world.close();
});
