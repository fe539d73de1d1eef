/*
 * Checks that changes saved by this device are put back into a document that a colleague's save
 * has written over. The cases list versions of a document, which `savesOf` turns into a chain of
 * named saves; `restore` then gets the colleague's document together with that chain. The names
 * under `meta.saves` decide which saves are still missing, so the later tests build documents on
 * top of earlier saves. A spy stands in for the message to the person whose change stays out.
 */
import { expect, it, vi } from 'vitest';
import type { HealthDocument } from '@/store';
import { nameSave, type OwnSave, restore, saysMore } from './undone-changes';

/**
 * Plain strings have neither label nor id, so the items are told apart by their JSON text.
 */
const allergies = (...items: string[]): HealthDocument => ({ phh: { allergies: items } });
/**
 * Answers are matched by label, so each can be carried without the other.
 */
const answers = (plan: string, exam: string): HealthDocument => ({
  chart: [
    { label: 'Plan', value: plan },
    { label: 'Exam', value: exam },
  ],
});
/**
 * Orders are matched by id, and a changed order is then taken or left as a whole.
 */
const order = (id: number, dose: string): HealthDocument => ({ prescriptions: [{ id, dose }] as never });

interface Case {
  /** The document before the first save of this device, and after each. */
  versions: HealthDocument[];
  /** What a colleague has made of the first version. */
  found: HealthDocument;
  /** As it then reads; as it was found where nothing is said. */
  result?: HealthDocument;
  /** Whether the person hears that their change stays out. */
  isLeftOut?: boolean;
}

/** What this device saved, version by version. */
const savesOf = ([first, ...others]: HealthDocument[], onLeftOut?: () => void): OwnSave[] => {
  // Moves on with each version, so a save starts from the named result of the one before and
  // `meta.saves` grows along the chain.
  let before = first!;
  return others.map((version) => {
    // The versions are written without `meta`, so that of the save before is handed on. The random
    // name keeps saves of separate chains apart.
    const after = nameSave({ ...version, meta: before['meta'] }, String(Math.random()));
    const save = { before, after, onLeftOut };
    before = after;
    return save;
  });
};

// For the list that both added to, Milk is the same before and after here and stays as found; Nuts
// is missing in both `found` and `before`, so it is taken from `after`. The height shows the
// opposite: 160 cm is no longer the 150 cm that the change started from, so the whole of `vitals`
// stays and 160 never meets "in".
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
    'the first answer in a chart that a colleague has begun as well',
    {
      versions: [{}, answers('Rest', '')],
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
      isLeftOut: true,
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
    "a signature without a colleague's late words under it",
    {
      versions: [answers('Rest', ''), { ...answers('Rest', ''), chartSigner: { npi: '1' } }],
      found: { ...answers('Rest', 'Late'), remark: 'Theirs' },
      result: { ...answers('Rest', ''), chartSigner: { npi: '1' }, remark: 'Theirs' },
    },
  ],
])('makes again %s', (_name, { versions, found, result = found, isLeftOut = false }) => {
  const onLeftOut = vi.fn();
  const saves = savesOf(versions, onLeftOut);
  // Two looks at the same document must read alike, though `restore` drops `onLeftOut` from a save
  // once it was called. The names are random, so `meta` need only be there. Parts that come back
  // as undefined count as absent here.
  for (const _look of [1, 2]) expect(restore(found, saves)).toEqual({ ...result, meta: expect.anything() });
  expect(onLeftOut).toHaveBeenCalledTimes(isLeftOut ? 1 : 0);
});

it('leaves alone what was made from the save, such as a change that a colleague has taken back', () => {
  const saves = savesOf([allergies('Latex'), allergies('Latex', 'Nuts')]);
  // Built on the save's own result, so its `meta.saves` holds this device's name as well as
  // "theirs".
  const theirs = nameSave({ ...saves[0]!.after, ...allergies('Latex') }, 'theirs');
  // With no save missing, the very same object comes back, which `toBe` proves.
  expect(restore(theirs, saves)).toBe(theirs);
});

it('tells the author of words that come out from under a signature', () => {
  const onLeftOut = vi.fn();
  const first = answers('Rest', '');
  const signing = savesOf([first, { ...first, chartSigner: { npi: '1' } }]);
  // Both chains start from the same document but know nothing of each other, like two devices.
  const writing = savesOf([first, answers('Rest', 'Late')], onLeftOut);
  // The signature brings back the chart as it was signed, without "Late". It also sets
  // `meta.saves` to the names of the signing chain, so the writing save counts as missing again.
  const signed = restore(writing[0]!.after, signing);
  // The late words can't go back under the signature, so apart from `meta` nothing differs from
  // the signed document.
  expect(saysMore(restore(signed, writing), signed)).toBe(false);
  expect(onLeftOut).toHaveBeenCalledOnce();
});
