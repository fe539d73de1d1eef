import type { RecordTables } from '@/api';
import type { ComponentBase } from '@/framework';
import { langTerm } from '@/language';
import type { RouteTarget } from '@/navigation';
import {
  type ID,
  isVisitPendingSubmission,
  type Store,
  type User,
  type Visit,
  type VisitType,
} from '@/store';

/** What the functions for requests are called with: a page, or the application in the hook of a route. */
export interface RequestWorker
  extends Pick<
    ComponentBase,
    'rarezeAPI' | 'vozezaAPI' | 'getHealthDocument' | 'showToastError' | 'enterSession'
  > {
  getStore(): Store | undefined;
}

const DEFAULT_DURATION = 15;

/** In minutes. */
export const getEstimatedDuration = ({ selectors, getState }: Store, provider: User | undefined): number =>
  selectors.getVisitTypePreference(
    getState(),
    'timing_estimated_duration_minutes',
    DEFAULT_DURATION,
    provider,
    selectors.getCurrentVisitType(getState()),
  );

/** The session's visit, while it is still being requested for the person whom the application acts for. */
export function getOpenRequest({ selectors, getState }: Store): Visit | undefined {
  const visit = selectors.getCurrentVisit(getState());
  const isOwn = visit?.patient_id === selectors.getCurrentUserID(getState());
  return isOwn && isVisitPendingSubmission(visit) ? visit : undefined;
}

interface NewRequest {
  provider: User;
  prefersFirstAvailable?: boolean;
  /** Without it the patient asks to be seen now. */
  appointment?: { time: string; estimatedDuration: number; athenaAppointmentID?: ID | null };
}

interface Created {
  visit: Visit;
  data: RecordTables;
}

/** The last request for a visit that got no answer. The service may have made the visit all the same. */
const makeUnanswered = (): { request?: { documentID: unknown; wish: string } } => ({});

/** The visit of the unanswered request. When it was for another provider, type or time, it is canceled. */
async function findUnanswered(
  worker: RequestWorker,
  store: Store,
  wish: string,
): Promise<Created | undefined> {
  const asked = store.signIn.own(makeUnanswered).request;
  if (!asked) return undefined;
  const answer = await worker.rarezeAPI('getScheduledVisitsForPatients', {});
  const visit = answer?.data.visits.find(
    (one) => one.health_doc_id === asked.documentID && isVisitPendingSubmission(one),
  );
  if (visit && asked.wish === wish) return { visit, data: { visits: [visit] } };
  if (visit) await worker.rarezeAPI('cancelVisit', { visitID: visit.id });
  return undefined;
}

/** Makes the visit at the service, with a health document of its own, and only once. */
async function createVisit(
  worker: RequestWorker,
  store: Store,
  patient: User,
  visitType: VisitType,
  { provider, prefersFirstAvailable = false, appointment }: NewRequest,
): Promise<Created> {
  const { selectors, getState } = store;
  const wish = [patient.id, visitType.id, provider.id, appointment?.time].join();
  const earlier = await findUnanswered(worker, store, wish);
  if (earlier) return earlier;
  const record = selectors.getUserHealthRecord(getState(), patient);
  const { insurance } = (await worker.getHealthDocument(record, { force: true })) ?? {};
  const healthDocument = await worker.vozezaAPI('addDocument', {
    vaultID: patient.vault_vault_id ?? '',
    // A dependant has no token: the guardian's opens their vault.
    vaultAccessToken: patient.vault_access_token ?? selectors.getMasterUser(getState())?.vault_access_token,
    document: { questions: {} },
  });
  store.signIn.own(makeUnanswered).request = { documentID: healthDocument?.document_id, wish };
  try {
    const answer = await worker.rarezeAPI('createVisit', {
      patient,
      provider,
      practiceID: visitType.practice_id ?? '',
      visitTypeID: visitType.id,
      prefersFirstAvailable,
      attachments: [],
      insurance,
      aasmState: appointment ? 'unscheduled' : 'unsubmitted',
      healthDocument,
      ...appointment,
    });
    if (!answer?.visit) throw new Error(langTerm('error_generic_error_message'));
    return { visit: answer.visit, data: answer.data };
  } catch (error) {
    const made = await findUnanswered(worker, store, wish).catch(() => undefined);
    if (!made) throw error;
    return made;
  }
}

/** Creates the current user's visit of the current type, and makes it the session's. */
export async function createRequest(worker: RequestWorker, store: Store, request: NewRequest): Promise<void> {
  const { selectors, getState } = store;
  const patient = selectors.getCurrentUser(getState());
  const visitType = selectors.getCurrentVisitType(getState());
  if (!patient || !visitType) throw new Error(langTerm('error_generic_error_message'));
  const { visit, data } = await createVisit(worker, store, patient, visitType, request);
  void store.multiDispatchUpdate({ data });
  void worker.enterSession({ visit: null });
  const isEntered = await worker.enterSession({
    // Whom the parent chose for this visit, they chose for it alone.
    actsForVisit: true,
    visit: {
      visitID: visit.id,
      obfuscatedID: visit.obfuscated_id,
      patientID: patient.id,
      providerID: request.provider.id,
      visitTypeID: visitType.id,
      scheduledAt: visit.scheduled_at,
      prefers_first_available: request.prefersFirstAvailable ?? false,
    },
  });
  // A patient who has left the page meanwhile may ask for another visit. The next request then cancels this one.
  if (isEntered) store.signIn.own(makeUnanswered).request = undefined;
}

/** The provider whom the service names as the visit type's first available one, loaded into the store. */
export async function loadFirstAvailableProvider(
  worker: RequestWorker,
  store: Store,
  visitType: VisitType,
): Promise<User> {
  const { selectors, getState, multiDispatchUpdate } = store;
  const { id: visitTypeID, practice_id: practiceID, first_available_provider: providerID } = visitType;
  if (providerID) {
    const answer = await worker.rarezeAPI('getProvidersBulk', { providerIDs: [providerID], practiceID });
    await multiDispatchUpdate({ data: answer?.data });
    if (selectors.getVisitTypeMainProviders(getState(), visitTypeID).length === 0) {
      await loadMembership(worker, store, providerID);
    }
  }
  const provider = selectors.getUser(getState(), providerID);
  if (!provider) throw new Error(langTerm('no_providers_are_currently_available'));
  return provider;
}

/** Loads a provider with their membership of the current visit type. */
export async function loadMembership(worker: RequestWorker, store: Store, providerID: ID): Promise<void> {
  const visitType = store.selectors.getCurrentVisitType(store.getState());
  if (!visitType) return;
  const answer = await worker.rarezeAPI('getVisitTypeMemberships', {
    practiceID: visitType.practice_id,
    visitTypeAndProviderComboIDs: [{ visit_type_id: visitType.id, provider_id: providerID }],
  });
  await store.multiDispatchUpdate({ data: answer?.data });
}

/** Begins the current user's request to be seen now, for the current visit type. Answers the page that follows. */
export async function createPatientVisit(
  worker: RequestWorker,
  store: Store,
  { provider, prefersFirstAvailable }: Pick<NewRequest, 'provider' | 'prefersFirstAvailable'>,
): Promise<RouteTarget> {
  await createRequest(worker, store, { provider, prefersFirstAvailable });
  return { flow: 'requestVisit', page: 'VisitDetailsPage' };
}
