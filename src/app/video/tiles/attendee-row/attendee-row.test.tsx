/*
 * Renders an attendee's row in a test application with a stubbed video session manager, and checks
 * what different viewers see and may do. A helper fills the store, shows the row and hands back
 * the page, a spy for sent signals and a way to report network quality. The tests cover names and
 * masked numbers, the question before a removal, and the delay of the network warning.
 */
import { act } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { press, showInApplication } from '@/app/kit/for-tests';
import type { NetworkQualityEvent } from '../../session/video-types';
import { AttendeeRow } from './attendee-row';

/**
 * User 3 has a placeholder name that the row must not show; the masked number stands in for it.
 */
const USERS = [
  { id: 1, role: 'patient', full_name: 'Elena Marsh', phone_cell: '2075550142' },
  { id: 2, role: 'physician', full_name: 'Amara Osei' },
  { id: 3, role: 'attendee', full_name: 'attendee attendee', phone_cell: '2075550199' },
] as const;

let close: () => Promise<void>;
afterEach(() => {
  vi.useRealTimers();
  return close();
});

const find = (testID: string) => document.querySelector(`[data-testid^=${testID}]`);

/**
 * The sip flag stays false even for a telephone identity, so the number ending in 0177 can only
 * come from the identity itself.
 */
const makeStream = (identity: string) => {
  const tracks = { audioTracks: {}, videoTracks: {}, dataTracks: {} };
  const userID = Number.parseInt(identity, 10);
  return { sid: 'PA1', streamId: 'PA1', identity, userID, sip: false, visitID: 9, ...tracks };
};

async function showRow(viewer: number, identity: string, others: string[] = []) {
  const frame = await showInApplication();
  close = frame.close;
  const sendSignal = vi.fn();
  const qualityListeners: ((event: NetworkQualityEvent) => void)[] = [];
  Object.assign(frame.app, {
    videoSessionManagerGetVideoSessionByVisit: () => ({}),
    videoSessionManagerGetStreams: () => [identity, ...others].map(makeStream),
    videoSessionManagerSendSignal: sendSignal,
    // Keeps just the network quality listeners, for the report function to call; other
    // subscriptions are dropped.
    on: (name: string, listener: () => void) =>
      name.includes('NetworkQuality') && qualityListeners.push(listener),
    off() {},
  });
  await frame.store.multiDispatchUpdate({
    data: {
      users: USERS.map((user) => ({ ...user, email: `${user.id}@example.test` })),
      visits: [{ id: 9, patient_id: 1, preferred_physician_id: 2 }],
      session: { currentUserID: viewer, visit: { visitID: 9 } },
    },
  });
  const { userID } = makeStream(identity);
  await frame.show(<AttendeeRow stream={makeStream(identity)} />);
  // The user id stays that of the row while the identity can be changed, which imitates the same
  // person on a second device.
  const report = (networkQualityLevel: number, of = identity) =>
    act(async () => {
      for (const listener of qualityListeners) listener({ networkQualityLevel, userID, identity: of });
    });
  return { page: frame.page, sendSignal, report };
}

test.each([
  [2, '1_a', 'Elena Marsh (Patient)(XXX) XXX-0142', true],
  [2, '2_a', 'Amara Osei (You)', false],
  [1, '2_a', 'Amara Osei (Provider)', false],
  [3, '1_a', 'Elena Marsh(XXX) XXX-0142', false],
  [2, '3_a', '(XXX) XXX-0199', true],
  [2, '1:sip:2075550177', '(XXX) XXX-0177', true],
])('user %i sees the connection %s as "%s"; with buttons: %s', async (viewer, identity, text, hasButtons) => {
  const { page } = await showRow(viewer, identity);
  expect(page.textContent).toContain(text);
  // Each full number used here starts with 207, so its absence shows that the number is masked.
  expect(page.textContent).not.toMatch(/207|attendee/);
  expect(Boolean(find('muteAttendee'))).toBe(hasButtons);
});

test('a connection is ended only after a yes', async () => {
  const { sendSignal } = await showRow(2, '3_a');
  await press(find('endAttendeeConnection')!);
  expect(sendSignal).not.toHaveBeenCalled();
  await press('Yes');
  // The empty object is the stubbed session. Comparing the whole list of calls also proves that
  // just one signal was sent.
  expect(sendSignal.mock.calls).toEqual([
    [
      {},
      'moderatorCloseAttendeeConnection',
      { visitID: 9, attendeeID: 3, initiatorUser: 2, connectionID: 'PA1', endsVisit: false },
    ],
  ]);
});

// With only the provider left, removing the patient ends the visit; with guest 3 also present it
// closes just the connection.
test.each([
  ['the visit', ['2_a'], 'end your visit?'],
  ['a connection, while a guest stays', ['2_a', '3_a'], 'end attendee connection?Elena Marsh'],
])('to remove the patient is to end %s', async (_what, others, question) => {
  await showRow(2, '1_a', others);
  await press(find('endAttendeeConnection')!);
  expect(document.body.textContent).toContain(question);
});

test('warns of a connection that stays poor, and neither of a moment nor of the person’s other device', async () => {
  const { report } = await showRow(2, '1_a');
  // Faked only once the row is up, so that the setup runs on real timers.
  vi.useFakeTimers();
  const isWarnedAfter = async (milliseconds: number) => {
    await act(() => vi.advanceTimersByTimeAsync(milliseconds));
    return Boolean(find('networkWarningSubscriberIcon'));
  };
  await report(0, '1_b');
  await report(1);
  expect(await isWarnedAfter(2000)).toBe(false);
  await report(2);
  expect(await isWarnedAfter(5000)).toBe(false);
  // Level 1 lasts 2000 ms and level 0 another 1000. The warning after 3000 ms in all shows that
  // moving between two poor levels does not restart the wait.
  await report(1);
  await isWarnedAfter(2000);
  await report(0);
  expect(await isWarnedAfter(1000)).toBe(true);
});
