/*
 * Mounts the scheduler in a signed-in test world and drives it through its ref, by setting state
 * and calling its methods instead of filling in fields. The service's routes are replaced for each
 * case where the answer matters, and the checks read the requests, the messages or the state that
 * follow. Each test closes its world at the end.
 */
import moment from 'moment';
import { act, createRef } from 'react';
import { expect, test, vi } from 'vitest';
import { pass } from '@/app/kit/for-tests';
import { PATIENT, PROVIDER, refuse, signIn, VISIT } from '@/app/visits/for-tests';
import type { User } from '@/store';
import { createResolvable } from '@/utils';
import { Scheduler } from './scheduler';

test('who moves a visit that a colleague hands to another provider meanwhile reads to whom', async () => {
  const world = await signIn(PROVIDER);
  // The fields of the form start from this visit; the test changes the provider on a copy of it
  // further down.
  const visit = { ...VISIT, visit_type_id: 3, scheduled_at: '2031-05-06T10:00:00Z' };
  // An owner may be a provider, too.
  const colleague = { id: 8, email: 'd@x.test', role: 'owner', full_name: 'Daniel Whitlock' };
  await world.update({ users: [colleague], visit_types: [{ id: 3 }] });
  const form = createRef<InstanceType<typeof Scheduler>>();
  await world.show(<Scheduler ref={form} visit={visit} editing />);
  // A new time is entered first, so the change of provider reaches a form that somebody is working
  // in.
  form.current!.setState({ time: moment('2031-05-06T12:00:00Z') });
  const moved = { ...visit, preferred_physician_id: 8 };
  await world.show(<Scheduler ref={form} visit={moved} editing />);
  await pass();
  expect(world.said()).toContainEqual(expect.stringContaining('with Daniel Whitlock'));
  await world.update({ visits: [moved] });
  // Another key mounts a fresh form, which has to find provider 8 in the store by itself.
  await world.show(<Scheduler key="anew" ref={form} visit={moved} editing />);
  expect(form.current!.state.selectedProvider).toMatchObject(colleague);
  await world.close();
});

test('open times that come late leave alone what somebody writes elsewhere by now', async () => {
  const world = await signIn(PROVIDER);
  // The last minute of the current month is still ahead on whichever day the test runs, and lies
  // in the month that the form looks up.
  const time = moment().endOf('month').startOf('minute').format();
  // Keeps the look-up pending until the test resolves it, after the focus has moved.
  const looked = createResolvable<string[]>();
  world.routes['getProviderSchedule'] = () => looked;
  const form = createRef<InstanceType<typeof Scheduler>>();
  const onChange = vi.fn();
  await world.show(
    <>
      <Scheduler ref={form} patient={PATIENT} onChange={onChange} />
      <textarea />
    </>,
  );
  form.current!.setState({ currentVisitTypeID: 3 });
  // Not awaited yet, since it can't finish before the look-up is answered.
  const chosen = form.current!.onSelectedProvider({ user: PROVIDER });
  const chart = document.querySelector('textarea')!;
  chart.focus();
  await act(async () => {
    looked.resolve([time]);
    await chosen;
  });
  // Leaves time for a delayed change of focus, which would otherwise go unnoticed.
  await pass(100);
  expect([document.activeElement, onChange.mock.calls.length]).toEqual([chart, 0]);
  await act(async () => form.current!.onSelectTime(moment(time)));
  expect(onChange).toHaveBeenCalledOnce();
  await world.close();
});

test.each([
  ['as it was asked for', {}, true],
  ['with another type', { visit_type_id: 4 }, false],
  ['in another state', { patient_location: 'NH', state_geo_determined_by: 'provider_override' }, false],
])('a booking is refused, and the patient has that time already %s', async (_, other, isBooked) => {
  const world = await signIn(PROVIDER);
  // A new booking adds a health document before it is sent, so this has to succeed for the refusal
  // to be reached.
  Object.assign(world.app.getAPI()!.vozezaAPI!, { addDocument: async () => ({}) });
  const time = '2031-05-06T10:00:00Z';
  const visits = [{ ...VISIT, state: 'scheduled', scheduled_at: time, visit_type_id: 3, ...other }];
  world.routes['getVisits'] = () => ({ data: { visits } });
  // The request is refused, so a booking that resolves can only owe it to the visit that the
  // look-up found.
  world.routes['scheduleVisit'] = () => refuse();
  const form = createRef<InstanceType<typeof Scheduler>>();
  await world.show(<Scheduler ref={form} patient={PATIENT} />);
  form.current!.setState({ currentVisitTypeID: 3, selectedProvider: PROVIDER, time: moment(time) });
  // Both outcomes become a boolean, so a rejection is handled at once and can be compared with the
  // expected value.
  const booking = form.current!.scheduleVisitAction().then(
    () => true,
    () => false,
  );
  expect(await booking).toBe(isBooked);
  await world.close();
});

test.each([
  ['a colleague', { role: 'physician' }],
  ['somebody without an e-mail address', { email: null }],
])('the appointment of %s can be moved', async (_, member) => {
  const world = await signIn(PROVIDER);
  const visit = { ...VISIT, visit_type_id: 3, scheduled_at: '2031-05-06T10:00:00Z' };
  // The patient is stored with a colleague's role or without an address, and the form must still
  // take this user as the visit's patient.
  await world.update({ users: [{ ...PATIENT, ...member } as User], visit_types: [{ id: 3 }] });
  const form = createRef<InstanceType<typeof Scheduler>>();
  await world.show(<Scheduler ref={form} visit={visit} editing />);
  // Moving from 10:00 to 12:00 makes the visit differ from what is asked for, so the save takes
  // the path with the look-up.
  form.current!.setState({ time: moment('2031-05-06T12:00:00Z') });
  await act(async () => void (await form.current!.scheduleVisitAction()));
  const [request] = world.calls('scheduleVisit');
  expect(request).toMatchObject({ visitID: VISIT.id, patient: { id: PATIENT.id } });
  await world.close();
});
