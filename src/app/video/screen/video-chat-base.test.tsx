/*
 * Mounts the call screen in a test application and checks what its participants see as people come
 * and go, the visit changes state and permissions are granted. `openCall` puts stubs on the
 * application, fills the store and then mounts, in that order, so that the screen finds both from
 * its first render. Afterwards the tests steer it through the store, through the component itself,
 * or through `fill`, which changes who is in the room and announces it.
 */
import { act, createRef } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { pass, showInApplication } from '@/app/kit/for-tests';
import { browserDevices, platformForTests } from '@/platform';
import { VideoChatBase } from './video-chat-base';

const [PATIENT, PROVIDER, GUEST, VISIT] = [1, 2, 3, 9];

/**
 * Set by `openCall` and used by the clean-up, so a test has to open a call before it ends.
 */
let close: () => Promise<void>;
afterEach(() => {
  // Real time comes back before closing, which could otherwise wait on a clock that nobody
  // advances.
  vi.useRealTimers();
  vi.restoreAllMocks();
  return close();
});

const find = (testID: string) => document.querySelector(`[data-testid=${testID}]`);

async function openCall(viewer: number, state: string, view: 'phone' | 'desktop' = 'phone') {
  const frame = await showInApplication(undefined, { view });
  close = frame.close;
  // The stub for the streams reads this list afresh at each call, so a change to it shows at the
  // next query.
  const present: number[] = [];
  const closeToast = vi.fn();
  // Hands out the same closing function for each toast, which lets a test count the closings.
  const pushToast = vi.fn((_toast: object) => closeToast);
  const listeners = new Map<string, ((event: object) => void)[]>();
  Object.assign(frame.app, {
    pushToast,
    videoSessionManagerEmit() {},
    initializePusher() {},
    keepAliveHeartbeat() {},
    toggleSideBar() {},
    mediaStatsManagerLogClientInfo() {},
    mediaStatsManagerLogCtrlEvent() {},
    mediaStatsManagerLogInfoEvent() {},
    videoSessionManagerGetVideoSessionByVisit: () => ({}),
    videoSessionManagerGetStreams: () =>
      present.map((userID) => ({
        ...{ userID, identity: `${userID}_a`, streamId: `${userID}` },
        ...{ audioTracks: {}, videoTracks: {}, dataTracks: {} },
      })),
    // Keeps several listeners per event in the order they were added. As `off` does nothing, they
    // stay for the whole test.
    on: (name: string, listener: () => void) =>
      listeners.set(name, [...(listeners.get(name) ?? []), listener]),
    off() {},
  });
  const { store } = frame;
  const people = { [PATIENT]: 'patient', [PROVIDER]: 'physician', [GUEST]: 'attendee' };
  // The viewer is both master and current user, and has the identity that the stream stub builds
  // for the same ID, such as `1_a` for the patient.
  await store.multiDispatchUpdate({
    data: {
      users: Object.entries(people).map(([id, role]) => ({ id: Number(id), role, email: `${id}@x.test` })),
      visits: [{ id: VISIT, state, patient_id: PATIENT, preferred_physician_id: PROVIDER }],
      session: {
        masterUserID: viewer,
        currentUserID: viewer,
        visit: { visitID: VISIT, video: { currentUserIdentity: `${viewer}_a` } },
      },
    },
  });
  const reference = createRef<InstanceType<typeof VideoChatBase>>();
  await frame.show(<VideoChatBase ref={reference} visitID={VISIT} />);
  // Runs inside `act`, so the updates that the listeners cause are rendered before the test goes
  // on.
  const emit = (name: string) =>
    act(async () => {
      for (const listener of listeners.get(name) ?? []) listener({ stream: {} });
    });
  /** Who is in the room, from now on. */
  const fill = async (...userIDs: number[]) => {
    // Replaces the whole list in place: after 1, 2, 3, a call with 1, 2 means that the guest has
    // left.
    present.splice(0, present.length, ...userIDs);
    await emit('videoSessionConnected');
  };
  return { pushToast, closeToast, store, screen: reference.current!, fill };
}

