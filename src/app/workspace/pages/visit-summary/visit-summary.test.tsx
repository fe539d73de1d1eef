import { afterEach, expect, it } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import type { ComponentClass } from '@/framework';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

it.each([
  ['physician', true],
  ['visit_manager', false],
])('a %s on a phone is led to the chart of a finished visit: %s', async (role, isOffered) => {
  shown = await showInApplication(undefined, { view: 'phone' });
  const charting = { owner_type: 'Practice', owner_id: 12, name: 'charting_enabled', value: true };
  await shown.store.multiDispatchUpdate({
    data: {
      users: [{ id: 1, email: 'someone@example.test', role }],
      practices: [{ id: 12, handle: 'north' }],
      preferences: [charting],
      visits: [{ id: 10, state: 'completed', practice_id: 12 }],
      session: { masterUserID: 1, currentUserID: 1, currentPracticeID: 12, visit: { visitID: 10 } },
    },
  });
  const VisitSummaryPage = Pages['SummaryVisitSummaryPage'] as ComponentClass;
  await shown.show(<VisitSummaryPage />);
  expect(shown.page.textContent).toContain('Visit Details');
  expect(shown.page.textContent?.includes('Chart')).toBe(isOffered);
});
