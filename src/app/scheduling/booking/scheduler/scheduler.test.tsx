import moment from 'moment';
import { act, createRef } from 'react';
import { expect, test } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PATIENT, PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import type { User } from '@/store';
import { Scheduler } from './scheduler';

test('who moves a visit that a colleague hands to another provider meanwhile reads to whom', async () => {
  const world = await signIn(PROVIDER);
  const visit = { ...VISIT, visit_type_id: 3, scheduled_at: '2031-05-06T10:00:00Z' };
  const colleague = { id: 8, email: 'd@x.test', role: 'physician', full_name: 'Daniel Whitlock' };
  await world.update({ users: [colleague], visit_types: [{ id: 3 }] });
  const form = createRef<InstanceType<typeof Scheduler>>();
  await world.show(<Scheduler ref={form} visit={visit} editing />);
  form.current!.setState({ time: moment('2031-05-06T12:00:00Z') });
  await world.show(<Scheduler ref={form} visit={{ ...visit, preferred_physician_id: 8 }} editing />);
  await pass();
  expect(world.said()).toContainEqual(expect.stringContaining('with Daniel Whitlock'));
  await world.close();
});

test('of two visit types of one name, the one that is chosen can be told by its length', async () => {
  const world = await signIn(PROVIDER);
  const types = [15, 30].map((minutes) => ({
    ...{ id: minutes, practice_id: 9, name: 'Follow-up', timing_estimated_duration_minutes: minutes },
  }));
  await world.update({ visit_types: types });
  world.routes['getVisitTypes'] = () => ({ data: { visit_types: types } });
  await world.show(<Scheduler visit={{ ...VISIT, visit_type_id: 30 }} editing />);
  const values = [...document.querySelectorAll('input')].map(({ value }) => value);
  expect(values).toContain('Follow-up (30 minutes)');
  await world.close();
});

test.each([
  ['a colleague', { role: 'physician' }],
  ['somebody without an e-mail address', { email: null }],
])('the appointment of %s can be moved', async (_, member) => {
  const world = await signIn(PROVIDER);
  const visit = { ...VISIT, visit_type_id: 3, scheduled_at: '2031-05-06T10:00:00Z' };
  await world.update({ users: [{ ...PATIENT, ...member } as User], visit_types: [{ id: 3 }] });
  const form = createRef<InstanceType<typeof Scheduler>>();
  await world.show(<Scheduler ref={form} visit={visit} editing />);
  form.current!.setState({ time: moment('2031-05-06T12:00:00Z') });
  await act(async () => void (await form.current!.scheduleVisitAction()));
  const [request] = world.calls('scheduleVisit');
  expect(request).toMatchObject({ visitID: VISIT.id, patient: { id: PATIENT.id } });
  await world.close();
});
