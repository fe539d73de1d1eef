/*
 * Mounts the form against a stubbed service and store, and reads it from outside: through its ref
 * for the names of its values, and through the inputs for their text. The first test covers which
 * fields each kind of person gets; the second follows one mounted form through loading, typing, a
 * store update and a change of current user.
 */
import { createRef } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { type } from '@/app/kit/for-tests';
import type { User } from '@/store';
import { inputOf, showWithService, until } from '../for-tests';
import { PersonalInfoForm, type PersonalInfoFormProps } from './personal-info-form';

let shown: Awaited<ReturnType<typeof showWithService>>;
// Each test assigns `shown` before anything else, so this closes the one just used.
afterEach(() => shown.close());

const ADDRESS = { id: 5, line1: '82 Cove Road', city: 'Portland', state: 'ME', zip: '04103' };
const ANN: User = { id: 1, email: 'a@x.test', role: 'patient', first_name: 'Ann', dob: '1986-04-12' };

// Names come in the order of the definitions. `full_name` and `email` take zero columns and aren't
// expected; `middle_name` drops out of the read-only cases because ANN has none.
it.each<[string, Partial<User>, PersonalInfoFormProps, string]>([
  [
    'a patient',
    {},
    {},
    'first_name middle_name last_name suffix address phone_cell dob gender timezone language',
  ],
  ['a dependant', { is_dependent: true }, {}, 'first_name middle_name last_name suffix address dob gender'],
  [
    'a provider, view-only',
    { role: 'physician' },
    { viewOnly: true },
    'first_name last_name address phone_cell dob gender specialty timezone',
  ],
  ['a patient in review', {}, { reviewState: true }, 'first_name last_name suffix address phone_cell dob'],
])('has the fields of %s', async (_case, facts, props, names) => {
  shown = await showWithService({});
  const form = createRef<PersonalInfoForm>();
  await shown.show(
    <PersonalInfoForm ref={form} user={{ ...ANN, ...facts }} requestLocation="never" {...props} />,
  );
  expect(Object.keys(form.current?.value() ?? {}).join(' ')).toBe(names);
});

it('loads the address, keeps what is typed through a change of the store, and forgets it for another person', async () => {
  const getAddress = vi.fn(async () => ({ address: ADDRESS }));
  shown = await showWithService({ rarezeAPI: { getAddress } });
  await shown.write({
    users: [
      { ...ANN, address_id: 5 },
      { id: 2, email: 'b@x.test' },
    ],
    session: { currentUserID: 1 },
  });
  await shown.show(<PersonalInfoForm requestLocation="never" />);
  await until(() => expect(inputOf('city').value).toBe('Portland'));
  await type(inputOf('firstName'), 'Anna');
  await type(inputOf('city'), 'Bangor');
  const texts = () => ['firstName', 'city', 'dob'].map((field) => inputOf(field).value);

  // The address is a new but equal object and the user's id stays 1, so the form keeps its key and
  // the typed text.
  await shown.write({ users: [{ id: 1, live_status: { status: 'present' } }], addresses: [{ ...ADDRESS }] });
  expect(texts()).toEqual(['Anna', 'Bangor', '04/12/1986']);
  // User 2 has no name, birthday or address, so any leftover text would show here.
  await shown.write({ session: { currentUserID: 2 } });
  expect(texts()).toEqual(['', '', '']);
});
