// @vitest-environment jsdom
import moment from 'moment';
import { expect, test, vi } from 'vitest';
import { platformForTests } from '@/platform';
import { mountCore } from '../for-tests';

test('at midnight every screen is drawn anew, once', async () => {
  platformForTests.use();
  vi.useFakeTimers({ now: moment('2026-03-18T23:50').valueOf() });
  const core = await mountCore();
  const drawnAt = () => moment(core.app.store.getState().ui.forceFullUpdateCounter).format('D H:mm');
  await vi.advanceTimersByTimeAsync(3600_000);
  expect(drawnAt()).toBe('19 0:00');
  core.unmount();
  vi.useRealTimers();
});
