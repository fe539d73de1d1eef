/*
 * Renders the list inside an application and checks the form that comes out of it: which fields a
 * mask lets through, what the validators say, and which values are collected. `start` has to run
 * first, since it fills `shown` and, through the ref, `form`, which the helpers and tests then
 * use. The custom validators are registered once before the tests, and the application is closed
 * after each.
 */
import { act } from 'react';
import { afterEach, beforeAll, expect, it } from 'vitest';
import { initializeCustomValidators } from '@/utils';
import { findByID, pressID } from '../fields/for-tests';
import { showInApplication } from '../for-tests';
import type { Form } from '../form/form';
import { DynamicFieldList, type DynamicFieldListProps } from './dynamic-field-list';

let shown: Awaited<ReturnType<typeof showInApplication>>;
let form: Form;
/**
 * React calls the ref with null on unmounting; the check keeps the last form instead of losing it.
 */
const formRef = (component: Form | null) => {
  if (component) form = component;
};
const start = async (props: DynamicFieldListProps) => {
  shown = await showInApplication(<DynamicFieldList formRef={formRef} {...props} />);
};
/**
 * Resolves to the text of the first error, or to undefined when the form validates. The rejection
 * is caught inside `act`, so a failed validation doesn't fail the test by itself.
 */
async function complain(): Promise<string | undefined> {
  let message: string | undefined;
  await act(() =>
    form.validate().catch(({ errors }) => {
      message = errors[0].message;
    }),
  );
  return message;
}
beforeAll(initializeCustomValidators);
afterEach(() => shown.close());

// The mask 253 has every low bit but 2, so 253 & 2 is 0 and `holder` drops out. No mask means 255,
// which contains the 2; a mask of 0 switches the filter off. The null entry is skipped in all
// three cases.
it.each([
  [undefined, 'member holder'],
  [253, 'member'],
  [0, 'member holder'],
])('under the mask %s shows %s', async (mask, names) => {
  await start({ mask, fields: [{ name: 'member' }, null, { name: 'holder', mask: 2 }] });
  expect(Object.keys(form.value()).join(' ')).toBe(names);
});

// These labels hold characters that have a meaning in a validator's text, such as commas,
// brackets, colons and a backslash. Unescaped, they could cut the message short or add a rule like
// `email`, which the answer "Fine" would then fail.
it.each(['Dose: mg', 'Name),email,required(message:x', 'a,extract:b', 'Ends with \\'])(
  'the label "%s" reaches the message whole, and changes no rule',
  async (label) => {
    await start({ fields: [{ name: 'answer', label }] });
    expect(await complain()).toContain(label);
    await act(async () => form.value({ answer: 'Fine' }));
    expect(await complain()).toBeUndefined();
  },
);

// An optional telephone number is still checked once it has a text: "555" fails while the address
// is complete. With the number emptied, the missing ZIP code is the first error left.
it('checks a telephone number that is not required, and the parts of an address', async () => {
  await start({
    fields: [
      { name: 'phone', kind: 'phone', required: false },
      { name: 'home', kind: 'address', props: { requestLocation: 'never' } },
    ],
  });
  const home = { line1: '1 Elm St', city: 'Salem', state: 'OR', zip: '97301' };
  await act(async () => form.value({ home, phone: '555' }));
  expect(await complain()).toMatch(/ten digits/);
  await act(async () => form.value({ home: { ...home, zip: '' }, phone: '' }));
  expect(await complain()).toBe('ZIP Code required');
});

// `question2` is the second definition, as test IDs count from 1. The message passes its value on
// as `verbiage`, so `note` is no key of the form. `constructor` is a name that a lookup in a plain
// object would find on its prototype.
it('offers plain texts as options, takes an unknown kind as a text, and collects no message', async () => {
  await start({
    externalCaption: true,
    fields: [
      { name: 'note', kind: 'message', value: 'Welcome' },
      { name: 'side', kind: 'options', label: 'Which side?', options: ['Left', 'Right'] },
      { name: 'more', kind: 'constructor', value: 'Text' },
    ],
  });
  await pressID('question2');
  await pressID('option-right');
  expect(form.value()).toEqual({ side: 'Right', more: 'Text' });
  expect(findByID('question2')?.getAttribute('aria-label')).toBe('Which side?');
});
