import { changeVisitState, isCardError, turnToVisitPatient, type VisitTransition } from '@/app/visits';
import { langTerm } from '@/language';
import type { RouteDeclaration, RouteHookArguments, RouteTarget } from '@/navigation';
import {
  areOfOneFamily,
  isPatientUser,
  isProviderUser,
  isVisitCalledOff,
  isVisitImpending,
  isVisitOver,
  isVisitPatientWaiting,
  isVisitScheduled,
  type User,
  type Visit,
} from '@/store';

/** Asks before a link turns on camera and microphone. A session for this visit alone has no other page, so no "No". */
function askToJoin({ app, state, selectors }: RouteHookArguments): Promise<boolean> {
  const patient = selectors.getVisitPatient(state, selectors.getCurrentVisit(state));
  const question = {
    title: langTerm('join_visit_of_name', { name: patient?.full_name }),
    message: langTerm('camera_will_be_on'),
  } as const;
  return new Promise((resolve) => {
    const close = selectors.getCurrentSessionScopes(state)?.length
      ? app?.showAlertModal({
          ...question,
          denyButtonCaption: langTerm('join_visit'),
          autoClose: false,
          onClose: () => resolve(true),
        })
      : app?.showConfirmModal({
          ...question,
          onConfirm: () => resolve(true),
          // Also called after "Yes", when the promise is settled already.
          onClose: () => resolve(false),
        });
    if (!close) resolve(false);
  });
}

interface Arrival {
  visit: Visit | undefined;
  user: User | undefined;
  patient: User | undefined;
  isMobile: boolean;
  /** The person has followed a link from outside the application. */
  byLink: boolean;
  /** The person has pressed "Join Visit Now". */
  fromLobby: boolean;
  /** The person has said yes to camera and microphone. */
  hasAgreed: boolean;
  /** A session for this visit alone has no other page. */
  hasHome: boolean;
}

/**
 * What comes before the call page: nothing, the question whether to join, or the step with which the person joins.
 * Without that step patient and provider would wait for each other. "passOn" leads to the page after the call.
 */
export function findWayIn(arrival: Arrival): 'enter' | 'ask' | 'home' | 'passOn' | VisitTransition {
  const { visit, user, patient, isMobile, byLink, fromLobby, hasAgreed, hasHome } = arrival;
  // A provider's desk shows the summary of a visit that is over in the place of the call.
  if (!visit || (isVisitOver(visit) && (isMobile || isPatientUser(user)))) return 'passOn';
  // Before check-in time nobody comes, and nothing leads out of the call. The home page says when it can be joined.
  if (hasHome && isVisitScheduled(visit) && areOfOneFamily(user, patient)) return 'home';
  if (byLink && !hasAgreed) return 'ask';
  if (areOfOneFamily(user, patient)) return isVisitImpending(visit) ? 'begin_impending' : 'enter';
  // No provider begins a visit by a reload alone.
  const isTheirs = [undefined, null, user?.id].includes(visit.preferred_physician_id);
  const canBegin = (byLink || fromLobby) && isTheirs && isProviderUser(user) && isVisitPatientWaiting(visit);
  return canBegin ? 'initiate' : 'enter';
}

async function comeIn(args: RouteHookArguments, isMobile: boolean, hasAgreed = false): Promise<unknown> {
  const { app, store, selectors, navigationService, NEXT_ROUTE } = args;
  const state = store.getState();
  const visit = selectors.getCurrentVisit(state);
  const user = selectors.getCurrentUser(state);
  const home: RouteTarget = { flow: isPatientUser(user) ? 'patientHome' : 'providerHome', reset: true };
  const way = findWayIn({
    visit,
    user,
    patient: selectors.getVisitPatient(state, visit),
    isMobile,
    byLink: app?.getLeadingLink() === 'outside',
    fromLobby: navigationService.getCurrentPage() === 'VideoLobbyPage',
    hasAgreed,
    hasHome: !selectors.getCurrentSessionScopes(state)?.length,
  });
  switch (way) {
    case 'enter':
      return undefined;
    case 'home':
      return home;
    case 'passOn':
      await turnToVisitPatient(args);
      return NEXT_ROUTE;
    case 'ask':
      return (await askToJoin(args)) ? comeIn(args, isMobile, true) : home;
    default:
      try {
        if (app && visit) await changeVisitState(app, visit, way);
        return undefined;
      } catch (error) {
        if (isCardError(error)) return { flow: 'preAuth' };
        app?.showToastError(error);
        return home;
      }
  }
}

/** The call page's route. Where people go after the call depends on their role and on how the visit ended. */
export const getVideoChatRoute = (isMobile: boolean): RouteDeclaration => ({
  area: 'activeVisit',
  headTitle: { term: 'video_chat' },
  scopes: ['quick_entry_visit'],
  willMount: (args) => comeIn(args, isMobile),
  next({ app, state, selectors, navigation }) {
    const visit = selectors.getCurrentVisit(state);
    const isCalledOff = isVisitCalledOff(visit);
    if (selectors.isCurrentUserAParticipant(state))
      return { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };
    if (selectors.isCurrentUserAPatient(state)) {
      if (visit && !isCalledOff) return { page: 'VisitSurveyPage', reset: true };
      if (navigation) void app?.enterSession({ visit: null });
      return { flow: 'patientHome', reset: true };
    }
    if (visit && !isCalledOff && navigation) {
      const actionTarget = visit.scheduled_at ? 'scheduleVisitCompleted' : 'seeNowCompleted';
      app?.triggerAnalyticsEvent({ action: 'succeeded', actionTarget, targetType: 'visit' });
    }
    return visit && isMobile
      ? { page: 'VisitSummaryPage', reset: true }
      : { flow: 'providerHome', reset: true };
  },
});
