import type { ComponentBase } from '@/framework';
import { getDateWithFormat, type User } from '@/store';

type Identity = Partial<Record<'first_name' | 'last_name' | 'dob' | 'email', unknown>>;

const equals = (one: unknown, other: unknown) => String(one).toLowerCase() === String(other).toLowerCase();

/** The patient of the practice who is that person, such as one whom a request without an answer has made. */
export async function findPatient(
  { rarezeAPI }: Pick<ComponentBase, 'rarezeAPI'>,
  { first_name, last_name, dob, email }: Identity,
): Promise<User | undefined> {
  const found = await rarezeAPI('searchPatients', { search: `${first_name} ${last_name}` });
  return found?.data.users?.find((user) => {
    // A child is entered with the guarantor's address, and gets another one from the service.
    const known = user.is_dependent ? user.creator?.email : user.email;
    return (
      equals(user.first_name, first_name) &&
      equals(user.last_name, last_name) &&
      (!email || !known || equals(known, email)) &&
      getDateWithFormat(user.dob).isSame(getDateWithFormat(dob as string), 'day')
    );
  });
}
