import { expect, it } from 'vitest';
import { PATIENT, signIn, VISIT } from '../for-tests';
import { VisitInfoFragment } from './visit-info-fragment';

it('reads what the patient said also when the provider and the visit type have gone', async () => {
  const past = { ...VISIT, preferred_physician_id: 404, visit_type_id: 405 };
  const world = await signIn(PATIENT, 'phone', [past]);
  const reason = { name: 'reason', label: 'What brings you in today?', response: 'Ear ache' };
  await world.update({ phi: [{ id: 'document', vaultID: 'vault', document: { reason } }] });
  await world.show(<VisitInfoFragment visit={past} />);
  expect(world.page.textContent).toContain('What brings you in today?Ear ache');
  expect(world.page.textContent).not.toContain('General visit');
  await world.close();
});
