import { writeOnce } from '@/api';
import type { ComponentBase } from '@/framework';
import {
  type ID,
  isVisitActiveOrPending,
  isVisitCanceled,
  isVisitComplete,
  isVisitImpending,
  isVisitPatientWaiting,
  isVisitPending,
  isVisitScheduled,
  isVisitSubmitted,
  isVisitUnscheduled,
  nextMoment,
  type Visit,
} from '@/store';
import { storeVisitChanges } from './store-visit-changes';

type Caller = Pick<ComponentBase, 'rarezeAPI' | 'getStore'>;

const isRequested = (visit: Visit) =>
  isVisitPending(visit) || isVisitScheduled(visit) || isVisitImpending(visit);

/** The steps in a visit's life, each with how one sees that it is done. */
const TRANSITIONS = {
  submit: isRequested,
  /** From the waiting room, before its time. */
  start: (visit: Visit) => isVisitPatientWaiting(visit) || isVisitActiveOrPending(visit),
  schedule: isRequested,
  begin_impending: isVisitSubmitted,
  // By this provider: a colleague's visit isn't theirs to enter.
  initiate: (visit: Visit, userID: ID | null) =>
    isVisitActiveOrPending(visit) && visit.preferred_physician_id === userID,
  requeue: isVisitSubmitted,
  reschedule: isVisitUnscheduled,
  end: (visit: Visit) => isVisitComplete(visit) && !isVisitCanceled(visit),
  cancel: isVisitCanceled,
} satisfies Record<string, (visit: Visit, userID: ID | null) => boolean>;

export type VisitTransition = keyof typeof TRANSITIONS;

/** Takes the visit one step on, once, and stores the state that it has reached. */
export async function changeVisitState(
  caller: Caller,
  visit: Visit,
  transition: VisitTransition,
  send = () => caller.rarezeAPI('updateVisitState', { visitID: visit.id, state: transition }),
): Promise<void> {
  const store = caller.getStore();
  const userID = store?.selectors.getCurrentUserID(store.getState()) ?? null;
  let asked = nextMoment();
  const state = await writeOnce(store, {
    subject: `state of ${visit.id}`,
    send,
    find: async () => {
      asked = nextMoment();
      const now = (await caller.rarezeAPI('getVisit', { visitID: visit.id }))?.visit;
      return now && TRANSITIONS[transition](now, userID) && now.state;
    },
    // The other side may have ended the visit at the same moment.
    isShared: true,
  });
  if (state) await storeVisitChanges(store, visit, { state }, asked);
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
