/*
 * Renders the card panel for a dependant with a card of her own and walks through replacing it:
 * the update button, the confirmation, then the form. The rows vary the master user and the saved
 * preference, and check whether the guarantor's card is offered and ticked.
 */
import { afterEach, expect, it } from 'vitest';
import { press } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import { CreditCardPanel } from './credit-card-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

const ROSA = {
  ...{ id: 1, role: 'patient', email: 'a@x.test', full_name: 'Rosa Delgado' },
  card: { id: 1, last4: '1111' },
};
const LUCIA = {
  ...{ id: 2, role: 'patient', email: 'b@x.test', full_name: 'Lucia Delgado', is_dependent: true },
  creator_user_id: 1,
  card: { id: 2, last4: '2222' },
};

it.each([
  { who: 'a parent', account: ROSA, choice: undefined, offered: '1111', isTaken: true },
  { who: 'a parent', account: ROSA, choice: 'none', offered: '1111', isTaken: false },
  { who: 'a child at the front desk', account: LUCIA, choice: undefined, offered: undefined, isTaken: false },
])('$who who replaces a child’s card (choice: $choice) is offered the family’s: $offered', async (row) => {
  shown = await showWithService({});
  const value = { owner_type: 'User', owner_id: LUCIA.id, name: 'card_override', value: row.choice };
  // A preference is written only for a row with a choice; the other rows run with nothing saved.
  await shown.write({
    users: [ROSA, LUCIA],
    preferences: row.choice ? [value] : [],
    session: { currentUserID: LUCIA.id, masterUserID: row.account.id },
  });
  await shown.show(<CreditCardPanel />);
  await press('Update billing information');
  await press(document.querySelector('[data-testid=confirmModalConfirm]')!);

  const box = () => document.querySelector('[data-testid=useGuarantorCard]');
  // A ticked box hides the card form, so the number input is missing exactly when the guarantor's
  // card is taken.
  await until(() => expect(Boolean(inputOf('ccNumber'))).toBe(!row.isTaken));
  // With nothing offered there is no box, and both sides are undefined.
  expect(box()?.textContent).toBe(row.offered && `Use credit card ending in ${row.offered}`);
  expect(box()?.getAttribute('aria-checked')).toBe(row.offered && String(row.isTaken));
  if (!row.isTaken) expect(inputOf('cardHolderName').value).toBe(LUCIA.full_name);
});
