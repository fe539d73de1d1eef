import { act } from 'react';
import { afterEach, expect, it } from 'vitest';
import type { PrescriptionEntry, PrescriptionFavorite } from '@/api';
import { showWithService } from '@/app/people/for-tests';
import { componentFactory } from '@/framework';
import { EntryEditing } from './entry-editing';

const Editor = componentFactory('Editor', ({ Parent }) => class Editor extends Parent {}, {
  mixins: [EntryEditing],
});

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

const [TABLET, PACKET] = [26, 21];
const STEPS = 'Two today, then one a day with food.';

it.each<[string, Partial<PrescriptionFavorite>, Partial<PrescriptionEntry>[], string]>([
  [
    'stay as typed when it gets the frequency and dose that it lacks',
    {},
    [{ frequency: '(qd) Every day' }, { dose: '1' }],
    STEPS,
  ],
  [
    'stay as typed when only the unit of a free schedule changes',
    { frequency: 'As Directed' },
    [{ dispenseUnitID: PACKET }],
    STEPS,
  ],
  [
    'tell no former dose',
    { frequency: '(qd) Every day', dose: 1 },
    [{ dose: '2' }],
    'Use 2 Tablets every day.',
  ],
  [
    'follow the schedule where the form once wrote them',
    { instructions: 'Use 1 Tablet twice a day.' },
    [{ frequency: '(qd) Every day' }, { dose: '2' }],
    'Use 2 Tablets every day.',
  ],
])('the directions of a favourite %s', async (_case, schedule, changes, directions) => {
  shown = await showWithService({ rarezeAPI: {} });
  let editor!: InstanceType<typeof Editor>;
  await shown.show(
    <Editor
      medicationMode
      ref={(one) => {
        if (one) editor = one;
      }}
    />,
  );
  const favorite = { name: 'Prednisone', dispense_unit_id: TABLET, instructions: STEPS, ...schedule };
  await act(() => editor.populateFields(favorite));
  for (const change of changes) await act(async () => editor.changeEntry(change));
  expect(editor.state.entry.directionsToPatient).toBe(directions);
});
