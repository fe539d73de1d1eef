/*
 * Checks the text field's pure helpers without drawing a field: the selection range for given
 * positions, the caret's place after formatting, and the autofill name for a field name.
 */
import { expect, it } from 'vitest';
import { getAutofillName } from './autofill-name';
import { followCaret, toSelectionRange } from './caret';

// In "abc", -1 means 3 + 1 - 1 = 3, while -100 lies before the text and collapses the range to its
// start. Positions past the end aren't cut, so [5, 1] is only put in order.
it.each([
  ['abc', -1, { start: 3, end: 3 }],
  ['abc', [5, 1], { start: 1, end: 5 }],
  ['abc', [-1, -100], { start: 3, end: 3 }],
  ['abc', [Number.NaN, 2], { start: 2, end: 2 }],
  ['abc', 'x', null],
  ['', 1, null],
])('selects in %j for %j', (text, positions, range) => {
  expect(toSelectionRange(text, positions)).toEqual(range);
});

// "|" is the caret.
it.each([
  ['5551|', '555-1|'],
  ['555-19|23-4', '555-19|2-34'],
  ['5559|-123', '555-9|12-3'],
  ['555-|23-4567', '555-|234-567'],
  ['555|123', '555|-123'],
  ['ab |cd', 'ab|cd'],
  ['.|', '0.|'],
  ['12.34|5', '12.34|'],
  ['1.2.|3', '12.|3'],
])('leaves the caret at its sign: %s becomes %s', (typed, shown) => {
  // The caret mark is taken out before the call and put back for the comparison, so a failure
  // shows where the caret landed.
  const [before = '', after = ''] = typed.split('|');
  const text = shown.replace('|', '');
  const position = followCaret(before + after, before.length, text);
  expect(`${text.slice(0, position)}|${text.slice(position)}`).toBe(shown);
});

it('tells the browser what belongs into a field', () => {
  // The patterns match anywhere in a name, which is why "estate" counts as a state; "email"
  // matches none and comes back unchanged.
  const names = ['first_name', 'lastName', 'address.city', 'zip', 'estate', 'mobile', 'email'];
  expect(names.map(getAutofillName)).toEqual([
    'given-name',
    'family-name',
    'address-level2',
    'postal-code',
    'address-level1',
    'tel',
    'email',
  ]);
});
