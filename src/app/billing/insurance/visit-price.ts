import type { ComponentBase } from '@/framework';
import type { ID, Store, Visit } from '@/store';

type VisitPricing = NonNullable<Visit['pricing']>;

interface PriceRequest {
  visit: Visit;
  visitTypeID?: ID | null;
  patientID?: ID | null;
  providerID?: ID | null;
}

export async function storeVisitPricing(
  store: Store | undefined,
  { id }: Visit,
  pricing: VisitPricing,
): Promise<void> {
  await store?.multiDispatchUpdate({ data: { visits: [{ id, pricing }] } });
}

/** Asks what the visit costs with the patient's insurance, as far as that is loaded, and stores the answer. */
export async function loadVisitPrice(
  asker: Pick<ComponentBase, 'rarezeAPI'>,
  store: Store | undefined,
  { visit, visitTypeID, patientID, providerID }: PriceRequest,
): Promise<VisitPricing | undefined> {
  if (!store) return undefined;
  const { selectors } = store;
  const state = store.getState();
  const pricing = await asker.rarezeAPI('getVisitPrice', {
    visitTypeID,
    patientID,
    // The route refuses an id that is missing.
    providerID: providerID ?? '',
    practiceID: visit.practice_id ?? selectors.getCurrentPracticeID(state) ?? '',
    insurance: selectors.getUserInsurance(state, patientID),
  });
  if (pricing) await storeVisitPricing(store, visit, pricing);
  return pricing;
}
