/*
 * Drives the practice panel through a failed save, a return to the first value and a repeated
 * press, then compares what was sent to the service.
 */
import { expect, it, vi } from 'vitest';
import { press, type } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import type { Practice } from '@/store';
import { PracticeInfoPanel } from './practice-info-panel';

it('sends a change that is taken back after its answer was lost', async () => {
  const updatePractice = vi.fn(async ({ practice }: { practice: Partial<Practice> }) => ({
    practice: { id: 3, ...practice },
  }));
  const shown = await showWithService({ rarezeAPI: { updatePractice } });
  const details = { name: 'Harbor', kind: 'Family', office: '2075550100', url: 'https://a.example' };
  await shown.write({
    users: [{ id: 1, email: 'a@x.test', primary_practice_id: 3 }],
    practices: [{ id: 3, ...details }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  await shown.show(<PracticeInfoPanel />);
  // A textarea, since the field grows with its text.
  const url = document.querySelector<HTMLInputElement>('[data-testid=practiceUrl]')!;
  expect(url.value).toBe(details.url);

  // Only the next call fails. Later ones echo the sent fields back with ID 3.
  updatePractice.mockRejectedValueOnce(new Error('No answer'));
  await type(url, 'https://b.example');
  await press('Update');
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('error'));
  // The field again holds the value the test began with, yet it must be sent, since the failed
  // call may have reached the service.
  await type(url, details.url);
  await press('Update');
  await until(() => expect(shown.toasts.at(-1)?.type).toBe('success'));
  // Nothing has changed since the success, so this press must add no third call.
  await press('Update');
  expect(updatePractice.mock.calls.map(([{ practice }]) => practice)).toEqual([
    { url: 'https://b.example' },
    { url: details.url },
  ]);
  await shown.close();
});
