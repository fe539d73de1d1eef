/*
 * Checks that the waiting page holds one wake lock and keeps the session's heartbeat going for as
 * long as it is shown. The browser's wake lock and the app's services are replaced by stubs, and
 * fake timers let ten minutes pass at once.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import type { ComponentClass } from '@/framework';

const AttendeeWaitingPage = Pages['AccountAttendeeWaitingPage'] as ComponentClass;

test('a guest who waits to be let in sees the page stay lit, and isn’t signed out as idle', async () => {
  const release = vi.fn();
  const request = vi.fn(async () => ({ release }));
  // The real navigator stays reachable as the prototype, so only wakeLock is replaced.
  vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { wakeLock: { request } }));
  const { app, show, close } = await showInApplication();
  const keepAliveHeartbeat = vi.fn();
  const services = {
    getNavigationService: () => ({ getCurrentPage() {}, getCurrentRoute() {}, getCurrentArea() {} }),
    mediaStatsManagerLogCtrlEvent() {},
    on() {},
    off() {},
  };
  // Has to come before the page is shown, since mounting already logs an event and subscribes to
  // others.
  Object.assign(app, services, { keepAliveHeartbeat });
  vi.useFakeTimers();
  await show(<AttendeeWaitingPage />);
  await act(() => vi.advanceTimersByTimeAsync(600_000));
  // More than 9 calls in 600,000 ms means at least one a minute on average.
  expect(keepAliveHeartbeat.mock.calls.length).toBeGreaterThan(9);
  expect([request.mock.calls.length, release.mock.calls.length]).toEqual([1, 0]);
  // Real time has to run again before expect.poll, which waits between its tries.
  vi.useRealTimers();
  await show(null);
  await expect.poll(() => release.mock.calls.length).toBe(1);
  await close();
  vi.unstubAllGlobals();
});
