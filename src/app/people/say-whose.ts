import type { ID, Store } from '@/store';

interface Teller {
  getStore(): Store | undefined;
  getErrorMessage(error: unknown): string;
  showToastError(error: unknown): unknown;
}

/** The outcome of a slow request names its patient once the provider has turned to another visit. */
export function sayWhose(store: Store | undefined, visitID: ID | undefined, message: string): string {
  if (!store) return message;
  const { selectors } = store;
  const state = store.getState();
  if (selectors.getCurrentVisit(state)?.id === visitID) return message;
  const name = selectors.getVisitPatient(state, selectors.getVisit(state, visitID))?.full_name;
  return name ? `${name}: ${message}` : message;
}

/** For a failure that its action has shown: shows it again with the patient's name, where it needs one. */
export function sayWhoseFailure(teller: Teller, visitID: ID | undefined, error: unknown): void {
  const message = teller.getErrorMessage(error);
  const named = sayWhose(teller.getStore(), visitID, message);
  if (named !== message) teller.showToastError(named);
}
