import { expect, test } from 'vitest';
import { Pages } from '@/app/pages';
import { GlobalStateHandler } from '@/app/visits';
import { PATIENT, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';

const SelectProviderPage = Pages['PatientHomeSelectProviderPage'] as ComponentClass;

test('a patient who chooses a provider reads once which appointment was canceled meanwhile, and by whom', async () => {
  const appointment = { ...VISIT, state: 'scheduled', scheduled_at: '2030-03-07T15:45:00' };
  const world = await signIn(PATIENT, 'phone', [appointment]);
  await world.show(
    <>
      <GlobalStateHandler />
      <SelectProviderPage />
    </>,
  );
  await world.update({ visits: [{ id: VISIT.id, state: 'canceled', canceled_by: 99, vtime: 1 }] });
  expect(world.said()).toEqual([
    'error: Your provider, Amara Osei, has canceled your visit (Thu, Mar 7 at 3:45 pm).',
  ]);
  await world.close();
});
