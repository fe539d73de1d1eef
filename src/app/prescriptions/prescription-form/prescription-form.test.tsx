import { act } from 'react';
import { afterEach, expect, it } from 'vitest';
import { showWithService, until } from '@/app/people/for-tests';
import type { Prescription, PrescriptionSummary } from '@/store';
import { PrescriptionForm } from './prescription-form';

/** Of these drugs, each strength of each form has an id of its own. */
const IDS: Record<string, Record<string, number>> = {
  'Amoxicillin (oral - capsule)': { '250 mg': 1, '500 mg': 2 },
  'Amoxicillin (oral - tablet)': { '500 mg': 3 },
  'Azithromycin (oral - tablet)': { '250 mg': 4, '500 mg': 5 },
  'Oxycodone (oral - tablet)': { '500 mg': 6 },
};

/**
 * Set anew by each `showForm`, and used by tests that write to the store or read the toasts.
 */
let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

/**
 * With an order the form opens on it as a saved prescription; without one it starts a new
 * prescription. Order and summary both get the id 1, which ties them together.
 */
async function showForm(order?: Partial<Prescription>, summary?: Partial<PrescriptionSummary>) {
  const document = { prescriptions: summary ? [{ id: 1, ...summary }] : [] };
  shown = await showWithService({
    rarezeAPI: {
      // A name that isn't in `IDS` has no strengths. That is the case for the service's own name
      // of the saved drug, "Amoxicillin 500 mg tablet".
      doseSpotGetMedicationStrength: async ({ medication }: { medication: string }) =>
        Object.keys(IDS[medication] ?? {}),
      // Oxycodone is the controlled one: its schedule '2' isn't allowed, while '0' is.
      doseSpotSelectMedication: async ({
        medication,
        strength,
      }: {
        medication: string;
        strength: string;
      }) => ({
        lexi_gen_product_id: IDS[medication]![strength],
        schedule: medication.startsWith('Oxycodone') ? '2' : '0',
        dispense_unit_id: 26,
      }),
      doseSpotFavoritesQuickSearch: async () => [],
    },
    vozezaAPI: { getPHIDocument: async () => document },
  });
  const savedPrescription = order ? [{ id: 1, visit_id: 10, ...order }] : [];
  // Written before the form is shown, so that it finds its visit and order when it opens. The
  // visit's `health_doc_id` leads to the document with the summaries.
  await shown.write({
    visits: [{ id: 10, health_doc_id: 'd' }],
    phi: [{ id: 'd', vaultID: 'v', document }],
    session: {
      currentlySelectedVisitID: 10,
      visit: { visitID: 10, prescription: { savedPrescription, selectedPrescriptionID: order ? 1 : null } },
    },
  });
  let form!: InstanceType<typeof PrescriptionForm>;
  await shown.show(
    <PrescriptionForm
      medicationMode
      ref={(one) => {
        // React calls the ref with null when the form goes away; skipping that keeps the instance
        // for the test.
        if (one) form = one;
      }}
    />,
  );
  return form;
}

/**
 * The id '3' is that of the 500 mg tablet in `IDS`, given as text. The amount fits the directions:
 * 1 tablet × 10 days × 2 a day = 20.
 */
const SAVED = {
  drug_name: 'Amoxicillin 500 mg tablet',
  strength: '500 mg',
  lexi_gen_product_id: '3',
  dispense_unit: 'Tablet(s)',
  days_supply: 10,
  quantity: 20,
  instructions: 'Use 1 Tablet twice a day.',
};
/**
 * The same schedule as the directions of `SAVED`.
 */
const TWICE = { frequency: '(bid) Twice a day', dose: 1 };

// The last row is about a summary that belongs to another drug: the 500 mg capsule has the id 2,
// the order has 3. Its name, frequency and dose must not show, and typed directions reveal no
// schedule either, so both stay empty.
it.each([
  [
    'under the name that the drug search knows',
    { medication_name: 'Amoxicillin (oral - tablet)', ...TWICE },
    { medicationName: 'Amoxicillin (oral - tablet)', frequency: '(bid) Twice a day', dose: '1' },
  ],
  [
    'with the dose of its directions where it has no summary',
    undefined,
    { medicationName: SAVED.drug_name, frequency: '(bid) Twice a day', dose: '1' },
  ],
  [
    'under its own name where it was saved so',
    { medication_name: SAVED.drug_name, ...TWICE },
    { medicationName: SAVED.drug_name, frequency: '(bid) Twice a day', dose: '1' },
  ],
  [
    'without a dose where its directions were typed and the summary tells of another form of the drug',
    { medication_name: 'Amoxicillin (oral - capsule)', ...TWICE },
    { medicationName: SAVED.drug_name, frequency: '', dose: '' },
    'Use 1 Tablet for 7 days, then 2.',
  ],
])(
  'a saved order opens %s, and can be saved',
  async (_name, summary, entry, instructions = SAVED.instructions) => {
    const form = await showForm({ ...SAVED, instructions }, summary);
    // The drug is checked asynchronously after the form opens, so the test waits for the verdict
    // before it reads the entry.
    await until(() => expect(form.hasAllowedPrescription()).toBe(true));
    expect(form.state.entry).toMatchObject({ ...entry, strength: '500 mg', dispense: '20' });
  },
);

