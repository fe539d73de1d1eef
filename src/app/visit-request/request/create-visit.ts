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

/** Creates the current user's visit of the current type with a health document of its own, and makes it the session's. */
export async function createRequest(
  worker: RequestWorker,
  store: Store,
  { provider, prefersFirstAvailable = false, appointment }: NewRequest,
): Promise<void> {
  const { selectors, getState } = store;
  const patient = selectors.getCurrentUser(getState());
  const visitType = selectors.getCurrentVisitType(getState());
  if (!patient || !visitType) throw new Error(langTerm('error_generic_error_message'));
  const record = selectors.getUserHealthRecord(getState(), patient);
  const { insurance } = (await worker.getHealthDocument(record, { force: true })) ?? {};
  const healthDocument = await worker.vozezaAPI('addDocument', {
    vaultID: patient.vault_vault_id ?? '',
    // A dependant has no token: the guardian's opens their vault.
    vaultAccessToken: patient.vault_access_token ?? selectors.getMasterUser(getState())?.vault_access_token,
    document: { questions: {} },
  });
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
  const { visit, data } = answer;
  void store.multiDispatchUpdate({ data });
  void worker.enterSession({ visit: null });
  await worker.enterSession({
    // Whom the parent chose for this visit, they chose for it alone.
    actsForVisit: true,
    visit: {
      visitID: visit.id,
      obfuscatedID: visit.obfuscated_id,
      patientID: patient.id,
      providerID: provider.id,
      visitTypeID: visitType.id,
      scheduledAt: visit.scheduled_at,
      prefers_first_available: prefersFirstAvailable,
    },
  });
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
