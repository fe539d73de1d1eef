import type { Store, Visit } from '@/store';

/** Changes the stored visit. The caller's copy may be older than that, so it only stands in for one that isn't stored. */
export async function storeVisitChanges(
  store: Store | undefined,
  visit: Visit,
  changes: Partial<Visit>,
): Promise<void> {
  await store?.storeOperation(({ state, selectors, dispatch, actions }) => {
    const record = { ...(selectors.getVisit(state, visit.id) ? undefined : visit), ...changes, id: visit.id };
    return dispatch(actions.updateVisits([record]));
  });
}
