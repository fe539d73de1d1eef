/*
 * Checks how changes go into a stored health document, how they are stamped, and how documents are
 * written for the wire and read from it. A table of cases runs through `mergeHealthDocument` with
 * `meta` set aside; the test after it looks at `meta` alone. The last two tests go through the
 * codec, first there and back and then with texts made by hand.
 */
import { expect, test, vi } from 'vitest';
import type { HealthDocument } from '@/store';
import {
  encodeDocument,
  type HealthDocumentChanges,
  type MergeOptions,
  mergeHealthDocument,
  parseDocument,
} from '.';

const NOW = Date.parse('2030-01-07');
// Without fake timers this replaces the date alone, which then stands still, so stamps can be
// compared with NOW exactly.
vi.setSystemTime(NOW);

/**
 * The first member completes the test's name, and `after` is the result without its `meta`. In the
 * changed prescription the id "12" is parsed to 12, so the stored order 12 leaves its place and
 * the change goes to the end behind 11. Its `dose: null` stays while `unit: undefined` is dropped,
 * as the final deep copy passes over undefined members.
 */
const cases: [
  what: string,
  before: HealthDocument,
  changes: HealthDocumentChanges,
  after: object,
  options?: MergeOptions,
][] = [
  [
    'the chart as a whole',
    { chart: [{ name: 'a' }, { name: 'b' }] },
    { chart: [{ name: 'c' }] },
    { chart: [{ name: 'c' }] },
  ],
  [
    'a member without a value by taking it out, and a list within a record as a whole',
    {
      attestations: { signature: { value: 'a' } },
      chart_codes: { icd: [{ code: 'A' }, { code: 'B' }], cpt: [] },
    },
    { attestations: { signature: undefined }, chart_codes: { icd: [{ code: 'B' }] } },
    { attestations: {}, chart_codes: { icd: [{ code: 'B' }], cpt: [] } },
  ],
  [
    'records member by member',
    { findings: { pulse: 60, at: { x: 1 } } },
    { findings: { at: { y: 2 } } },
    { findings: { pulse: 60, at: { x: 1, y: 2 } } },
  ],
  [
    'history one level deep',
    { phh: { a: { x: 1 }, b: 1 } },
    { phh: { a: { y: 2 } } },
    { phh: { a: { y: 2 }, b: 1 } },
  ],
  [
    'dates in answers',
    {},
    {
      phh: {
        questions: [
          { kind: 'date', value: new Date(2020, 1, 29) },
          { kind: 'date', value: 'unsure' },
        ],
      },
    },
    {
      phh: {
        questions: [
          { kind: 'date', value: '02/29/2020' },
          { kind: 'date', value: 'unsure' },
        ],
      },
    },
  ],
  [
    'no insurance',
    { insurance: { plan: 'x' } },
    { insurance: { no_insurance: true, plan: 'y' } },
    { insurance: { no_insurance: true } },
  ],
  [
    'insurance taken away',
    { insurance: { plan: 'x' } },
    { insurance: null },
    { insurance: { no_insurance: true } },
  ],
  [
    'insurance',
    { insurance: { plan: 'x' } },
    { insurance: { dob: new Date(2020, 1, 29) } },
    { insurance: { plan: 'x', dob: '02/29/2020' } },
  ],
  [
    'other insurance',
    { insurance: { plan: 'x' } },
    { insurance: { id: 1 } },
    { insurance: { id: 1 } },
    { skipMerge: { insurance: true } },
  ],
  [
    'a changed prescription',
    { prescriptions: [{ id: 12 }, { id: 11 }] },
    { prescriptions: { id: '12', dose: null, unit: undefined } },
    { prescriptions: [{ id: 11 }, { id: '12', dose: null }] },
  ],
  [
    'a deleted prescription',
    { prescriptions: [{ id: 11 }, { id: 12 }] },
    { prescriptions: { id: 12 } },
    { prescriptions: [{ id: 11 }] },
    { delete: true },
  ],
];

