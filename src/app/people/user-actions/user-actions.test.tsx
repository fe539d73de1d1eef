/*
 * Runs the `UserActions` mixin in a small host screen, with the service's answers supplied here
 * and a patient and policy written to the store. `showScreen` prepares this and has to come first
 * in a test, since it sets the `shown` that is closed afterwards. The tests then submit personal
 * details and check what is sent, what reaches the policy, and whether the patient is asked to
 * verify the insurance again.
 */
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { Form, TextField } from '@/app/kit';
import { componentFactory } from '@/framework';
import type { Insurance } from '@/store';
import { showWithService, until } from '../for-tests';
import { UserActions, type UserData } from './user-actions';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

/**
 * The mixin expects its host to bring the two insurance methods. These versions keep what they are
 * given, so that a test can read it from `saved`.
 */
const Screen = componentFactory(
  'Screen',
  ({ Parent }) =>
    class Screen extends Parent {
      readonly saved: Insurance[] = [];
      failures = 0;

      cleanupInsuranceData(insurance: Insurance) {
        return insurance;
      }

      async updateInsuranceDataAction({ insuranceData }: { insuranceData: Insurance }) {
        // Counts down at every call: with `failures` at 1, the first call throws and the second is
        // saved.
        if (this.failures-- > 0) throw new Error('Busy');
        this.saved.push(insuranceData);
      }

      override render() {
        return (
          <Form ref={this.setFormReference}>
            <TextField field="first_name" value={this.state.user?.first_name} />
            <TextField field="last_name" value={this.state.user?.last_name} />
            <TextField field="language" value="es" />
          </Form>
        );
      }
    },
  { mixins: [UserActions] },
);

/**
 * Agrees with `FORM`: 1986-04-12 is 04/12/1986 as insurance records write it. A policy is thus
 * renamed only for what a test changes.
 */
const OWN = {
  relationship_to_patient: 'Self',
  policy_holder_first_name: 'Ann',
  policy_holder_last_name: 'Lee',
  policy_holder_dob: '04/12/1986',
};
const NAME = { first_name: 'Ann', last_name: 'Lee' };
const FORM = { ...NAME, dob: '1986-04-12', address: { zip: '041031234' } };

async function showScreen(insurance: Insurance) {
  // Answers with the data it was sent, which the mixin then writes to the store. Later updates in
  // the same test are compared with that.
  const updateUser = vi.fn(async ({ userData }: { userData: UserData }) => ({
    users: [{ id: 1, ...userData }],
  }));
  shown = await showWithService({
    rarezeAPI: { updateUser },
    vozezaAPI: { phiDocumentNeedsLoading: () => false },
  });
  await shown.write({
    users: [
      {
        ...{ id: 1, email: 'a@x.test', role: 'patient', ...NAME, address_id: 5 },
        ...{ insurance_enabled: true, vault_health_doc_id: 'doc' },
      },
    ],
    addresses: [{ id: 5, zip: '04103-1234' }],
    phi: [{ id: 'doc', vaultID: 'vault', document: { insurance } }],
    session: { currentUserID: 1, masterUserID: 1 },
  });
  const ref = createRef<InstanceType<typeof Screen>>();
  await shown.show(<Screen ref={ref} />);
  const screen = ref.current!;
  return {
    screen,
    updateUser,
    update: (userData: UserData) => act(() => screen.updateUser({ userData })),
  };
}

// After the title come the policy, the submitted data, what the policy should receive, and whether
// to ask. ZIP code 04101 differs from 04103-1234 and asks without touching the policy; 041031234
// is the same code without its hyphen. A spouse's policy does not follow the patient's name.
it.each<[string, Insurance, UserData, Insurance[], boolean]>([
  ['the holder’s last name alone', OWN, { last_name: 'Moor' }, [{ policy_holder_last_name: 'Moor' }], true],
  ['the ZIP code', OWN, { ...FORM, address: { zip: '04101' } }, [], true],
  ['the phone and the hyphen of the ZIP code', OWN, { ...FORM, phone_cell: '2075550100' }, [], false],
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
  // The question takes the place of the success toast, so there is one or the other.
  expect([screen.saved, willNavigate, shown.toasts.length]).toEqual([
    saved,
    asksToVerify,
    asksToVerify ? 0 : 1,
  ]);
});

// The user is saved before the policy. After the failure the store already says Moor while the
// policy says Lee, and the second try must still reach the policy.
it('a policy that did not take the new name takes it with the next try', async () => {
  const { screen, update } = await showScreen(OWN);
  screen.failures = 1;
  await expect(update({ ...NAME, last_name: 'Moor' })).rejects.toThrow('Busy');
  await update({ ...NAME, last_name: 'Moor' });
  expect(screen.saved).toEqual([{ policy_holder_last_name: 'Moor' }]);
});

it.each([
  ['leads to the insurance', 1, 1],
  ['leads nowhere once somebody else is acted for', 2, 0],
])('the question to verify again %s', async (_case, currentUserID, times) => {
  const { screen, update } = await showScreen(OWN);
  const navigateTo = vi.fn();
  Object.defineProperty(screen, 'navigateTo', { value: navigateTo });
  await update({ last_name: 'Moor' });
  // Written while the alert is open, because the user is compared when it closes.
  await shown.write({ session: { currentUserID } });
  await act(async () => document.querySelector<HTMLElement>('[data-testid=alertModalConfirm]')!.click());
  // Without this wait, the expected count of 0 could pass merely because nothing had happened yet.
  await until(() => expect(shown.app.getModals()).toHaveLength(0));
  expect(navigateTo).toHaveBeenCalledTimes(times);
});

// The last update gives the name first shown, but the store holds Anna by then, so Ann is a change
// again.
it('sends nothing for an unchanged form, but does send a change that is taken back', async () => {
  const { update, updateUser } = await showScreen({});
  await update(NAME);
  expect(updateUser).not.toHaveBeenCalled();
  await update({ ...NAME, first_name: 'Anna' });
  await update(NAME);
  expect(updateUser).toHaveBeenCalledTimes(2);
});

// The store now has Anna Moor and the form says Ann Moor, so only the first name is sent.
it('sends a correction of what somebody else has changed since, and leaves the rest to them', async () => {
  const { update, updateUser } = await showScreen({});
  await shown.write({ users: [{ id: 1, first_name: 'Anna', last_name: 'Moor' }] });
  await update({ ...NAME, last_name: 'Moor' });
  expect(updateUser).toHaveBeenCalledWith(expect.objectContaining({ userData: { first_name: 'Ann' } }));
});

// Only changed fields are compared with the policy. Comparing the whole form would overwrite Moor
// with Lee.
it('a policy keeps the name that another device has given, where this one changes the number alone', async () => {
  const { screen, update } = await showScreen({ ...OWN, policy_holder_last_name: 'Moor' });
  await update({ ...NAME, phone_cell: '2075550199' });
  expect(screen.saved).toEqual([]);
});

it('fills in what is not on file', async () => {
  const { update, updateUser } = await showScreen({});
  await update({ ...NAME, dob: '1986-04-12' });
  expect(updateUser).toHaveBeenCalledWith(expect.objectContaining({ userData: { dob: '1986-04-12' } }));
});
