import type { ComponentBase } from '@/framework';
import { getDateWithFormat, type ID, type User } from '@/store';

type Identity = Partial<Record<'first_name' | 'last_name' | 'dob' | 'email', unknown>> & { practice_id?: ID };

const equals = (one: unknown, other: unknown) => String(one).toLowerCase() === String(other).toLowerCase();

/**
 * The patient who is that person, such as one whom a request without an answer has made. Without a `practice_id` it is
 * the current practice's.
 */
export async function findPatient(
  { rarezeAPI }: Pick<ComponentBase, 'rarezeAPI'>,
  { first_name, last_name, dob, email, practice_id: practiceID }: Identity,
): Promise<User | undefined> {
  const found = await rarezeAPI('searchPatients', { search: `${first_name} ${last_name}`, practiceID });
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
