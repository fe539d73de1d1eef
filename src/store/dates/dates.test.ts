/*
 * Checks how dates are parsed while they are typed, read by a format, kept within limits and shown
 * in time zones. The zone cases turn two separate switches: the TZ variable, which changes the
 * device's zone as plain Date sees it, and handleTZUpdateForUser, which sets moment's default
 * zone. Both outlast a single test, so they are put back after each one, and a case that depends
 * on a zone sets it for itself.
 */
import moment from 'moment';
import { afterEach, describe, expect, test, vi } from 'vitest';
import {
  dateMatchesFormat,
  getCurrentTimezone,
  getDate,
  getDateInEntityTimezone,
  getDateParserFromFormat,
  getDateWithFormat,
  getTZObjects,
  handleTZUpdateForUser,
  parseDateWithFormat,
  shouldFireTZDialogForUser,
  toLocalDate,
} from '.';

afterEach(() => {
  // Without a name moment goes back to the device's own zone; otherwise the zone of one test would
  // shift the dates of the next.
  handleTZUpdateForUser(null);
  vi.unstubAllEnvs();
});

describe('a date that is being typed', () => {
  const US = 'MM/DD/YYYY';
  // Numbers out of range are pulled to the nearest valid one: month 13 gives 12, and day 30 of
  // February 2024 gives 29, with the typed "30" kept in day_parsed. A part gains its leading zero
  // once a separator follows it, so "02" alone still gives "2" but "02/" gives "02".
  test.each<[format: string, text: string, expected: object | undefined]>([
    [US, '2/30/2024', { month: '02', day: '29', year: '2024', day_parsed: '30', month_sep: '/' }],
    [US, '02/', { month: '02', month_sep: '/', day: undefined }],
    [US, '02', { month: '2', month_sep: undefined }],
    [US, '13/5', { month: '12', day: '5', day_sep: undefined }],
    [US, '0/0/0', { month: '01', day: '01', year: '0' }],
    [US, '  7-4-76', { month: '07', month_sep: '-', day: '04', year: '76' }],
    [US, '1/2/20245', undefined],
    [US, 'May', undefined],
    [US, '', undefined],
    ['MM/DD/YY', '1/2/5', { year: '2005' }],
    ['MM/DD/YY', '1/2/24', { year: '2024', year_sep: '' }],
    ['DD/MM/YYYY', '31/4', { day: '30', month: '4' }],
    ['MM/DD/YYYY hh:mma', '1/2/2024 3:05p', { hour: '03', minute: '05', meridiem: 'pm' }],
    ['MM/DD/YYYY hh:mma', '1/2/2024 00', { hour: '1' }],
    ['MM/DD/YYYY hh:mma', '1/2/2024 00:', { hour: '01' }],
    ['h:mm A', '3:05 p', { minute: '05', minute_sep: ' ', meridiem: 'PM' }],
  ])('%s: "%s"', (format, text, expected) => {
    const parsed = getDateParserFromFormat(format)!(text);
    // Compares just the fields that a row lists; the result may hold more.
    if (expected) expect(parsed).toMatchObject(expected);
    else expect(parsed).toBeUndefined();
  });

  test('comes with the parts of its format', () => {
    expect(getDateParserFromFormat(US)!('1')!.format).toMatchObject({
      order: ['month', 'day', 'year'],
      month: 'MM',
      month_sep: '/',
      month_length: 2,
      month_maxLength: 2,
      year_length: 4,
    });
    // An empty format gives no parser at all, which is why the calls above need the "!".
    expect(getDateParserFromFormat('')).toBeUndefined();
  });
});

test.each([
  ['1/2/2024', false, false],
  ['1/2/2024', true, true],
  [' 01/02/2024 ', false, true],
  ['01/02/24', true, false],
  ['01-02-2024', true, false],
])('the shape of "%s", loosely: %s', (text, loose, matches) => {
  // The strict pattern wants two digits each for month and day, the loose one takes one or two.
  // The year needs its four digits in both, so "01/02/24" fails even loosely. Spaces around the
  // text are allowed.
  expect(dateMatchesFormat(text, 'MM/DD/YYYY', loose)).toBe(matches);
});

test.each([
  ['05/06/2001', undefined, '2001-05-06'],
  ['06.05.2001', 'DD.MM.YYYY', '2001-05-06'],
  // Read day first, this would be another birthday.
  ['2001-05-06', 'DD/MM/YYYY', '2001-05-06'],
  ['2001-05-06T10:00:00Z', undefined, '2001-05-06'],
  // A time in milliseconds is no text to be read by a format.
  [1104067200000, undefined, '2004-12-26'],
  ['nonsense', undefined, 'Invalid date'],
])('reads %s (%s)', (value, format, expected) => {
  // Fixes the zone in which days are counted. The number in the table is 13:20 UTC on 26 December,
  // which eleven hours further east is already the 27th.
  handleTZUpdateForUser('UTC');
  expect(getDateWithFormat(value, format).format('YYYY-MM-DD')).toBe(expected);
});

