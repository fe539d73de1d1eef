import type { ComponentBase } from '@/framework';
import type { RouteHookArguments } from '@/navigation';
import type { User } from '@/store';

/** For `writeOnce`: after a lost answer, the child that was added is a new one among the guarantor's children. */
export const addingDependent = (
  component: ComponentBase,
  guarantor: User,
  firstName: string | null | undefined,
) => ({
  subject: `children of ${guarantor.id}`,
  known: () => component.getStore(({ state, selectors }) => selectors.getDependents(state, guarantor)),
  async find(known: readonly User[] | undefined) {
    const answer = await component.rarezeAPI('getUser', {});
    const dependent = answer?.data.users?.find(
      (user) =>
        user.creator_user_id === guarantor.id &&
        user.first_name === firstName &&
        !known?.some(({ id }) => id === user.id),
    );
    return dependent && { ...answer?.data, dependent, dependent_id: dependent.id };
  },
});

/** The guarantor's child with the name and birthday of the account, which the practice may have made in that name. */
export const findChildOfSameName = (
  { state, selectors }: Pick<RouteHookArguments, 'state' | 'selectors'>,
  holder: User,
) =>
  selectors
    .getDependents(state, holder)
    .find(({ full_name, dob }) => full_name === holder.full_name && dob === holder.dob);
