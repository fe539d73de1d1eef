/*
 * Tests the fields in which a user picks an answer: selects, searches, chart answers, radio
 * buttons, calendars and a slider. Most tests draw one field inside a form, press or type as a
 * user would, and then compare the form's data with the text in the input and the options on the
 * page. Looking at both sides catches a field that shows one thing and reports another. The page
 * and the form's reference are shared variables, so a test must draw its field before it reads
 * anything.
 */
import moment from 'moment';
import { act, createRef, type ReactNode } from 'react';
import { afterEach, beforeAll, describe, expect, it, vi } from 'vitest';
import { initializeCustomValidators } from '@/utils';
import { pass, press, showInApplication, until } from '../for-tests';
import { Form } from '../form/form';
import { AutoCompleteField } from './auto-complete-field/auto-complete-field';
import { CalendarField } from './calendar-field/calendar-field';
import { ChartField } from './chart-field/chart-field';
import { blur, findByID, getInput, pressID, readOptions, type } from './for-tests';
import { GenderField } from './gender-field/gender-field';
import { GroupRadioButtonField } from './group-radio-button-field/group-radio-button-field';
import { SelectBoxField } from './select-box-field/select-box-field';
import { SelectCheckBoxField } from './select-check-box-field/select-check-box-field';
import { SliderField } from './slider-field/slider-field';

/**
 * Each test has to fill this, through start or directly, because the page is closed after every
 * test.
 */
let shown: Awaited<ReturnType<typeof showInApplication>>;
const form = createRef<Form>();
/**
 * Wraps the first drawing and later ones alike, so the tree keeps its shape and React updates the
 * mounted field instead of replacing it.
 */
const inForm = (field: ReactNode) => <Form ref={form}>{field}</Form>;
const start = async (field: ReactNode) => {
  shown = await showInApplication(inForm(field));
};
/**
 * The answers by field name. A field without a name of its own appears under its caption in lower
 * case, as "Use" does under "use".
 */
const data = () => form.current!.value();
/**
 * Swallows the rejection of a failed validation, since the tests look for the error on the page.
 */
const validate = () => act(() => form.current!.validate().catch(() => {}));
beforeAll(initializeCustomValidators);
afterEach(() => shown.close());

describe('a select', () => {
  // The first value is 0, so the tests also show that a falsy choice satisfies "required" and is
  // displayed.
  const options = [
    { value: 0, caption: 'Never' },
    { value: 1, caption: 'Daily' },
  ];

  it('shows and reports a choice once, and its error goes', async () => {
    const onChange = vi.fn();
    await start(<SelectBoxField caption="Use" testID="use" {...{ options, onChange }} validate="required" />);
    await validate();
    // The second round picks the option that is already held, which must close the list without
    // another onChange.
    for (let times = 0; times < 2; times++) {
      await pressID('use');
      await pressID('option-never');
    }
    expect([data(), getInput('Use').value, readOptions()]).toEqual([{ use: 0 }, 'Never', []]);
    expect(onChange).toHaveBeenCalledOnce();
    expect(shown.page.textContent).not.toContain('required');
  });

  it('closes when it is disabled', async () => {
    await start(<SelectBoxField field="use" testID="use" options={options} />);
    await pressID('use');
    // Draws the same field again while its list is open; only the disabled property differs.
    await shown.show(inForm(<SelectBoxField field="use" testID="use" options={options} disabled />));
    expect(readOptions()).toEqual([]);
  });

  it('of several tells boxes with one caption apart', async () => {
    const boxes = [...options, { value: 2, caption: 'Daily' }];
    await start(<SelectCheckBoxField caption="Use" testID="use" options={boxes} />);
    await pressID('use');
    // Ticks the second "Daily", the first one and "Never", then unticks the first "Daily". The
    // value keeps the order of ticking, [2, 0], while the text follows the order of the options.
    for (const index of [2, 1, 0, 1]) await press(document.querySelectorAll('[role=checkbox]')[index]!);
    expect([data(), getInput('Use').value]).toEqual([{ use: [2, 0] }, 'Never, Daily']);
  });

  it('of gender reads what other systems store', async () => {
    await start(<GenderField value="F" />);
    expect([data(), getInput('Gender').value]).toEqual([{ gender: 'female' }, 'Female']);
  });
});

