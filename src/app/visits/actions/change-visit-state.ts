import { writeOnce } from '@/api';
import type { ComponentBase } from '@/framework';
import { langTerm } from '@/language';
import {
  type ID,
  isPatientOrAttendeeUser,
  isVisitActiveOrPending,
  isVisitCanceled,
  isVisitComplete,
  isVisitImpending,
  isVisitPatientWaiting,
  isVisitPending,
  isVisitScheduled,
  isVisitSubmitted,
  isVisitUnscheduled,
  type User,
  type Visit,
} from '@/store';
import { storeVisitChanges } from './store-visit-changes';

type Caller = Pick<ComponentBase, 'rarezeAPI' | 'getStore'>;

const isRequested = (visit: Visit) =>
  isVisitPending(visit) || isVisitScheduled(visit) || isVisitImpending(visit);

/** Whether the visit's call was begun by this provider, the only one who may enter it. */
export const isOwnCall = (visit: Visit, userID: ID | null | undefined): boolean =>
  isVisitActiveOrPending(visit) && visit.preferred_physician_id === userID;

/** The steps in a visit's life, each with how one sees that it is done. */
const TRANSITIONS = {
  submit: isRequested,
  /** From the waiting room, before its time. */
  start: (visit: Visit) => isVisitPatientWaiting(visit) || isVisitActiveOrPending(visit),
  schedule: isRequested,
  begin_impending: isVisitSubmitted,
  initiate: isOwnCall,
  requeue: isVisitSubmitted,
  reschedule: isVisitUnscheduled,
  end: (visit: Visit) => isVisitComplete(visit) && !isVisitCanceled(visit),
  cancel: isVisitCanceled,
} satisfies Record<string, (visit: Visit, userID: ID | null) => boolean>;

export type VisitTransition = keyof typeof TRANSITIONS;

const getStoredVisit = (caller: Caller, visitID: ID) =>
  caller.getStore(({ state, selectors }) => selectors.getVisit(state, visitID));

/** Throws when a colleague has begun the visit's call: other providers may neither enter nor end it. */
function assertNoCallOfColleague(caller: Caller, visitID: ID): void {
  const visit = getStoredVisit(caller, visitID);
  const user = caller.getStore(({ state, selectors }) => selectors.getCurrentUser(state));
  const isTaken =
    visit && isVisitActiveOrPending(visit) && !isPatientOrAttendeeUser(user) && !isOwnCall(visit, user?.id);
  if (isTaken) throw new Error(langTerm('visit_started_by_colleague'));
}

/** Has another provider take the visit over. */
export async function reassignVisit(
  caller: Caller,
  { id: visitID }: Pick<Visit, 'id'>,
  { id: providerID }: User,
  overriddenStateCode?: string | null,
): Promise<void> {
  assertNoCallOfColleague(caller, visitID);
  await caller.rarezeAPI('updatePreferedPhysician', { visitID, providerID, overriddenStateCode });
}

/** The service's refusals that a card on file would cure. */
const CARD_ERRORS = ['preauth-error', 'no-card-on-file'];

export const isCardError = (error: unknown) => error instanceof Error && CARD_ERRORS.includes(error.message);

/** Only the patient can add a card: a provider reads that it is missing, and isn't asked for their own. */
const tellProvider = (error: unknown): never => {
  if (!isCardError(error)) throw error;
  const isMissing = (error as Error).message === 'no-card-on-file';
  throw new Error(langTerm(isMissing ? 'error_no_card_on_file' : 'error_preauth_error'));
};

/** Takes the visit one step on, once, and stores the state that it has reached. */
export async function changeVisitState(
  caller: Caller,
  visit: Visit,
  transition: VisitTransition,
  send = () => caller.rarezeAPI('updateVisitState', { visitID: visit.id, state: transition }),
): Promise<void> {
  if (transition === 'initiate' || transition === 'cancel') assertNoCallOfColleague(caller, visit.id);
  const store = caller.getStore();
  const userID = store?.selectors.getCurrentUserID(store.getState()) ?? null;
  /** The visit as the last request has found it. */
  let before = getStoredVisit(caller, visit.id);
  const change = writeOnce(store, {
    subject: `state of ${visit.id}`,
    send: () => {
      before = getStoredVisit(caller, visit.id);
      return send();
    },
    find: async () => {
      before = getStoredVisit(caller, visit.id);
      const isDone = (now: Visit | undefined) => now && TRANSITIONS[transition](now, userID) && now.state;
      try {
        return isDone((await caller.rarezeAPI('getVisit', { visitID: visit.id }))?.visit);
      } catch (failure) {
        // The live connection may have told of it.
        const state = isDone(store?.selectors.getVisit(store.getState(), visit.id));
        if (state) return state;
        throw failure;
      }
    },
    // The other side may have ended the visit at the same moment.
    isShared: true,
  });
  const state = await (transition === 'initiate' ? change.catch(tellProvider) : change);
  // The live connection may have told of the next step already.
  if (!state || getStoredVisit(caller, visit.id)?.state !== before?.state) return;
  const provider = transition === 'initiate' ? { preferred_physician_id: userID } : {};
  await storeVisitChanges(store, visit, { state, ...provider });
}

/** Cancels a request or an appointment. What the person does with another visit goes on. */
export async function cancelVisit(
  component: Caller & Pick<ComponentBase, 'enterSession'>,
  visit: Visit,
): Promise<void> {
  await changeVisitState(component, visit, 'cancel', async () => {
    await component.rarezeAPI('cancelVisit', { visitID: visit.id });
    return 'canceled';
  });
  await storeVisitChanges(component.getStore(), visit, { vtime: Date.now() });
  const current = component.getStore(({ state, selectors }) => selectors.getCurrentVisitID(state));
  if (!current || current === visit.id) void component.enterSession({ visit: null });
}
