import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { componentFactory } from '@/framework';
import { platformForTests } from '@/platform';
import { CallCore } from '../call-core';
import { CallLifecycle } from './call-lifecycle';

const Screen = componentFactory(
  'Screen',
  ({ Parent }) =>
    class Screen extends Parent {
      override render() {
        return null;
      }
    },
  { parent: CallCore, mixins: [CallLifecycle] },
);

afterEach(() => vi.useRealTimers());

test('the back button leaves a call only when it is pressed again at once', async () => {
  const { app, show, close } = await showInApplication();
  const closeHint = vi.fn();
  const pushToast = vi.fn(() => closeHint);
  Object.assign(app, {
    pushToast,
    keepAliveHeartbeat() {},
    toggleSideBar() {},
    mediaStatsManagerLogClientInfo() {},
    mediaStatsManagerLogCtrlEvent() {},
    on() {},
    off() {},
  });
  await show(<Screen visitID={9} />);
  vi.useFakeTimers();
  const staysInCall = () => act(() => platformForTests.pressBack());

  expect(await staysInCall()).toBe(true);
  expect(pushToast).toHaveBeenCalledOnce();
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  expect(closeHint).toHaveBeenCalledOnce();
  expect([await staysInCall(), await staysInCall()]).toEqual([true, false]);

  vi.useRealTimers();
  await close();
  expect(closeHint).toHaveBeenCalledTimes(2);
});