describe('a search', () => {
  it('waits for a pause, keeps the typed blanks, and drops an answer that was overtaken', async () => {
    // Keeps each search with its resolve function, so that the test decides when and in which
    // order the answers arrive.
    const asked: [string, (options: string[]) => void][] = [];
    const fetchOptions = (text: string) => new Promise<string[]>((resolve) => asked.push([text, resolve]));
    await start(<AutoCompleteField caption="Drug" gracePeriod={0} fetchOptions={fetchOptions} />);
    const input = getInput('Drug');
    await type(input, 'Vitamin D');
    await pass();
    await type(input, 'Vitamin ');
    await pass();
    // The input keeps the trailing blank, while the text that is searched for is trimmed and in
    // lower case.
    expect([input.value, asked.map(([text]) => text)]).toEqual(['Vitamin ', ['vitamin d', 'vitamin']]);
    // The later search is answered first. The answer to "vitamin d" comes after it and must not
    // replace the newer list.
    await act(async () => asked[1]![1](['Vitamin A']));
    await act(async () => asked[0]![1](['Vitamin D']));
    expect(readOptions()).toEqual(['Vitamin A']);
    await pressID('option-vitamin-a');
    expect([data(), input.value, readOptions()]).toEqual([{ drug: 'Vitamin A' }, 'Vitamin A', []]);
  });

  it('takes no press for a moment where it has put another drug', async () => {
    const fetchOptions = async (text: string) => [text === 'ami' ? 'Amiodarone' : 'Amoxicillin'];
    await start(<AutoCompleteField caption="Drug" gracePeriod={0} fetchOptions={fetchOptions} />);
    const isSettling = () => document.querySelector('[data-settling]') !== null;
    // The first list takes the place of nothing and can be pressed at once. With "ami" a different
    // drug appears where "Amoxicillin" stood, so the list is marked as settling.
    const found = [];
    for (const text of ['am', 'ami']) {
      await type(getInput('Drug'), text);
      await pass();
      found.push([...readOptions(), isSettling()]);
    }
    expect(found).toEqual([
      ['Amoxicillin', false],
      ['Amiodarone', true],
    ]);
  });

  it('that fails leaves the typed text as the value', async () => {
    await start(
      <AutoCompleteField caption="Drug" gracePeriod={0} fetchOptions={() => Promise.reject(new Error())} />,
    );
    await type(getInput('Drug'), 'Aspirin');
    await pass();
    expect([data(), readOptions()]).toEqual([{ drug: 'Aspirin' }, []]);
  });

  it('shows the whole list again once the typed text is deleted', async () => {
    const fetchOptions = async (text: string) => (text ? [] : ['Seaboard Mutual']);
    // A least length of 0 lets the empty text search, too. Only that text finds something here, so
    // the list can come back only through a new search.
    const field = { caption: 'Insurer', gracePeriod: 0, minSearchLength: 0, showLoadingPopUp: true };
    shown = await showInApplication(inForm(<AutoCompleteField {...field} fetchOptions={fetchOptions} />), {
      view: 'desktop',
    });
    await type(getInput('Insurer'), 'x');
    await until(() => document.body.textContent?.includes('No items found.'));
    await type(getInput('Insurer'), '');
    await until(() => document.querySelector('[role=menuitem]'));
    expect(document.querySelector('[role=menuitem]')?.textContent).toBe('Seaboard Mutual');
  });

  it('filters fixed options, and offers the typed text last', async () => {
    await start(
      <AutoCompleteField caption="Drug" gracePeriod={0} options={['Aspirin', 'Zinc']} manualOption />,
    );
    await type(getInput('Drug'), 'SPI');
    await pass();
    // "SPI" is found inside "Aspirin" regardless of case and "Zinc" drops out; the typed text
    // keeps its capitals.
    expect(readOptions()).toEqual(['Aspirin', 'SPI']);
  });
});

