/*
 * Pins the brand lookup at the edges of its prefix ranges: a number still shorter than a prefix,
 * such as 62212, has no brand yet, and 622926 lies one past the last discover prefix, 622925.
 */
import { expect, it } from 'vitest';
import { formatCardType, identifyCardType } from './card-brand';

it.each([
  ['4', 'visa'],
  ['5', undefined],
  ['51', 'mastercard'],
  ['56', undefined],
  ['3782 82', 'american-express'],
  ['62212', undefined],
  ['6221-26', 'discover'],
  ['622926', undefined],
  ['644', 'discover'],
  ['305', 'diners-club'],
  ['352', undefined],
  ['3528', 'jcb'],
  ['', undefined],
])('a number that begins with "%s" is of the brand %s', (number, brand) => {
  expect(identifyCardType(number)).toBe(brand);
});

it('knows a saved card by the processor’s code or name for it', () => {
  expect(['AMEX', 'American Express', 'MasterCard'].map(formatCardType)).toEqual([
    'american-express',
    'american-express',
    'mastercard',
  ]);
});
