import type { Selectors, StoreState } from '@/store';
import { hasFailedOrder } from './prescription-record';

/** Whether an order of the visit is unsent or has failed. Lists that weren't read may hold such ones. */
export function hasOrdersLeft(state: StoreState, selectors: Selectors): boolean {
  const { listState } = selectors.getPrescription(state);
  return (
    listState === 'unread' ||
    listState === 'outdated' ||
    selectors.getSavedPrescription(state).length > 0 ||
    hasFailedOrder(selectors.getSubmittedPrescription(state))
  );
}
