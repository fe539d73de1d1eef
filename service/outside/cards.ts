/*
 * Turns card details into a token, checking the number, the declined number, the expiry and the
 * security code in that order. The first check that fails decides the answer, a 402 that names the
 * field in param. The token carries the brand and the last four digits in place of the number, and
 * nothing is stored.
 */
import { open, type Routes } from '../core/calls';
import { secret } from '../core/codes';
import { record, text } from '../core/input';
import { both, type Wording } from '../core/language';

const BRANDS: Record<string, string> = {
  '3': 'American Express',
  '4': 'Visa',
  '5': 'MasterCard',
  '6': 'Discover',
};

/** The check digit that every card number carries. */
function isCardNumber(digits: string): boolean {
  // From the right, every second digit is doubled, less 9 if that exceeds 9. In 4000000000000002
  // the 2 counts as 2 and the 4 as 8, so the sum is 10 and the number passes.
  const sum = [...digits].reverse().reduce((total, digit, index) => {
    const value = Number(digit) * (index % 2 === 1 ? 2 : 1);
    return total + (value > 9 ? value - 9 : value);
  }, 0);
  // The length matters for empty input as well, whose sum of 0 would pass.
  return digits.length >= 13 && digits.length <= 19 && sum % 10 === 0;
}

/** A well-formed number whose bank says no. */
export const DECLINED = '4000000000000002';

const refuse = (param: string, message: Wording) =>
  Response.json({ error: { type: 'card_error', param, message } }, { status: 402 });

/** The card processor: makes a token of a card, so that its number never reaches the main service. */
export const cardTokenRoutes: Routes = {
  'POST root /cards/v1/tokens': open(({ data }) => {
    const card = record(data['card']);
    const digits = text(card['number']).replace(/\D/g, '');
    const [month, year] = [Number(card['exp_month']), Number(card['exp_year'])];
    if (!isCardNumber(digits))
      return refuse(
        'number',
        both('Your card number is incorrect.', 'El número de la tarjeta es incorrecto.'),
      );
    if (digits === DECLINED)
      return refuse('number', both('Your card was declined.', 'Su tarjeta fue rechazada.'));
    // Date counts months from 0, so month 12 of 2030 gives 1 January 2031: a card holds through
    // its last month. The negated range also refuses a month that is NaN.
    if (!(month >= 1 && month <= 12) || new Date(year, month) < new Date()) {
      return refuse(
        'exp_year',
        both("Your card's expiration date is incorrect.", 'La fecha de vencimiento es incorrecta.'),
      );
    }
    if (!/^\d{3,4}$/.test(text(card['cvc'])))
      return refuse(
        'cvc',
        both("Your card's security code is incorrect.", 'El código de seguridad es incorrecto.'),
      );
    return {
      id: `tok_${secret(12)}`,
      object: 'token',
      type: 'card',
      card: {
        id: `card_${secret(12)}`,
        brand: BRANDS[digits[0] ?? ''] ?? 'Unknown',
        last4: digits.slice(-4),
        exp_month: month,
        exp_year: year,
        name: text(card['name']),
      },
    };
  }),
};
