import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { APIError } from '@/api';
import { showWithService } from '@/app/people/for-tests';
import { standIn } from '@/utils/for-tests';
import { AdvocateAddPatientPanel } from './advocate-add-patient-panel';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

const NORA = {
  first_name: 'Nora',
  last_name: 'Hill',
  dob: '1980-01-02',
  email: 'nora@x.test',
  phone_cell: '1',
};

it.each([
  { name: 'made by the attempt that got no answer', found: {}, second: {}, told: true },
  { name: 'corrected since that attempt', found: {}, second: { phone_cell: '2' }, told: false },
  { name: 'a patient of the practice already', found: { address_id: 5 }, second: {}, told: false },
  { name: 'one with their address', found: { address: { id: 5 } }, second: {}, told: false },
])('$name: told as registered: $told', async ({ found, second, told }) => {
  const patient = { id: 9, ...NORA, ...found };
  const duplicate = { status: 422, body: { user: { patient } } };
  const advocateCreatePatient = vi
    .fn<(request: object) => Promise<never>>()
    .mockRejectedValueOnce(new Error('No answer'))
    .mockRejectedValue(new APIError('duplicate', standIn({ response: duplicate })));
  const searchPatients = vi
    .fn<() => Promise<object>>()
    .mockRejectedValueOnce(new Error('No answer'))
    .mockResolvedValue({ data: { users: [patient] } });
  shown = await showWithService({ rarezeAPI: { advocateCreatePatient, searchPatients } });
  const [handleNewPatientSuccess, pushModal] = [vi.fn(), vi.fn()];
  Object.assign(shown.app, { pushModal });
  await shown.write({ practices: [{ id: 2 }], session: { currentPracticeID: 2 } });
  const panel = createRef<InstanceType<typeof AdvocateAddPatientPanel>>();
  await shown.show(<AdvocateAddPatientPanel ref={panel} />);
  for (const values of [NORA, { ...NORA, ...second }]) {
    Object.assign(panel.current!, { handleNewPatientSuccess, getFormData: async () => values });
    await act(() => panel.current!.onCreateUser());
  }
  expect(handleNewPatientSuccess).toHaveBeenCalledTimes(told ? 1 : 0);
  expect(pushModal).toHaveBeenCalledTimes(told ? 0 : 1);
});
