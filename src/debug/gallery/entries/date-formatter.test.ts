/*
 * Feeds whole strings through a new formatter; the caret stub returns its value, so `execute`
 * yields the plain text to compare.
 */
import { expect, it } from 'vitest';
import { dateFormatter } from './date-formatter';

it.each([
  ['12', '12'],
  ['122', '12/2'],
  ['1/', '01/'],
  ['/ /', ' '],
  ['1/2/1980', '01/02/1980'],
  ['12//', '12/'],
  ['1225198099', '12/25/1980'],
])('shapes "%s" as "%s"', (typed, shown) => {
  const engine = dateFormatter.create({ setCaretPos: (value) => value });
  expect(engine.execute(typed, 'format', { update: true })).toBe(shown);
});
