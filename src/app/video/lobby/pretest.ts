import type { RouteHookArguments } from '@/navigation';
import { getBrowserDetails } from '@/platform';
import { type ID, type IntentParams, isVisitScheduled } from '@/store';

/** The visit that a link names under that parameter. */
export function getLinkedVisitID(
  params: IntentParams,
  name: 'visit_id' | 'requestedVisitID',
): ID | undefined {
  const id = params[name];
  return typeof id === 'number' || (typeof id === 'string' && id !== '') ? id : undefined;
}

/** The visit to enter. That of a link holds while the link leads here; later, what the person has chosen. */
export function findVisitID({ app, state, selectors }: RouteHookArguments): ID | undefined {
  const linked = getLinkedVisitID(selectors.getIntentParams(state), 'requestedVisitID');
  const current = selectors.getCurrentVisit(state)?.id;
  return app?.getLeadingLink() ? (linked ?? current) : (current ?? linked);
}

/** Makes the visit of a link the current one, and reads it where it is not in the store. */
export async function enterVisit(args: RouteHookArguments): Promise<ID | undefined> {
  const { app, store, state, selectors, isOvertaken } = args;
  const visitID = findVisitID(args);
  await app?.removeIntentParams(['requestedVisitID']);
  if (!visitID) return undefined;
  const known = selectors.getVisit(state, visitID);
  // A phone that a link wakes hasn't heard yet that the visit can be joined by now.
  let visit = isVisitScheduled(known) ? undefined : known;
  if (visit && visit.id === selectors.getCurrentVisit(state)?.id) return visitID;
  try {
    if (!visit) {
      const answer = await app?.rarezeAPI('getVisit', { visitID });
      await store.multiDispatchUpdate({ data: answer?.data });
      visit = answer?.visit;
    }
    return visit && (await app?.loadVisitIntoSession(visit, { awaitingState: false, isOvertaken }))
      ? visitID
      : undefined;
  } catch (error) {
    app?.showToastError(error);
    return undefined;
  }
}

/** Announces the arrival to the service, which may waive the lobby. Without an answer the lobby shows. */
export async function isLobbyRequired(
  { app, store }: RouteHookArguments,
  visitId: ID | undefined,
): Promise<boolean> {
  if (!visitId) return true;
  const client = getBrowserDetails()?.name ?? 'unknown';
  const answer = await app?.rarezeAPI('lobbyPretestCheck', { visitId, client }).catch(() => undefined);
  if (answer?.required === false) return false;
  if (answer?.arrivalId) await store.dispatch(store.actions.setSessionVisitLobbyArrivalId(answer.arrivalId));
  return true;
}
