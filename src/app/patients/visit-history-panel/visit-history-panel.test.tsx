import { afterEach, it } from 'vitest';
import { findByText } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import type { Visit } from '@/store';
import { VisitHistoryPanel } from './visit-history-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it.each<[says: string, visit: Partial<Visit>]>([
  ['This visit was not charged.', { state: 'completed' }],
  ['$45.00', { state: 'paid', copay: { fractional: '4500.0' } }],
  // The service knows that it is paid, and not how much.
  ['This visit has been charged already.', { state: 'paid', copay: null }],
])('says "%s" of %j', async (says, visit) => {
  shown = await showWithService({ rarezeAPI: { getPrescriptionsByVisitID: async () => undefined } });
  await shown.show(<VisitHistoryPanel visit={{ id: 3, ...visit }} />);
  await until(() => findByText(says));
});
