import type { Visit } from '@/store';
import type { APIRoute, ID, MainEngine } from '../engines';
import type { NormalizedResponse, RecordTables } from '../normalise';
import { getVisitTypeMemberships, getVisitTypesBulk, type VisitTypeAndProvider } from './visit-types';
import { withRecords } from './with-records';

export interface EnrichmentProps {
  /** The practice of the visits, when the caller knows it. */
  practiceID?: ID | null;
  /** With `visit`: a visit read again with the provider that it had brings nothing new. */
  onlyVisit?: boolean | null;
  visit?: Visit | null;
}

type EnrichingRoute = APIRoute<EnrichmentProps, MainEngine>;

interface VisitAnswer extends Partial<NormalizedResponse> {
  visit?: Visit;
}

/** An older answer, whose tables are members of its own, in the form that all others have. */
export const gatherTables = <A extends RecordTables & VisitAnswer>({ visit, meta, ...data }: A) => ({
  visit,
  meta,
  data,
});

/** Visits come with their visit types, the memberships of their providers, and those providers. */
export async function addVisitTypes<A extends VisitAnswer>(answer: A, route: EnrichingRoute): Promise<A> {
  const { data, visit } = answer;
  const more = await loadVisitTypeEnrichment([data?.visits ?? visit ?? []].flat(), route);
  return more ? withRecords(answer, more) : answer;
}

/** For a route that has changed something: a failed read afterwards must not pass for a failed change. */
export async function addVisitTypesIfPossible<A extends VisitAnswer>(answer: A, route: EnrichingRoute) {
  try {
    return await addVisitTypes(answer, route);
  } catch (error) {
    console.warn('The visit is saved, but its visit type could not be read.', error);
    return answer;
  }
}

/** Asks for each type, and each pair of type and provider, once, however many visits share it. */
export async function loadVisitTypeEnrichment(
  visits: readonly Visit[],
  route: EnrichingRoute,
): Promise<Partial<NormalizedResponse> | undefined> {
  const { practiceID, onlyVisit, visit: known } = route.props;
  const isKnown = (visit: Visit) =>
    onlyVisit && visit.id === known?.id && visit.preferred_physician_id === known.preferred_physician_id;
  const typed = visits.filter((visit) => visit?.id && visit.visit_type_id && !isKnown(visit));
  if (typed.length === 0) return undefined;
  const pairs = new Map<string, VisitTypeAndProvider>();
  for (const { visit_type_id, preferred_physician_id: provider_id } of typed) {
    if (visit_type_id && provider_id) {
      pairs.set(`${visit_type_id}:${provider_id}`, { visit_type_id, provider_id });
    }
  }
  const types = route.call(getVisitTypesBulk, {
    visitTypeIDs: [...new Set(typed.flatMap((visit) => visit.visit_type_id ?? []))],
  });
  const memberships = route.call(getVisitTypeMemberships, {
    practiceID: practiceID || findCommonPracticeID(typed),
    visitTypeAndProviderComboIDs: [...pairs.values()],
  });
  const [first, second] = await Promise.all([types.catch(allowMissing), memberships.catch(allowMissing)]);
  return withRecords(first ?? {}, second);
}

/** A person may see a visit without having access to its visit type. */
function allowMissing(error: Error): undefined {
  if (error.message !== 'visit-type-memberships-not-found') throw error;
  console.warn('Current user does not have same visit types for provided visits.');
}

/** The practice of all visits that have one; nothing when they differ. */
function findCommonPracticeID(visits: readonly Visit[]): ID | undefined {
  const ids = new Set(visits.flatMap((visit) => visit.practice_id || []));
  return ids.size === 1 ? [...ids][0] : undefined;
}
