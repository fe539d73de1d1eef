import { expect, it } from 'vitest';
import type { HealthDocument } from '@/store';
import { mergeHealthDocument } from './merge-health-document';
import { findUndone } from './undone-changes';

const SAVED = 1_000_000;
const allergies = (...items: string[]): HealthDocument => ({ phh: { allergies: items } });
const answers = (plan: string, exam: string): HealthDocument => ({
  chart: [
    { label: 'Plan', value: plan },
    { label: 'Exam', value: exam },
  ],
});
const order = (id: number, dose: string): HealthDocument => ({ prescriptions: [{ id, dose }] as never });

interface Case {
  /** The document before the first save of this device, and after each. */
  versions: HealthDocument[];
  found: HealthDocument;
  /** As it then reads; as it was found where nothing is said. */
  result?: HealthDocument;
}

/** With the time when the list was changed, in seconds since this device's save. */
const changedAt = (seconds: number, document: HealthDocument): HealthDocument => ({
  ...document,
  meta: { phh: { allergies: { updated_at: SAVED + seconds * 1000 } } },
});

it.each<[string, Case]>([
  [
    'an addition',
    {
      versions: [allergies('Latex'), allergies('Latex', 'Nuts')],
      found: allergies('Latex'),
      result: allergies('Latex', 'Nuts'),
    },
  ],
  [
    'an addition to a list that a colleague has added to as well',
    {
      versions: [allergies(), allergies('Nuts')],
      found: allergies('Milk'),
      result: allergies('Milk', 'Nuts'),
    },
  ],
  [
    'a removal',
    {
      versions: [allergies('Latex', 'Nuts'), allergies('Latex')],
      found: allergies('Latex', 'Nuts'),
      result: allergies('Latex'),
    },
  ],
  [
    'nothing that was taken back here',
    { versions: [allergies(), allergies('Nuts'), allergies()], found: allergies() },
  ],
  [
    'one of two answers',
    {
      versions: [answers('', ''), answers('Rest', '')],
      found: answers('', 'Clear'),
      result: answers('Rest', 'Clear'),
    },
  ],
  [
    "no answer over a colleague's",
    { versions: [answers('', ''), answers('Rest', '')], found: answers('Fluids', '') },
  ],
  [
    'no answer under a signature',
    {
      versions: [answers('', ''), answers('Rest', '')],
      found: { ...answers('', ''), chartSigner: { npi: '1' } },
    },
  ],
  [
    'a signature with what was signed',
    {
      versions: [answers('', ''), { ...answers('Rest', ''), chartSigner: { npi: '1' } }],
      found: answers('', ''),
      result: { ...answers('Rest', ''), chartSigner: { npi: '1' } },
    },
  ],
  [
    'the dose of an order',
    { versions: [order(4, '1'), order(4, '2')], found: order(4, '1'), result: order(4, '2') },
  ],
  [
    'no unit without its number',
    {
      versions: [{ vitals: { height: 150, heightUnit: 'cm' } }, { vitals: { height: 60, heightUnit: 'in' } }],
      found: { vitals: { height: 160, heightUnit: 'cm' } },
    },
  ],
  [
    'an addition to a list that a colleague had read before',
    {
      versions: [allergies('Latex'), allergies('Latex', 'Nuts')],
      found: changedAt(-5, allergies('Latex', 'Milk')),
      result: allergies('Latex', 'Milk', 'Nuts'),
    },
  ],
  [
    'nothing that a colleague has taken back',
    { versions: [allergies('Latex'), allergies('Latex', 'Nuts')], found: changedAt(5, allergies('Latex')) },
  ],
])('makes again %s', (_name, { versions, found, result = found }) => {
  const saves = versions
    .slice(1)
    .map((version, index) => ({ before: versions[index]!, after: version, at: SAVED }));
  const changes = findUndone(found, saves);
  const { meta, ...restored } = mergeHealthDocument(found, changes, { skipMerge: { prescriptions: true } });
  const { meta: _, ...expected } = result;
  expect(restored).toEqual(expected);
  if (result === found) expect(changes).toEqual({});
});
