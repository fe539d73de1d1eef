import type { NormalizedResponse } from '@/api';
import type { AnalyticsEvent, ApplicationServices, DocumentOptions, VaultRecord } from '@/framework';
import { get, withTimeLimit } from '@/utils';
import { asTrackableRecord } from '../helpers/trackable-records';
import { isAttendeeUser, isPatientOrAttendeeUser, isPatientUser } from '../helpers/user-roles';
import {
  isVisitActiveOrPending,
  isVisitBooked,
  isVisitPendingSubmission,
  isVisitSubmitted,
} from '../helpers/visit-states';
import type { HealthDocument } from '../records/health-documents';
import type { Visit } from '../records/visits';
import type { SessionChanges, Store } from '../screen-store';
import type { StoreState } from '../state';
import { listIntakeAnswers } from './intake-form';

/** What the operations on visits use of the component that they run on. */
export interface VisitWorker {
  getStore(): Store | undefined;
  enterSession(changes: SessionChanges): Promise<boolean>;
  mayLeave(): Promise<boolean>;
  rarezeAPI(
    route: 'getVisit' | 'getVisitType' | 'getProvidersBulk' | 'getVisitTypeMemberships',
    props: object,
  ): unknown;
  getHealthDocument(record: VaultRecord, options?: DocumentOptions): Promise<unknown>;
  waitOn<T>(name: string, fn: () => T | PromiseLike<T>): Promise<T>;
  triggerAnalyticsEvent(event: AnalyticsEvent): unknown;
  getNavigationService(): { watchArrivals(): () => boolean } | undefined;
}

/** What opening a visit needs besides: the visit may be another practice's. */
export interface VisitOpener extends VisitWorker {
  hasLeft(): boolean;
  getApp(): Pick<ApplicationServices, 'changePractice'> | undefined;
}

type VisitAnswer = NormalizedResponse & { visit?: Visit };
type Session = StoreState['data']['session'];

export interface LoadOptions extends DocumentOptions {
  /** The session when the person asked for the visit, where something else was waited for first. */
  asked?: Session;
  /** Whom the person acts for is settled already, as when their account is read anew. */
  keepsUser?: boolean;
  /** True once the page for which the visit is opened won't come any more. */
  isOvertaken?(): boolean;
}

/** The load that began last. */
const makeNewest = (): { load?: Promise<boolean> } => ({});

/**
 * Makes the visit and its patient those that are worked with. The newest call wins: an overtaken one writes no
 * session. It settles with the newest, so that no caller goes on while the session still holds an earlier
 * visit. Answers whether the session holds this one.
 */
export function loadVisitIntoSession(
  this: VisitWorker,
  visit: Visit | null | undefined,
  { asked, keepsUser, isOvertaken, ...options }: LoadOptions = {},
): Promise<boolean> {
  const store = this.getStore();
  if (!visit || !store) return Promise.resolve(false);
  const newest = store.signIn.own(makeNewest);
  const before = asked ?? store.getState().data.session;
  const hasGoneOn = isOvertaken ?? this.getNavigationService()?.watchArrivals();

  const load = async (): Promise<boolean> => {
    const [document, visitType, current] = await Promise.all([
      unlessGone(readVisitDocument.call(this, store, visit, options)),
      unlessGone(readVisitType.call(this, visit, options)),
      options.force ? readVisitAnew.call(this, visit) : undefined,
      fetchVisitProviderData.call(this, store, visit),
    ]);
    if (newest.load !== loading) {
      await newest.load;
      return store.selectors.getCurrentVisitID(store.getState()) === visit.id;
    }
    if (hasGoneOn?.() || !isStillWanted(visit, before, store.getState().data.session)) return false;
    void store.multiDispatchUpdate({ data: visitType?.data });
    void store.multiDispatchUpdate({ data: current?.data });
    return enterVisit.call(this, store, current?.visit ?? visit, document, keepsUser);
  };
  const loading = load();
  newest.load = loading;
  return loading;
}

/** A record that the service no longer has is left out, so that the visit opens without it. */
const unlessGone = <T>(reading: Promise<T>): Promise<T | undefined> =>
  reading.catch((error: unknown) => {
    if (get(error, 'response.status') !== 404) throw error;
    return undefined;
  });

/** False when another account signed in meanwhile, or the selection was cleared or went to another visit. */
function isStillWanted(visit: Visit, before: Session, now: Session): boolean {
  return (
    now.masterUserID === before.masterUserID &&
    [before.currentlySelectedVisitID, visit.id].includes(now.currentlySelectedVisitID) &&
    [before.visit.visitID, visit.id].includes(now.visit.visitID)
  );
}

/** How many milliseconds a call waits for its patient's answers. The screens that show them read them again. */
const CALL_PATIENCE = 5_000;

