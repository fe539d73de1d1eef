// @vitest-environment jsdom
import moment from 'moment-timezone';
import { expect, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { handleTZUpdateForUser } from '@/store';
import { mountCore } from '../for-tests';

test('at midnight every screen is drawn anew, once', async () => {
  platformForTests.use();
  // Has to precede mounting, which already sets the first ten-second look at the day. The time
  // carries no zone, so it is ten to midnight wherever the test runs.
  vi.useFakeTimers({ now: moment('2026-03-18T23:50').valueOf() });
  const core = await mountCore();
  const drawnAt = () => moment(core.app.store.getState().ui.forceFullUpdateCounter).format('D H:mm');
  // Runs until 0:50. The counter keeps the moment of the latest redraw, so another one at a later
  // look would replace 0:00.
  await vi.advanceTimersByTimeAsync(3600_000);
  expect(drawnAt()).toBe('19 0:00');
  core.unmount();
  vi.useRealTimers();
});

test('a time zone that was changed on another device holds here as soon as the account is read', async () => {
  platformForTests.use();
  const core = await mountCore();
  await core.enter({ id: 7, timezone: 'America/Los_Angeles' });
  const shown = () => moment('2026-12-29T15:00Z').format('LT');
  // In December Los Angeles is eight hours behind UTC and New York five: 15:00Z reads 7:00, then
  // 10:00.
  expect(shown()).toBe('7:00 AM');
  const { forceFullUpdateCounter: drawn } = core.app.store.getState().ui;
  await core.write({ users: [{ id: 7, timezone: 'America/New_York' }] });
  expect(shown()).toBe('10:00 AM');
  expect(core.app.store.getState().ui.forceFullUpdateCounter).not.toBe(drawn);
  // The next person on this device has told none: the device's own counts.
  await core.enter({ id: 8 });
  expect(moment().tz()).toBeUndefined();
  core.unmount();
  // The zone applies to moment as a whole, not to one mounted core.
  handleTZUpdateForUser(null);
});
