import type { Selectors, StoreState } from '@/store';
import { hasFailedOrder } from './prescription-record';

/** What is left to do for the visit's orders. "error": one has failed, or they can't be read. */
export function getOrdersLeft(
  state: StoreState,
  selectors: Selectors,
): 'unsent' | 'error' | 'unread' | undefined {
  if (selectors.getSavedPrescription(state).length > 0) return 'unsent';
  const { listState } = selectors.getPrescription(state);
  if (hasFailedOrder(selectors.getSubmittedPrescription(state)) || listState === 'outdated') return 'error';
  return listState === 'unread' ? 'unread' : undefined;
}
