/** The brands by the digits that their numbers begin with. The names are those of their pictures. */
const PREFIXES: readonly (readonly [brand: string, from: string, to: string])[] = [
  ['visa', '4', '4'],
  ['mastercard', '51', '55'],
  ['american-express', '34', '34'],
  ['american-express', '37', '37'],
  ['discover', '6011', '6011'],
  ['discover', '622126', '622925'],
  ['discover', '644', '649'],
  ['discover', '65', '65'],
  ['diners-club', '30', '30'],
  ['diners-club', '36', '36'],
  ['diners-club', '38', '38'],
  ['jcb', '3528', '3589'],
];

const CODES = new Map([
  ['MSTR', 'mastercard'],
  ['AMEX', 'american-express'],
  ['DISC', 'discover'],
]);

export const toDigits = (value: unknown) => String(value ?? '').replace(/\D/g, '');

/** The brand of a card number, as soon as enough of it is typed. */
export function identifyCardType(number: unknown): string | undefined {
  const digits = toDigits(number);
  return PREFIXES.find(([, from, to]) => {
    const start = digits.slice(0, from.length);
    return start.length === from.length && start >= from && start <= to;
  })?.[0];
}

/** The brand of a saved card, from the processor's code ("AMEX") or name ("American Express") for it. */
export const formatCardType = (code: string): string =>
  CODES.get(code) ?? code.toLowerCase().replaceAll(' ', '-');