async function readVisitDocument(
  this: VisitWorker,
  { selectors, getState }: Store,
  visit: Visit,
  options: DocumentOptions,
) {
  const held = selectors.getVisitHealthRecord(getState(), visit.id);
  const entry = held ?? { vaultID: visit.vault_id, documentID: visit.health_doc_id };
  const isCall = isVisitSubmitted(visit) || isVisitActiveOrPending(visit);
  try {
    const reading = this.getHealthDocument(asTrackableRecord(entry, 'visit', visit.id), options);
    return (await (isCall ? withTimeLimit(reading, CALL_PATIENCE) : reading)) as HealthDocument | undefined;
  } catch (error) {
    // What the patient has answered is kept from guests, also from those who have an account of their own.
    const isRefused = get(error, 'response.status') === 403;
    if (isRefused && isPatientOrAttendeeUser(selectors.getCurrentUser(getState()))) return undefined;
    // A call begins also while the vault is away.
    if ((isCall && !isRefused) || (options.force && held?.document)) return held?.document ?? undefined;
    throw error;
  }
}

/** A parent may have passed the visit to their child, of which no event tells, or a colleague may have charged it. */
async function readVisitAnew(this: VisitWorker, visit: Visit) {
  try {
    const question = { visitID: visit.id, onlyVisit: true, visit };
    return (await this.rarezeAPI('getVisit', question)) as VisitAnswer | undefined;
  } catch {
    // The visit opens all the same, with what is known of it.
    return undefined;
  }
}

async function readVisitType(
  this: VisitWorker,
  { visit_type_id: visitTypeID, patient_id: userID }: Visit,
  { awaitingState = 'data' }: DocumentOptions,
) {
  if (!visitTypeID) return undefined;
  const read = () => this.rarezeAPI('getVisitType', { visitTypeID, userID }) as Promise<NormalizedResponse>;
  return awaitingState === false ? read() : this.waitOn(awaitingState, read);
}

/** Loads the visit's provider into the store, with the price and the settings that they have for its type. */
async function fetchVisitProviderData(this: VisitWorker, store: Store, visit: Visit): Promise<void> {
  const { preferred_physician_id: providerID, practice_id: practiceID } = visit;
  if (!providerID) return;
  const [answer, visit_type_memberships] = await Promise.all([
    this.rarezeAPI('getProvidersBulk', { providerIDs: [providerID], practiceID }) as NormalizedResponse,
    readMembership.call(this, store, visit, providerID),
  ]);
  await store.multiDispatchUpdate({ data: { users: answer?.data?.users ?? [], visit_type_memberships } });
}

async function readMembership(
  this: VisitWorker,
  { selectors, getState }: Store,
  { practice_id: practiceID, visit_type_id }: Visit,
  provider_id: number,
) {
  if (!visit_type_id || isAttendeeUser(selectors.getCurrentUser(getState()))) return [];
  try {
    const answer = (await this.rarezeAPI('getVisitTypeMemberships', {
      practiceID,
      visitTypeAndProviderComboIDs: [{ visit_type_id, provider_id }],
      loadedProviders: [{ id: provider_id }],
    })) as NormalizedResponse;
    return answer?.data?.visit_type_memberships ?? [];
  } catch {
    // The visit opens all the same, with the settings of its type.
    return [];
  }
}

/**
 * What the screens gather around one visit: prescriptions, times and choices that must not reach the next. What was
 * reviewed stays: it tells at the submission whether the visit has become another.
 */
const OF_ONE_VISIT = {
  prescription: null,
  pharmacy: null,
  scheduledAt: null,
  startedAt: null,
  skipPayment: null,
  prefers_first_available: null,
  requires_cosign: false,
  chatSession: null,
} as const;

function enterVisit(
  this: VisitWorker,
  { selectors, getState }: Store,
  visit: Visit,
  document: HealthDocument | undefined,
  keepsUser: boolean | undefined,
): Promise<boolean> {
  const state = getState();
  const isPlanning =
    isPatientUser(selectors.getCurrentUser(state)) &&
    (isVisitPendingSubmission(visit) || isVisitBooked(visit));
  const { visitID, patientID } = state.data.session.visit;
  const isAnother = visitID !== visit.id || (patientID && patientID !== visit.patient_id);
  return this.enterSession({
    // A guardian who plans a dependant's visit acts for the dependant.
    ...(isPlanning &&
      !keepsUser &&
      visit.patient_id && { currentUserID: visit.patient_id, actsForVisit: true }),
    // The visit type was chosen for a request that the person has left.
    ...(isAnother && { currentVisitTypeID: null }),
    currentlySelectedPatientID: visit.patient_id ?? null,
    currentlySelectedVisitID: visit.id,
    visit: {
      ...(isAnother && OF_ONE_VISIT),
      visitID: visit.id,
      obfuscatedID: visit.obfuscated_id ?? null,
      patientID: visit.patient_id ?? null,
      providerID: visit.preferred_physician_id ?? null,
      visitTypeID: visit.visit_type_id ?? null,
      questions: listIntakeAnswers(document),
    },
  });
}
