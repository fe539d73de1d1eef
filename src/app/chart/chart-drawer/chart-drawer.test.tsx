/*
 * Mounts the drawer on a store whose current visit is signed, then checks that the saved answer
 * and the addendum button appear while nothing can be typed.
 */
import { expect, it } from 'vitest';
import { findByText } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import { ChartDrawer } from './chart-drawer';

it('whoever takes over a call whose chart is signed adds to it, and writes nothing under that signature', async () => {
  const document = {
    chart: [{ label: 'Plan', value: 'Rest' }],
    chartSigner: { full_name_with_prefix: 'Dr. Osei' },
  };
  const { close, page, show, write } = await showWithService({
    vozezaAPI: { phiDocumentNeedsLoading: () => false },
  });
  // An active visit that is signed gets no buttons by itself, so finding the addendum button shows
  // that the drawer asked for it.
  const visit = { id: 10, state: 'active', vault_id: 'vault', health_doc_id: 'document' };
  await write({
    practices: [{ id: 3, chart_questions: [{ label: 'Plan' }] }],
    phi: [{ id: 'document', vaultID: 'vault', document }],
    visits: [{ ...visit, signed_at: '2026-05-06T10:00:00Z' }],
    session: { currentPracticeID: 3, visit: { visitID: 10 } },
  });
  await show(<ChartDrawer />);
  await until(() => findByText('Add Addendum'));
  findByText('Rest');
  // Fields may still be rendered, provided each is readonly or disabled.
  expect(page.querySelectorAll(':is(textarea, input):not([readonly], [disabled])')).toHaveLength(0);
  await close();
});
