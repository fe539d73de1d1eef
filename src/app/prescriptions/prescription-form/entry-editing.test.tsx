/*
 * Drives EntryEditing through a bare component, with fixed replies in place of the service, by
 * calling its change handlers and reading the state they leave.
 */
import { act } from 'react';
import { afterEach, expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { componentFactory } from '@/framework';
import { EntryEditing } from './entry-editing';

const Editor = componentFactory('Editor', ({ Parent }) => class Editor extends Parent {}, {
  mixins: [EntryEditing],
});

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

it('leaves the strength of another drug to be chosen, also where it comes in the former one’s', async () => {
  shown = await showWithService({
    rarezeAPI: {
      doseSpotGetMedicationStrength: async () => ['250 mg', '500 mg'],
      doseSpotSelectMedication: async () => ({ schedule: '0' }),
    },
  });
  // The drug lookups send the id of the visit in state, so one must be selected before a handler
  // runs.
  await shown.write({
    visits: [{ id: 10 }],
    session: { currentlySelectedVisitID: 10, visit: { visitID: 10 } },
  });
  let editor!: InstanceType<typeof Editor>;
  await shown.show(
    <Editor
      medicationMode
      ref={(one) => {
        // React calls the ref with null on unmounting; the last instance is kept.
        if (one) editor = one;
      }}
    />,
  );
  await act(() => editor.onMedicationChange('Amoxicillin'));
  await act(() => editor.onStrengthSelect('500 mg'));
  // This depends on the verdict only because of medicationMode; without it the answer is true
  // whatever the entry holds.
  expect(editor.hasAllowedPrescription()).toBe(true);

  await act(() => editor.onMedicationChange('Azithromycin'));
  expect(editor.state.entry).toMatchObject({ medicationName: 'Azithromycin', strength: '' });
  expect(editor.hasAllowedPrescription()).toBe(false);
});
