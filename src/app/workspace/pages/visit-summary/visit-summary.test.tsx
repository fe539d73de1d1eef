/*
 * Draws the summary page in a phone view over a store filled by hand, and tells from the text of
 * the page which links are offered. Each case changes one fact about the viewer or the visit type
 * and leaves the rest at the defaults of `showSummary`. The running application is kept in a
 * variable that the tests share, and the hook closes it after each of them.
 */
import { afterEach, expect, it } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import type { ComponentClass } from '@/framework';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

/** The phone's summary of the visit of provider 1, whose patient has a card. */
async function showSummary({ userID = 1, role = 'physician', cardRule = 'as-required' }): Promise<string> {
  shown = await showInApplication(undefined, { view: 'phone' });
  const charting = { owner_type: 'Practice', owner_id: 12, name: 'charting_enabled', value: true };
  await shown.store.multiDispatchUpdate({
    data: {
      users: [
        { id: userID, email: 'someone@example.test', role, payment_method_enabled: true },
        { id: 5, email: 'patient@example.test', role: 'patient', card: { last4: '4242' } },
      ],
      practices: [{ id: 12, handle: 'north' }],
      preferences: [charting],
      visit_types: [{ id: 7, billing_require_credit_card: cardRule }],
      visits: [
        {
          id: 10,
          state: 'completed',
          practice_id: 12,
          visit_type_id: 7,
          patient_id: 5,
          preferred_physician_id: 1,
        },
      ],
      session: {
        masterUserID: userID,
        currentUserID: userID,
        currentPracticeID: 12,
        visit: { visitID: 10 },
      },
    },
  });
  const VisitSummaryPage = Pages['SummaryVisitSummaryPage'] as ComponentClass;
  await shown.show(<VisitSummaryPage />);
  // The link to the visit's details has no condition, so its caption proves that the page was
  // drawn. Without this check an empty page would pass the cases that expect a link to be absent.
  expect(shown.page.textContent).toContain('Visit Details');
  return shown.page.textContent;
}

it.each([
  ['physician', true],
  ['visit_manager', false],
])('a %s on a phone is led to the chart of a finished visit: %s', async (role, isOffered) => {
  expect((await showSummary({ role })).includes('Chart')).toBe(isOffered);
});

it.each([
  ['the provider', true, {}],
  ['a colleague', false, { userID: 2 }],
  ['the provider, of a visit that costs nothing,', false, { cardRule: 'never' }],
])('%s is led to its payment: %s', async (_, isOffered, summary) => {
  expect((await showSummary(summary)).includes('Billing')).toBe(isOffered);
});
