/*
 * Checks the patient's home from three sides: the way back into a visit under way, the press on a
 * card that joins, and the choice among unfinished requests. The tests sign in a patient on a
 * phone and fill the store either at sign-in, by an update or through an answer of the API. They
 * then press what is drawn and read the store or the recorded navigation.
 */
import moment from 'moment';
import { expect, test, vi } from 'vitest';
import { RequestVisitButton } from '@/app/chrome';
import { press } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import { PATIENT, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass, NavigationServices } from '@/framework';
import type { RouteDeclaration, RouteHookArguments } from '@/navigation';
import { standIn } from '@/utils/for-tests';
import { upcomingVisitRoutes } from './routes';

const UpcomingVisitPage = Pages['PatientHomeUpcomingVisitPage'] as ComponentClass;

// Patients 3, 4 and 5 get visits 13, 14 and 15. Ruth has neither is_dependent nor creator_user_id,
// so she is outside the family and her visit 15 must bring no button.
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
  // The answer names visit 13 while the second button belongs to 14, so the 14 expected at the end
  // has to come from the press.
  world.routes['getUser'] = () => ({ current_user: { current_visit_id: 13 } });
  await world.show(<UpcomingVisitPage />);
  const buttons = () => [...world.page.querySelectorAll('[data-testid="rejoinVisit"]')];
  const named = buttons().map((button) => button.parentElement?.textContent);
  expect(named).toEqual([expect.stringContaining('Noah Marsh'), expect.stringContaining('Ella Marsh')]);
  await press(buttons()[1]!);
  expect(world.store.selectors.getCurrentVisitID(world.store.getState())).toBe(14);
  await world.close();
});

// The sign-in is on a phone because onSelectVisit joins from the card in the mobile view alone.
test('a press on the card of an appointment that can begin joins it', async () => {
  const visit = { ...VISIT, state: 'impending', scheduled_at: moment().toISOString() };
  const world = await signIn(PATIENT, 'phone', [visit]);
  const join = vi.fn(async () => {});
  await world.show(
    <UpcomingVisitPage
      ref={(page) => void (page && Object.assign(page, { changePracticeAndJoinVisit: join }))}
    />,
  );
  await press('General Visit');
  expect(join).toHaveBeenCalledTimes(1);
  await world.close();
});

test.each([
  ['unsubmitted', 'GeneralAllergiesQuestionPage'],
  ['unscheduled', 'ScheduleVisitPage'],
])('of two unfinished requests the first is taken up, at home and by the button: %s', async (state, page) => {
  const created_at = moment().subtract(7, 'days').toISOString();
  // Visit 11 has the state under test and visit 12 is unsubmitted. In the unscheduled case the two
  // differ, which shows that the order decides and not the state.
  const visits = [state, 'unsubmitted'].map((one, index) => ({
    ...VISIT,
    id: 11 + index,
    state: one,
    created_at,
  }));
  const world = await signIn(PATIENT, 'phone', []);
  const { store } = world;
  const app = { rarezeAPI: async () => ({ data: { visits } }), attempt: async () => true };
  const home = upcomingVisitRoutes['patientHome'] as RouteDeclaration;
  // The redirect hook gives nothing back, so comeHome goes on to look for an unfinished request.
  const args = { store, state: store.getState(), selectors: store.selectors, useRedirectBackRoute() {} };
  const target = await home.willMount?.call(
    standIn<NavigationServices>({}),
    standIn<RouteHookArguments>({ ...args, app, navigationService: { stackPush() {} } }),
  );
  expect(target).toEqual({ flow: 'editVisit', page });

  // The patient signed in without visits. Those that the button resumes reached the store while
  // willMount ran.
  await world.show(<RequestVisitButton />);
  await press('Resume Request');
  await vi.waitFor(() => expect(world.navigateTo.mock.lastCall?.[0]).toEqual(target));
  expect(store.selectors.getCurrentVisitID(store.getState())).toBe(11);
  await world.close();
});
