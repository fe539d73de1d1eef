import type { ComponentBase } from '@/framework';
import { isPatientOrAttendeeUser } from '../helpers/user-roles';
import type { Store } from '../screen-store';
import type { ID } from '../template';

/** Staff may ring the patient whom they have opened, and no event tells that the telephone number has changed. */
export async function readPatient(
  { rarezeAPI, getStore }: Pick<ComponentBase, 'rarezeAPI'> & { getStore(): Store | undefined },
  id: ID,
): Promise<void> {
  const store = getStore();
  const reader = store?.selectors.getCurrentUser(store.getState());
  if (!reader || isPatientOrAttendeeUser(reader)) return;
  try {
    const answer = await rarezeAPI('searchPatients', { id });
    await store?.multiDispatchUpdate({ data: answer?.data });
  } catch {
    // What was read before stays.
  }
}
