import moment from 'moment';
import { expect, test } from 'vitest';
import { Pages } from '@/app/pages';
import { PATIENT, PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';

const VisitConfirmationPage = Pages['VisitDetailsVisitConfirmationPage'] as ComponentClass;

const inHours = (hours: number) => moment().add(hours, 'hours').toISOString();

test.each([
  ['chosen', 'unscheduled', 1, 1, 'updateVisitState'],
  ['chosen, and passed since', 'unscheduled', -1, -1, undefined],
  ['booked, of somebody who comes late', 'impending', -1, -1, 'confirmScheduleVisit'],
  ['booked, to be moved to one that has passed since', 'scheduled', 5, -1, undefined],
] as const)('submitting a request with a time that is %s', async (_, state, booked, wished, sent) => {
  const scheduledAt = inHours(wished);
  const visit = {
    ...VISIT,
    state,
    visit_type_id: 5,
    needs_patient_confirmation: true,
    scheduled_at: booked === wished ? scheduledAt : inHours(booked),
  };
  const world = await signIn(PATIENT, 'phone', [visit]);
  await world.update({ session: { visit: { visitID: VISIT.id, scheduledAt } } });
  Object.assign(world.app, { takeWebUIReturn: () => true });
  const place = { routeInfo: { flow: 'nuvSubmitVisit' } };
  await world.show(<VisitConfirmationPage {...place} />);
  await expect.poll(() => world.navigateTo.mock.calls.length || world.calls(sent ?? '').length).toBe(1);
  const requests = ['updateVisitState', 'confirmScheduleVisit', 'updateVisitScheduledDate'];
  expect(requests.filter((route) => world.calls(route).length > 0)).toEqual(sent ? [sent] : []);
  if (!sent) {
    expect(world.navigateTo.mock.calls[0]?.[0]).toMatchObject({ flow: 'nuvEditVisitDateTime' });
    expect(world.said()).toEqual([
      'error: Your chosen time is no longer available. Select a different time.',
    ]);
  }
  await world.close();
});

test.each([
  ['goes to another one', 7, 1, []],
  ['isn’t sent where nobody is left', null, 0, ['error: No providers are currently available']],
])('a request for the first available provider, who has gone, %s', async (_, next, sent, said) => {
  const visit = { ...VISIT, state: 'unsubmitted', visit_type_id: 5 };
  const world = await signIn(PATIENT, 'phone', [visit]);
  world.routes['getVisitType'] = () => ({
    data: { visit_types: [{ id: 5, first_available_provider: next }] },
  });
  await world.update({
    users: [{ ...PROVIDER, is_available: false }],
    session: { visit: { visitID: VISIT.id, prefers_first_available: true } },
  });
  Object.assign(world.app, { takeWebUIReturn: () => true });
  const place = { routeInfo: { flow: 'nuvSubmitVisit' } };
  await world.show(<VisitConfirmationPage {...place} />);
  await expect.poll(() => world.calls('updateVisitState').length + world.said().length).toBe(1);
  expect([world.calls('updateVisitState').length, world.said()]).toEqual([sent, said]);
  await world.close();
});
