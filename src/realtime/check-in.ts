import { isPatientUser, isVisitBooked, type Visit } from '@/store';
import type { ChannelApplication } from './application';
import { hasVisitModal, pushVisitModal } from './visit-modals';

/** The state and check-in time at which a patient was asked last, by visit. */
const makeOccasions = () => new Map<number, string>();

/** A timer can't wait longer than some weeks, and a device's clock may be set anew. */
const LONGEST_WAIT_MS = 3_600_000;

function findWaitingVisit({ store }: ChannelApplication, visitID: number): Visit | undefined {
  const state = store.getState();
  const visit = store.selectors.getVisit(state, visitID);
  const isWaiting = isVisitBooked(visit) && visit?.needs_patient_confirmation;
  return isWaiting && isPatientUser(store.selectors.getCurrentUser(state)) ? visit : undefined;
}

/** Asks a patient whom the practice has given an appointment to check in for it: at the time for that, and as it starts. */
export function askToCheckIn(app: ChannelApplication, visitID: number): void {
  const visit = findWaitingVisit(app, visitID);
  const occasions = app.store.signIn.own(makeOccasions);
  const occasion = `${visit?.state} ${visit?.check_in_at}`;
  if (!visit || occasions.get(visitID) === occasion) return;
  occasions.set(visitID, occasion);
  void pushVisitModal(app, {
    name: 'ScheduledVisitCheckInModal',
    visitID,
    getProps: () => {
      const visit = findWaitingVisit(app, visitID);
      // The home page may have asked first.
      return visit && !hasVisitModal(app, visitID) ? { visit } : undefined;
    },
  });
  // The buttons of a visit depend on the time: a new `vtime` has them drawn again.
  const { actions } = app.store;
  void app.store.dispatch(actions.updateVisits([{ id: visitID, vtime: Date.now() }]));
}

/** Asks at the time that a visit names, whether or not an event tells of it. Answers the function that ends this. */
export function watchCheckIns(app: ChannelApplication): () => void {
  const { store } = app;
  // Of earlier times the home page reminds when it opens.
  const start = Date.now();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let seen: unknown;

  function look(): void {
    clearTimeout(timer);
    const state = store.getState();
    seen = state.data.visits;
    if (!isPatientUser(store.selectors.getCurrentUser(state))) return;
    const now = Date.now();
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
