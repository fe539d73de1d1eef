/*
 * Checks what a visit costs and who may charge it, through the selectors of a real DataStore. The
 * first table hands each case to priceOf, which fills a new store and returns the price flow, the
 * formatted price and whether a card is required. The other two tables build smaller stores for
 * the right to charge and for the price of a paid visit.
 */
import { expect, test } from 'vitest';
import { DataStore, type Insurance, type User, type Visit } from '..';

/**
 * Spread into the patient by the cases that must get past the validation check in
 * getVisitPriceFlow; without it, supported insurance ends as "cash" or "ambiguous".
 */
const VALIDATED: Partial<User> = {
  insurance_last_validated_at: '2024-01-01T00:00:00Z',
  insurance_validation_result: { validated: true },
};
const WITH_PAYER: Insurance = { trading_partner_id: 'p' };

/**
 * Only what a case is about needs to be given. Fields left out stay undefined in the store, so the
 * selectors' own fallbacks are tested too: without a setting, for instance, the card rule is
 * "as-required".
 */
interface Case {
  accepts: ('manual' | 'supported')[];
  insurance?: Insurance;
  patient?: Partial<User>;
  pricing?: Visit['pricing'];
  showsPrice?: boolean;
  setting?: string;
  cents?: number;
}

/** Visit 12 of patient 2 with provider 1, in practice 3, of visit type 4: $50 by default, $30 by hand. */
function priceOf({ accepts, insurance, patient, pricing, showsPrice, setting, cents = 5000 }: Case) {
  // A new store for each case keeps records and remembered selector results from leaking into the
  // next one.
  const store = new DataStore();
  const preference = (name: string) => ({ owner_type: 'Practice', owner_id: 3, name, value: true });
  const visit: Visit = {
    id: 12,
    patient_id: 2,
    preferred_physician_id: 1,
    practice_id: 3,
    visit_type_id: 4,
    pricing,
  };
  // The membership sets only the manual price. A manual case therefore costs 3000 cents, the
  // provider's own, and not the type's 4000, while a cash case finds no default price on the
  // membership and takes the type's 5000.
  store.multiDispatchUpdate({
    data: {
      users: [
        { id: 1, email: 'p@x.test', role: 'physician' },
        { id: 2, email: 'a@x.test', role: 'patient', vault_health_doc_id: 'doc', ...patient },
      ],
      preferences: [
        ...accepts.map((kind) => preference(`accept_${kind}_insurance`)),
        ...(showsPrice ? [preference('validate_insurance_visit_confirmation_flow')] : []),
      ],
      phi: [{ id: 'doc', vaultID: 'v', document: { insurance } }],
      visit_types: [
        {
          id: 4,
          billing_default_price_cents: cents,
          insurance_manual_price_cents: 4000,
          billing_require_credit_card: setting,
        },
      ],
      visit_type_memberships: [{ id: 5, visit_type_id: 4, user_id: 1, insurance_manual_price_cents: 3000 }],
    },
  });
  const state = store.getState();
  const { getVisitPriceFlow, getVisitPricing, getVisitBillingRequired } = store.selectors;
  const price = getVisitPricing(state, visit);
  // getVisitPricing builds its result with a spread, so the second call returns the same object
  // only if the selector remembered the first. Comparing with toEqual would miss the loss of that.
  expect(getVisitPricing(state, visit)).toBe(price);
  return [getVisitPriceFlow(state, visit), price?.priceFormatted, getVisitBillingRequired(state, visit)];
}

/**
 * Both copay and coinsurance are there, which settles the invoice without a fixed price. The cases
 * below take away one part at a time.
 */
const settled = { success: true, total: '12.50', invoice: { copay: 5, coinsurance: 1 } };

