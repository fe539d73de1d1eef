import { expect, it, vi } from 'vitest';
import { fillWorld } from '../demonstration';
import { Channels } from '../realtime/channels';
import { World } from '../world';
import { passTime } from './clock';

it('announces each check-in time once, and keeps it for a patient who signs in later', () => {
  const world = fillWorld(new World(new Channels()));
  const sent = vi.spyOn(world.channels, 'publish');
  const announced = () => sent.mock.calls.filter((call) => call.includes('visitCheckInTime')).length;
  const visit = world.visits.find(({ state }) => state === 'scheduled')!;
  const due = new Date(Date.now() - 1000).toISOString();
  Object.assign(visit, { needs_patient_confirmation: true, check_in_at: due });
  passTime(world);
  passTime(world);
  expect([announced(), visit['check_in_at']]).toEqual([1, due]);

  visit['check_in_at'] = new Date(Date.now() - 500).toISOString();
  passTime(world);
  expect(announced()).toBe(2);
});