test.each([
  [PATIENT, 'submitted', 'Your provider'],
  [PATIENT, 'pending', undefined],
  [PATIENT, 'active', undefined],
  [PROVIDER, 'submitted', 'Patient'],
  [PROVIDER, 'pending', 'Patient'],
  [PROVIDER, 'active', undefined],
  [GUEST, 'submitted', 'Your provider'],
  [GUEST, 'pending', 'Patient'],
])('user %i, whose visit is %s, reads whom they wait for: %s', async (viewer, state, name) => {
  await openCall(viewer, state);
  await pass();
  const text = find('pending-controls')?.textContent;
  // Gives undefined both where there is no bar and where its text doesn't begin with this
  // sentence, so such rows cover either case.
  expect(text?.match(/^Waiting for (.+) to join the call\./)?.[1]).toBe(name);
});

test('a patient can cancel again where the provider has begun the visit and doesn’t come', async () => {
  const { store } = await openCall(PATIENT, 'submitted');
  // Installed before the state changes, so that a timer started in response runs on the fake
  // clock.
  vi.useFakeTimers();
  // Not awaited here: advancing the clock in the next step gives the update time to arrive.
  void store.multiDispatchUpdate({ data: { visits: [{ id: VISIT, state: 'pending' }] } });
  await act(() => vi.advanceTimersByTimeAsync(1000));
  expect(find('cancelRequeueVisit')).toBeNull();
  // The button is gone after one second and back after 61, so the wait must end between the two.
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(find('cancelRequeueVisit')).not.toBeNull();
});

test('whoever has pinned their own picture sees the other one again once the third has left', async () => {
  const { store, screen, fill } = await openCall(PATIENT, 'active');
  // Set directly, so that this test needs no devices.
  await act(async () => screen.setState({ hasPermissions: true }));
  void store.dispatch(store.actions.updateSessionVisitVideoPinnedUserIdentity(`${PATIENT}_a`));
  for (const id of ['1_a', '2_a'])
    void store.dispatch(store.actions.updateSessionVisitConnections({ op: 'join', id }));
  // The width tells the two layouts apart: a maximized tile has none of its own and reads "auto",
  // a minimized one on a phone is 75 wide.
  const getWidth = () => getComputedStyle(find('ownTile')!).width;
  await fill(PATIENT, PROVIDER, GUEST);
  expect([getWidth(), find('userPinButton') !== null]).toEqual(['auto', true]);
  // The test leaves the pin in the store as it is, so the smaller tile has to follow from the room
  // having two people again.
  await fill(PATIENT, PROVIDER);
  expect([getWidth(), find('userPinButton') !== null]).toEqual(['75px', false]);
});

test('that camera and microphone can’t be used is read no longer once both are allowed', async () => {
  // Opening the devices keeps failing for the whole test, even after the permissions change, so
  // the toast must close on the permissions' status and not on a stream that opened.
  vi.spyOn(browserDevices, 'open').mockRejectedValue(new DOMException('No.', 'NotAllowedError'));
  const answer = (status: 'denied' | 'authorized') =>
    platformForTests.use({ permissions: { camera: status, microphone: status } });
  answer('denied');
  const { screen, pushToast, closeToast } = await openCall(PATIENT, 'submitted', 'desktop');
  await pass();
  expect(pushToast).toHaveBeenCalledWith(
    expect.objectContaining({ message: expect.stringMatching(/^We can't access your camera/) }),
  );
  answer('authorized');
  await act(() => screen.primeMediaAccess());
  expect(closeToast).toHaveBeenCalledOnce();
  // Still the one toast from the beginning: priming again has closed it and added no second.
  expect(pushToast).toHaveBeenCalledOnce();
});
