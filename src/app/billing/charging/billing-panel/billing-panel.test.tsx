/*
 * Drives the billing panel, or the fragment inside it, against a store filled by hand and a
 * service whose answers each test sets. A test starts with `showPanel`, which opens the app,
 * selects visit 1, waits for its price and hands back the mock of `chargeVisit`; from then on the
 * test types, presses, switches visits or rewrites the store, and reads the amount and the toasts.
 * The open app is shared through `shown`, which `showPanel` replaces.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, press, type } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import { createResolvable } from '@/utils';
import { BillingFragment } from '../billing-fragment/billing-fragment';
import { BillingPanel } from './billing-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
// Reads `shown` only when a test ends, so it closes the app that this test has opened.
afterEach(() => shown.close());

const select = (visitID: number) => shown.write({ session: { visit: { visitID } } });

/** `known` is what the service says of the first visit when it is asked. */
async function showPanel(known = {}, panel = <BillingPanel />, view: 'phone' | 'desktop' = 'desktop') {
  // Spreads `known` on each call, so a test that changes the object later also changes the next
  // answer. The id stays 1, whichever visit is asked for.
  const getVisit = async () => ({ visit: { id: 1, ...known } });
  // A charge is refused unless a test replaces this implementation.
  const chargeVisit = vi.fn(
    (): Promise<object> => Promise.reject(new Error('Your card has insufficient funds.')),
  );
  shown = await showWithService({ rarezeAPI: { chargeVisit, getVisit } }, view);
  // Visits 1 and 2 are completed and visit 3 is active, with patients 11, 12 and 13. All share
  // visit type 7, so its 4500 cents give $45.00, and a change of that price reaches all three.
  await shown.write({
    visit_types: [{ id: 7, billing_default_price_cents: 4500, billing_reasons_for_no_charge: ['Follow-up'] }],
    visits: ['completed', 'completed', 'active'].map((state, index) => ({
      id: index + 1,
      state,
      visit_type_id: 7,
      patient_id: index + 11,
    })),
    users: [{ id: 11, email: 'hannah@example.test', full_name: 'Hannah Cole' }],
  });
  await select(1);
  await shown.show(panel);
  // Waits until the price has arrived, so that what a test types or presses next isn't mixed up
  // with the first load.
  await until(() => expect(readAmount()).toBe('$45.00'));
  return chargeVisit;
}

/** On a phone, the amount stands above a keypad. */
function readAmount() {
  // The desktop has an input with a value; the keypad's display has only its label to read.
  const amount = document.querySelector('[data-testid=billingAmount]');
  return amount instanceof HTMLInputElement ? amount.value : amount?.getAttribute('aria-label');
}

it('keeps the amount after a refused charge, and starts anew for another visit', async () => {
  await showPanel();
  await type(inputOf('billingAmount'), '20');
  await press('Charge');
  await until(() => expect(shown.toasts).toMatchObject([{ message: 'Your card has insufficient funds.' }]));
  // Only the digits count here, not how the field formats them.
  expect(inputOf('billingAmount').value).toMatch(/20/);
  await select(2);
  await until(() => expect(inputOf('billingAmount').value).toBe('$45.00'));
  // Visit 3 is still active, so the panel shows the notice in place of the amount.
  await select(3);
  findByText('Charging is only available once a visit is complete.');
});

it('keeps a typed amount when the price changes', async () => {
  await showPanel();
  const setPrice = (cents: number) =>
    shown.write({ visit_types: [{ id: 7, billing_default_price_cents: cents }] });
  // An untouched amount follows the price to $50.00. Once 20 is typed, the change to 8000 cents
  // must leave it alone, and only the move to visit 2 brings up $80.00.
  await setPrice(5000);
  await until(() => expect(readAmount()).toBe('$50.00'));
  await type(inputOf('billingAmount'), '20');
  await setPrice(8000);
  expect(readAmount()).toMatch(/20/);
  await select(2);
  await until(() => expect(readAmount()).toBe('$80.00'));
});

it('asks for the price whenever it opens: the patient may have corrected their insurance since', async () => {
  await showPanel();
  const priced = (total: string) => ({ success: true, total, invoice: { fixed_price: total } });
  const record = { id: 'noah', vaultID: 'vault' };
  const phi = [{ ...record, document: { insurance: { trading_partner_id: 4 } } }];
  // Loading the health record puts the document with the insurance into the store. Until then the
  // record below has no document, so the offered price counts as unknown.
  const getPHIDocument = () => shown.store.multiDispatchUpdate({ data: { phi } });
  const { rarezeAPI } = Object.assign(shown.app.getAPI()!, {
    vozezaAPI: { phiDocumentNeedsLoading: () => true, getPHIDocument },
  });
  // Differs from the 60.00 stored with the visit further down, so $15.00 on the screen proves that
  // the service was asked again.
  Object.assign(rarezeAPI, { getVisitPrice: async () => priced('15.00') });
  const isVerified = {
    insurance_last_validated_at: '2026-01-01',
    insurance_validation_result: { validated: true },
  };
  await shown.write({
    // After a sign-in during a visit, the current practice can be another one, which takes no insurance.
    session: { currentPracticeID: 4 },
    practices: [{ id: 3 }, { id: 4 }],
    preferences: [{ owner_type: 'Practice', owner_id: 3, name: 'accept_supported_insurance', value: true }],
    users: [{ id: 12, email: 'noah@example.test', vault_health_doc_id: 'noah', ...isVerified }],
    phi: [record],
    visits: [{ id: 2, practice_id: 3, pricing: priced('60.00') }],
  });
  await select(2);
  await until(() => expect(readAmount()).toBe('$15.00'));

  // The visit is read again on the way back, and the next look fails.
  Object.assign(rarezeAPI, { getVisitPrice: () => Promise.reject(new Error('No price today.')) });
  await select(1);
  // Removes the stored price before visit 2 is opened again. As the lookup then fails, the $15.00
  // must come from what was learned earlier.
  await shown.write({ visits: [{ id: 2, pricing: null }] });
  await select(2);
  await until(() => expect(shown.toasts.at(-1)?.message).toBe('No price today.'));
  await until(() => expect(readAmount()).toBe('$15.00'));
});

