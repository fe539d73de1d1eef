import { changeVisitState, isCardError, turnToVisitPatient, type VisitTransition } from '@/app/visits';
import { langTerm } from '@/language';
import type { RouteDeclaration, RouteHookArguments, RouteTarget } from '@/navigation';
import {
  areOfOneFamily,
  isProviderUser,
  isVisitCalledOff,
  isVisitCanceled,
  isVisitImpending,
  isVisitOver,
  isVisitPatientWaiting,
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

/**
 * The step that tells the service of this person: without it patient and provider would wait for each other. A
 * provider begins a visit by a link or from the lobby, and never by a reload alone.
 */
export function findStep(
  visit: Visit,
  user: User | undefined,
  patient: User | undefined,
  byLinkOrLobby: boolean,
): VisitTransition | undefined {
  if (areOfOneFamily(user, patient)) return isVisitImpending(visit) ? 'begin_impending' : undefined;
  const isTheirs = [undefined, null, user?.id].includes(visit.preferred_physician_id);
  const canBegin = byLinkOrLobby && isTheirs && isProviderUser(user) && isVisitPatientWaiting(visit);
  return canBegin ? 'initiate' : undefined;
}

/** The call page's route. Where people go after the call depends on their role and on how the visit ended. */
export const getVideoChatRoute = (isMobile: boolean): RouteDeclaration => ({
  area: 'activeVisit',
  headTitle: { term: 'video_chat' },
  scopes: ['quick_entry_visit'],
  async willMount(args) {
    const { app, store, state, selectors, navigationService, NEXT_ROUTE } = args;
    const isPatient = selectors.isCurrentUserAPatient(state);
    const visit = selectors.getCurrentVisit(state);
    if (!visit) return NEXT_ROUTE;
    // A provider's desk shows the summary in the place of the call.
    if (isVisitOver(visit) && (isPatient || isMobile)) {
      await turnToVisitPatient(args);
      return NEXT_ROUTE;
    }
    const home: RouteTarget = { flow: isPatient ? 'patientHome' : 'providerHome', reset: true };
    const byLink = app?.getLeadingLink() === 'outside';
    if (byLink && !(await askToJoin(args))) return home;
    // Others may have acted while the person was asked.
    const now = store.getState();
    const step = findStep(
      selectors.getVisit(now, visit) ?? visit,
      selectors.getCurrentUser(now),
      selectors.getVisitPatient(now, visit),
      byLink || navigationService.getCurrentPage() === 'VideoLobbyPage',
    );
    try {
      if (app && step) await changeVisitState(app, visit, step);
      return undefined;
    } catch (error) {
      if (isCardError(error)) return { flow: 'preAuth' };
      app?.showToastError(error);
      return home;
    }
  },
  next({ app, state, selectors, navigation }) {
    const visit = selectors.getCurrentVisit(state);
    const isCalledOff = isVisitCalledOff(visit);
    if (selectors.isCurrentUserAParticipant(state))
      return {
        flow: 'attendee',
        page: 'AttendeeThanksPage',
        props: { isVisitCanceled: isVisitCanceled(visit), byOthers: true },
        reset: true,
      };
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
