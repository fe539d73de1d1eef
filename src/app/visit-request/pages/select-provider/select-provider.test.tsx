/*
 * Checks who is told when an appointment is canceled while the patient chooses another provider. A
 * cancellation by the provider shows an error, and one by the patient shows nothing.
 */
import { expect, test } from 'vitest';
import { Pages } from '@/app/pages';
import { PATIENT, PROVIDER, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';

const SelectProviderPage = Pages['PatientHomeSelectProviderPage'] as ComponentClass;

test.each([
  ['the provider', PROVIDER.id, ['error: Your provider has declined your visit.']],
  ['the patient', PATIENT.id, []],
])('an appointment that %s cancels while another provider is chosen', async (_, canceled_by, expected) => {
  const appointment = { ...VISIT, state: 'scheduled', scheduled_at: '2030-03-07T15:45:00' };
  const world = await signIn(PATIENT, 'phone', [appointment]);
  await world.show(<SelectProviderPage />);
  // Only the state and canceled_by change, after the page has seen the visit as scheduled.
  await world.update({ visits: [{ id: VISIT.id, state: 'canceled', canceled_by }] });
  expect(world.said()).toEqual(expected);
  await world.close();
});
