/*
 * These tests run the list fragment against a fake health service and an in-memory store with two
 * patients. showAllergies sets the shared starting point: patient 1 is selected and Penicillin is
 * on the screen. Each test then changes what the service answers or what the store holds, and
 * selects, presses or types as a user would. The themes are switching between patients, merging a
 * save with what others stored, and telling kinds of empty lists apart.
 */
import { act } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { findByText, pass, press, type } from '@/app/kit/for-tests';
import { inputOf, showWithService, until } from '@/app/people/for-tests';
import type { HealthDocument } from '@/store';
import { createResolvable } from '@/utils';
import { MedicalChartFragment } from './medical-chart-fragment';

/**
 * Assigned by showAllergies and closed after each test, so a test has to call showAllergies before
 * it uses shown, select or the screen.
 */
let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

const allergicTo = (...allergies: string[]): HealthDocument => ({ phh: { allergies } });
const select = (id: number) => shown.write({ session: { visit: { visitID: id, patientID: id } } });
const screenText = () => document.body.textContent;

/** Shows the first of two patients, who is allergic to penicillin. */
async function showAllergies(view: 'phone' | 'desktop' = 'desktop') {
  // Loading is needed every time by default, so selecting a patient asks getPHIDocument. Tests
  // replace its answer through the mock.
  const vault = {
    phiDocumentNeedsLoading: () => true,
    getPHIDocument: vi.fn(async () => allergicTo('Penicillin')),
    updatePHIDocument: vi.fn(),
  };
  shown = await showWithService({ vozezaAPI: vault }, view);
  // The ids have to line up: user 1 points to record "patient1" through vault_health_doc_id, and
  // visit 1 points back to user 1.
  await shown.write({
    users: [1, 2].map((id) => ({ id, email: `${id}@x.test`, vault_health_doc_id: `patient${id}` })),
    visits: [1, 2].map((id) => ({ id, patient_id: id })),
    phi: [1, 2].map((id) => ({ id: `patient${id}`, vaultID: 'vault' })),
  });
  await select(1);
  await shown.show(
    <MedicalChartFragment
      readOnly={false}
      dataKey="allergies"
      itemName="Allergy"
      itemNamePlural="Allergies"
    />,
  );
  await until(() => findByText('Penicillin'));
  return vault;
}

it('a list that could not be loaded says so, shows nothing of the person before and cannot be edited', async () => {
  const vault = await showAllergies();
  vault.getPHIDocument.mockRejectedValue(new Error('Down'));
  await select(2);
  await until(() => findByText('Try again'));
  expect(screenText()).not.toMatch(/Penicillin|No known|Edit/i);
  // The rejection above stays in force until this line, so only the retry can succeed.
  vault.getPHIDocument.mockResolvedValue(allergicTo('Latex'));
  await press('Try again');
  await until(() => findByText('Latex'));
});

it.each([
  ['none', ['none'], 'No known allergies'],
  ['some, and not which', [], 'Yes, but none listed yet'],
  ['nothing so far', undefined, 'Not answered yet'],
])('tells a patient who has answered %s from others', async (_name, allergies, text) => {
  const vault = await showAllergies();
  const document: HealthDocument = { phh: { allergies } };
  vault.getPHIDocument.mockResolvedValue(document);
  // The store's copy and the service's answer agree here, so the text depends on the answer alone
  // and not on which of the two is read.
  await shown.write({ phi: [{ id: 'patient2', vaultID: 'vault', document }] });
  await select(2);
  await until(() => findByText(text));
});

it('an emptied list is stored as the answer that there are none, whoever was asked', async () => {
  const vault = await showAllergies('phone');
  let stored = allergicTo('Penicillin');
  // The mock applies the change to the stored document, so the test sees the result of the merge
  // and not just the selection.
  vault.updatePHIDocument.mockImplementation(async (_reader, _record, change) => {
    stored = change(stored);
  });
  await press('Edit');
  await press(document.querySelector('[data-testid=PenicillinRemove]')!);
  findByText('0 ALLERGIES');
  // On a phone the save button reads "Next", as neither a caption of its own nor the account flow
  // is given.
  await press('Next');
  await until(() => expect(stored).toEqual(allergicTo('none')));
});

it('a list that is opened again shows what was entered elsewhere meanwhile, however fresh the copy is', async () => {
  const vault = await showAllergies();
  // Only a forced load passes. The store says "none" for patient 2 and the service says
  // Penicillin, so the fresh copy alone would not do.
  const isForced = (_reader: unknown, _record: unknown, options?: { force?: boolean }) =>
    options?.force === true;
  Object.assign(vault, { phiDocumentNeedsLoading: isForced });
  await shown.write({ phi: [{ id: 'patient2', vaultID: 'vault', document: allergicTo('none') }] });
  await select(2);
  await until(() => findByText('Penicillin'));
});

it('drops a late answer about the person before', async () => {
  const vault = await showAllergies();
  const late = createResolvable<HealthDocument>();
  vault.getPHIDocument.mockReturnValueOnce(late);
  await select(2);
  // The pending answer must be taken by patient 2's load before patient 1 is selected again.
  // Otherwise patient 1 would get it. The first call was made in showAllergies.
  await until(() => expect(vault.getPHIDocument).toHaveBeenCalledTimes(2));
  await select(1);
  await until(() => findByText('Penicillin'));
  await act(async () => late.resolve(allergicTo('Latex')));
  await pass();
  findByText('Penicillin');
});

it('keeps an entry that somebody else has added since the list was loaded', async () => {
  const vault = await showAllergies();
  let written: HealthDocument | undefined;
  // Latex was stored by somebody else after this screen had loaded Penicillin alone.
  const stored = allergicTo('Latex', 'Penicillin');
  vault.updatePHIDocument.mockImplementation(async (_reader, _record, change) => {
    written = change(stored);
  });
  await press('Edit');
  await press(document.querySelector('[data-testid=PenicillinRemove]')!);
  // Sulfa is typed but not added with the icon, so the test also covers that saving takes it
  // along.
  await type(inputOf('listInput'), 'Sulfa');
  await press('Save');
  await until(() => findByText('Latex'));
  expect(written).toEqual(allergicTo('Sulfa', 'Latex'));
});

it('shows what others have added once any screen has read it, but leaves an open editor alone', async () => {
  await showAllergies();
  const read = (...allergies: string[]) =>
    shown.write({ phi: [{ id: 'patient1', vaultID: 'vault', document: allergicTo(...allergies) }] });
  await read('Latex', 'Penicillin');
  await until(() => findByText('Latex'));
  await press('Edit');
  // This reaches the store while the editor is open, and must not replace the list being edited.
  await read('Sulfa');
  await pass();
  expect(screenText()).toMatch(/Latex.*Penicillin/);
});
