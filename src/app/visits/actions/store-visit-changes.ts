import { dateRecord, type Store, type Visit } from '@/store';

/**
 * Changes the stored visit. The caller's copy may be older than that, so it only stands in for one that isn't stored.
 * What an answer tells is as old as its question: `asked` is the moment at which that was sent.
 */
export async function storeVisitChanges(
  store: Store | undefined,
  visit: Visit,
  changes: Partial<Visit>,
  asked?: number,
): Promise<void> {
  await store?.storeOperation(({ state, selectors, dispatch, actions }) => {
    const record = { ...(selectors.getVisit(state, visit.id) ? undefined : visit), ...changes, id: visit.id };
    return dispatch(actions.updateVisits([dateRecord(record, asked)]));
  });
}
