/*
 * Checks that the insurance status says nothing until the health document is there, asks the vault
 * for that document once, and then speaks according to the insurance in it.
 */
import { expect, test, vi } from 'vitest';
import { showWithService } from '../for-tests';
import { InsuranceValidationStatus } from './insurance-validation-status';

test.each([
  [{ no_insurance: true }, ''],
  [{ no_insurance: false, policy_number: '20' }, 'Insurance not verified'],
])('of the insurance %j, which only the vault knows, it says "%s"', async (insurance, text) => {
  const getPHIDocument = vi.fn(async () => ({ insurance }));
  const vozezaAPI = { phiDocumentNeedsLoading: () => true, getPHIDocument };
  const { page, write, show, close } = await showWithService({ vozezaAPI });
  const patient = { id: 11, email: 'n@x.test', role: 'patient', vault_health_doc_id: 'noah' };
  // One of the two preferences the component looks at is enough to make the practice one that
  // verifies.
  const preference = { owner_type: 'Practice', owner_id: 12, value: true };
  await write({
    preferences: [{ ...preference, name: 'validate_insurance_registration_flow' }],
    users: [patient],
    phi: [{ id: 'noah', vaultID: 'vault' }],
    session: { currentPracticeID: 12 },
  });
  await show(<InsuranceValidationStatus user={patient} />);
  expect(page.textContent).toBe('');
  expect(getPHIDocument).toHaveBeenCalledOnce();
  // With the document in the store, `no_insurance: true` still draws nothing, while a policy that
  // nobody confirmed brings the warning.
  await write({ phi: [{ id: 'noah', vaultID: 'vault', document: { insurance } }] });
  expect(page.textContent).toBe(text);
  await close();
});
