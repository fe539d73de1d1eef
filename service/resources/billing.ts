/*
 * Prices visits, charges them and keeps a patient's card. A price is worked out in cents and
 * answered in dollars, cut down to the copay when the insurance is verified. Charging checks
 * state, amount and card in turn before it moves the visit to its next state and records the
 * copay. No processor is called here: refusals come from fixed lists of card numbers and last
 * digits.
 */
import { type Call, OK, type Routes } from '../core/calls';
import { number, record, required, text } from '../core/input';
import { both, type Wording } from '../core/language';
import { missing, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import { DECLINED } from '../outside/cards';
import { cardOf } from '../people';
import type { User } from '../records';
import { assertStaff, reachOwnUser, reachUser, reachVisit } from '../rights';
import { transition } from '../visits/states';

/**
 * Takes whole cents and gives the amount as number and as text: `money(1500)` has `cents` 1500 and
 * `fractional` '1500'.
 */
const money = (cents: number) => ({
  cents,
  fractional: String(cents),
  currency: { id: 'usd', iso_code: 'USD', symbol: '$', subunit_to_unit: 100 },
});

/** Cards that the processor refuses, by their last four digits. */
const REFUSED_CARDS: Record<string, { message: Wording; code: string }> = {
  '0002': { message: both('Your card was declined.', 'Su tarjeta fue rechazada.'), code: 'do-not-honor' },
  '9995': {
    message: both('Your card has insufficient funds.', 'Su tarjeta no tiene fondos suficientes.'),
    code: 'insufficient-funds',
  },
};

const KINDS: Record<string, string> = {
  '3': 'American Express',
  '4': 'Visa',
  '5': 'MasterCard',
  '6': 'Discover',
};

/** A card as it is kept: from its own numbers, or from what the card processor made of them. */
function readCard(data: Call['data']) {
  const token = record(data['card']);
  const digits = text(data['number']).replace(/\D/g, '');
  if (digits === DECLINED)
    throw new Refusal(422, both('Your card was declined.', 'Su tarjeta fue rechazada.'));
  // Typed digits win. Without them the slice is empty and the processor's `last4` is used. A
  // number of fewer than four digits, such as '42', stays too short and is refused below.
  const last4 = digits.slice(-4) || text(token['last4']);
  if (last4.length !== 4) throw new Refusal(422, 'The card number is wrong.', 'invalid-card-number');
  // The brand named by the processor comes first, then the one that the first digit stands for,
  // then plain 'Card'.
  return { id: Date.now(), last4, kind: text(token['brand']) || (KINDS[digits[0] ?? ''] ?? 'Card') };
}

/**
 * A ceiling, not a fixed fee: a price of 4900 cents gives a copay of 1500, a price of 1000 stays
 * 1000.
 */
const COPAY_CENTS = 1500;

/** What a patient pays of that price, in cents; nothing is known unless a listed insurer has verified them. */
export function copayOf(patient: User, insurance: Fields | undefined, cents: number): number | undefined {
  const isVerified = record(patient['insurance_validation_result'])['validated'] === true;
  return isVerified && insurance?.['trading_partner_id'] ? Math.min(cents, COPAY_CENTS) : undefined;
}

const dollars = (cents: number) => (cents / 100).toFixed(2);

function calculatePrice({ world, user, data }: Call) {
  const type = world.visitTypes.get(data['visit_type_id']);
  const membership = world.memberships.find(
    ({ visit_type_id, user_id }) => visit_type_id === type?.id && user_id === number(data['provider_id']),
  );
  // The provider's own price goes before that of the visit type, and 0 is the last resort. `??`
  // lets a price of 0 stand, where `||` would skip it.
  const cents = number(membership?.['billing_default_price_cents']) ?? type?.billing_default_price_cents ?? 0;
  const patient = reachUser(world, user, data['patient_id'] ?? user.id);
  const share = copayOf(patient, record(data['insurance']), cents);
  // Compared with undefined because a share of 0 is a valid copay, while undefined means that the
  // patient pays the whole price.
  if (share === undefined) {
    return { success: true, total: dollars(cents), invoice: { fixed_price: dollars(cents) } };
  }
  const copay = dollars(share);
  return { success: true, total: copay, invoice: { copay, coinsurance: dollars(0) } };
}

function charge(call: Call) {
  const { world, user, params, data } = call;
  const visit = reachVisit(world, user, params['id']);
  assertStaff(user, visit.practice_id);
  // A repeated charge answers with the visit as it is, so nobody pays twice.
  if (visit.state === 'paid') return { visit };
  const sent = record(data['visit']);
  const amount = number(sent['amount'] ?? sent['base_price']);
  if (amount === undefined || amount < 0)
    throw new Refusal(422, 'The amount is wrong.', 'invalid-parameters');
  const card = record(cardOf(world, visit.patient_id));
  // An amount of 0 needs no card, and the refused cards below do not matter for it either.
  if (amount > 0 && !card['last4']) {
    throw new Refusal(422, 'There is no card on file.', 'transaction-failed-to-process');
  }
  const refused = REFUSED_CARDS[text(card['last4'])];
  if (refused && amount > 0) throw new Refusal(422, refused.message, refused.code);
  // Comes before the copay is written, so if the transition throws, the visit keeps no amount that
  // was never charged.
  transition(world, user, visit, 'charge');
  // The amount arrives in dollars. Rounding is needed because 19.99 * 100 gives
  // 1998.9999999999998, which has to become 1999.
  visit['copay'] = money(Math.round(amount * 100));
  return { visit };
}

export const billingRoutes: Routes = {
  'POST v2 /visit_price_calculations': calculatePrice,
  'POST v2 /visits/:id/charge': charge,
  'GET v2 /visits/:id/pay': ({ world, user, params }) => ({
    visit: reachVisit(world, user, params['id']),
  }),
  'PUT v2 /visits/:id/set_reason_for_no_charge': ({ world, user, params, data }) => {
    const visit = reachVisit(world, user, params['id']);
    assertStaff(user, visit.practice_id);
    visit['reason_for_no_charge'] = required(data, 'reason').reason;
    return OK;
  },

  'POST v2 /users/:userID/cards.json': ({ world, user, params, data }) => {
    const owner = reachUser(world, user, params['userID']);
    owner['card'] = readCard(data);
    owner['preferred_card'] = owner['card'];
    return { card: owner['card'] };
  },
  'DELETE v2 /users/:userID/cards/:cardID': ({ world, user, params }) => {
    const owner = reachOwnUser(world, user, params['userID']);
    // The path may end in `.json`, which is not part of the id. An id that is not the kept card's
    // is refused, so an outdated page cannot delete a newer card.
    if (text(record(owner['card'])['id']) !== text(params['cardID']).replace('.json', ''))
      throw missing('This card');
    owner['card'] = null;
    owner['preferred_card'] = null;
    return OK;
  },
};
