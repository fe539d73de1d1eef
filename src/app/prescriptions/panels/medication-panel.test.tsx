import { afterEach, expect, it } from 'vitest';
import { showInApplication } from '@/app/kit/for-tests';
import { MedicationPanel } from './medication-panel';

let shown: Awaited<ReturnType<typeof showInApplication>>;
afterEach(() => shown.close());

it.each([
  ['physician', ['addMedicationSupply', 'submitAllPrescription', 'prescriptionEditBtn']],
  ['visit_manager', []],
  ['scheduler', []],
])('of what writes and sends prescriptions, a %s is offered %j', async (role, offered) => {
  shown = await showInApplication(undefined, { view: 'desktop' });
  const saved = { id: 5, visit_id: 10, drug_name: 'Amoxicillin', strength: '250 mg', status: 'Entered' };
  await shown.store.multiDispatchUpdate({
    data: {
      users: [{ id: 1, email: 'someone@example.test', role }],
      visits: [{ id: 10, state: 'completed' }],
      session: {
        masterUserID: 1,
        currentUserID: 1,
        currentlySelectedVisitID: 10,
        visit: { visitID: 10, prescription: { savedPrescription: [saved], listState: 'current' } },
      },
    },
  });
  await shown.show(<MedicationPanel />);
  expect(shown.page.textContent).toContain('Amoxicillin');
  const buttons = ['addMedicationSupply', 'submitAllPrescription', 'prescriptionEditBtn'];
  expect(buttons.filter((id) => shown.page.querySelector(`[data-testid=${id}]`))).toEqual(offered);
});
