/*
 * Checks how a list's order holds together while pages and records arrive, with orders and items
 * built from bare ids. An order from startOrder is extended by addPage, turned into rows by
 * listRows, compared with changed items by differsFrom and spread over sections by groupRows. The
 * `read` helper reduces rows to ids, so that an awaited row shows up as a mark in its place.
 */
import { describe, expect, it } from 'vitest';
import {
  AwaitedItem,
  addPage,
  differsFrom,
  groupRows,
  type ListOrder,
  listRows,
  startOrder,
} from './list-order';

/**
 * Both ends are included: upTo(3) gives 1, 2, 3.
 */
const upTo = (last: number, first = 1) => Array.from({ length: last - first + 1 }, (_, at) => first + at);
const items = (ids: readonly number[]) => Object.fromEntries(ids.map((id) => [id, { id }]));
/** The rows' ids, and "?" for those who are awaited. */
const read = (order: ListOrder, stored: readonly number[]) =>
  listRows(order, items(stored)).map((row) =>
    row instanceof AwaitedItem ? '?' : (row as { id: number }).id,
  );

describe('a page', () => {
  const two = startOrder({ offset: 0, limit: 4, ids: [1, 2, 3, 4] });
  // Records 1 and 3 are known, so 5 and 6 are the unread ones.
  const named = startOrder({ offset: 0, limit: 4, ids: [1, 5, 6, 3] }, items([1, 3]));
  // One id for four places: the reach is 4, so a page at offset 4 is joined on at index 1, where
  // the ids end.
  const short = startOrder({ offset: 0, limit: 4, ids: [1] });
  const long = startOrder({ offset: 0, limit: 2, ids: [9, 1, 2] });

  it.each<[string, ListOrder, number, number[], number[], boolean]>([
    ['goes on', two, 4, [5, 6], [1, 2, 3, 4, 5, 6], true],
    ['goes on after one that lacked some', short, 4, [2], [1, 2], true],
    ['goes on after one that began with more', long, 2, [3], [9, 1, 2, 3], true],
    ['names somebody again: others came before them', two, 4, [4, 5], [1, 2, 3, 4, 5], false],
    ['reads those who were only named', named, 0, [1, 5], [1, 5, 6, 3], true],
    ['finds somebody else in their place', named, 0, [1, 6], [1, 6, 3], false],
    ['finds nobody any more', named, 2, [], [1, 5], false],
  ])('%s', (_, order, offset, ids, expected, fits) => {
    const next = addPage(order, { offset, limit: 2, ids });
    expect([next.order.ids, next.fits]).toEqual([expected, fits]);
    // With a reach of 4, a page at offset 4 raises it to 6, while one read again at offset 0
    // leaves it at 4.
    expect(next.order.reach).toBe(Math.max(order.reach, offset + 2));
  });
});

it('keeps the room of those whose records are still to be read, and no others', () => {
  // The second 3 is dropped, and the text '1' still finds the item stored under the number 1.
  const order = startOrder({ offset: 0, limit: 20, ids: [3, '1', 3, 2] }, items([1]));
  expect(read(order, [1])).toEqual(['?', 1, '?']);
  // An item for 4 exists, but the order doesn't name it, so it gets no row.
  expect(read(order, [1, 2, 3, 4])).toEqual([3, 1, 2]);
  // Record 3 was read, but isn't among the items: a list may leave records out.
  expect(read(addPage(order, { offset: 0, limit: 20, ids: [3, 1, 2] }).order, [1, 2])).toEqual([1, 2]);
});

it.each([
  ['nothing happened', upTo(3), upTo(3), false],
  ['a page brought whom the service had named', [1], upTo(3), false],
  ['somebody came', upTo(3), upTo(4), true],
  ['somebody left', upTo(3), upTo(2), true],
  ['somebody else left', upTo(4), upTo(3), false],
])('when %s, the service is asked again: %j → %j, %s', (_, before, now, expected) => {
  // The order names 1 to 3 in each case. When 4 leaves, nothing changes for it, since 4 was never
  // named.
  expect(differsFrom(upTo(3), items(before), items(now), () => false)).toBe(expected);
});

it('asks again when somebody may have moved', () => {
  // hasMoved is asked only about ids found both before and now, hence the same single item on both
  // sides.
  expect(differsFrom(upTo(3), items([1]), items([1]), () => true)).toBe(true);
});

it('keeps an awaited row behind the one before it, whatever section that is in', () => {
  // The first has no item before it and so needs a section of its own, without a title. The third
  // follows 'a2', which puts it in section a although 'b1' came earlier in the rows.
  const [first, second, third] = [7, 8, 9].map((id, place) => new AwaitedItem(id, place));
  const rows = [first, 'a1', second, 'b1', 'a2', third];
  const byLetter = (all: readonly unknown[]) =>
    ['a', 'b'].map((title) => ({ title, data: all.filter((item) => String(item).startsWith(title)) }));
  expect(groupRows(rows, byLetter)).toEqual([
    { data: [first] },
    { title: 'a', data: ['a1', second, 'a2', third] },
    { title: 'b', data: ['b1'] },
  ]);
});
