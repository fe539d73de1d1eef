/*
 * Renders the column inside the application and reads its text back. The first table varies the
 * device's time zone while the user's zone stays New York; the second varies the visit's state and
 * fields while the provider stays the same.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { handleTZUpdateForUser } from '@/store';
import { PROVIDER, VISIT } from '../../for-tests';
import { VisitDetailsColumn } from './visit-details-column';

// The user's zone and TZ are both set outside the component, so without this they would carry over
// into the next test.
afterEach(() => {
  handleTZUpdateForUser(null);
  vi.unstubAllEnvs();
});

// New York is five hours behind UTC on this date, so 20:45Z reads 3:45 PM on both devices; the
// zone is added when the device is elsewhere.
test.each([
  ['America/New_York', 'Mar 5, 2031 3:45 PM'],
  ['America/Los_Angeles', 'Mar 5, 2031 3:45 PM EST'],
])('staff from New York whose device is in %s have an appointment at "%s"', async (device, expected) => {
  vi.stubEnv('TZ', device);
  handleTZUpdateForUser('America/New_York');
  const visit = { ...VISIT, state: 'scheduled', scheduled_at: '2031-03-05T20:45:00Z' } as const;
  const { page, close } = await showInApplication(<VisitDetailsColumn visit={visit} />);
  // Comparing the very end of the text also catches a zone that was appended where none is
  // expected.
  expect(page.textContent?.slice(-expected.length)).toBe(expected);
  await close();
});

test.each([
  ['waits', {}, 'First available'],
  ['was handed to one provider, or put back by them', { last_requeued_by: 1 }, PROVIDER.full_name],
  ['has been called', { state: 'pending' }, PROVIDER.full_name],
  // Such a request's visit type was changed before its time was chosen.
  ['has come to an appointment', { scheduled_at: '2031-03-05T20:45:00Z' }, PROVIDER.full_name],
])(
  'of a patient who asked for whoever is free first, and %s, staff read whom they wait for',
  async (_state, changes, expected) => {
    const visit = { ...VISIT, prefers_first_available: true, ...changes };
    const column = <VisitDetailsColumn visit={visit} provider={PROVIDER} />;
    // The desktop view matters here, because the column leaves the provider out on mobile.
    const { page, close } = await showInApplication(column, { view: 'desktop' });
    expect(page.textContent).toContain(expected);
    await close();
  },
);
