/*
 * Mounts the review page in the `nuvSubmitVisit` flow for a signed-in patient and checks which
 * state change is requested and where the page navigates.
 */
import moment from 'moment';
import { expect, test } from 'vitest';
import { Pages } from '@/app/pages';
import { PATIENT, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';

const VisitConfirmationPage = Pages['VisitDetailsVisitConfirmationPage'] as ComponentClass;

const inHours = (hours: number) => moment().add(hours, 'hours').toISOString();

test.each([
  ['is booked', 1, 'schedule'],
  ['has passed since leads to the choice of another', -1, undefined],
])('a request for a time that %s', async (_, hours, transition) => {
  const visit = { ...VISIT, state: 'unscheduled', visit_type_id: 5, scheduled_at: inHours(hours) };
  const world = await signIn(PATIENT, 'phone', [visit]);
  await world.update({ session: { visit: { visitID: VISIT.id } } });
  // Without this the page would not take the return as the patient's own press, and would hand
  // over to the review instead of submitting.
  Object.assign(world.app, { takeWebUIReturn: () => true });
  const place = { routeInfo: { flow: 'nuvSubmitVisit' } };
  await world.show(<VisitConfirmationPage {...place} />);
  // A booking navigates only after the 1500 ms of the success modal, which is longer than the
  // default wait of `poll`.
  await expect.poll(() => world.navigateTo.mock.calls.length, { timeout: 5000 }).toBe(1);
  expect(world.calls('updateVisitState')).toMatchObject(transition ? [{ state: transition }] : []);
  const message = 'Your chosen time is no longer available. Select a different time.';
  expect(world.navigateTo.mock.calls[0]?.[0]).toMatchObject(
    transition
      ? { flow: 'patientHome' }
      : { flow: 'nuvEditVisitDateTime', toast: { type: 'error', message } },
  );
  await world.close();
});
