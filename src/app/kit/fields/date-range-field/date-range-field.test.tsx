/*
 * Checks the range field from the outside, by pressing, typing and leaving it, and compares what
 * its face shows with what it reports to its owner. Each test renders through start(), which fixes
 * the clock and collects the reports as short texts, and the clean-up after each test undoes both.
 * The preset table is checked apart from the field, with a given present time.
 */
import moment from 'moment';
import { act, type ComponentProps } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import type { DateRange } from '../../calendars/monthly-calendar/day-facts';
import { showInApplication } from '../../for-tests';
import { blur, getInput, pressID, type } from '../for-tests';
import { DateRangeField } from './date-range-field';
import { FUTURE_PRESETS, getPresetRange, PAST_PRESETS } from './date-ranges';

let shown: Awaited<ReturnType<typeof showInApplication>> | undefined;
let reported: string[];
/**
 * A null range is written as " to ", because join() turns missing dates into empty texts. The year
 * is left out.
 */
const write = (range: DateRange | null) =>
  [range?.startDate, range?.endDate].map((date) => date?.format('MM/DD HH:mm')).join(' to ');
const start = async (props: Omit<ComponentProps<typeof DateRangeField>, 'ref'>, view?: 'desktop') => {
  reported = [];
  // A Wednesday.
  vi.setSystemTime('2026-03-18T15:30');
  // Every call is kept, so a test can tell one report from two, and notice a report that came too
  // early.
  const onChange = (range: DateRange | null) => reported.push(write(range));
  shown = await showInApplication(
    <DateRangeField caption="Dates" testID="dates" onChange={onChange} {...props} />,
    {
      view,
    },
  );
  return getInput('Dates');
};
afterEach(async () => {
  // Restores the clock that start() has set, before the wait for closing.
  vi.useRealTimers();
  await shown?.close();
  shown = undefined;
});

// Today counts as one of the days: thirty days back from 18 March start on 17 February, 29 days
// earlier. A week looking back ends today, one looking ahead starts today.
it.each([
  [PAST_PRESETS, 'yesterday', '03/17 00:00 to 03/17 23:59'],
  [PAST_PRESETS, 'thisWeek', '03/15 00:00 to 03/18 23:59'],
  [PAST_PRESETS, 'lastThirtyDays', '02/17 00:00 to 03/18 23:59'],
  [FUTURE_PRESETS, 'thisWeek', '03/18 00:00 to 03/21 23:59'],
  [FUTURE_PRESETS, 'nextSevenDays', '03/18 00:00 to 03/24 23:59'],
])('preset %# spans whole days', (presets, id, range) => {
  const preset = presets.find(({ testID }) => testID === id)!;
  expect(write(getPresetRange(preset, moment('2026-03-18T15:30')))).toBe(range);
});

// Undefined lets the default "Last 7 Days" apply, 12 to 18 March, while null is a value of its own
// and stays empty.
it.each([
  [undefined, '03/12/2026 - 03/18/2026'],
  [null, ''],
  [{ startDate: moment('2025-01-05'), endDate: moment('2025-01-05T23:59') }, '01/05/2025'],
])('begins with its preset only when no value is given (%#)', async (value, text) => {
  expect((await start({ value })).value.trim()).toBe(text);
});

it('orders two pressed days, and reports them once, with the whole last day', async () => {
  await start({});
  // The later day is pressed first on purpose. That first press must not be reported.
  for (const id of ['dates', 'customRange', 'calendarDay10', 'calendarDay3']) await pressID(id);
  expect(reported).toEqual(['03/03 00:00 to 03/10 23:59']);
});

it('takes a first day alone when it is closed before the second', async () => {
  await start({});
  await pressID('dates');
  await pressID('calendarDay10');
  await act(async () => document.body.click());
  expect(reported).toEqual(['03/10 00:00 to 03/10 23:59']);
});

it('gives up its range when a custom one is begun and left without a day', async () => {
  const input = await start({});
  // Choosing the custom entry empties the range silently; the single report comes from closing.
  for (const id of ['dates', 'customRange']) await pressID(id);
  await act(async () => document.body.click());
  expect([input.value.trim(), reported]).toEqual(['', [' to ']]);
});

it('never writes over somebody who types slowly', async () => {
  const input = await start({}, 'desktop');
  vi.useRealTimers();
  // Setting the time alone leaves timers running for real, so they are faked here to step through
  // the typing pause.
  vi.useFakeTimers();
  const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  await type(input, '01/05/2021');
  await wait(700);
  await type(input, '01/05/2021 - ');
  await wait(700);
  expect(reported).toEqual([]);
  await type(input, '01/05/2021 - 01/2');
  // Longer than the pause, so the unfinished text is read by now, yet the face has to keep what
  // was typed.
  await wait(1100);
  expect(input.value).toBe('01/05/2021 - 01/2');
  await type(input, '01/05/2021 - 01/20/2021');
  vi.useRealTimers();
  // Leaving the field reads the text at once, without the pause.
  await blur(input);
  expect(reported.at(-1)).toBe('01/05 00:00 to 01/20 23:59');
});

it('gives up its value with its text', async () => {
  const input = await start({}, 'desktop');
  await act(async () => input.dispatchEvent(new MouseEvent('mouseover', { bubbles: true })));
  await act(async () => document.querySelector<HTMLElement>('[aria-label=Clear]')!.click());
  expect([input.value, reported]).toEqual(['', [' to ']]);
});
