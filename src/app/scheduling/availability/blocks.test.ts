/*
 * Checks how weekly availability records become blocks on a grid, and how edits and pointer
 * gestures turn back into times. A record goes through listWeekBlocks for a chosen Sunday, and the
 * resulting spans are compared as short clock texts. Other cases send a span through updateBlock
 * or readTimeRange, or a pointer position through getSlotAt into a gesture. The fixed dates lie
 * around the clock changes of 2030, because a series has to keep its clock time there while its
 * instants shift.
 */
import moment from 'moment-timezone';
import { describe, expect, test } from 'vitest';
import type { ScheduleBlock } from '@/api';
import {
  type Block,
  blockTimesDiffer,
  findBlockConflicts,
  getBlockDisplayTime,
  getOccurrenceDate,
  listWeekBlocks,
  readTimeRange,
  type Span,
  updateBlock,
} from './blocks';
import { getSlotAt, growBlock, moveBlock, resizeBlock, startBlock } from './gestures';

const NEW_YORK = 'America/New_York';
/**
 * The provider's clock is an hour behind the other two, so a mix-up of zones shows as a wrong
 * hour. Tests that need another grid zone replace only display.
 */
const zones = { display: NEW_YORK, provider: 'America/Chicago', block: NEW_YORK };
const at = (time: string, zone = NEW_YORK) => moment.tz(time, zone);
const span = (from: string, to: string): Span => ({ start: at(`2030-${from}`), end: at(`2030-${to}`) });
/**
 * Leaves out the year and the zone, so what is compared is the clock as the span's own moments
 * read it. An undefined span stays undefined, which lets the tables expect a refusal.
 */
const tell = (given: Span | undefined) =>
  given && `${given.start.format('MM-DD HH:mm')} to ${given.end.format('MM-DD HH:mm')}`;

/** Wednesdays from 9 to 10. The clocks change on March 10. */
const series: ScheduleBlock = {
  id: 1,
  date: '2030-02-27',
  begin_datetime: '2030-02-27T08:00:00-06:00',
  end_datetime: '2030-02-27T09:00:00-06:00',
  repeat: true,
  exceptions: ['2030-03-06'],
  extrapolated_end_at: '2030-03-26',
};
/**
 * The Sunday is midnight in the display zone, since that is where the week's edges lie. The
 * current time is not passed in: the series carries its own end date, so results don't depend on
 * the day the tests run.
 */
const inWeek = (sunday: string, record = series, seen = zones) =>
  listWeekBlocks([record], at(sunday, seen.display), seen);

describe('a series', () => {
  test.each([
    ['before it begins', '2030-02-17', []],
    ['in its first week', '2030-02-24', ['02-27 09:00 to 02-27 10:00']],
    ['on a day that was taken out', '2030-03-03', []],
    ['after the clock change', '2030-03-10', ['03-13 09:00 to 03-13 10:00']],
    ['a day after its end', '2030-03-24', []],
  ])('%s', (_, sunday, shown) => expect(inWeek(sunday).map(tell)).toEqual(shown));

  // Nine o'clock in New York on March 13 is 13:00 UTC, which is already 02:00 on March 14 in
  // Auckland. Exceptions are matched by the block zone's day, so the date must come back as the
  // 13th.
  test('is known by the same day from a zone where that is the next one', () => {
    const seen = { ...zones, display: 'Pacific/Auckland' };
    const [block] = inWeek('2030-03-10', series, seen);
    expect([tell(block), getOccurrenceDate(block!, seen)]).toEqual([
      '03-14 02:00 to 03-14 03:00',
      '2030-03-13',
    ]);
  });

  test('late on Saturday stays in its week where the clocks change on another day', () => {
    // In London that is Sunday morning, but for the three weeks between the two changes.
    const late = {
      ...series,
      begin_datetime: '2030-02-23T18:30:00-06:00',
      end_datetime: '2030-02-23T19:00:00-06:00',
      date: '2030-02-23',
    };
    const seen = { ...zones, display: 'Europe/London' };
    // The first occurrence starts on February 24 at 00:30 in London, just under two weeks before
    // this Sunday, so the whole-week difference is 1. The two blocks are weeks 2 and 3 of the
    // series, and the second is found only because the search goes as far as two weeks beyond that
    // difference.
    expect(inWeek('2030-03-10', late, seen).map(tell)).toEqual([
      '03-10 00:30 to 03-10 01:00',
      '03-16 23:30 to 03-17 00:00',
    ]);
    expect(inWeek('2030-03-17', late, seen).map(tell)).toEqual(['03-23 23:30 to 03-24 00:00']);
  });

  test('that is moved in a later week keeps its first week and its exceptions', () => {
    const [block] = inWeek('2030-03-17');
    // The block is week 3 of the series. Friday March 22 at 11:00 less three weeks is March 1 at
    // 11:00 in New York, written as 10:00 with the provider's winter offset.
    expect(updateBlock(block!, span('03-22 11:00', '03-22 12:00'), zones)).toMatchObject({
      begin_datetime: '2030-03-01T10:00:00-06:00',
      end_datetime: '2030-03-01T11:00:00-06:00',
      exceptions: series.exceptions,
      extrapolated_end_at: series.extrapolated_end_at,
    });
  });
});

