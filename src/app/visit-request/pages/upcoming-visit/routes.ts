import type { RouteDeclaration, RouteDeclarations, RouteHookArguments, RouteTarget } from '@/navigation';
import {
  isPatientOrAttendeeUser,
  isVisitBooked,
  isVisitPendingSubmission,
  isVisitUnscheduled,
  openVisit,
  type Visit,
} from '@/store';
import { getNamedVisit } from '../../request/routes';

/** None when they could not be read. */
async function reloadVisits({ app, store }: RouteHookArguments): Promise<readonly Visit[]> {
  try {
    const answer = await app?.rarezeAPI('getScheduledVisitsForPatients', {});
    await store.multiDispatchUpdate({ data: answer?.data });
    return answer?.data.visits ?? [];
  } catch (error) {
    console.warn("The patient's visits could not be read: ", error);
    return [];
  }
}

/** Opens the unfinished request. Back then leads through its details to the choice of the provider. */
async function resume(
  { app, navigationService }: RouteHookArguments,
  visit: Visit,
): Promise<RouteTarget | undefined> {
  const isOpen = await app?.attempt('openVisit', () => openVisit.call(app, visit)).catch(() => false);
  if (!isOpen) return undefined;
  navigationService.stackPush('editVisit/SelectProviderPage', { updatePage: false });
  navigationService.stackPush('editVisit/VisitDetailsPage', { updatePage: false });
  return {
    flow: 'editVisit',
    page: isVisitUnscheduled(visit) ? 'ScheduleVisitPage' : 'GeneralAllergiesQuestionPage',
  };
}

/** A patient without a booked or open visit goes on with their unfinished request, or begins a new one. */
async function comeHome(args: RouteHookArguments): Promise<RouteTarget | undefined> {
  const { app, store, state, selectors, useRedirectBackRoute: takeRedirect } = args;
  const wanted = takeRedirect();
  if (wanted) return wanted;
  const account = selectors.getMasterUser(state);
  // Staff who were in their child's visit go back to work.
  if (account && !isPatientOrAttendeeUser(account)) {
    await app?.enterSession({
      currentUserID: account.id,
      currentlySelectedPatientID: null,
    });
    return { flow: 'providerHome', reset: true };
  }
  const reloading = reloadVisits(args);
  const known = [...selectors.getScheduledVisits(state), ...selectors.getFamilyVisitsUnderWay(state)];
  if (known.length > 0) return undefined;
  const visits = await reloading;
  const practiceID = selectors.getCurrentPracticeID(store.getState());
  // Another practice's request would lead back to the practice that the patient has just left.
  const unfinished = [...visits, getNamedVisit(store)].find(
    (visit) => isVisitPendingSubmission(visit) && visit?.practice_id === practiceID,
  );
  if (unfinished) return resume(args, unfinished);
  return visits.some(isVisitBooked) ? undefined : { flow: 'requestVisit', reset: true };
}

/** A profile that was complete once counts as valid: its pages would only lead back here. */
function hasValidProfile({ state, selectors }: RouteHookArguments): boolean {
  const { profile_valid, profile_valid_at } = selectors.getCurrentUser(state) ?? {};
  return Boolean(profile_valid || profile_valid_at);
}

const route: RouteDeclaration = {
  pageType: 'patient-home',
  area: 'selectPatient',
  title: { term: 'upcoming_visits' },
};

export const upcomingVisitRoutes: RouteDeclarations = {
  patientHome: {
    ...route,
    firstInFlow: true,
    shouldMount: (args) => args.direction === 'back' || hasValidProfile(args),
    willMount: comeHome,
    next: (args) =>
      hasValidProfile(args)
        ? { flow: 'requestVisit' }
        : { flow: 'enrollment', page: 'VerifyLocationPage', reset: true },
  },
  account: {
    ...route,
    next: { flow: 'requestVisit' },
    sideMenuItem: ({ isPatient, isFlow }) =>
      isPatient && !isFlow(/enrollment|notSupported/i) && { order: 20, icon: 'fal-fa-calendar-alt' },
  },
};
