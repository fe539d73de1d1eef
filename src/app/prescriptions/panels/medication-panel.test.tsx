import { afterEach, expect, it } from 'vitest';
import { press } from '@/app/kit/for-tests';
import { showWithService, until } from '@/app/people/for-tests';
import { MedicationPanel } from './medication-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

/** The desk's panel of a finished visit with one saved order, whose patient has no pharmacy. */
async function showPanel(role: string) {
  shown = await showWithService({}, 'desktop');
  const saved = { id: 5, visit_id: 10, drug_name: 'Amoxicillin', strength: '250 mg', status: 'Entered' };
  await shown.write({
    users: [{ id: 1, email: 'someone@example.test', role }],
    visits: [{ id: 10, state: 'completed' }],
    session: {
      masterUserID: 1,
      currentUserID: 1,
      currentlySelectedVisitID: 10,
      visit: { visitID: 10, prescription: { savedPrescription: [saved], listState: 'current' } },
    },
  });
  await shown.show(<MedicationPanel />);
  expect(shown.page.textContent).toContain('Amoxicillin');
}

const find = (testID: string) => shown.page.querySelector(`[data-testid=${testID}]`);

it.each([
  ['physician', ['addMedicationSupply', 'submitAllPrescription', 'prescriptionEditBtn']],
  ['visit_manager', []],
  ['scheduler', []],
])('of what writes and sends prescriptions, a %s is offered %j', async (role, offered) => {
  await showPanel(role);
  const buttons = ['addMedicationSupply', 'submitAllPrescription', 'prescriptionEditBtn'];
  expect(buttons.filter(find)).toEqual(offered);
});

it.each([
  ['there is none', null, 'Please select a pharmacy'],
  ['it has closed', { id: 1, dosespot_pharmacy_id: 7001, active: false }, /no longer active/],
])('asks for a pharmacy before an order is filled in, not after, where %s', async (_name, pharmacy, text) => {
  await showPanel('physician');
  await shown.write({ session: { visit: { pharmacy } } });
  await press(find('addMedicationSupply')!);
  await until(() => expect(document.body.textContent).toMatch(text));
  expect(find('cancelEditRX')).toBeNull();

  await shown.write({
    session: { visit: { pharmacy: { id: 2, dosespot_pharmacy_id: 7002, active: true } } },
  });
  await press(find('addMedicationSupply')!);
  await until(() => expect(find('cancelEditRX')).not.toBeNull());
});
