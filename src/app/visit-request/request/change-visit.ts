import type { Insurance, SessionChanges, Store, User, Visit } from '@/store';
import { getEstimatedDuration, type RequestWorker } from './create-visit';

async function readInsurance(worker: RequestWorker, store: Store, visit: Visit): Promise<Insurance> {
  const record = store.selectors.getUserHealthRecord(store.getState(), visit.patient_id);
  return (await worker.getHealthDocument(record, { awaitingState: false, force: true }))?.insurance ?? {};
}

/** Stores a changed visit without its price, which is worked out anew for the review. */
async function storeChange(
  worker: RequestWorker,
  store: Store,
  visit: Visit,
  change: Partial<Visit>,
  choice: NonNullable<SessionChanges['visit']>,
) {
  await store.multiDispatchUpdate({ data: { visits: [{ id: visit.id, ...change, pricing: {} }] } });
  // The session may have moved to another visit, which keeps its own provider and type.
  if (store.selectors.getCurrentVisitID(store.getState()) === visit.id)
    await worker.enterSession({ visit: choice });
}

export async function changeVisitType(
  worker: RequestWorker,
  store: Store,
  visit: Visit,
  visitTypeID: number,
) {
  const insurance = await readInsurance(worker, store, visit);
  const answer = await worker.rarezeAPI('updateVisitVisitType', {
    visitID: visit.id,
    visitTypeID,
    insurance,
  });
  await storeChange(worker, store, visit, { ...answer?.visit, visit_type_id: visitTypeID }, { visitTypeID });
}

/** Gives a visit that is being requested to this provider, and with that the visit type chosen for them. */
export async function changeProvider(
  worker: RequestWorker,
  store: Store,
  visit: Visit,
  providerID: number,
  firstAvailable: boolean,
) {
  const visitTypeID = store.selectors.getCurrentVisitTypeID(store.getState());
  if (visitTypeID && visitTypeID !== visit.visit_type_id)
    await changeVisitType(worker, store, visit, visitTypeID);
  const insurance = await readInsurance(worker, store, visit);
  const request = { visitID: visit.id, providerID, firstAvailable, insurance };
  const answer = await worker.rarezeAPI('updateVisitPreferredPhysician', request);
  await storeChange(
    worker,
    store,
    visit,
    { ...answer?.visit, preferred_physician_id: providerID },
    { providerID, prefers_first_available: firstAvailable },
  );
}

/** The time for which a visit is requested, which isn't booked yet. */
export async function changeWishedTime(
  worker: RequestWorker,
  store: Store,
  { id }: Visit,
  provider: User | undefined,
  time: string,
) {
  const estimatedDuration = getEstimatedDuration(store, provider);
  await worker.rarezeAPI('updateVisitScheduledAt', { visitID: id, time, estimatedDuration });
  await store.dispatch(store.actions.updateVisits({ id, scheduled_at: time }));
}
