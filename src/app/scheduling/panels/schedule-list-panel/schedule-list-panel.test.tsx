/*
 * Shows ScheduleListPanel to a signed-in user against a fake getScheduledVisits route, then checks
 * the rows it holds or the request it sends. The tests cover order and completeness, the provider
 * asked for first, and visits that come to fit a filter. Changes reach the panel through the
 * store, and since loading is asynchronous, expectations are retried until they hold.
 */
import moment from 'moment';
import { createRef } from 'react';
import { expect, test, vi } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import type { Visit } from '@/store';
import { ScheduleListPanel } from './schedule-list-panel';

/**
 * A visit starts as many hours after midnight as its ID, so sorting by time would put 1 first,
 * where the service's order has it last.
 */
const visit = (id: number): Visit => ({
  ...VISIT,
  id,
  state: 'scheduled',
  scheduled_at: moment('2031-05-06').add(id, 'hours').toISOString(),
});
const upTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1);

test('visits are listed in the service’s order and without a gap, whatever the store holds and whoever books', async () => {
  // The next one last, as the service lists those that are impending.
  const inOrder = [...upTo(45).slice(1), 1];
  // Without visit 7 the service lists 44 visits. Its return later moves the ones behind it down by
  // one place, which shifts the borders between pages.
  let booked = inOrder.filter((id) => id !== 7);
  // As a calendar leaves them.
  const world = await signIn(PROVIDER, 'phone', [30, 44].map(visit));
  world.routes['getScheduledVisits'] = ({ page, filters }: { page: number; filters: { limit: number } }) => ({
    visits: booked.slice(page, page + filters.limit).map(visit),
    meta: { total: booked.length, total_in_set: booked.length },
  });
  const list = createRef<InstanceType<typeof ScheduleListPanel>>();
  const lists = (ids: number[]) =>
    vi.waitFor(async () => {
      await pass();
      expect(list.current?.getDataSourceFilteredItems().map((item) => (item as Visit).id)).toEqual(ids);
    });
  await world.show(<ScheduleListPanel ref={list} />);
  await lists(booked);

  booked = inOrder;
  // The new state of visit 1 makes the list load again, and that load must bring visit 7 too,
  // although the update doesn't mention it.
  await world.update({ visits: [{ ...visit(1), state: 'impending' }] });
  await lists(booked);
  await world.close();
});

test.each([
  ['physician', PROVIDER.id],
  // Neither has visits of their own, and both would read that there are none.
  ['scheduler', undefined],
  ['visit_manager', undefined],
])('where providers see their own visits first, a %s begins with those of %s', async (role, providerID) => {
  const user = { ...PROVIDER, role };
  const world = await signIn(user, 'desktop');
  const name = 'feature_flag_provider_specific_visits';
  // This has to be in the store before the panel is shown, because the panel settles its default
  // provider and filters only once, at the start.
  await world.update({
    users: [user],
    preferences: [{ owner_type: 'Practice', owner_id: 9, name, value: true }],
  });
  await world.show(<ScheduleListPanel />);
  await vi.waitFor(() =>
    expect(world.calls('getScheduledVisits')[0]).toMatchObject({ filters: { physician_id: providerID } }),
  );
  await world.close();
});

test.each([
  ['preferred_physician_id', 77, PROVIDER.id],
  ['needs_patient_confirmation', true, false],
])('an appointment comes to a list that is filtered by %s once that fits', async (name, before, after) => {
  const world = await signIn(PROVIDER, 'desktop', [{ ...visit(1), [name]: before }]);
  // The route reads the visit from the store, so it answers with an empty list until the update
  // gives the visit the fitting value.
  world.routes['getScheduledVisits'] = () => {
    const visits = [world.getVisit(1)].filter((one) => one?.[name as keyof Visit] === after);
    return { visits, meta: { total: 1, total_in_set: visits.length } };
  };
  const list = createRef<InstanceType<typeof ScheduleListPanel>>();
  const lists = (count: number) =>
    vi.waitFor(async () => {
      await pass();
      // An empty list before the first request would also have a length of 0, so a request must
      // have been made for the count to mean anything.
      expect(world.calls('getScheduledVisits').length).toBeGreaterThan(0);
      expect(list.current?.getDataSourceFilteredItems()).toHaveLength(count);
    });
  await world.show(<ScheduleListPanel ref={list} />);
  await lists(0);
  await world.update({ visits: [{ ...visit(1), [name]: after }] });
  await lists(1);
  await world.close();
});
