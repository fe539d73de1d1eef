import { act } from 'react';
import { expect, it, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { AvailabilitySwitch } from './availability-switch';

it('asks once about the calendar when it is tapped twice', async () => {
  const shown = await showInApplication();
  const block = {
    available: true,
    begin_datetime: '2000-01-01T00:00:00Z',
    end_datetime: '2100-01-01T00:00:00Z',
  };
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
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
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
