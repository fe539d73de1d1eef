import { expect, it, vi } from 'vitest';
import { DataStore, type Insurance, type User } from '@/store';
import { standIn } from '@/utils/for-tests';
import { formatValidationResponse, lookUpEligibility, willMountInsuranceVerification } from './verification';

// The last row holds both flags: a communication error wins over validated: true, because it is
// tested first. A missing answer counts as 0 attempts left.
it.each([
  [{ validated: true, remaining_third_party_requests: 3 }, true, undefined],
  [
    { remaining_third_party_requests: 2 },
    false,
    'Insurance not verified. Please make sure all the information below is correct. (2 attempts remaining).',
  ],
  [{ remaining_third_party_requests: 1 }, false, expect.stringMatching(/\(1 attempt remaining\)\.$/)],
  [undefined, false, expect.stringContaining('again tomorrow')],
  [{ validated: true, communication_error: true }, false, expect.stringContaining('(800) 555-0199')],
])('the answer %j', (response, success, message) => {
  const result = formatValidationResponse(response);
  expect([result.success, result.message]).toEqual([success, message]);
});

const LISTED = { trading_partner_id: '1', trading_partner_name: 'Acme' };
const TYPED = { trading_partner_name: 'Acme' };
const TODAY = { insurance_last_validated_at: new Date().toISOString() };

// The last two columns are the mode the patient is sent to, undefined when they may go on, and the
// number of lookups. A check made today gives "confirm" without a lookup, since its result carries
// no count of attempts and only an exact 0 leads to "verificationFailed".
it.each<[string, Insurance, Partial<User>, unknown, string | undefined, number]>([
  ['a policy that verifies', LISTED, {}, { validated: true }, undefined, 1],
  ['one that does not', LISTED, {}, { remaining_third_party_requests: 2 }, 'confirm', 1],
  ['no attempts left', LISTED, {}, undefined, 'verificationFailed', 1],
  ['a check made earlier today', LISTED, TODAY, undefined, 'confirm', 0],
  ['a typed company that was saved today', TYPED, TODAY, undefined, undefined, 0],
  ['a lookup that fails', LISTED, {}, new Error('Offline'), undefined, 1],
])('the daily check with %s', async (_case, insurance, user, answer, mode, lookups) => {
  const store = new DataStore();
  await store.multiDispatchUpdate({
    data: {
      users: [{ id: 1, email: 'a@x.test', primary_practice_id: 2, ...user }],
      session: { currentUserID: 1 },
    },
  });
  const lookUp = vi.fn(async () => (answer instanceof Error ? Promise.reject(answer) : answer));
  const shown = vi.fn();
  const asker = standIn<Parameters<typeof willMountInsuranceVerification>[3]>({
    rarezeAPI: lookUp,
    // Reports the error and throws it again, because lookUpEligibility relies on the rejection to
    // turn a failed request into undefined.
    attempt: (_name: string, work: () => Promise<unknown>) =>
      work().catch((error) => {
        shown(error);
        throw error;
      }),
    getHealthDocument: async () => ({ insurance }),
  });

  const { success, routing } = await willMountInsuranceVerification(
    store.getState(),
    store.selectors,
    store,
    asker,
  );
  // Success is expected exactly when no mode is.
  expect([success, routing?.props?.mode, lookUp.mock.calls.length]).toEqual([!mode, mode, lookups]);
  expect(shown).toHaveBeenCalledTimes(Number(answer instanceof Error));
});

it.each([
  ['self', 'Lucia'],
  ['mother', 'Rosa'],
])(
  'a child’s corrected name reaches the insurer, also when the policy is held by: %s',
  async (holder, name) => {
    const rarezeAPI = vi.fn(async () => ({ validated: true }));
    const asker = standIn<Parameters<typeof lookUpEligibility>[0]>({
      rarezeAPI,
      attempt: (_name: string, work: () => unknown) => work(),
    });
    // A patient who holds the policy has the misspelt name in both fields, and both must change.
    // Rosa's name must stay.
    const policyHolder = { policy_holder_first_name: holder === 'self' ? 'Lusia' : 'Rosa' };
    await lookUpEligibility(asker, undefined, {
      insuranceData: { relationship_to_patient: holder, patient_first_name: 'Lusia', ...policyHolder },
      user: { id: 2, email: 'b@x.test', first_name: 'Lucia' } as User,
      practiceID: 3,
    });
    const insurance = { policy_holder_first_name: name, patient_first_name: 'Lucia' };
    expect(rarezeAPI).toHaveBeenCalledWith(
      'eligibilityLookup',
      expect.objectContaining({ insurance: expect.objectContaining(insurance) }),
    );
  },
);