test.each(cases)('merges %s', (_what, before, changes, after, options) => {
  // Taken before the merge, since a copy made afterwards would hide a change to the inputs.
  const copies = [structuredClone(before), structuredClone(changes)];
  const { meta, ...merged } = mergeHealthDocument(before, changes, options);
  // Strict, as a looser comparison would take a member set to undefined for one that is gone.
  expect(merged).toStrictEqual(after);
  expect([before, changes]).toEqual(copies);
});

test('stamps what has changed, where it is, with time and author', () => {
  const before = { a: 1, list: [1, 2], part: { x: 1, y: 2 }, meta: { part: { y: { updated_at: 1 } } } };
  const changes = { a: 1, list: [2, 1], part: { x: 3, y: 2 }, meta: 'ignored' };
  const stamp = { updated_at: NOW, updated_by: 5 };
  // `b` is the same and gets no stamp, while `list` has become shorter. Without a user the stamps
  // carry no `updated_by`, and the old stamp of `part.y` stays.
  expect(mergeHealthDocument({ ...before, b: 1 }, { b: 1, list: [1] }, {}, null).meta).toEqual({
    part: { y: { updated_at: 1 } },
    updated_at: NOW,
    list: { updated_at: NOW },
  });
  // A list in another order counts as unchanged, so the old `meta` comes back without even a new
  // time at the top.
  expect(mergeHealthDocument(before, { a: 1, list: [2, 1] }, {}, { id: 5 }).meta).toEqual(before.meta);
  const { meta: _, ...parts } = changes;
  // Only `part.x` differs, 1 against 3. The stamp goes on `x`, on `part` around it and on the
  // document, while `y` keeps its older one.
  expect(mergeHealthDocument(before, parts, {}, { id: 5 }).meta).toEqual({
    ...stamp,
    part: { ...stamp, x: stamp, y: { updated_at: 1 } },
  });
});

test('documents pass the wire whole', () => {
  // Holds characters beyond Latin-1, which btoa refuses, and a percent sign, which must not be
  // taken for an escape on the way back.
  const document = { text: 'a /é😀%', list: ['x', 1, null], 'Größe – 大': { deep: 'ü' }, at: new Date(0) };
  const encoded = encodeDocument(document);
  expect(atob(encoded)).toContain('"text":"a%20%2F%C3%A9%F0%9F%98%80%25"');
  expect(atob(encoded)).toMatch(/"__cr":1}$/);
  // JSON has no dates, so `at` comes back as ISO text. The `__cr` mark isn't part of what is read.
  expect(parseDocument(encoded)).toEqual({ ...document, at: '1970-01-01T00:00:00.000Z' });
  // A text cut in the middle of a character is saved all the same.
  expect(parseDocument(encodeDocument({ note: 'cut \ud83d' }))).toEqual({ note: 'cut \ufffd' });
});

// Without the `__cr` mark, %E9 and %u2013 are read as single characters and a lone percent sign
// stays. With it, wherever it stands, %C3%A9 is one character in UTF-8. The second text also has
// the URL alphabet and no padding. In the third, `policy_holder_dob` is cut to its day, while
// `last` keeps its time.
test.each([
  ['', {}],
  [btoa('{"a":"caf%E9 %u2013 50%","b":1}'), { a: 'café – 50%', b: 1 }],
  [
    btoa('{"__cr" : 1,"a":"%C3%A9+"}').replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, ''),
    { a: 'é+' },
  ],
  [
    btoa(
      '{"insurance":{"policy_holder_dob":"1986-01-12T07%3A00%3A00.000Z","last":"1986-01-12T07%3A00"},"__cr":1}',
    ),
    { insurance: { policy_holder_dob: '1986-01-12', last: '1986-01-12T07:00' } },
  ],
])('reads %s', (encoded, document) => {
  expect(parseDocument(encoded)).toEqual(document);
});
