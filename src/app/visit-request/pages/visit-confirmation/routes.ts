/*
 * Decides, before the review page mounts, whether the session is ready for it or the patient must
 * first go elsewhere. The request flows check the session's visit through `enterReview` and
 * `enterEditedReview`, which give a route target when something is missing and undefined when the
 * page may open. The flows that start with `nuv` first load the visit named by the link with
 * `loadReviewedVisit`. After that `editFlow` redirects to the page for one change, while
 * `actionFlow` lets the review page itself submit or cancel.
 */
import type { RouteDeclaration, RouteDeclarations, RouteHookArguments, RouteTarget } from '@/navigation';
import { isVisitPending, isVisitUnscheduled, type Store } from '@/store';
import { lacksRequiredAnswer } from '../../request/answers';
import { getNamedVisit, HOME, isRequestFlow, typeChoiceOf, VISIT_LIST } from '../../request/routes';

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'review_details', params: { format: '{^^term}' } },
  pageType: 'visit-details',
  // A patient who asked to be seen now goes to the call, any other goes home.
  next: ({ state, selectors }) =>
    isVisitPending(selectors.getCurrentVisit(state)) ? { flow: 'visit', reset: true } : HOME,
};

/**
 * Turns off `nuv` and keeps the other intent parameters, since `insurance` and `scheduledAt` are
 * still read from them.
 */
const leaveWebUI = ({ dispatch, actions, getState }: Store) =>
  dispatch(actions.updateUIIntentParams({ ...getState().ui.intentParams, nuv: false }));

function lacksTime({ state, selectors }: RouteHookArguments): boolean {
  const visit = selectors.getCurrentVisit(state);
  return isVisitUnscheduled(visit) && !visit?.scheduled_at;
}

async function enterReview(args: RouteHookArguments): Promise<RouteTarget | undefined> {
  const { store, state, selectors, route } = args;
  // The flow that the patient started in wins over the route's own, provided that `isRequestFlow`
  // accepts it.
  const flow = [state.ui.intentParams['initialFlow'], route?.flow].find(isRequestFlow);
  await leaveWebUI(store);
  if (!selectors.getCurrentVisitTypeID(state)) return typeChoiceOf(flow);
  return lacksTime(args) ? { flow, page: 'ScheduleVisitPage' } : undefined;
}

async function enterEditedReview(args: RouteHookArguments): Promise<RouteTarget | undefined> {
  const { store, state, selectors } = args;
  await leaveWebUI(store);
  const visit = selectors.getCurrentVisit(state);
  if (!visit) return { flow: 'requestVisit' };
  // A type from another practice than the visit's has to be chosen anew. This comes before the
  // checks of answers and time, and the first gap found decides the page.
  if (selectors.getCurrentVisitType(state)?.practice_id !== visit.practice_id)
    return { page: 'VisitTypePage' };
  if (lacksRequiredAnswer(selectors.getCurrentVisitIntakeForm(state))) return { page: 'VerifyLocationPage' };
  return lacksTime(args) ? { page: 'ScheduleVisitPage' } : undefined;
}

/** The review is about the visit that its link names, and never about another that the session holds. */
async function loadReviewedVisit({ app, store }: RouteHookArguments): Promise<boolean> {
  const visit = getNamedVisit(store);
  // A visit type is saved together with its provider. One that was chosen without a provider is dropped.
  void app?.enterSession({ currentVisitTypeID: null });
  const loading = visit && app?.attempt('loadVisit', () => app.loadVisitIntoSession(visit));
  // Without a named visit or an app `loading` is undefined, which counts as a failure just like a
  // rejection. The session's visit is then cleared.
  const isLoaded = (await loading?.catch(() => false)) === true;
  if (!isLoaded) await app?.enterSession({ visit: null });
  return isLoaded;
}

/** A flow by which the web UI returns to change one thing. The way back from there is the review. */
const editFlow = (choose: (args: RouteHookArguments) => RouteTarget): RouteDeclaration => ({
  ...route,
  firstInFlow: true,
  // A method rather than an arrow function, because `stackPush` is called on the `this` of the
  // caller. It puts the review on the stack without updating the page, before the edit page is
  // returned as the target.
  async willMount(args) {
    if (!(await loadReviewedVisit(args))) return VISIT_LIST;
    this.stackPush({ flow: 'editVisit', page: 'VisitConfirmationPage' }, { updatePage: false });
    return { flow: 'editVisit', ...choose(args) };
  },
});

const actionFlow: RouteDeclaration = {
  ...route,
  firstInFlow: true,
  // Mounts even after a failed load, so that `VisitConfirmationPage` can say that nothing was
  // submitted.
  willMount: (args) => loadReviewedVisit(args).then(() => true),
};

export const visitConfirmationRoutes: RouteDeclarations = {
  requestVisit: { ...route, willMount: enterReview },
  scheduleVisit: { ...route, willMount: enterReview },
  confirmVisit: { ...route, willMount: enterReview },
  editVisit: { ...route, willMount: enterEditedReview },
  nuvEditVisitDetails: editFlow(() => ({ page: 'VisitDetailsPage' })),
  nuvEditVisitType: editFlow(() => ({ page: 'VisitTypePage' })),
  nuvEditPharmacy: editFlow(() => ({ page: 'PharmacySearchPage', force: true })),
  nuvEditVisitDateTime: editFlow(() => ({ page: 'ScheduleVisitPage' })),
  nuvEditPatient: editFlow(() => ({ page: 'ChoosePatientPage' })),
  nuvEditProvider: editFlow(() => ({ page: 'SelectProviderPage' })),
  nuvEditPaymentMethod: editFlow(() => ({ page: 'CreditCardPage', force: true })),
  nuvCancelVisit: actionFlow,
  nuvSubmitVisit: actionFlow,
  nuvEditInsurance: editFlow(({ store, state }) => {
    void leaveWebUI(store);
    const mode = state.ui.intentParams['insurance'] === 'no' ? 'insuranceForm' : 'confirm';
    return { page: 'InsurancePage', force: true, props: { mode } };
  }),
};
