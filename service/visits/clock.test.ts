/*
 * Checks the clock on a freshly filled world per test: which check-in times `passTime` announces,
 * and whose live status `noticePresence` sets. Both tests bend an existing visit to the case they
 * need.
 */
import { expect, it, vi } from 'vitest';
import { fillWorld } from '../demonstration';
import { Channels } from '../realtime/channels';
import { World } from '../world';
import { noticePresence, passTime } from './clock';

it('announces each check-in time once, and keeps it for a patient who signs in later', () => {
  const world = fillWorld(new World(new Channels()));
  const sent = vi.spyOn(world.channels, 'publish');
  const announced = () => sent.mock.calls.filter((call) => call.includes('visitCheckInTime')).length;
  const visit = world.visits.find(({ state }) => state === 'scheduled')!;
  const due = new Date(Date.now() - 1000).toISOString();
  Object.assign(visit, { needs_patient_confirmation: true, check_in_at: due });
  passTime(world);
  // The second pass finds the same `check_in_at` already remembered for this visit and stays
  // silent; the time itself is left on the visit.
  passTime(world);
  expect([announced(), visit['check_in_at']]).toEqual([1, due]);

  // Half a second ago is still due but differs from the remembered text, so it is announced again.
  // The spy counts from the start, hence 2.
  visit['check_in_at'] = new Date(Date.now() - 500).toISOString();
  passTime(world);
  expect(announced()).toBe(2);
});

it('tells that a child is there when the parent waits on the call page', () => {
  const world = fillWorld(new World(new Channels()));
  const child = world.users.find(({ is_dependent }) => is_dependent)!;
  const visit = world.visits.find(({ state }) => state === 'submitted')!;
  visit.patient_id = child.id;
  // The parent's id goes in, but the status is expected on the child, who is the visit's patient.
  const notice = (isPresent: boolean) =>
    noticePresence(world, `presence-visit-${visit.obfuscated_id}`, child.creator_user_id!, isPresent);
  notice(true);
  expect(child['live_status']).toMatchObject({ status: 'present', visit_id: visit.id });
  notice(false);
  expect(child['live_status']).toMatchObject({ status: 'not_present' });
});
