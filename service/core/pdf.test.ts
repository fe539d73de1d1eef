/*
 * Reads the finished file back as Latin-1, one character per byte, and cuts out the page's lines
 * to check how text is encoded, escaped and wrapped.
 */
import { expect, test } from 'vitest';
import { writePDF } from './pdf';

test.each([
  ['It’s “worse” – 1/2\tdose (a\\b) 😀', ['It\x92s \x93worse\x94 \x96 1/2 dose \\(a\\\\b\\) ?']],
  ['Any better?\n\nNo', ['Any better?', '', 'No']],
  ['x'.repeat(100), ['x'.repeat(90), 'x'.repeat(10)]],
])('the text %j is written whole', (text, written) => {
  const file = Buffer.from(writePDF('Summary', [text])).toString('latin1');
  const [, lines] = /11 Tf \((.*)\) Tj 0 -16 Td ET/.exec(file) ?? [];
  expect(lines?.split(') Tj 0 -16 Td (')).toEqual(written);
});
