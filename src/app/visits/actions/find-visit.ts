import type { ComponentBase } from '@/framework';
import type { ID, Visit } from '@/store';

/** More than anybody has booked ahead; without a limit the service answers the first few. */
const MOST_VISITS = 200;

/** Looks at the service for a visit of the patient that a request of ours may have made, and stores it. */
export async function findVisit(
  component: ComponentBase,
  filters: { patient_id: ID; status: 'scheduled' | 'waiting' },
  isIt: (visit: Visit) => boolean,
): Promise<Visit | undefined> {
  const answer = await component.rarezeAPI('getVisits', { filters, limit: MOST_VISITS });
  const found = answer?.data.visits?.find(isIt);
  if (found) await component.getStore()?.multiDispatchUpdate({ data: answer?.data });
  return found;
}
