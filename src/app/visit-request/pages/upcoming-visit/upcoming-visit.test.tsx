import { expect, test } from 'vitest';
import { press } from '@/app/kit/for-tests';
import { Pages } from '@/app/pages';
import { PATIENT, signIn, VISIT } from '@/app/visits/for-tests';
import type { ComponentClass } from '@/framework';

const UpcomingVisitPage = Pages['PatientHomeUpcomingVisitPage'] as ComponentClass;

test('a parent can join the visit of each child who waits, and none that they were a guest in', async () => {
  const world = await signIn(PATIENT, 'phone', []);
  const child = { role: 'patient', is_dependent: true, creator_user_id: PATIENT.id };
  await world.update({
    users: [
      { ...child, id: 3, email: 'noah@x.test', full_name: 'Noah Marsh' },
      { ...child, id: 4, email: 'ella@x.test', full_name: 'Ella Marsh' },
      { id: 5, email: 'ruth@x.test', role: 'patient', full_name: 'Ruth Bell' },
    ],
    visits: [3, 4, 5].map((patient_id) => ({ ...VISIT, id: 10 + patient_id, patient_id })),
  });
  await world.show(<UpcomingVisitPage />);
  const buttons = () => [...world.page.querySelectorAll('[data-testid="rejoinVisit"]')];
  const named = buttons().map((button) => button.parentElement?.textContent);
  expect(named).toEqual([expect.stringContaining('Noah Marsh'), expect.stringContaining('Ella Marsh')]);
  await press(buttons()[1]!);
  expect(world.store.selectors.getCurrentVisitID(world.store.getState())).toBe(14);
  await world.close();
});
