/*
 * Checks what assistive technology is told about four kinds of choice field in one form. It first
 * validates the empty form and follows each field's `aria-describedby` to its message, then
 * answers two of the fields and reads which buttons are marked as pressed. The order matters,
 * because the messages are looked for while the fields are still empty.
 */
import { act, createRef } from 'react';
import { beforeAll, expect, it } from 'vitest';
import { initializeCustomValidators } from '@/utils';
import { press, showInApplication } from '../for-tests';
import { Form } from '../form/form';
import { GroupRadioButtonField } from './group-radio-button-field/group-radio-button-field';
import { RatingField } from './rating-field/rating-field';
import { SelectBoxField } from './select-box-field/select-box-field';
import { YesNoField } from './yes-no-field/yes-no-field';

// The fields name their rule by the string 'required', so the validators are set up before the
// test.
beforeAll(initializeCustomValidators);

it('says which question an answer belongs to, which one is chosen, and what is wrong', async () => {
  const form = createRef<Form>();
  const shown = await showInApplication(
    <Form ref={form}>
      <YesNoField caption="Fever" validate="required" />
      <RatingField caption="Care" validate="required" />
      <GroupRadioButtonField caption="Side" options={{ l: 'Left', r: 'Right' }} validate="required" />
      <SelectBoxField caption="Since" options={{ d: 'Days', w: 'Weeks' }} validate="required" />
    </Form>,
  );
  // Inputs may bear the same label, so they are passed over in favour of the element that stands
  // for the whole field.
  const find = (label: string) => shown.page.querySelector(`[aria-label="${label}"]:not(input)`)!;
  // A rejection is swallowed here, as it is the messages that count.
  await act(() => form.current!.validate().catch(() => undefined));
  // The label stands on both sides of the comparison so that a failure names its field.
  for (const label of ['Fever', 'Care', 'Side', 'Since']) {
    const message = document.getElementById(find(label).getAttribute('aria-describedby')!);
    expect([label, message?.textContent]).toEqual([label, expect.stringContaining('required')]);
  }
  await press('Yes');
  await press(find('Care').querySelector('[data-testid=rating4]')!);
  // A button without text of its own, such as a star, is read by its label.
  const readChosen = (label: string) =>
    [...find(label).querySelectorAll('[aria-pressed=true]')].map(
      (chosen) => chosen.textContent || chosen.ariaLabel,
    );
  expect(readChosen('Fever')).toEqual(['Yes']);
  // Four stars are filled at a rating of 4, but one alone may count as pressed.
  expect(find('Care').querySelectorAll('[aria-pressed=true]')).toHaveLength(1);
  await shown.close();
});
