/*
 * Renders VisitHistoryPanel against a stubbed service and checks the text that reaches the page:
 * the payment line for three visits and the order of the prescription groups. Each test puts its
 * page into the shared variable that afterEach closes.
 */
import { afterEach, expect, it } from 'vitest';
import { findByText } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import type { Visit } from '@/store';
import { VisitHistoryPanel } from './visit-history-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

// The price is given in hundredths: '4500.0' shows as $45.00.
it.each<[says: string, visit: Partial<Visit>]>([
  ['This visit was not charged.', { state: 'completed' }],
  ['$45.00', { state: 'paid', copay: { fractional: '4500.0' } }],
  // The service knows that it is paid, and not how much.
  ['This visit has been charged already.', { state: 'paid', copay: null }],
])('says "%s" of %j', async (says, visit) => {
  // These visits have no patient_id, so the panel's action returns before it asks for
  // prescriptions.
  shown = await showWithService({ rarezeAPI: { getPrescriptionsByVisitID: async () => undefined } });
  await shown.show(<VisitHistoryPanel visit={{ id: 3, ...visit }} />);
  await until(() => findByText(says));
});

it('tells an order that was never sent from one that the patient has had', async () => {
  const order = (id: number, drug_name: string) => ({ id, visit_id: 3, drug_name });
  const prescription = {
    savedPrescription: [order(1, 'Amoxicillin')],
    submittedPrescription: [order(2, 'Ibuprofen')],
  };
  shown = await showWithService({
    rarezeAPI: { getPrescriptionsByVisitID: async () => ({ visit: { prescription } }) },
  });
  // All three ids are needed here, or the panel wouldn't ask for the prescriptions.
  await shown.show(<VisitHistoryPanel visit={{ id: 3, patient_id: 5, practice_id: 7 }} />);
  // The pattern fixes the order too: the two drugs under each other's headings would fail it.
  await until(() =>
    expect(shown.page.textContent).toMatch(/Ready for Submission.*Amoxicillin.*Submitted.*Ibuprofen/),
  );
});
