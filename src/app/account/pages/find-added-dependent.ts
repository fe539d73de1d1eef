import type { ComponentBase } from '@/framework';
import type { User } from '@/store';

/** The child whom a request of the guarantor's has added, although it got no answer. */
export async function findAddedDependent(
  component: ComponentBase,
  guarantor: User,
  firstName: string | null | undefined,
) {
  const known = component.getStore(({ state, selectors }) => selectors.getDependents(state, guarantor));
  const answer = await component.rarezeAPI('getUser', {});
  const dependent = answer?.data.users?.find(
    (user) =>
      user.creator_user_id === guarantor.id &&
      user.first_name === firstName &&
      !known?.some(({ id }) => id === user.id),
  );
  return dependent && { ...answer?.data, dependent, dependent_id: dependent.id };
}