// The expected triples follow the branches of getVisitPriceFlow. A fixed price of 0 is a settled
// price, so it gives "$0.00" and needs no card, whereas a copay without coinsurance leaves the
// flow "ambiguous" and the price at the type's $50. A price still pending is undefined, not 0, and
// so still requires a card.
test.each<[string, Case, [flow: string, price: string | undefined, cardRequired: boolean]]>([
  ['no insurance taken', { accepts: [], insurance: WITH_PAYER }, ['cash', '$50.00', true]],
  [
    'a patient without insurance',
    { accepts: ['supported'], insurance: { no_insurance: true } },
    ['cash', '$50.00', true],
  ],
  ['only manual insurance taken', { accepts: ['manual'], insurance: WITH_PAYER }, ['manual', '$30.00', true]],
  [
    'both taken, no known payer',
    { accepts: ['manual', 'supported'], insurance: { gender: 'f' } },
    ['manual', '$30.00', true],
  ],
  [
    'a typed company, where only listed ones are taken',
    { accepts: ['supported'], insurance: { trading_partner_name: 'Old Mutual' } },
    ['cash', '$50.00', true],
  ],
  ['not validated', { accepts: ['supported'], insurance: WITH_PAYER }, ['cash', '$50.00', true]],
  [
    'not validated, shown all the same',
    { accepts: ['supported'], insurance: WITH_PAYER, showsPrice: true },
    ['ambiguous', '$50.00', true],
  ],
  [
    'validated and settled',
    { accepts: ['supported'], insurance: WITH_PAYER, patient: VALIDATED, pricing: settled },
    ['supported', '$12.50', true],
  ],
  [
    'a fixed price',
    {
      accepts: ['supported'],
      insurance: WITH_PAYER,
      patient: VALIDATED,
      pricing: { success: true, total: 0, invoice: { fixed_price: 0 } },
    },
    ['supported', '$0.00', false],
  ],
  [
    'a copay alone',
    {
      accepts: ['supported'],
      insurance: WITH_PAYER,
      patient: VALIDATED,
      pricing: { ...settled, invoice: { copay: 5 } },
    },
    ['ambiguous', '$50.00', true],
  ],
  [
    'settled without a total',
    {
      accepts: ['supported'],
      insurance: WITH_PAYER,
      patient: VALIDATED,
      pricing: { ...settled, total: null },
    },
    ['ambiguous', '$50.00', true],
  ],
  [
    'a total as people write it',
    {
      accepts: ['supported'],
      insurance: WITH_PAYER,
      patient: VALIDATED,
      pricing: { ...settled, total: '$12.50' },
    },
    ['supported', '$12.50', true],
  ],
  [
    'not computed yet',
    { accepts: ['supported'], insurance: WITH_PAYER, patient: VALIDATED },
    ['pending', undefined, true],
  ],
  [
    'going on without validation',
    {
      accepts: ['supported'],
      insurance: WITH_PAYER,
      patient: { ...VALIDATED, insurance_validation_result: { validated: 'passed' } },
      pricing: settled,
    },
    ['supported', '$12.50', true],
  ],
  ['free of charge', { accepts: [], cents: 0 }, ['cash', '$0.00', false]],
  ['free, but a card is required', { accepts: [], cents: 0, setting: 'required' }, ['cash', '$0.00', true]],
  ['never a card', { accepts: [], setting: 'never' }, ['cash', '$50.00', false]],
  ['as the account says', { accepts: [], setting: 'by-account' }, ['cash', '$50.00', false]],
])('%s', (_, given, expected) => {
  expect(priceOf(given)).toEqual(expected);
});

// The provider passes by id alone, without roles. "Owner" shows that the case of a role name
// doesn't matter. An observer passes for visit 12 but not for 13, because the role has to point at
// the current visit.
test.each([
  [{ id: 1 }, true],
  [{ id: 2, roles: [{ role: 'Owner', practice_id: 99 }] }, true],
  [{ id: 2, roles: [{ role: 'observer', rolable_type: 'Visit', rolable_id: 12 }] }, true],
  [{ id: 2, roles: [{ role: 'observer', rolable_type: 'Visit', rolable_id: 13 }] }, false],
  [{ id: 2, roles: [{ role: 'scheduler' }] }, false],
  [undefined, false],
])('%j may charge the current visit: %s', (user, allowed) => {
  // No users are stored, so the roles can come only from the object that is passed in.
  const store = new DataStore();
  store.multiDispatchUpdate({
    data: { visits: [{ id: 12, preferred_physician_id: 1 }], session: { visit: { visitID: 12 } } },
  });
  const { isUserAbleToChargeCurrentVisit, getCurrentVisitChargedPrice } = store.selectors;
  expect(isUserAbleToChargeCurrentVisit(store.getState(), user)).toBe(allowed);
  // The visit has no state and so isn't paid, which leaves it without a charged price whoever
  // asks.
  expect(getCurrentVisitChargedPrice(store.getState())).toBeUndefined();
});

// A copay comes in several shapes: 4500.0 subunits at 100 to the unit, 4500 cents and the text
// "45.5" are all read as money. A paid visit without a copay gives an empty text, while an unpaid
// one gives undefined even if it has a copay.
test.each([
  ['completed', '45.00', undefined],
  ['paid', { fractional: '4500.0', currency: { subunit_to_unit: 100 } }, '$45.00'],
  ['paid', { cents: 4500, currency_iso: 'USD' }, '$45.00'],
  ['paid', '45.5', '$45.50'],
  ['paid', null, ''],
])('a visit that is %s with a copay of %j cost %s', (state, copay, expected) => {
  const store = new DataStore();
  expect(store.selectors.getVisitChargedPrice(store.getState(), { id: 1, state, copay })).toBe(expected);
});
