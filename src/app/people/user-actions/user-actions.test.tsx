import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { componentFactory } from '@/framework';
import type { Insurance } from '@/store';
import { showWithService } from '../for-tests';
import { UserActions, type UserData } from './user-actions';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

const Screen = componentFactory(
  'Screen',
  ({ Parent }) =>
    class Screen extends Parent {
      readonly saved: Insurance[] = [];

      cleanupInsuranceData(insurance: Insurance) {
        return insurance;
      }

      async updateInsuranceDataAction({ insuranceData }: { insuranceData: Insurance }) {
        this.saved.push(insuranceData);
      }
    },
  { mixins: [UserActions] },
);

const OWN = {
  relationship_to_patient: 'Self',
  policy_holder_first_name: 'Ann',
  policy_holder_last_name: 'Lee',
  policy_holder_dob: '04/12/1986',
};
const FORM = { first_name: 'Ann', last_name: 'Lee', dob: '1986-04-12', address: { zip: '04103' } };

async function showScreen(insurance: Insurance) {
  const updateUser = vi.fn(async () => ({}));
  shown = await showWithService({
    rarezeAPI: { updateUser },
    vozezaAPI: { phiDocumentNeedsLoading: () => false },
  });
  await shown.write({
    users: [
      { id: 1, email: 'a@x.test', role: 'patient', insurance_enabled: true, vault_health_doc_id: 'doc' },
    ],
    phi: [{ id: 'doc', vaultID: 'vault', document: { insurance } }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  const ref = createRef<InstanceType<typeof Screen>>();
  await shown.show(<Screen ref={ref} />);
  const screen = Object.assign(ref.current!, { initialFormData: FORM });
  return { screen, updateUser, update: (userData: UserData) => act(() => screen.updateUser({ userData })) };
}

it.each<[string, Insurance, UserData, Insurance[], boolean]>([
  [
    'the holder’s last name alone',
    OWN,
    { last_name: 'Moor' },
    [{ ...OWN, policy_holder_last_name: 'Moor' }],
    true,
  ],
  ['the ZIP code', OWN, { ...FORM, address: { zip: '04101' } }, [], true],
  ['the phone', OWN, { ...FORM, phone_cell: '2075550100' }, [], false],
  [
    'the name of a spouse',
    { ...OWN, relationship_to_patient: 'spouse' },
    { ...FORM, last_name: 'Moor' },
    [],
    false,
  ],
])('a change of %s', async (_case, insurance, data, saved, asksToVerify) => {
  const { screen, update } = await showScreen(insurance);
  const { willNavigate } = await update(data);
  expect([screen.saved, willNavigate, shown.toasts.length]).toEqual([
    saved,
    asksToVerify,
    asksToVerify ? 0 : 1,
  ]);
});

it('sends nothing for an unchanged form, but does send a change that is taken back', async () => {
  const { update, updateUser } = await showScreen({});
  await update(FORM);
  expect(updateUser).not.toHaveBeenCalled();
  await update({ ...FORM, first_name: 'Anna' });
  await update(FORM);
  expect(updateUser).toHaveBeenCalledTimes(2);
});

it('leaves alone what somebody else may have changed since, but fills in what is not on file', async () => {
  const { update, updateUser } = await showScreen({});
  await shown.write({
    users: [{ id: 1, first_name: 'Ann', last_name: 'Lee', address_id: 5 }],
    addresses: [{ id: 5, zip: '04103' }],
  });
  await update({ ...FORM, last_name: 'Moor' });
  expect(updateUser).toHaveBeenCalledWith(
    expect.objectContaining({ userData: { last_name: 'Moor', dob: '1986-04-12' } }),
  );
});