test('a block to the end of the day is written a second short of it, and read back whole', () => {
  // Carries both a block's fields and a span's, so it can be passed to updateBlock as the block
  // and as its new time.
  const draft = { ...span('03-12 22:00', '03-13 00:00'), key: 'draft', record: {}, week: 0 };
  const record = updateBlock(draft, draft, zones);
  expect(record.end_datetime).toBe('2030-03-12T22:59:59-05:00');
  expect(inWeek('2030-03-10', record).map(tell)).toEqual([tell(draft)]);
});

test.each([
  ['10:00 PM - 12:00 AM', '03-12 10:00', '03-12 22:00 to 03-13 00:00'],
  ['10:00 PM - 11:59 PM', '03-12 10:00', '03-12 22:00 to 03-13 00:00'],
  ['3:00 PM - 1:00 PM', '03-12 10:00', '03-12 13:00 to 03-12 15:00'],
  ['10:00 PM - 1:00 AM', '03-13 01:00', '03-12 22:00 to 03-13 01:00'],
  ['9:00 AM 10:00 AM', '03-12 10:00', undefined],
  ['9:00 AM - 9:00 AM', '03-12 10:00', undefined],
  ['9 - 5', '03-12 10:00', undefined],
  ['1:30-5:00', '03-12 10:00', undefined],
  ['9:00 am-5 pm', '03-12 10:00', '03-12 09:00 to 03-12 17:00'],
  ['9:00 - 17:00', '03-12 10:00', '03-12 09:00 to 03-12 17:00'],
  ['0900-1700', '03-12 10:00', '03-12 09:00 to 03-12 17:00'],
])('typing "%s" for a block that ends %s', (text, end, result) => {
  // The block starts at 9:00 on March 12 in each row and only its end varies. That end decides how
  // a reversed range is read: it is swapped for a block within one day, but runs into the next day
  // for one that already passes midnight.
  expect(tell(readTimeRange(text, span('03-12 09:00', end)))).toBe(result);
});

test('an untouched time keeps its instant where the clock reads it twice', () => {
  // The explicit offset picks the second 1:30 of that night; parsing the bare clock time would
  // give the first, an hour earlier.
  const block = { start: at('2030-11-03T00:30'), end: moment.tz('2030-11-03T01:30:00-05:00', NEW_YORK) };
  expect(blockTimesDiffer(readTimeRange(getBlockDisplayTime(block), block)!, block)).toBe(false);
});

test.each([
  ['03-12 09:45', '03-12 11:00', 1],
  ['03-12 09:50', '03-12 11:00', 0],
  ['03-12 10:00', '03-12 11:00', 0],
  ['03-13 09:00', '03-13 10:00', 0],
])('a block from %s to %s makes %i conflicts with one from 9 to 10', (from, to, count) => {
  const block = (id: number, time: Span): Block => ({ ...time, key: `${id}`, record: { id }, week: 0 });
  const own = block(1, span('03-12 09:00', '03-12 10:00'));
  // The block is in the list itself, to show that its own id keeps it from being counted. From
  // 9:45 one whole slot is shared before 10:00; from 9:50 the start rounds up to 10:00 and nothing
  // is left.
  expect(findBlockConflicts(own, [own, block(2, span(from, to))])).toHaveLength(count);
});

describe('gestures', () => {
  // Ninety-six quarter hours of 19 pixels each, and seven columns of 100 pixels. A press at y 762
  // gives minute 605, which falls to 600, or 10:00.
  const grid = { left: 0, top: 0, width: 700, height: 96 * 19 };
  const press = (clientX: number, clientY: number) =>
    startBlock(at('2030-03-10'), getSlotAt({ clientX, clientY }, grid));
  const hour = span('03-12 22:00', '03-12 23:00');
  const slot = (day: number, hours: number) => ({ day, minutes: hours * 60 });

  test.each([
    ['a press on the day of a clock change', press(50, 40 * 19 + 2), '03-10 10:00 to 03-10 10:15'],
    ['a press at the very bottom', press(699, 9999), '03-16 23:45 to 03-17 00:00'],
    ['drawing back into the block', growBlock(hour, 22.5 * 60, NEW_YORK), '03-12 22:00 to 03-12 23:00'],
    ['drawing past the practice’s midnight', growBlock(hour, 1440, 'America/Halifax'), tell(hour)],
    [
      'a move to another day',
      moveBlock(hour, slot(2, 22), slot(0, 9), NEW_YORK),
      '03-10 09:00 to 03-10 10:00',
    ],
    [
      'a move past midnight',
      moveBlock(hour, slot(2, 22), slot(2, 24), NEW_YORK),
      '03-12 23:00 to 03-13 00:00',
    ],
    [
      'an end pulled above the start',
      resizeBlock(hour, hour.start, 600, NEW_YORK),
      '03-12 22:00 to 03-12 22:15',
    ],
  ])('%s', (_, result, expected) => expect(tell(result)).toBe(expected));
});
