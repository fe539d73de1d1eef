import { CARD_ERRORS, changeVisitState } from '@/app/visits';
import { langTerm } from '@/language';
import type { RouteDeclaration, RouteHookArguments, RouteTarget } from '@/navigation';
import { isVisitCanceled, isVisitImpending, isVisitSubmitted } from '@/store';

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

/**
 * A patient who comes by a link hasn't said yet that they are there, and a provider hasn't begun the visit: both would
 * wait for each other. Answers where to go when they can't join.
 */
async function arrive(
  { app, state, selectors }: RouteHookArguments,
  byLink: boolean,
): Promise<RouteTarget | undefined> {
  const visit = selectors.getCurrentVisit(state);
  const isPatient = selectors.isCurrentUserAPatient(state);
  const isOwnProvider = visit?.preferred_physician_id === selectors.getCurrentUserID(state);
  const isDue = isPatient ? isVisitImpending(visit) : byLink && isOwnProvider && isVisitSubmitted(visit);
  if (!app || !visit || !isDue) return undefined;
  try {
    await changeVisitState(app, visit, isPatient ? 'begin_impending' : 'initiate');
    return undefined;
  } catch (error) {
    if (error instanceof Error && CARD_ERRORS.includes(error.message)) return { flow: 'preAuth' };
    app.showToastError(error);
    return { flow: isPatient ? 'patientHome' : 'providerHome', reset: true };
  }
}

/** The call page's route. Where people go after the call depends on their role and on how the visit ended. */
export const getVideoChatRoute = (isMobile: boolean): RouteDeclaration => ({
  area: 'activeVisit',
  headTitle: { term: 'video_chat' },
  scopes: ['quick_entry_visit'],
  async willMount(args) {
    const { app, state, selectors, NEXT_ROUTE } = args;
    if (!selectors.getCurrentVisit(state)) return NEXT_ROUTE;
    const byLink = app?.getLeadingLink() === 'outside';
    if (!byLink || (await askToJoin(args))) return arrive(args, byLink);
    return { flow: selectors.isCurrentUserAPatient(state) ? 'patientHome' : 'providerHome', reset: true };
  },
  next({ app, state, selectors, navigation }) {
    const visit = selectors.getCurrentVisit(state);
    const isCanceled = isVisitCanceled(visit);
    if (selectors.isCurrentUserAParticipant(state)) {
      return {
        flow: 'attendee',
        page: 'AttendeeThanksPage',
        props: { isVisitCanceled: isCanceled },
        reset: true,
      };
    }
    if (selectors.isCurrentUserAPatient(state)) {
      if (visit && !isCanceled) return { page: 'VisitSurveyPage', reset: true };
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
