import type { RouteDeclaration, RouteDeclarations, RouteHookArguments } from '@/navigation';
import { isVisitUnscheduled, isVisitUnsubmitted } from '@/store';
import { changeProvider } from '../../request/change-visit';
import { createPatientVisit, getOpenRequest, loadFirstAvailableProvider } from '../../request/create-visit';
import { agreeToPracticeTerms } from '../../request/practice-terms';
import { stay, typeChoiceOf } from '../../request/routes';

const forcesFirstAvailable = ({ state, selectors }: RouteHookArguments) =>
  selectors.getVisitTypePreference(
    state,
    'force_first_available',
    false,
    undefined,
    selectors.getCurrentVisitType(state),
  );

/** A visit type that leaves no choice of provider gets the first available one, and the page never shows. */
async function willMount(args: RouteHookArguments) {
  const { app, store, state, selectors, route, NEXT_ROUTE } = args;
  const visitType = selectors.getCurrentVisitType(state);
  if (!visitType) return typeChoiceOf(route?.flow);
  if (!app || !forcesFirstAvailable(args)) return true;
  const begin = async () => {
    const provider = await loadFirstAvailableProvider(app, store, visitType);
    if (!(await agreeToPracticeTerms(app, store))) return stay(args);
    const visit = getOpenRequest(store);
    if (!visit) return await createPatientVisit(app, store, { provider, prefersFirstAvailable: true });
    await changeProvider(app, store, visit, provider.id, true);
    return NEXT_ROUTE;
  };
  return app.attempt('beginRequest', begin).catch(() => stay(args));
}

const route: RouteDeclaration = {
  pageType: 'patient-home',
  area: 'requestForm',
  title: { term: 'select_a_provider' },
  willMount,
  // A page that chooses the provider itself would lead forward again on the way back.
  shouldMount: (args) => args.direction !== 'back' || !forcesFirstAvailable(args),
};

export const selectProviderRoutes: RouteDeclarations = {
  requestVisit: {
    ...route,
    // The time that was chosen with one provider may not be open with another.
    next: ({ state, selectors }) =>
      isVisitUnscheduled(selectors.getCurrentVisit(state))
        ? { flow: 'scheduleVisit', page: 'ScheduleVisitPage' }
        : { page: 'VisitDetailsPage' },
  },
  editVisit: {
    ...route,
    next: ({ state, selectors }) => ({
      page: isVisitUnsubmitted(selectors.getCurrentVisit(state))
        ? 'GeneralAllergiesQuestionPage'
        : 'ScheduleVisitPage',
    }),
  },
};
