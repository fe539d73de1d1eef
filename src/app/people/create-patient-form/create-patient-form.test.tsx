/*
 * Fills in the form for a new patient as a physician would and checks which requests createPatient
 * sends. fillIn prepares the service, the store and the typed fields, and returns the mocks with a
 * create function that a test may call repeatedly. The cases cover minors and adults, failed
 * requests after which the practice's patients are searched, and partial addresses. They also
 * check that a patient is not requested twice.
 */
import moment from 'moment';
import { act, createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { APIError } from '@/api';
import { findByText, type } from '@/app/kit/for-tests';
import type { User } from '@/store';
import { standIn } from '@/utils/for-tests';
import { inputOf, showWithService, until } from '../for-tests';
import { CreatePatientForm } from './create-patient-form';

let shown: Awaited<ReturnType<typeof showWithService>>;
afterEach(() => shown.close());

/**
 * What varies between the tests: the age in whole years, the practice's preference, and how the
 * person found by a search differs from a dependent child.
 */
interface Scene {
  age: number;
  familyAccounts: boolean;
  /** Other members of the patient's record at the practice. */
  known?: Partial<User>;
}

async function fillIn({ age, familyAccounts, known }: Scene) {
  // The ids are shared by the created patient and the one found by a search, so health data goes
  // to the same document in both cases.
  const added = { id: 9, vault_vault_id: 'vault', vault_health_doc_id: 'doc' };
  const addPatient = vi.fn(async (_request: object) => ({ user: { patient_lite: added } }));
  // The birthday is today, which puts an age of 18 exactly on the limit.
  const born = moment().subtract(age, 'years');
  // known is spread last and so overrides the defaults. The child's own address differs from the
  // typed one, which is that of its creator.
  const child = {
    ...{ ...added, first_name: 'Ada', last_name: 'Hill', dob: born.format('YYYY-MM-DD') },
    ...{ is_dependent: true, email: 'hill+1a2b@x.test', creator: { email: 'hill@x.test' } },
    ...known,
  };
  // Both results agree in everything except the date of birth; only the second has the one that is
  // typed.
  const searchPatients = async () => ({ data: { users: [{ ...child, dob: '2001-01-01' }, child] } });
  const updatePHIDocument = vi.fn(async (..._args: unknown[]) => ({}));
  shown = await showWithService({
    rarezeAPI: { addPatient, searchPatients },
    vozezaAPI: { updatePHIDocument },
  });
  await shown.write({
    users: [
      { id: 1, email: 'dr@x.test', role: 'physician', primary_practice_id: 2, eprescribe_enabled: true },
    ],
    practices: [{ id: 2 }],
    preferences: [{ owner_type: 'Practice', owner_id: 2, name: 'family_accounts', value: familyAccounts }],
    session: { currentUserID: 1 },
  });
  const form = createRef<CreatePatientForm>();
  const closeModal = vi.fn();
  // The callback rejects, so each successful creation is followed by a failure in the owner's
  // code.
  await shown.show(
    <CreatePatientForm
      ref={form}
      closeModal={closeModal}
      onCreatePatient={() => Promise.reject(new Error('broken'))}
    />,
  );
  for (const [field, text] of Object.entries({
    firstName: 'Ada',
    lastName: 'Hill',
    dob: born.format('MM/DD/YYYY'),
    email: 'hill@x.test',
    phone: '2075550100',
  }))
    await type(inputOf(field), text);
  return {
    addPatient,
    updatePHIDocument,
    closeModal,
    // The rejection is swallowed, since the tests judge by the calls and the toasts.
    create: () => act(async () => form.current?.createPatient().catch(() => undefined)),
  };
}

it('creates a minor as a dependant with her weight, and only once whatever fails afterwards', async () => {
  const { addPatient, updatePHIDocument, closeModal, create } = await fillIn({
    age: 17,
    familyAccounts: true,
  });
  findByText('Create Dependent');
  // No height is given, and the weight is expected to be written all the same.
  await type(inputOf('ePrescribeWeight'), '110');
  await create();
  // A second attempt after the callback has failed must not request the patient again.
  await create();
  await until(() => expect(closeModal).toHaveBeenCalledOnce());
  // The list has to match in length too, so this also proves that there was a single request.
  expect(addPatient.mock.calls).toMatchObject([
    [{ isDependent: true, patient: { first_name: 'Ada', locale: 'en' } }],
  ]);
  // Leaves out the first argument and compares the record and its changes.
  expect(updatePHIDocument.mock.calls[0]?.slice(1, 3)).toMatchObject([
    { id: 'doc' },
    { phh: { vitals: { weight: 110 } } },
  ]);
});

it.each([
  [502, 1],
  [422, 0],
])(
  'after status %i, takes the child that the practice has for the created one: %i',
  async (status, created) => {
    const { addPatient, updatePHIDocument, create } = await fillIn({ age: 5, familyAccounts: true });
    await type(inputOf('ePrescribeWeight'), '40');
    // A 502 comes from a gateway and leaves open whether the patient was created, while a 422 is a
    // refusal by the service.
    addPatient.mockRejectedValue(new APIError('Failed', standIn({ response: { status } })));
    await create();
    await until(() => expect(shown.toasts).toMatchObject([{ type: created ? 'success' : 'error' }]));
    // The weight is written once when the child that was found counts as created, and not at all
    // after a refusal.
    expect(updatePHIDocument).toHaveBeenCalledTimes(created);
  },
);

it.each([
  ['+1 207-555-0100', 'success'],
  ['2075550199', 'error'],
])('after a lost answer, whoever is known with the number %s gives "%s"', async (phone_cell, type) => {
  // An adult with the very address that was typed, so the phone number decides whether it is the
  // same person.
  const known = { is_dependent: false, email: 'hill@x.test', phone_cell };
  const { addPatient, create } = await fillIn({ age: 40, familyAccounts: true, known });
  addPatient.mockRejectedValue(new APIError('Failed', standIn({ response: { status: 502 } })));
  await create();
  await until(() => expect(shown.toasts).toMatchObject([{ type }]));
  // The first number equals the typed 2075550100 apart from its country code and punctuation. The
  // other ends in 199 and belongs to someone else, so that case goes on.
  if (type === 'success') return;
  await create();
  expect(shown.toasts.at(-1)?.message).toBe('This email is already in use');
  // The second attempt ends with the message alone and sends no further request.
  expect(addPatient).toHaveBeenCalledOnce();
});

it.each([
  [17, 0],
  [18, 1],
])('without family accounts, at the age of %i today, creates %i', async (age, created) => {
  // One day matters here: whoever turns 18 today is created, and a 17-year-old is not.
  const { addPatient, create } = await fillIn({ age, familyAccounts: false });
  await create();
  expect(addPatient).toHaveBeenCalledTimes(created);
});

it('asks for the whole address once a part of it is entered', async () => {
  const { addPatient, create } = await fillIn({ age: 40, familyAccounts: true });
  // A city alone is an incomplete address and holds back the whole request.
  await type(inputOf('city'), 'Portland');
  await create();
  expect(addPatient).not.toHaveBeenCalled();
  await type(inputOf('city'), '');
  await create();
  // Once the city is emptied the address is left out altogether, not sent with empty parts.
  expect(addPatient.mock.lastCall?.[0]).not.toHaveProperty('patient.address');
  expect(addPatient).toHaveBeenCalledOnce();
});
