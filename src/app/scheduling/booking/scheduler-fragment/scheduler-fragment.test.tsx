import { expect, test, vi } from 'vitest';
import { pass, press } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import { SchedulerFragment } from './scheduler-fragment';

const APPOINTMENT = { ...VISIT, state: 'scheduled', scheduled_at: '2031-05-06T10:00:00Z', visit_type_id: 5 };

test('moving an appointment keeps the visit type that a colleague has given it, without any live update', async () => {
  const world = await signIn(PROVIDER, 'desktop', [APPOINTMENT]);
  const visit_types = [
    { id: 5, name: 'General visit' },
    { id: 6, name: 'Skin visit' },
  ];
  await world.update({ visit_types });
  const visit = { ...APPOINTMENT, visit_type_id: 6 };
  Object.assign(world.routes, {
    getVisitTypes: () => ({ data: { visit_types } }),
    getProviderSchedule: () => [APPOINTMENT.scheduled_at],
    getVisit: () => ({ visit, data: { visits: [visit] } }),
  });
  await world.show(<SchedulerFragment visit={APPOINTMENT} isEditing />);
  await pass(100);
  await press('Schedule Visit');
  await vi.waitFor(() =>
    expect(world.said()).toContain(
      'error: This visit has been made a "Skin visit" meanwhile. Please choose its time again.',
    ),
  );
  expect(world.calls('scheduleVisit')).toEqual([]);
  await world.close();
});
