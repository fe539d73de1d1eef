/*
 * Checks the visit summary from two sides: what its button does, and what getSummarySections
 * reports for given store contents. The button tests press through the leave question and a queue
 * that answers late, then look at which handler ran. The table tests write a completed visit into
 * a store and compare the prescription or health record row with the expected status.
 */
import { expect, test, vi } from 'vitest';
import { Form, TextField } from '@/app/kit';
import { press, showInApplication, type } from '@/app/kit/for-tests';
import { showWithService } from '@/app/people/for-tests';
import { createResolvable } from '@/utils';
import { getSummarySections } from './summary-sections';
import { VisitSummaryModal } from './visit-summary-modal';

test('a provider finishes the visit only once they have finished or given up what stands beside the summary', async () => {
  const onReturn = vi.fn();
  const { close } = await showInApplication(
    <>
      <Form guarded>
        <TextField field="supply" testID="supply" />
      </Form>
      <VisitSummaryModal layoutMode="content-area" onReturn={onReturn} onClose={() => false} />
    </>,
  );
  // Typing makes the guarded form dirty, so the press below has to ask before leaving.
  await type(document.querySelector('input')!, 'Crutches');
  await press('Return to Waiting Room');
  await press('Stay');
  // Staying must drop the press altogether; the second press starts anew and asks again.
  expect(onReturn).not.toHaveBeenCalled();
  await press('Return to Waiting Room');
  await press('Leave');
  expect(onReturn).toHaveBeenCalledOnce();
  await close();
});

test('a provider who has just loaded the page anew is led on to who waits, also by a press before those are read', async () => {
  const sofia = { id: 2, patient_id: 12, preferred_physician_id: 3, current_segment_id: 8 };
  // Held open by hand, so that the button is pressed before the queue is known.
  const queue = createResolvable<object>();
  const rarezeAPI = {
    getVisits: () => queue,
    getVisit: async () => ({}),
  };
  const { write, show, close } = await showWithService({ rarezeAPI }, 'desktop');
  // The store starts with the practice's waiting segment but no visits, as after a reload.
  await write({
    users: [{ id: 3, email: 'osei@x.test', role: 'physician' }],
    visit_segments: [{ id: 8, collector: 'waiting', owner_type: 'Practice' }],
    session: { currentUserID: 3 },
  });
  const onComplete = vi.fn();
  await show(<VisitSummaryModal layoutMode="content-area" onComplete={onComplete} onClose={() => false} />);
  // The caption still speaks of the waiting room because no next patient is known. The handler
  // waits for the queue before it chooses, so once the answer below brings in a waiting patient,
  // onComplete runs and not onReturn.
  await press('Return to Waiting Room');
  queue.resolve({ data: { visits: [sofia], users: [{ id: 12, email: 'sofia@x.test', role: 'patient' }] } });
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce());
  await close();
});

const ORDER = { id: 5, visit_id: 1 };

// Each row gives what the service answers: a set of orders, undefined for a failure, or a promise
// that never settles.
test.each([
  ['an order that only the service knows', { savedPrescription: [ORDER] }, '1 Ready'],
  [
    'an order whose sending failed',
    { submittedPrescription: [{ ...ORDER, error_message: 'Refused' }] },
    '0 Ready',
  ],
  ['the service not answering', undefined, '0 Ready'],
  ['the answer on its way', new Promise<undefined>(() => undefined), '0 Ready'],
])('with %s nothing is taken for sent', async (_order, orders, status) => {
  const getPrescriptionsByVisitID = async () => {
    // Awaiting accepts plain values and promises alike. Undefined turns into a thrown error, while
    // the unsettled promise keeps the request open for good.
    const found = await orders;
    if (!found) throw new Error('The connection was cut');
    return { visit: { id: 1, prescription: { savedPrescription: [], submittedPrescription: [], ...found } } };
  };
  const rarezeAPI = { getPrescriptionsByVisitID, getVisit: async () => ({}) };
  const { store, write, show, close } = await showWithService({ rarezeAPI }, 'desktop');
  await write({
    visit_types: [{ id: 7, eprescribe_enabled: true }],
    visits: [{ id: 1, state: 'completed', visit_type_id: 7, patient_id: 11, practice_id: 12 }],
    session: { visit: { visitID: 1 } },
  });
  await show(<VisitSummaryModal layoutMode="content-area" onClose={() => false} />);
  // The saved order reaches the store only after mounting has fetched it, so the row is checked
  // repeatedly until it reads "1 Ready". The rows expecting "0 Ready" must never count as
  // completed.
  await vi.waitFor(() =>
    expect(getSummarySections(store.getState(), store.selectors)).toContainEqual(
      expect.objectContaining({ langTerm: 'eprescribe', status, completed: false }),
    ),
  );
  await close();
});

const LATEX = { allergies_general: ['Latex'] };
const NONE = { allergies_general: ['none'] };

// The fourth value may be left out, and confirmation is then required. Only the last row passes
// false, which makes an unconfirmed allergy read as acknowledged.
test.each([
  ['a history that a provider has seen as it is', { phh: LATEX, confirmed_phh: LATEX }, 'Acknowledged'],
  ['an allergy since a provider has seen it', { phh: LATEX, confirmed_phh: NONE }, 'Not Acknowledged'],
  ['a history that no provider has seen', { phh: LATEX }, 'Not Acknowledged'],
  ['a patient without a history', { phh: {} }, 'Acknowledged'],
  ['a history that was not read', undefined, 'Not Acknowledged'],
  ['a history for whose visit type no acknowledgement is asked', { phh: LATEX }, 'Acknowledged', false],
])('%s: %s reads "%s"', async (_history, document, status, phi_require_chart_confirmation = true) => {
  const { store, write, close } = await showWithService({}, 'desktop');
  const type = { id: 7, phi_require_chart_confirmation };
  await write({
    visit_types: [type],
    users: [{ id: 11, email: 'n@x.test', role: 'patient', vault_health_doc_id: 'noah' }],
    phi: [{ id: 'noah', vaultID: 'vault', document }],
    visits: [{ id: 1, state: 'completed', visit_type_id: 7, patient_id: 11, practice_id: 12 }],
    session: { visit: { visitID: 1 } },
  });
  const row = getSummarySections(store.getState(), store.selectors).find(
    ({ langTerm }) => langTerm === 'health_records',
  );
  // The text and the flag are checked together, so neither can change without the other.
  expect([row?.status, row?.completed]).toEqual([status, status === 'Acknowledged']);
  await close();
});
