import type { RouteHookArguments } from '@/navigation';
import { getBrowserDetails } from '@/platform';
import type { ID, IntentParams } from '@/store';

/** The visit that a link names under that parameter. */
export function getLinkedVisitID(
  params: IntentParams,
  name: 'visit_id' | 'requestedVisitID',
): ID | undefined {
  const id = params[name];
  return typeof id === 'number' || (typeof id === 'string' && id !== '') ? id : undefined;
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
