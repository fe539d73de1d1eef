/*
 * Checks which descriptors a filter keeps and which keys they get, with one small list for all
 * cases.
 */
import { expect, it } from 'vitest';
import { chooseFields } from './field-choice';

const FIELDS = [
  { kind: 'TextField', props: { field: 'text1', disabled: true } },
  { kind: 'DateField', props: { field: 'date' } },
  { kind: 'TextField', props: { field: 'text2' } },
  { kind: 'SwitchField' },
];

// Numbering follows filtering: the second TextField is plain TextField when the first is dropped.
// SwitchField has no props, so each property term lets it through.
it.each([
  [' , ', ['TextField', 'DateField', 'TextField-2', 'SwitchField']],
  ['tEXT', ['TextField', 'TextField-2']],
  ['field : text2:ignored', ['TextField', 'SwitchField']],
  ['!field:text1', ['DateField', 'TextField', 'SwitchField']],
  ['text , !field:text1', ['TextField']],
  ['disabled:true', ['SwitchField']],
  ['text,date', []],
])('the filter "%s" keeps %j', (filter, names) => {
  expect(chooseFields(FIELDS, filter).map(({ key }) => key)).toEqual(names.map((name) => `${name}-default`));
});
