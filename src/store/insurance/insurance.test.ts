/*
 * Tests how a patient's insurance is loaded, moved to the present layout and judged valid. A real
 * store holds the patient, while a small fake worker stands in for the vault. The fake save
 * applies the change function to what `inVault` holds and notes the outcome in `saved`, so a test
 * can tell what was read from what was there at the time of the save.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import {
  DataStore,
  type HealthDocument,
  type Insurance,
  insuranceDataNeedsMigration,
  isInsuranceInfoValid,
  loadInsuranceData,
} from '..';
import { migrateInsuranceData } from './migrate';

const PATIENT = { id: 12, email: 'a@x.test', primary_practice_id: 3 };
const OLD = {
  policy_holder_name: 'Hanna Hill',
  patient: 'Paul Pond',
  gender: 'm',
  provider: 'x',
  policy_holder: {},
};

let saved: { insurance?: Insurance | null; options?: unknown };
/** What the vault has by the time of the save. */
let inVault: HealthDocument;
/**
 * Works as a save that replaces whole members: a change of {} leaves the vault's insurance as it
 * was.
 */
const updateHealthDocument = vi.fn(
  async (_record: object, change: (document: HealthDocument) => HealthDocument, options?: object) => {
    const changes = change(inVault);
    saved = { ...changes, options };
    return { ...inVault, ...changes };
  },
);

beforeEach(() => {
  saved = {};
  // Forgets earlier calls but keeps the fake's behaviour; the count of calls in the first test
  // relies on it.
  updateHealthDocument.mockClear();
});

/**
 * `newer` is what the vault holds when the save comes; left out, nothing has changed since the
 * read.
 */
function load(insurance?: Insurance, newer = insurance) {
  inVault = { insurance: newer };
  const store = new DataStore();
  // The user is passed below as the bare id 12, so the practice id 3 in the result can only come
  // from the store.
  store.dispatch(store.actions.updateUsers(PATIENT));
  const worker = {
    getStore: () => store,
    getHealthDocument: async () => ({ insurance }),
    updateHealthDocument,
  };
  return loadInsuranceData.call(worker, { healthRecord: { id: 'doc' }, user: 12 });
}

test('an old record is moved to the present layout once, and saved in place of the old one', async () => {
  const migrated = await load(OLD);
  expect(migrated).toEqual({
    old_insurance: OLD,
    last_migrated_at: expect.any(Number),
    needs_patient_review: true,
    policy_holder_first_name: 'Hanna',
    policy_holder_last_name: 'Hill',
    patient_first_name: 'Paul',
    patient_last_name: 'Pond',
    patient_gender: 'm',
    gender: 'm',
    patient_id: 12,
    patient_practice_id: 3,
    relationship_to_patient: 'legal custodian/guardian',
  });
  expect(saved).toEqual({ insurance: migrated, options: { skipMerge: { insurance: true } } });
  // The very same object comes back: its `last_migrated_at` ends the load before any save, which
  // is why the count below stays at one.
  expect(await load(migrated)).toBe(migrated);
  expect(updateHealthDocument).toHaveBeenCalledTimes(1);
});

test('an old record takes no place from the insurance that was entered since it was read', async () => {
  const entered = { trading_partner_name: 'Acme Care', policy_number: 'A1', last_migrated_at: 1 };
  expect(await load(OLD, entered)).toEqual(entered);
  // The entered record carries `last_migrated_at`, so the change function answers {} and nothing
  // is written over it.
  expect(saved.insurance).toBeUndefined();
});

test.each<[string, Insurance, Insurance]>([
  [
    'without a patient the policy holder is one',
    { policy_holder_name: 'Hanna Hill', gender: 'f' },
    {
      patient_first_name: 'Hanna',
      patient_last_name: 'Hill',
      relationship_to_patient: 'self',
    },
  ],
  [
    'a relationship is written small',
    { patient: 'Paul Pond', relationship_to_patient: 'Spouse' },
    {
      policy_holder_first_name: 'Paul',
      relationship_to_patient: 'spouse',
    },
  ],
  [
    'a patient told apart keeps the own name',
    {
      policy_holder_first_name: 'Hanna',
      policy_holder_last_name: 'Hill',
      patient_first_name: 'Paul',
      patient_last_name: 'Pond',
    },
    {
      patient_first_name: 'Paul',
      patient_last_name: 'Pond',
      relationship_to_patient: 'legal custodian/guardian',
    },
  ],
])('%s', async (_, old, expected) => {
  // In the first row the patient's name falls back to the holder's, both names match, and the
  // relationship becomes "self". In the second, the relationship given wins over that comparison.
  expect(await load(old)).toMatchObject(expected);
});

test('an old record keeps the whole last name', () => {
  expect(migrateInsuranceData({}, { policy_holder_name: 'María García López' })).toMatchObject({
    policy_holder_first_name: 'María',
    policy_holder_last_name: 'García López',
  });
});

test.each([
  [{ last_migrated_at: null, a: 1, b: 2 }, false],
  [{ old_insurance: {}, a: 1 }, false],
  [{ a: 1 }, false],
  [{ a: 1, b: 2 }, true],
  [undefined, false],
])('%j is to be moved: %s', (insurance, expected) => {
  // The mere presence of `last_migrated_at` counts, even when null; without either mark, two
  // members are the least that call for a move.
  expect(insuranceDataNeedsMigration(insurance)).toBe(expected);
});

test('a record whose saving fails is not given out', async () => {
  // Only the next save fails; the one after it works again.
  updateHealthDocument.mockRejectedValueOnce(new Error('vault'));
  await expect(load(OLD)).rejects.toThrow('vault');
});

test.each([
  ['a practice that takes none', false, false, {}, true],
  ['manual, with a name', true, true, { trading_partner_name: 'x' }, true],
  ['supported only, with a name', true, false, { trading_partner_name: 'x' }, false],
  ['supported only, complete', true, false, { trading_partner_name: 'x', trading_partner_id: '1' }, true],
  ['manual, without a name', true, true, {}, false],
  ['a patient without insurance', true, false, { no_insurance: true }, true],
])('valid for %s', (_, any, manual, insuranceData, expected) => {
  expect(
    isInsuranceInfoValid({
      practiceAcceptsInsurance: any,
      practiceAcceptsManualInsurance: manual,
      insuranceData,
    }),
  ).toBe(expected);
});
