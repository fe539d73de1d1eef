import type { RouteHookArguments } from '@/navigation';
import { areOfOneFamily, isPatientUser } from '@/store';

/**
 * A patient's pages show whom the person acts for. Before one that belongs to the session's visit, a parent turns to
 * the child whose visit it is.
 */
export async function turnToVisitPatient({ app, store, selectors }: RouteHookArguments): Promise<void> {
  const state = store.getState();
  const [user, patient] = [selectors.getCurrentUser(state), selectors.getCurrentVisitPatient(state)];
  if (patient && isPatientUser(user) && areOfOneFamily(user, patient))
    await app?.enterSession({ currentUserID: patient.id, actsForVisit: true });
}