it('writes the directions until the provider types their own', async () => {
  const form = await showForm();
  await act(() => form.onMedicationChange('Amoxicillin (oral - tablet)'));
  await act(() => form.onStrengthSelect('500 mg'));
  // The async callback lets work that the change starts finish inside `act`.
  const change = (changes: object) => act(async () => form.changeEntry(changes));
  await change({ frequency: '(qd) Every day' });
  await change({ dose: '1' });
  expect(form.state.entry.directionsToPatient).toBe('Use 1 Tablet every day.');
  const directionsToPatient = 'Use 1 Tablet every day for 7 days, then 2 Tablets every day.';
  await change({ directionsToPatient });
  // The typed directions no longer match what the form would write, so a new dose must leave them
  // alone.
  await change({ dose: '2' });
  expect(form.state.entry).toMatchObject({ dose: '2', directionsToPatient });
});

it('tells the patient the new dose of a saved order', async () => {
  const form = await showForm(SAVED, { medication_name: 'Amoxicillin (oral - tablet)', ...TWICE });
  await until(() => expect(form.hasAllowedPrescription()).toBe(true));
  // The saved directions are exactly what the form writes, so they follow the dose. The amount
  // does too: 2 × 10 × 2 = 40.
  await act(async () => form.changeEntry({ dose: '2' }));
  expect(form.state.entry).toMatchObject({
    dispense: '40',
    directionsToPatient: 'Use 2 Tablets twice a day.',
  });
});

it('keeps a dose that is changed while the drug of a saved order is looked for', async () => {
  const form = await showForm(SAVED);
  await until(() => expect(form.hasAllowedPrescription()).toBe(true));
  const { entry, selectedPrescription } = form.state;
  await act(async () => {
    const medicationName = 'Amoxicillin (oral - capsule)';
    // Not awaited yet: the dose has to change while the lookup is still running. Awaiting here
    // would let the lookup finish first, and the test would prove nothing.
    const opened = form.openOrder(selectedPrescription!, { ...entry, medicationName });
    form.changeEntry({ dose: '2' });
    await opened;
  });
  expect(form.state.entry).toMatchObject({ dose: '2', directionsToPatient: 'Use 2 Tablets twice a day.' });
});

it('the same drug again changes nothing; another one keeps the strength where it comes in that, and is checked at once', async () => {
  const form = await showForm();
  await act(() => form.onMedicationChange('Amoxicillin (oral - capsule)'));
  await act(() => form.onStrengthSelect('500 mg'));
  expect(form.hasAllowedPrescription()).toBe(true);
  await act(async () => form.changeEntry({ dose: '2' }));
  // Picking the same drug again must not clear the dose or the verdict.
  await act(() => form.onMedicationChange('Amoxicillin (oral - capsule)'));
  expect(form.state).toMatchObject({ entry: { dose: '2' }, verdict: 'allowed' });
  // Oxycodone also comes in 500 mg, so the strength stays. The verdict must follow without another
  // choice of strength, or the old "allowed" would stand for the new drug.
  await act(() => form.onMedicationChange('Oxycodone (oral - tablet)'));
  expect(form.state).toMatchObject({ entry: { strength: '500 mg' }, verdict: 'controlled' });
});

it.each([
  ['no pharmacy', null, 'Please select a pharmacy'],
  ['a closed one', { id: 1, dosespot_pharmacy_id: 7001, active: false }, /no longer active/],
])('sends no new order to %s', async (_name, pharmacy, message) => {
  const form = await showForm();
  // Just the visit's pharmacy is replaced, after the form has opened.
  await shown.write({ session: { visit: { pharmacy } } });
  const owner = { visitID: 10, patientID: 2, practiceID: 3 };
  // False tells that no order was made. The comparison below also fixes the number of toasts at
  // one.
  expect(await form.onCreatePrescription(owner, {})).toBe(false);
  expect(shown.toasts).toMatchObject([{ message: expect.stringMatching(message) }]);
});
