/*
 * Checks what the panel says when it has no appointments to list: a failed load, an empty answer
 * and a restricted provider must each read differently.
 */
import { expect, test } from 'vitest';
import { pass, press } from '@/app/kit/for-tests';
import { PATIENT, PROVIDER, refuse, signIn } from '@/app/visits/for-tests';
import { InVisitSchedulerSidebarPanel } from './in-visit-scheduler-sidebar-panel';

test('appointments that could not be read are not taken for none', async () => {
  const world = await signIn(PROVIDER, 'desktop');
  // No visit is running here, so the panel takes its patient from this selection.
  await world.update({ session: { currentlySelectedPatientID: PATIENT.id } });
  world.routes['getScheduledVisits'] = () => refuse();
  await world.show(<InVisitSchedulerSidebarPanel />);
  await pass();
  expect(document.body.textContent).toContain('Refused');
  expect(document.body.textContent).not.toContain('no upcoming visits');

  // The route is replaced before the retry, so the same panel has to clear its failure and then
  // show the empty message.
  world.routes['getScheduledVisits'] = () => ({ visits: [] });
  await press('Try again');
  await pass();
  expect(document.body.textContent).toContain('no upcoming visits');
  await world.close();
});

test('a provider who is told only of their own appointments isn’t told that there are no others', async () => {
  const world = await signIn(PROVIDER, 'desktop');
  // The narrower message needs both this preference and a user who is a provider.
  const name = 'feature_flag_provider_specific_visits';
  await world.update({
    preferences: [{ owner_type: 'Practice', owner_id: 9, name, value: true }],
    session: { currentlySelectedPatientID: PATIENT.id },
  });
  await world.show(<InVisitSchedulerSidebarPanel />);
  await pass();
  expect(document.body.textContent).toContain('no upcoming visits with you');
  await world.close();
});
