/*
 * Tests how a date field completes typed digits, reads given values, validates them and shows its
 * format. The field is drawn without a form and read through its reference, because its input
 * shows a text while its value may be a moment or still that text. Most tests check both, since a
 * text that is no date has to stay visible and unchanged.
 */
import moment from 'moment';
import { act, createRef } from 'react';
import { afterEach, expect, it } from 'vitest';
import { setLocale } from '@/language';
import { showInApplication } from '../../for-tests';
import { blur, getInput, type } from '../for-tests';
import { DateField, type DateFieldProps } from './date-field';

let shown: Awaited<ReturnType<typeof showInApplication>>;
const field = createRef<DateField>();
const draw = (props: DateFieldProps & { value?: unknown }) => (
  <DateField ref={field} caption="Born" {...props} />
);
const start = async (props: Parameters<typeof draw>[0] = {}) => {
  shown = await showInApplication(draw(props));
  return getInput('Born');
};
/**
 * Tells a real date from a text that was not understood: the first is printed with its time, the
 * second gets "text" in front.
 */
const held = () => {
  const value = field.current!.value();
  return moment.isMoment(value) ? value.format('YYYY-MM-DD HH:mm') : `text ${value}`;
};
// The locale outlives a test, so without this reset the Spanish one would turn day and month round
// for those after it.
afterEach(() => {
  setLocale('en');
  return shown.close();
});

// "<" is the Backspace key.
it.each([
  ['MM/DD/YYYY', '1', '1'],
  ['MM/DD/YYYY', '12312', '12/31/2'],
  ['MM/DD/YYYY', '13', '13/'],
  ['MM/DD/YYYY', '3/', '03/'],
  ['MM/DD/YYYY', '005', '00/5'],
  ['MM/DD/YYYY', '0231', '02/31/'],
  ['MM/DD/YYYY', '25121980', '25/12/1980'],
  ['MM/DD/YYYY', '12<', '1'],
  ['MM/DD/YYYY', '123<', '12/'],
  ['MM/DD/YYYY', '12252020<<<<<<<<', ''],
  ['MM/DD/YYYY hh:mma', '122520200330p', '12/25/2020 03:30pm'],
  ['MM/DD/YYYY hh:mma', '122520200330p<', '12/25/2020 03:30'],
  ['MM/YY', '1225', '12/25'],
  ['YYYY-MM-DD', '20201225', '2020-12-25'],
])('in %s the keys %s give "%s"', async (format, keys, text) => {
  const input = await start({ format });
  // Keys go in one by one, because the field rewrites its text after each. In "12<" the slash is
  // already there, so deleting it must take the 2 along and leave "1".
  for (const key of keys) await type(input, key === '<' ? input.value.slice(0, -1) : input.value + key);
  expect(input.value).toBe(text);
});

it('lets a part in the middle be corrected, and a whole date be typed over', async () => {
  const input = await start({ value: '12/25/2020' });
  // With the 5 of 25 gone, the year's digits must not move up into the day; the 4 then fills the
  // gap.
  await type(input, '12/2/2020', 4);
  await type(input, '12/24/2020', 5);
  expect(input.value).toBe('12/24/2020');
  await type(input, '1');
  expect(input.value).toBe('1');
});

it.each([
  ['1980-05-01', '05/01/1980', '1980-05-01 00:00'],
  ['05/01/1980', '05/01/1980', '1980-05-01 00:00'],
  [moment('1980-05-01 15:30'), '05/01/1980', '1980-05-01 00:00'],
  ['1', '1', 'text 1'],
  ['02/29/2021', '02/29/2021', 'text 02/29/2021'],
])('given %s it shows %s', async (value, text, kept) => {
  // Starts empty and gets the value by a second drawing, so this covers a changed property. The
  // time of day is dropped, and 02/29/2021, a day that does not exist, stays a text.
  const input = await start();
  await shown.show(draw({ value }));
  expect([input.value, held()]).toEqual([text, kept]);
});

it('holds a date once it is left', async () => {
  const input = await start();
  await type(input, '12/25/2020');
  await blur(input);
  expect(held()).toBe('2020-12-25 00:00');
});

it('in Spanish takes the day first, and stored dates and forms get the same day', async () => {
  setLocale('es');
  // A stored text is read month first, as 12 May, and shown as 12/05. The same text typed in
  // Spanish means 5 December.
  const input = await start({ value: '05/12/1980' });
  expect([input.value, held()]).toEqual(['12/05/1980', '1980-05-12 00:00']);
  // Not left yet: Enter sends a form like that.
  await type(input, '05/12/1980');
  expect(held()).toBe('1980-12-05 00:00');
  await blur(input);
  expect([input.value, held()]).toEqual(['05/12/1980', '1980-12-05 00:00']);
  expect(shown.page.innerHTML).toContain('(DD/MM/YYYY)');
});

it.each([
  [{}, '02/29/2021', false],
  [{}, '25/12/1980', false],
  [{}, '', true],
  [{ allowFutureDate: false }, moment().add(1, 'day'), false],
  [{ allowFutureDate: false }, '05/01/1980', true],
  [{ allowPastDate: false }, '05/01/1980', false],
])('with %o, %s is valid: %s', async (props, value, isValid) => {
  await start(props);
  // Checks the value passed in; the rejection is swallowed because the message on the page is what
  // counts.
  await act(() => field.current!.validate(value).catch(() => {}));
  expect(shown.page.textContent?.includes('Invalid date')).toBe(!isValid);
});

it('takes no more room while it tells its format, whether a long question is its caption or stands above it', async () => {
  const question = 'When did you first notice the symptoms that brought you here?';
  shown = await showInApplication(<DateField accessibilityLabel={question} />);
  // Ancestors come before their descendants in the list and contain the same text, so the last
  // match is the innermost element.
  const findHint = () =>
    [...shown.page.querySelectorAll('*')].findLast(({ textContent }) =>
      textContent?.endsWith('(MM/DD/YYYY)'),
    );
  await act(() => shown.page.querySelector('input')!.focus());
  expect(getComputedStyle(findHint()!).position).toBe('absolute');
  // The new key makes React mount a fresh field in place of the focussed one.
  await shown.show(<DateField key="other" caption={question} />);
  expect(findHint()?.textContent).toContain(question);
});