describe('the answer to a chart question', () => {
  // One template with an output, one without, and one of the robust kind, which adds no text of
  // its own.
  const question = {
    templates: [
      { id: 1, label: 'Normal', output: 'All normal.' },
      { id: 2, label: 'Blank' },
      { id: 3, label: 'Systems', kind: 'robust' },
    ],
  };
  const draw = (value: string, more?: object) => (
    <ChartField
      caption="Plan"
      iconTestID="templates"
      question={question}
      questionResponse={{ value }}
      {...more}
    />
  );

  it.each([
    ['normal', true, 'Rest. All normal.'],
    ['blank', true, 'Rest.'],
    ['normal', false, 'Rest.'],
  ])('with the template %s, accepted: %s, is "%s"', async (template, isAccepted, text) => {
    // The output is joined to the text by a blank, and an empty output is left out, so "Blank"
    // adds no trailing blank. A callback that returns false leaves the text as it was.
    await start(draw('Rest.', { onTemplateSelected: () => isAccepted }));
    await pressID('templates');
    await pressID(`option-${template}`);
    expect([data(), getInput('Plan').value]).toEqual([{ plan: text }, text]);
  });

  it('filters its templates after "#", and still names the chosen one', async () => {
    const onTextChange = vi.fn();
    await start(draw('', { value: 1, onTextChange }));
    // The "#" is cut off and "sys" is looked for in the labels. Typing does not touch the value
    // property, so the event still describes template 1.
    await type(getInput('Plan'), '#SYS');
    expect(readOptions()).toEqual(['Systems']);
    expect(onTextChange.mock.lastCall?.[0]).toMatchObject({ value: '#SYS', template: { id: 1 } });
  });

  it.each([
    ['', '#norm', 'All normal.'],
    ['Rest.', '#normRest.', 'Rest. All normal.'],
  ])('over "%s" takes a template in place of the search "%s"', async (before, search, text) => {
    await start(draw(before));
    // The lone "#" before the old text has to come first: it makes the field remember "Rest." as
    // the answer. From "#normRest." that ending is then cut, which leaves "norm" as the search.
    await type(getInput('Plan'), `#${before}`);
    await type(getInput('Plan'), search);
    expect(readOptions()).toEqual(['Normal']);
    await pressID('option-normal');
    expect([data(), readOptions()]).toEqual([{ plan: text }, []]);
    // The choice has ended the search, so the icon opens the unfiltered list.
    await pressID('templates');
    expect(readOptions().length).toBeGreaterThan(1);
  });

  it('keeps what was typed while a save was under way', async () => {
    await start(draw(''));
    await type(getInput('Plan'), 'Rest');
    await type(getInput('Plan'), 'Rest and fluids');
    // The saved "Rest" is one of the texts that stood here since the focus, so the field takes it
    // for a late echo and keeps the longer text.
    await shown.show(inForm(draw('Rest')));
    await blur(getInput('Plan'));
    expect(data()).toEqual({ plan: 'Rest and fluids' });
  });
});

it('a radio button asks for its text while it is on', async () => {
  const options = [
    { value: 'better', caption: 'Better', testID: 'better' },
    { value: 'other', caption: 'Other', testID: 'other', type: 'textField' },
  ];
  await start(<GroupRadioButtonField field="reason" options={options} defaultValue="better" />);
  await pressID('other');
  await type(getInput('Other'), 'No time');
  // A second press on the chosen option must neither switch it off nor lose its text.
  await pressID('other');
  expect(data()).toEqual({ reason: 'other', better: false, other: 'No time' });
  // Leaving the option puts false in place of its text.
  await pressID('better');
  expect(data()).toEqual({ reason: 'better', better: true, other: false });
});

it('a calendar field that is forced takes only an open day, which ends its error', async () => {
  await start(
    <CalendarField
      caption="Day"
      testID="day"
      validate="required"
      forceDateSelection
      startDate={moment('2026-07-01')}
      highlightedDates={[12]}
    />,
  );
  await validate();
  await pressID('day');
  // Day 11 is not among the highlighted dates, so the press leaves the value null; day 12 is taken
  // and closes the calendar.
  await pressID('calendarDay11');
  expect(data()).toEqual({ day: null });
  await pressID('calendarDay12');
  expect([getInput('Day').value, findByID('calendarDay12')]).toEqual(['07/12/2026', null]);
  expect(shown.page.textContent).not.toContain('required');
  await act(async () => form.current!.clear());
  expect(getInput('Day').value.trim()).toBe('');
});

it('a field of what is being sent offers no other choice until the answer is there', async () => {
  const onSelectDate = vi.fn();
  await start(<CalendarField testID="day" startDate={moment('2026-07-01')} onSelectDate={onSelectDate} />);
  // The same press on the field opens no calendar under the lock and opens it once the lock is
  // gone.
  form.current!.lock(true);
  await pressID('day');
  expect(findByID('calendarDay12')).toBeNull();
  form.current!.lock(false);
  await pressID('day');
  await pressID('calendarDay12');
  expect(onSelectDate).toHaveBeenCalledOnce();
});

it('a slider steps to its end and no further', async () => {
  const values: unknown[] = [];
  await start(
    <SliderField min={1} max={4} step={0.1} value={3.85} onChange={(value) => values.push(value)} />,
  );
  // The first press gives 3.95. The second would give 4.05 and is held at 4, and the third changes
  // nothing, so it reports nothing.
  for (let times = 0; times < 3; times++) await press(document.querySelector('[aria-label=Increase]')!);
  expect(values).toEqual([3.95, 4]);
});
