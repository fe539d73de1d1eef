/*
 * Shows the fragment an appointment that the faked service already knows in a changed form, then
 * presses the button that schedules it. Both cases expect their own error text and no
 * `scheduleVisit` call, so a move has to be stopped before it is sent.
 */
import { expect, test, vi } from 'vitest';
import { pass, press } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import { SchedulerFragment } from './scheduler-fragment';

const APPOINTMENT = { ...VISIT, state: 'scheduled', scheduled_at: '2031-05-06T10:00:00Z', visit_type_id: 5 };

test.each([
  [
    'keeps the visit type that a colleague has given it',
    { visit_type_id: 6 },
    'This visit has been made a "Skin visit" meanwhile. Please choose its time again.',
  ],
  [
    'takes no waiting patient out of the waiting room',
    { state: 'submitted' },
    'The patient has come to this visit meanwhile, and it was not moved.',
  ],
])('moving an appointment %s, without any live update', async (_, meanwhile, told) => {
  const world = await signIn(PROVIDER, 'desktop', [APPOINTMENT]);
  const visit_types = [
    { id: 5, name: 'General visit' },
    { id: 6, name: 'Skin visit' },
  ];
  await world.update({ visit_types });
  const visit = { ...APPOINTMENT, ...meanwhile };
  Object.assign(world.routes, {
    getVisitTypes: () => ({ data: { visit_types } }),
    getProviderSchedule: () => [APPOINTMENT.scheduled_at],
    // Only this route carries the change. The prop and the world keep the old appointment, so the
    // form can learn of it only by asking.
    getVisit: () => ({ visit, data: { visits: [visit] } }),
  });
  await world.show(<SchedulerFragment visit={APPOINTMENT} isEditing />);
  await pass(100);
  await press('Schedule Visit');
  await vi.waitFor(() => expect(world.said()).toContain(`error: ${told}`));
  expect(world.calls('scheduleVisit')).toEqual([]);
  await world.close();
});
