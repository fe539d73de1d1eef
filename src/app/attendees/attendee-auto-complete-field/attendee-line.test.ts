/*
 * Pins down the line notation in three tables: reshaping while typing, reading a record, and
 * writing one back.
 */
import { expect, test } from 'vitest';
import { readLine, shapeLine, writeLine } from './attendee-line';

// Caret positions count from the end, where -1 is the end itself. In "Ann Lee (email)", -7 stands
// before the "e" and -2 before the closing parenthesis, so the prompt is selected.
test.each([
  ['- Ann', '', 'Ann', -1],
  ['Émile  ', 'Émile', 'Émile ', -1],
  ['Ann Lee ', 'Ann Lee', 'Ann Lee (email)', [-7, -2]],
  ['Ann Lee (a)', 'Ann Lee (email)', 'Ann Lee (a)', -2],
  ['Ann Lee a@b.co more', '', 'Ann Lee (a@b.co)', -2],
  ['Ann Lee ()', 'Ann Lee (a)', 'Ann Lee', -1],
])('"%s" typed after "%s" shows as "%s"', (typed, previous, text, caret) => {
  expect(shapeLine(typed, previous)).toEqual({ text, caret });
});

test.each([
  ['ann.lee+x@mail.example.test', true],
  ['"ann"@bücher.de', true],
  ['email', false],
  ['ann..lee@example.test', false],
  ['ann@example.t', false],
  ['ann@-example.test', false],
])('%s makes a new attendee: %s', (email, isValid) => {
  const attendee = { id: null, first_name: 'Ann', last_name: 'Lee', full_name: 'Ann Lee', email };
  expect(readLine(`aNN lee (${email})`)).toEqual(isValid ? attendee : undefined);
});

// Only the first word of each name is written, and the address only for a null id.
test.each([
  [7, 'Mary Lee'],
  [null, 'Mary Lee (m@example.test)'],
])('an attendee with the id %s shows as "%s"', (id, line) => {
  expect(writeLine({ id, first_name: 'Mary Ann', last_name: 'Lee', email: 'm@example.test' })).toBe(line);
});
