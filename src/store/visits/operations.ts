import type { ApplicationServices } from '@/framework';
import type { Visit } from '../records/visits';
import type { Store } from '../screen-store';
import { loadVisitIntoSession, type VisitOpener, type VisitWorker } from './load-into-session';

/** Turns to the visit's practice: the pages of a request show the current practice's name, questions and prices. */
export function enterPracticeOf(
  app: Pick<ApplicationServices, 'changePractice'> | undefined,
  { selectors, getState }: Store,
  visit: Visit,
  hasLeft?: () => boolean,
) {
  const practice = selectors.getPractice(getState(), visit.practice_id);
  return app?.changePractice(practice, { showToast: true, hasLeft });
}

/**
 * Opens a visit for its patient to finish, move or confirm. Pages of the request load the visit that the link's
 * parameters name, so those name this one first; the type and time chosen for another request are forgotten.
 */
export async function openVisit(this: VisitOpener, visit: Visit): Promise<boolean> {
  const store = this.getStore();
  // What was typed on the page belongs to the visit before.
  if (!store || !(await this.mayLeave())) return false;
  const change = await enterPracticeOf(this.getApp(), store, visit, () => this.hasLeft());
  if (change === 'unwanted') return false;
  const { initialFlow, scheduledAt, ...kept } = store.getState().ui.intentParams;
  store.dispatch(store.actions.updateUIIntentParams({ ...kept, visitID: visit.id }));
  void this.enterSession({ currentVisitTypeID: null, visit: { scheduledAt: null } });
  return loadVisitIntoSession.call(this, visit);
}

/** A press on a visit's row. Answers whether the session holds the visit. */
export async function selectVisit(this: VisitWorker, visit: Visit): Promise<boolean> {
  this.triggerAnalyticsEvent({
    action: 'selected',
    actionTarget: 'visit',
    targetType: 'row',
    value: visit.id,
    extraData: [visit.id, visit.patient_id],
  });
  const store = this.getStore();
  void this.enterSession({ currentlySelectedVisitID: visit.id });
  try {
    // The patient may have checked in with another reason since it was last looked at.
    return await loadVisitIntoSession.call(this, visit, { awaitingState: 'loadVisit', force: true });
  } catch (error) {
    // The row that is marked and the patient beside it must stay one visit.
    if (store?.selectors.getCurrentlySelectedVisitID(store.getState()) === visit.id) {
      void this.enterSession({ currentlySelectedVisitID: store.getState().data.session.visit.visitID });
    }
    throw error;
  }
}
