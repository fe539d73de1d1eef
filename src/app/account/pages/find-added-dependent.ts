import { wasRefused } from '@/api';
import type { ComponentBase } from '@/framework';
import type { User } from '@/store';

/**
 * Answers the child whom a failed request has added all the same, when only its answer was lost: another try would add
 * that child once more. Throws the failure when there is none.
 */
export async function findAddedDependent(
  component: ComponentBase,
  guarantor: User,
  firstName: string | null | undefined,
  failure: unknown,
) {
  const known = component.getStore(({ state, selectors }) => selectors.getDependents(state, guarantor));
  const answer = wasRefused(failure)
    ? undefined
    : await component.rarezeAPI('getUser', {}).catch(() => undefined);
  const dependent = answer?.data.users?.find(
    (user) =>
      user.creator_user_id === guarantor.id &&
      user.first_name === firstName &&
      !known?.some(({ id }) => id === user.id),
  );
  if (!dependent) throw failure;
  return { ...answer?.data, dependent, dependent_id: dependent.id };
}