it('shows the amount that is being charged, whatever is pressed on the keypad meanwhile', async () => {
  const chargeVisit = await showPanel({}, <BillingPanel />, 'phone');
  const answered = createResolvable();
  // Holds the charge open until the test resolves `answered`, and declines it then.
  chargeVisit.mockImplementation(() => answered.then(() => Promise.reject(new Error('Declined'))));
  await press('2');
  await press('00');
  await press('Charge');
  await until(() => expect(chargeVisit).toHaveBeenCalled());
  // This key falls into the running charge and must be dropped. The digits stay "200", and the 3
  // pressed after the refusal makes "2003", or $20.03; had both counted, it would be "20033".
  await press('3');
  expect(readAmount()).toBe('$2.00');
  await act(async () => answered.resolve());
  await until(() => expect(shown.toasts).toHaveLength(1));
  await press('3');
  expect(readAmount()).toBe('$20.03');
});

it.each([
  ['success', 'Hannah Cole: Billing successful', () => ({})],
  ['error', 'Hannah Cole: Declined', () => Promise.reject(new Error('Declined'))],
])("names the patient in the %s of a charge that ends on another's visit", async (type, message, outcome) => {
  const chargeVisit = await showPanel();
  const answered = createResolvable();
  chargeVisit.mockImplementation(() => answered.then(outcome));
  await press('Charge');
  await until(() => expect(chargeVisit).toHaveBeenCalled());
  // Leaves Hannah's visit before the answer comes, so the toast has to take its name from the
  // visit that was charged, not from the current one.
  await select(2);
  await act(async () => answered.resolve());
  await until(() => expect(shown.toasts.at(-1)).toMatchObject({ type, message }));
});

// The columns are the title, the expected calls of `chargeVisit`, the sum found as paid, and the
// expected calls of `onCharge`. Only a sum equal to the $45.00 asked for counts as this provider's
// own success; $20.00 must be someone else's charge.
it.each([
  ['whose answer was lost', 1, '45.00', 1],
  ['that a colleague made just then', 1, '20.00', 0],
  ['that a colleague made before', 0, '20.00', 0],
])('shows a charge %s, and makes no other', async (_which, charges, copay, successes) => {
  const known = {};
  // Changes the very object that `getVisit` spreads, so the next look at the visit finds it paid.
  const pay = () => Object.assign(known, { state: 'paid', copay });
  const onCharge = vi.fn();
  const chargeVisit = await showPanel(known, <BillingFragment onCharge={onCharge} />);
  // The store still holds the visit as unpaid, so the button is offered, and only the question to
  // the service can reveal the payment.
  if (charges === 0) pay();
  // The payment is recorded before the error, as when a charge goes through but its answer doesn't
  // arrive.
  chargeVisit.mockImplementation(async () => {
    pay();
    throw new Error('The connection was cut');
  });
  await press('Charge');
  await until(() => expect(document.body.textContent).toContain(`charged:$${copay}`));
  expect(shown.toasts).toEqual([]);
  expect(chargeVisit).toHaveBeenCalledTimes(charges);
  expect(onCharge).toHaveBeenCalledTimes(successes);
});

it('offers no charge for a paid visit of which the sum isn’t known', async () => {
  await showPanel();
  await shown.write({ visits: [{ id: 1, state: 'paid' }] });
  findByText('This visit has been charged already.');
  expect(document.querySelector('[data-testid=billingCharge]')).toBeNull();
});

it('charges only whoever has read why a colleague charges nothing', async () => {
  const chargeVisit = await showPanel({ reason_for_no_charge: 'Follow-up' });
  // The first press finds the reason, which only the service knew, and shows it without charging.
  // The second press is the informed one.
  await press('Charge');
  await until(() => findByText('Follow-up'));
  expect(chargeVisit).not.toHaveBeenCalled();
  await press('Charge');
  await until(() => expect(chargeVisit).toHaveBeenCalledOnce());
});

it('takes 0 for no charge, and a slip of the keyboard for neither', async () => {
  const chargeVisit = await showPanel();
  // The comma makes the amount unreadable, which has to end in an error rather than in a charge of
  // 12 or 1250 dollars.
  await type(inputOf('billingAmount'), '12,50');
  await press('Charge');
  await until(() => expect(shown.toasts).toMatchObject([{ type: 'error' }]));
  await type(inputOf('billingAmount'), '0');
  await press('Charge');
  await until(() => findByText('Reason for not charging:'));
  expect(chargeVisit).not.toHaveBeenCalled();
});
