import type { ResolveContext } from '@/framework';
import type { Visit } from '@/store';

/** The visit that one of the family is in. Another's, to which the patient came as a guest, doesn't count. */
export function getVisitUnderWay({
  state,
  selectors,
}: Pick<ResolveContext, 'state' | 'selectors'>): Visit | undefined {
  const account = selectors.getMasterUser(state);
  const family = [account, ...selectors.getDependents(state, account)];
  return selectors
    .getVisitsUnderWay(state)
    .find(({ patient_id }) => family.some((person) => person?.id === patient_id));
}
