/*
 * Checks, role by role, which buttons for writing and sending prescriptions the panel offers. Each
 * case fills a fresh store with one visit and one saved order, renders the panel as on a desktop,
 * and looks the buttons up by test ID.
 */
import { afterEach, expect, it } from 'vitest';
import { showWithService } from '@/app/people/for-tests';
import { MedicationPanel } from './medication-panel';

/**
 * Set by showPanel and closed after each test, so a case can't see the page of the one before.
 */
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
  // It also expects the order's drug name on the page, so an empty result means withheld buttons
  // and not a panel that failed to render.
  await showPanel(role);
  const buttons = ['addMedicationSupply', 'submitAllPrescription', 'prescriptionEditBtn'];
  // The filter keeps the order of this array, so the expected lists must follow it too.
  expect(buttons.filter(find)).toEqual(offered);
});
