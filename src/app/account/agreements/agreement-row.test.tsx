/*
 * Shows an agreement with neither `created_at` nor `practice_id`: the row comes down to its name
 * and link, and after a press on View the page still holds no digit.
 */
import { expect, it } from 'vitest';
import { press, showInApplication } from '@/app/kit/for-tests';
import { AgreementRow } from './agreement-row';

it('an agreement of which the service doesn’t say when it was given has no date', async () => {
  const agreement = { id: 1, friendly_terms_name: 'terms', content: 'I agree.' };
  const shown = await showInApplication(<AgreementRow agreement={agreement} />);
  expect(shown.page.textContent).toBe('TermsView');
  await press('View');
  expect(shown.page.textContent).not.toMatch(/\d/);
  await shown.close();
});
