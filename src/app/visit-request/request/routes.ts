import { turnToVisitPatient } from '@/app/visits';
import { langTerm } from '@/language';
import type { FlowName, RouteHookArguments, RouteTarget } from '@/navigation';
import { enterPracticeOf, type ID, isVisitOver, type Store, type Visit } from '@/store';

/** The flows in which a patient fills in a request. */
const REQUEST_FLOWS = ['requestVisit', 'scheduleVisit', 'confirmVisit', 'editVisit'] as const;

export const isRequestFlow = (flow: unknown): flow is FlowName => REQUEST_FLOWS.some((name) => name === flow);

export const HOME: RouteTarget = { flow: 'patientHome', reset: true };

/** The list of the patient's visits. Unlike their home, it never leads on to a request. */
export const VISIT_LIST: RouteTarget = { flow: 'account', page: 'UpcomingVisitPage', reset: true };

/** The choice of the visit type: that of a new request, in flows without one of their own. */
export const typeChoiceOf = (flow: FlowName | undefined): RouteTarget => ({
  flow: flow === 'editVisit' ? flow : 'requestVisit',
  page: 'VisitTypePage',
});

/** A page's entry rule that asks for a visit type first. */
export const needVisitType = ({ store, selectors, route }: RouteHookArguments) =>
  selectors.getCurrentVisitTypeID(store.getState()) ? undefined : typeChoiceOf(route?.flow);

/** Refuses a page. Right after the web UI there is none to stay on. */
export const stay = ({ navigationService }: RouteHookArguments) =>
  navigationService.getCurrentRoute() ? false : VISIT_LIST;

/** The stored visit that the last link, or the page that opened a visit, has named. */
export const getNamedVisit = ({ selectors, getState }: Store): Visit | undefined =>
  selectors.getVisit(getState(), getState().ui.intentParams['visitID'] as ID | undefined);

/**
 * Loads the named visit into the session, unless it is there. False when that failed, which is shown. A link to
 * confirm or move a visit still lies in the patient's mail when that is over, and opens for others on their phone, too.
 */
export async function loadNamedVisit(args: RouteHookArguments): Promise<boolean> {
  const { app, store, selectors, route, isOvertaken } = args;
  const { visitID } = store.getState().ui.intentParams;
  const visit = getNamedVisit(store);
  const isNeeded = Boolean(visitID) && (route?.flow === 'confirmVisit' || route?.flow === 'editVisit');
  if (!visit && !isNeeded) return true;
  if (visit && visit.id === selectors.getCurrentVisitID(store.getState())) {
    await turnToVisitPatient(args);
    return true;
  }
  if (!app) return false;
  const load = async () => {
    const answer = visit ? undefined : await app.rarezeAPI('getVisit', { visitID: visitID as ID });
    await store.multiDispatchUpdate({ data: answer?.data });
    const named = (visit ?? answer?.visit)!;
    if (isNeeded && isVisitOver(named)) throw new Error(langTerm('this_visit_has_ended'));
    if ((await enterPracticeOf(app, store, named, isOvertaken)) !== 'done') return false;
    return app.loadVisitIntoSession(named, { isOvertaken });
  };
  return app.attempt('loadVisit', load).catch(() => false);
}
