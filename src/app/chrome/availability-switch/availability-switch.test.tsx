/*
 * Runs the availability switch against an application with a real store and checks where it meets
 * the provider's calendar. One test taps it twice and counts the dialogs, the other changes the
 * practice and watches the warning. Both use a block from 2000 to 2100, so that the present falls
 * inside it.
 */
import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import { AvailabilitySwitch } from './availability-switch';

it('asks once about the calendar when it is tapped twice', async () => {
  const shown = await showInApplication();
  const block = {
    available: true,
    begin_datetime: '2000-01-01T00:00:00Z',
    end_datetime: '2100-01-01T00:00:00Z',
  };
  // Available now and scheduled now: a tap therefore asks to switch off against the calendar,
  // which is the case that needs a confirmation.
  const provider = {
    id: 1,
    email: 'p@x.test',
    is_available: true,
    schedulability: { schedule_blocks: [block] },
  };
  await act(async () =>
    shown.store.multiDispatchUpdate({ data: { users: [provider], session: { currentUserID: 1 } } }),
  );
  await shown.show(<AvailabilitySwitch />);
  // Only the timeouts are faked. `Date` stays real, because the calendar is compared with the
  // current time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    // The second tap comes 100 ms after the first, while the dialog still waits for its answer.
    // The 1000 ms after it give a second dialog time to appear, if there were one.
    for (const pause of [100, 1000]) {
      await act(async () => document.querySelector<HTMLElement>('[role=switch]')!.click());
      await act(() => vi.advanceTimersByTimeAsync(pause));
    }
    expect(shown.app.getModals()).toHaveLength(1);
  } finally {
    vi.useRealTimers();
    await shown.close();
  }
});

it('knows the calendar of the practice to which the provider has gone over', async () => {
  // Practice 7 gets a block that is not available and practice 8 one that is, so the warning tells
  // whose calendar was read.
  const isScheduled = (practiceID: number) => practiceID === 8;
  const loadScheduledBlocks = async ({ practiceID }: { practiceID: number }) => ({
    schedule_blocks: [
      {
        available: isScheduled(practiceID),
        begin_datetime: '2000-01-01T00:00:00Z',
        end_datetime: '2100-01-01T00:00:00Z',
      },
    ],
  });
  const { store, show, write, close } = await showWithService({ rarezeAPI: { loadScheduledBlocks } });
  const data = (currentPracticeID: number) => ({
    users: [{ id: 1, email: 'p@x.test', is_available: false }],
    session: { currentUserID: 1, currentPracticeID },
  });
  // Returns a check instead of running it, so that `until` can repeat it while the calendar loads.
  const warns = (expected: boolean) => () =>
    expect(Boolean(document.querySelector('[data-testid=availabilityWarning]'))).toBe(expected);
  await write(data(7));
  await show(<AvailabilitySwitch showAvatar />);
  await until(warns(false));
  await write({ session: { currentPracticeID: 8 } });
  await until(warns(true));
  // The end of the switch.
  await act(async () => {
    // The data written after the reset has a user without a calendar, so the warning can only come
    // back if the switch loads the blocks again.
    store.dispatch(store.actions.resetData());
    await store.multiDispatchUpdate({ data: data(8) });
  });
  await until(warns(true));
  await close();
});
