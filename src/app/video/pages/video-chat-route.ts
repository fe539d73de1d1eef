import {
  changeVisitState,
  formatDayAndTime,
  isCardError,
  isOwnCall,
  turnToVisitPatient,
  type VisitTransition,
} from '@/app/visits';
import { langTerm } from '@/language';
import type { RouteDeclaration, RouteHookArguments, RouteTarget } from '@/navigation';
import {
  isProviderUser,
  isVisitActiveOrPending,
  isVisitCalledOff,
  isVisitComplete,
  isVisitExpired,
  isVisitImpending,
  isVisitOver,
  isVisitScheduled,
  isVisitSubmitted,
  type Selectors,
  type StoreState,
  type Visit,
} from '@/store';
import { loadAttendees } from '../screen/load-attendees';

/** Camera and microphone are not turned on by a link alone. Whose session is for this visit only can but join. */
function askToJoin({ app, state, selectors }: RouteHookArguments): Promise<boolean> {
  const patient = selectors.getVisitPatient(state, selectors.getCurrentVisit(state));
  const question = {
    title: langTerm('join_visit_of_name', { name: patient?.full_name }),
    message: langTerm('camera_will_be_on'),
    unasked: 'waits',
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
          // After the answer this changes nothing.
          onClose: () => resolve(false),
        });
    if (!close) resolve(false);
  });
}

/** To the current visit, as a guest. */
const isInvited = ({ state, selectors }: Pick<RouteHookArguments, 'state' | 'selectors'>) =>
  selectors.isCurrentUserAnAttendee(state) ||
  (selectors.isCurrentUserAParticipant(state) &&
    selectors.getVisitAttendeeForCurrentUser(state, selectors.getCurrentVisit(state)) !== undefined);

/** What takes the person into this visit, as a press on "Join Visit" would; nothing when they are in it already. */
function findStep(state: StoreState, selectors: Selectors, visit: Visit): VisitTransition | undefined {
  if (selectors.isCurrentUserAPatient(state)) return isVisitImpending(visit) ? 'begin_impending' : undefined;
  const user = selectors.getCurrentUser(state);
  const isIn = isInvited({ state, selectors }) || isOwnCall(visit, user?.id) || isVisitComplete(visit);
  return isProviderUser(user) && !isIn ? 'initiate' : undefined;
}

/** Why the person would be alone in the call, if so. */
async function findRefusal(
  args: RouteHookArguments,
  visit: Visit,
  byLinkOrLobby: boolean,
): Promise<string | undefined> {
  const { app, store, state, selectors } = args;
  if (isInvited(args)) return undefined;
  if (selectors.isCurrentUserAPatient(state)) {
    // Before its time nobody comes, and nothing would lead out of the call. A session for this visit only has no home.
    const hasHome = !selectors.getCurrentSessionScopes(state)?.length;
    if (!isVisitScheduled(visit) || !hasHome) return undefined;
    const scheduledDateTime = formatDayAndTime(visit.scheduled_at, 'ddd, MMM D');
    return langTerm('scheduled_for', { scheduledDateTime });
  }
  // Staff who see no patients, such as the front desk, can't begin a visit: they would wait there for good.
  if (!app || !byLinkOrLobby || isProviderUser(selectors.getCurrentUser(state))) return undefined;
  // As guests they can have been let in on another device.
  await loadAttendees(app, visit.id);
  const guest = selectors.getVisitAttendeeForCurrentUser(store.getState(), visit);
  return guest?.status === 'allowed' ? undefined : langTerm('error_invalid_user_membership');
}

/**
 * Whoever comes by a link or from the lobby hasn't said yet that they are there: patient and provider would wait for
 * each other. Answers where to go when they can't join.
 */
async function arrive(
  { app, store, selectors }: RouteHookArguments,
  byLinkOrLobby: boolean,
  home: RouteTarget,
): Promise<RouteTarget | undefined> {
  // Others may have acted while the person was asked.
  const state = store.getState();
  const visit = selectors.getCurrentVisit(state);
  const step = visit && findStep(state, selectors, visit);
  // No provider begins a visit by a reload alone.
  if (!app || !step || (step === 'initiate' && !byLinkOrLobby)) return undefined;
  if (step === 'initiate' && !isVisitSubmitted(visit) && !isVisitActiveOrPending(visit)) {
    const name = selectors.getVisitPatient(state, visit)?.full_name ?? langTerm('patient');
    app.pushToast({ type: 'info', message: langTerm('patient_not_here', { name }), outlastsPages: true });
    return home;
  }
  try {
    await changeVisitState(app, visit, step);
    return undefined;
  } catch (error) {
    if (isCardError(error)) return { flow: 'preAuth' };
    app.showToastError(error);
    return home;
  }
}

/** The call page's route. Where people go after the call depends on their role and on how the visit ended. */
export const getVideoChatRoute = (isMobile: boolean): RouteDeclaration => ({
  area: 'activeVisit',
  headTitle: { term: 'video_chat' },
  scopes: ['quick_entry_visit'],
  async willMount(args) {
    const { app, state, selectors, navigationService, NEXT_ROUTE } = args;
    const visit = selectors.getCurrentVisit(state);
    if (!visit) return NEXT_ROUTE;
    const byLink = app?.getLeadingLink() === 'outside';
    const byLinkOrLobby = byLink || navigationService.getCurrentPage() === 'VideoLobbyPage';
    const isPatient = selectors.isCurrentUserAPatient(state);
    // A provider's desk shows the summary in the place of the call.
    if (!byLink && isVisitOver(visit) && (isPatient || isMobile)) {
      await turnToVisitPatient(args);
      return NEXT_ROUTE;
    }
    const home: RouteTarget = { flow: isPatient ? 'patientHome' : 'providerHome', reset: true };
    const refusal = await findRefusal(args, visit, byLinkOrLobby);
    if (refusal) {
      app?.pushToast({ type: 'info', message: refusal, outlastsPages: true });
      return home;
    }
    return !byLink || (await askToJoin(args)) ? arrive(args, byLinkOrLobby, home) : home;
  },
  next({ app, state, selectors, navigation }) {
    const visit = selectors.getCurrentVisit(state);
    const isCanceled = isVisitCalledOff(visit);
    if (selectors.isCurrentUserAParticipant(state))
      return { flow: 'attendee', page: 'AttendeeThanksPage', reset: true };
    if (selectors.isCurrentUserAPatient(state)) {
      if (visit && !isCanceled) return { page: 'VisitSurveyPage', reset: true };
      // Whoever comes by an old link to it has heard nothing yet.
      if (navigation && isVisitExpired(visit)) {
        const message = langTerm('visit_has_ended');
        app?.pushToast({ type: 'info', message, outlastsPages: true, isRepeated: true });
      }
      if (navigation) void app?.enterSession({ visit: null });
      return { flow: 'patientHome', reset: true };
    }
    if (visit && !isCanceled && navigation) {
      const actionTarget = visit.scheduled_at ? 'scheduleVisitCompleted' : 'seeNowCompleted';
      app?.triggerAnalyticsEvent({ action: 'succeeded', actionTarget, targetType: 'visit' });
    }
    return visit && isMobile
      ? { page: 'VisitSummaryPage', reset: true }
      : { flow: 'providerHome', reset: true };
  },
});
