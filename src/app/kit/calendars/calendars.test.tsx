/*
 * Checks the calendars from the inside out: first the grid of weeks, then the facts of single
 * days, then the two drawn components under presses and redraws. The first two groups call plain
 * functions with fixed dates, while the strip of days is measured against the real today.
 */
import moment, { type Moment } from 'moment-timezone';
import { act, createRef } from 'react';
import { expect, it, vi } from 'vitest';
import { findByID, pressID } from '../fields/for-tests';
import { pass, showInApplication } from '../for-tests';
import { buildMonthGrid } from './base-calendar/month-grid';
import { type DayMarks, getDayFacts } from './monthly-calendar/day-facts';
import { MonthlyCalendar } from './monthly-calendar/monthly-calendar';
import { ScrollableDateSelector } from './scrollable-date-selector/scrollable-date-selector';

// February 2026 starts on a Sunday and fills exactly 4 weeks. August starts on a Saturday, so 6
// days of July come before it and 6 + 31 days need 6 weeks.
it.each([
  ['2026-02-10', 4, '02-01', '02-28'],
  ['2026-08-10', 6, '07-26', '09-05'],
  ['2026-03-10', 5, '03-01', '04-04'],
])('the grid of %s has %i weeks, each day at midnight', (date, weeks, first, last) => {
  const days = buildMonthGrid(moment.tz(date, 'America/Chicago')).flat();
  expect([days.length / 7, days[0]!.format('MM-DD'), days.at(-1)!.format('MM-DD')]).toEqual([
    weeks,
    first,
    last,
  ]);
  // Chicago's clocks change on March 8, 2026, inside the third grid: days made by adding 24 hours
  // would leave midnight there.
  expect(new Set(days.map((day) => day.format('HH:mm')))).toEqual(new Set(['00:00']));
});

/**
 * Months count from 0 in moment, so 6 is July.
 */
const july = (day: number) => moment({ year: 2026, month: 6, day });

// July 6, 2026 is a Monday, hence weekday 1. August 1 matches both its marks, yet gets none, as it
// lies outside July.
it.each<[Moment, DayMarks, string]>([
  [july(1), { highlightedDates: [1] }, 'inMonth highlighted'],
  [moment('2026-08-01'), { highlightedDates: [1], recurringDates: [6] }, ''],
  [july(6), { recurringDates: [1], selectedDates: [july(6).hour(9)] }, 'inMonth highlighted selected'],
  [july(14), { allowPastDate: false }, 'inMonth disabled'],
  [july(15), { allowPastDate: false, allowFutureDate: false }, 'inMonth today'],
  [july(3), { range: { startDate: july(2), endDate: null } }, 'inMonth'],
  [july(3), { range: { startDate: july(2), endDate: july(3).endOf('day') } }, 'inMonth rangeEdge inRange'],
])('the facts of a day (%#)', (day, marks, facts) => {
  const all = Object.entries(getDayFacts(day, july(1), july(15).hour(12), marks));
  // The names come in the order of the keys that `getDayFacts` returns, so reordering those keys
  // breaks the expected strings.
  expect(all.flatMap(([name, isTrue]) => (isTrue ? [name] : [])).join(' ')).toBe(facts);
});

it('a month stays where it was turned to while its owner draws anew, and 1925 is not 2025', async () => {
  const calendar = createRef<MonthlyCalendar>();
  const onRangeChange = vi.fn();
  // Each call makes a new moment and a new array with equal contents, so the redraw passes only if
  // the calendar compares them by value.
  const draw = () => (
    <MonthlyCalendar
      ref={calendar}
      date={moment('2025-01-31')}
      highlightedDates={[3]}
      onRangeChange={onRangeChange}
    />
  );
  const { page, show, close } = await showInApplication(draw());
  await pressID('calendarNextMonth');
  await show(draw());
  expect(page.textContent).toContain('February 2025');
  // January 31 moved on by a month is clamped to the last day of February.
  expect(onRangeChange.mock.lastCall?.[0].format('MM-DD')).toBe('02-28');
  await act(async () => calendar.current!.setDate('1925-02-10'));
  const names = ['calendarDay1', 'calendarDay3'].map((id) => findByID(id)?.getAttribute('aria-label'));
  expect(names).toEqual(['Sunday, February 1, 1925', 'Tuesday, February 3, 1925, Available']);
  await close();
});

it('the strip of days reports each step, and never a day before today', async () => {
  const days: number[] = [];
  const onChange = (date: Moment) => days.push(date.diff(moment().startOf('day'), 'days'));
  const { close } = await showInApplication(<ScrollableDateSelector date="2001-01-01" onChange={onChange} />);
  // The first press comes at today, where the strip can't go back: it reports 0 again and stays.
  // The next two give 1 and 2.
  for (const id of ['previousday', 'nextday', 'nextday']) await pressID(`button-${id}`);
  // Steps forward are reported after the slide of 250 ms, so the wait has to outlast it.
  await pass(300);
  expect(days).toEqual([0, 1, 2]);
  await close();
});
