import moment from 'moment';
import { isPatientUser, type Visit } from '@/store';
import { getOrMake } from '@/utils';
import type { ChannelApplication } from './application';
import { hasVisitModal, pushVisitModal } from './visit-modals';

/** For which check-in time a patient was asked last, by application and visit. */
const asked = new WeakMap<ChannelApplication, Map<number, Visit['check_in_at']>>();

/** A timer can't wait longer than some weeks, and a device's clock may be set anew. */
const LONGEST_WAIT_MS = 3_600_000;

function findWaitingVisit({ store }: ChannelApplication, visitID: number): Visit | undefined {
  const state = store.getState();
  const visit = store.selectors.getVisit(state, visitID);
  const isAsked = visit?.needs_patient_confirmation && isPatientUser(store.selectors.getCurrentUser(state));
  return isAsked ? visit : undefined;
}

/** Asks a patient whom the practice has given an appointment to check in for it, once. */
export function askToCheckIn(app: ChannelApplication, visitID: number): void {
  const visit = findWaitingVisit(app, visitID);
  const times = getOrMake(asked, app, () => new Map<number, Visit['check_in_at']>());
  if (!visit || (times.has(visitID) && times.get(visitID) === visit.check_in_at)) return;
  times.set(visitID, visit.check_in_at);
  void pushVisitModal(app, {
    name: 'ScheduledVisitCheckInModal',
    visitID,
    getProps: () => {
      const { store } = app;
      const visit = findWaitingVisit(app, visitID);
      // The home page may have asked first, and the patient may be checking in by now.
      const isOpen = store.selectors.getCurrentVisitID(store.getState()) === visitID;
      return visit && !isOpen && !hasVisitModal(app, visitID) ? { visit } : undefined;
    },
  });
  // What the screens offer depends on the time: they look again when the visit is new.
  const { actions } = app.store;
  void app.store.dispatch(actions.updateVisits([{ id: visitID, vtime: Date.now() }]));
}

/** Asks at the time that a visit names, whether or not an event tells of it. Answers the function that ends this. */
export function watchCheckIns(app: ChannelApplication): () => void {
  const { store } = app;
  // Of earlier ones the home page reminds as it comes.
  const start = moment.now();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let seen: unknown;

  function look(): void {
    clearTimeout(timer);
    const state = store.getState();
    seen = state.data.visits;
    if (!isPatientUser(store.selectors.getCurrentUser(state))) return;
    const now = moment.now();
    let next = Number.POSITIVE_INFINITY;
    for (const { id, check_in_at } of store.selectors.getVisits(state)) {
      const time = Date.parse(check_in_at ?? '');
      if (time > now) next = Math.min(next, time);
      else if (time > start) askToCheckIn(app, id);
    }
    if (next < Number.POSITIVE_INFINITY) timer = setTimeout(look, Math.min(next - now, LONGEST_WAIT_MS));
  }

  const stop = store.subscribe((state) => {
    if (state.data.visits !== seen) look();
  });
  return () => {
    stop();
    clearTimeout(timer);
  };
}