test('keeps a date between the earliest and the latest', () => {
  // The limits go through the same reading as the value: the earliest is an ISO date and read as
  // such, the latest follows the locale's format because none is given. An empty value means the
  // present time, which is past the latest, hence the last "01/20/2024".
  const clamp = (value: string) => getDate(value, null, '2024-01-10', '01/20/2024').format('MM/DD/YYYY');
  expect(['01/05/2024', '01/15/2024', '01/25/2024', ''].map(clamp)).toEqual([
    '01/10/2024',
    '01/15/2024',
    '01/20/2024',
    '01/20/2024',
  ]);
  expect(parseDateWithFormat('01/05/2024', null, 'D MMM')).toBe('5 Jan');
});

describe('time zones', () => {
  test.each([
    ['America/New_York', 'America/New_York'],
    ['Australia/Sydney', 'Australia/Sydney'],
    ['Europe/Berlin', 'Europe/Berlin'],
    ['Asia/Kolkata', 'Asia/Kolkata'],
    // Its clock tells no difference from its neighbour's.
    ['America/Puerto_Rico', 'America/Santo_Domingo'],
    ['UTC', 'UTC'],
  ])("a device in %s: %s, whatever the user's own zone", (device, expected) => {
    vi.stubEnv('TZ', device);
    // Detection reads plain Date, which moment's default zone doesn't touch, so Tokyo must not
    // show up in the answer.
    handleTZUpdateForUser('Asia/Tokyo');
    expect(getCurrentTimezone()?.name).toBe(expected);
  });

  test('the zones of the United States come first, the others from west to east', () => {
    const zones = getTZObjects();
    // Ten zones of the United States and 59 others; a new name in the offsets table changes this
    // number.
    expect(zones).toHaveLength(69);
    // The abbreviation depends on the season in which the test runs, so both are accepted.
    expect(zones[0]!.label).toMatch(/^\((PST|PDT)\) Pacific (Standard|Daylight) Time - Los Angeles$/);
    expect(zones.findIndex(({ useSeparator }) => useSeparator)).toBe(9);
    const others = zones.slice(10).map(({ offset }) => Number(offset));
    // Offsets such as "+0530" are compared as the number 530, which keeps them in order from west
    // to east.
    expect(others).toEqual(others.toSorted((a, b) => a - b));
    expect(zones.find(({ name }) => name === 'Asia/Kolkata')!.label).toBe('(GMT+05:30) Asia/Kolkata');
  });

  test.each([
    [{}, true],
    [{ timezone: 'America/New_York' }, false],
    [{ timezone: 'America/Chicago' }, true],
    [{ timezone: 'America/Chicago', has_overridden_timezone: true }, false],
  ])('asks %j whether the zone is right: %s', (user, asks) => {
    vi.stubEnv('TZ', 'America/New_York');
    // A user without a zone is always asked. One with a zone is asked when it differs from the
    // device's, unless the user has overridden it.
    expect(shouldFireTZDialogForUser({ id: 1, ...user })).toBe(asks);
  });

  test("dates are shown in the user's zone once it is known, winter and summer", () => {
    vi.stubEnv('TZ', 'UTC');
    // Makes its dates anew on each call, because a moment takes the default zone when it is
    // created.
    const show = () =>
      ['2024-01-05T12:00Z', '2024-07-05T12:00Z'].map((at) => toLocalDate(at).format('HH:mm'));
    expect(show()).toEqual(['12:00', '12:00']);
    handleTZUpdateForUser('America/New_York');
    expect(show()).toEqual(['07:00', '08:00']);
    // A moment in UTC mode would keep that mode when copied; toLocalDate passes on its
    // milliseconds alone, so the user's zone applies.
    expect(toLocalDate(moment.utc('2024-01-05T12:00Z')).format('HH:mm')).toBe('07:00');
  });

  test("moves a date into a practice's zone", () => {
    const date = moment.utc('2024-01-05T12:00Z');
    // The date itself is changed, so the calls below start from the zone that this one leaves; the
    // moment in time stays 12:00 UTC.
    expect(getDateInEntityTimezone({ timezone: 'Asia/Tokyo' }, date)!.format('HH:mm')).toBe('21:00');
    // An unknown zone gives back the very same object, not a copy.
    expect(getDateInEntityTimezone({ timezone: 'Mars/Base' }, date)).toBe(date);
    // Not among those offered.
    expect(getDateInEntityTimezone({ timezone: 'America/Detroit' }, date)!.format('HH:mm')).toBe('07:00');
    expect(getDateInEntityTimezone(null, date)).toBeUndefined();
  });
});
