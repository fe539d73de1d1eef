/*
 * Checks how the facts of a visit are put into words: start times, the date it is listed under,
 * durations, answers and the names of guests. The functions are called directly on literal
 * records. What the tests share is the time zone of the user, which is cleared after each one.
 */
import { afterEach, expect, it } from 'vitest';
import { getAttendeeName, handleTZUpdateForUser } from '@/store';
import { describeAnswer, formatDuration, formatStartTime, getVisitDate } from './visit-facts';

afterEach(() => handleTZUpdateForUser(null));

// 19:15 UTC is 14:15 in New York in January and 15:15 in July, so the pair covers summer time. In
// the first case `submitted_at` lies fifteen minutes earlier and must lose to `started_at`.
it.each([
  [
    { started_at: '2024-01-05T19:15:00Z', submitted_at: '2024-01-05T19:00:00Z' },
    'America/New_York',
    '02:15pm (EST)',
  ],
  [{ started_at: '2024-07-05T19:15:00Z' }, 'America/New_York', '03:15pm (EDT)'],
  [{ started_at: '2024-07-05T19:15:00Z' }, 'Nowhere', ''],
  [{ submitted_at: '2024-07-05T19:15:00Z' }, 'America/New_York', '03:15pm (EDT)'],
])('the start of %o in %s reads "%s"', (times, timezone, expected) => {
  expect(formatStartTime({ id: 1, ...times }, { id: 2, timezone })).toBe(expected);
});

it('dates a visit that was booked ahead by when it was held', () => {
  const booked = { id: 1, created_at: '2024-12-01', submitted_at: '2024-12-01', scheduled_at: '2024-12-24' };
  expect(getVisitDate(booked)).toBe('2024-12-24');
  expect(getVisitDate({ ...booked, completed_at: '2024-12-25' })).toBe('2024-12-25');
});

// Minutes are rounded down: 3599 / 60 is 59.98 and reads 59.
it.each([
  [null, 'N/A'],
  [59, '0 min.'],
  [3599, '59 min.'],
])('%s seconds read "%s"', (duration_seconds, expected) => {
  expect(formatDuration({ id: 1, duration_seconds })).toBe(expected);
});

// "10 a day" is neither yes nor no, and "2019" is too short for a date, so both stay as given.
// 03:15 UTC falls on the evening before in New York, while a time without an offset keeps its
// clock. Options without values count from 0, so "1" is the second.
it.each([
  [{ value: '' }, /no response/i],
  [{ kind: 'boolean', value: 'Yes' }, /^Yes$/],
  [{ kind: 'boolean', value: false }, /^No$/],
  [{ kind: 'boolean', value: '10 a day' }, /^10 a day$/],
  [{ kind: 'date', value: '2024-06-05' }, /^06\/05\/2024$/],
  [{ kind: 'date', value: 'last week' }, /^last week$/],
  [{ kind: 'date', value: '2019' }, /^2019$/],
  [{ response: 'Fine' }, /^Fine$/],
  [{ kind: 'datetime', value: '2024-06-05T13:15:00' }, /^06\/05\/2024 1:15 PM$/],
  [{ kind: 'datetime', value: '2024-06-05T03:15:00.000Z' }, /^06\/04\/2024 11:15 PM$/],
  [{ kind: 'checkbox', response: true }, /^Yes$/],
  [
    { kind: 'address', value: { line1: '1 Main St', line2: null, city: 'Portland' } },
    /^1 Main St, Portland$/,
  ],
  [{ value: 3, options: [{ value: 3, label: 'Strong' }] }, /^Strong$/],
  [{ value: '1', options: [{ label: 'Left' }, { label: 'Right' }] }, /^Right$/],
])('the answer %o reads %s', (question, expected) => {
  handleTZUpdateForUser('America/New_York');
  expect(describeAnswer(question).text).toMatch(expected);
});

it('a guest on the telephone shows as the end of their number', () => {
  expect(getAttendeeName({ id: 1, full_name: 'attendee attendee', phone_cell: '2075550142' })).toBe(
    '(XXX) XXX-0142',
  );
});
