import type { ComponentBase } from '@/framework';
import type { Visit } from '@/store';

/** For a request that failed: perhaps only its answer was lost, and the service has changed the visit. */
export async function readVisitAgain(
  host: Pick<ComponentBase, 'rarezeAPI'>,
  { id: visitID }: Visit,
): Promise<Visit | undefined> {
  const answer = await host.rarezeAPI('getVisit', { visitID }).catch(() => undefined);
  return answer?.visit;
}
