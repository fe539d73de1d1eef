/*
 * Checks who gives up the presence channel when a call goes to the background. Each case mounts a
 * bare screen with CallLifecycle over a small store, hides the application, and counts the calls
 * to a mocked subscription and to the leave function it returned.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { componentFactory } from '@/framework';
import { platformForTests } from '@/platform';
import { ownChannels } from '@/realtime';
import { CallCore } from '../call-core';
import { CallLifecycle } from './call-lifecycle';

/**
 * Renders nothing, so only the lifecycle methods are exercised.
 */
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

async function openCall() {
  const shown = await showInApplication();
  // Replaces these application methods with ones that do nothing; mounting the screen calls some
  // of them.
  Object.assign(shown.app, {
    initializePusher() {},
    keepAliveHeartbeat() {},
    toggleSideBar() {},
    mediaStatsManagerLogClientInfo() {},
    mediaStatsManagerLogCtrlEvent() {},
    on() {},
    off() {},
  });
  return shown;
}

const [PROVIDER, PATIENT] = [1, 2];

// A visit begins once patient and provider are both there, and no sound is sent before.
test.each([
  ['a provider at a desk, who waits for the patient, is still there', PROVIDER, 'Windows NT 10.0', true],
  ['a provider on a phone is not there', PROVIDER, 'Linux; Android 14; K', false],
  ['a patient at a desk, who would be filmed unaware, is not there', PATIENT, 'Windows NT 10.0', false],
])('while they look at something else, %s', async (_name, userID, system, isThere) => {
  const leave = vi.fn();
  const join = vi.spyOn(ownChannels, 'presence').mockReturnValue(leave);
  const { store, show, close } = await openCall();
  // The view is 'phone' in all three cases, so desk and handheld differ by the user agent alone.
  platformForTests.use({ device: { view: 'phone', userAgent: `Mozilla/5.0 (${system}) Chrome/130.0` } });
  const visit = { id: 9, obfuscated_id: 'x', state: 'pending' };
  await store.multiDispatchUpdate({
    data: {
      users: [
        { id: PROVIDER, role: 'physician', email: 'a@x.test' },
        { id: PATIENT, role: 'patient', email: 'b@x.test' },
      ],
      visits: [{ ...visit, preferred_physician_id: PROVIDER, patient_id: PATIENT }],
      session: { masterUserID: userID, currentUserID: userID, visit: { visitID: 9 } },
    },
  });
  await show(<Screen visitID={9} />);
  await act(async () => platformForTests.setAppState('background'));
  // A provider at a desk subscribes again on hiding, so one call also proves that there was no
  // second join.
  expect(join).toHaveBeenCalledOnce();
  expect(leave).toHaveBeenCalledTimes(isThere ? 0 : 1);
  // Resets the platform's state so that the next case doesn't begin in the background.
  platformForTests.setAppState(undefined);
  await close();
  join.mockRestore();
});
