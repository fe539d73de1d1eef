import { wasRefused } from '@/api';
import type { ComponentBase } from '@/framework';
import type { ID, Visit } from '@/store';

/**
 * Answers the patient's visit that a failed request has made all the same, when only its answer was lost: made once
 * more, it would stand there twice. Throws the failure when there is none.
 */
export async function findMadeVisit(
  component: ComponentBase,
  failure: unknown,
  filters: { patient_id: ID; status: 'scheduled' | 'waiting' },
  isIt: (visit: Visit) => boolean,
): Promise<Visit> {
  const answer = wasRefused(failure)
    ? undefined
    : await component.rarezeAPI('getVisits', { filters }).catch(() => undefined);
  const made = answer?.data.visits?.find(isIt);
  if (!made) throw failure;
  await component.getStore()?.multiDispatchUpdate({ data: answer?.data });
  return made;
}
