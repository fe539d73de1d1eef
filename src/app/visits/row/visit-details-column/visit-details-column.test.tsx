import { afterEach, expect, test, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { handleTZUpdateForUser } from '@/store';
import { VISIT } from '../../for-tests';
import { VisitDetailsColumn } from './visit-details-column';

afterEach(() => {
  handleTZUpdateForUser(null);
  vi.unstubAllEnvs();
});

test.each([
  ['America/New_York', 'Mar 5, 2031 3:45 PM'],
  ['America/Los_Angeles', 'Mar 5, 2031 3:45 PM EST'],
])('staff from New York whose device is in %s have an appointment at "%s"', async (device, expected) => {
  vi.stubEnv('TZ', device);
  handleTZUpdateForUser('America/New_York');
  const visit = { ...VISIT, state: 'scheduled', scheduled_at: '2031-03-05T20:45:00Z' } as const;
  const { page, close } = await showInApplication(<VisitDetailsColumn visit={visit} />);
  expect(page.textContent?.slice(-expected.length)).toBe(expected);
  await close();
});
