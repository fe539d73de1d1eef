/*
 * Checks, on the demonstration data and with a faked clock, that a visit which was put off gets a
 * fresh submitted_at when the patient comes again.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { fillWorld } from '../demonstration';
import { Channels } from '../realtime/channels';
import { World } from '../world';
import { transition } from './states';

afterEach(() => vi.useRealTimers());

it('counts the waiting time of whoever has put their visit off from when they come again', () => {
  // Only Date is faked. It stands still until it is set, so the exact comparison at the end holds.
  vi.useFakeTimers({ toFake: ['Date'] });
  const world = fillWorld(new World(new Channels()));
  const visit = world.visits.find(({ state }) => state === 'submitted')!;
  const provider = world.users.get(visit.preferred_physician_id)!;
  transition(world, provider, visit, 'reschedule');
  // Eight days later, so that a submitted_at kept from the first time could not pass for the new
  // one.
  vi.setSystemTime(Date.now() + 8 * 86_400_000);
  visit.scheduled_at = new Date().toISOString();
  transition(world, provider, visit, 'schedule');
  transition(world, provider, visit, 'begin_impending');
  expect(visit.submitted_at).toBe(new Date().toISOString());
});
