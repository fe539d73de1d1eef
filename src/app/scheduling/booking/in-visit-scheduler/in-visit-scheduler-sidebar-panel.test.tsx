import { expect, test } from 'vitest';
import { pass, press } from '@/app/kit/for-tests';
import { PATIENT, PROVIDER, refuse, signIn } from '@/app/visits/for-tests';
import { InVisitSchedulerSidebarPanel } from './in-visit-scheduler-sidebar-panel';

test('appointments that could not be read are not taken for none', async () => {
  const world = await signIn(PROVIDER, 'desktop');
  await world.update({ session: { currentlySelectedPatientID: PATIENT.id } });
  world.routes['getScheduledVisits'] = () => refuse();
  await world.show(<InVisitSchedulerSidebarPanel />);
  await pass();
  expect(document.body.textContent).toContain('Refused');
  expect(document.body.textContent).not.toContain('no upcoming visits');

  world.routes['getScheduledVisits'] = () => ({ visits: [] });
  await press('Try again');
  await pass();
  expect(document.body.textContent).toContain('no upcoming visits');
  await world.close();
});
