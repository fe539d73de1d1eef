import { langTerm } from '@/language';
import type { RouteDeclaration, RouteHookArguments } from '@/navigation';
import { isVisitCanceled } from '@/store';

/** Camera and microphone are not turned on by a link alone. */
function askToJoin({ app, state, selectors }: RouteHookArguments): Promise<boolean> {
  const patient = selectors.getVisitPatient(state, selectors.getCurrentVisit(state));
  return new Promise((resolve) => {
    const close = app?.showConfirmModal({
      title: langTerm('join_visit_of_name', { name: patient?.full_name }),
      message: langTerm('camera_will_be_on'),
      unasked: 'waits',
      onConfirm: () => resolve(true),
      // After the answer this changes nothing.
      onClose: () => resolve(false),
    });
    if (!close) resolve(false);
  });
}

/** The call page's route. Where people go after the call depends on their role and on how the visit ended. */
export const getVideoChatRoute = (isMobile: boolean): RouteDeclaration => ({
  area: 'activeVisit',
  headTitle: { term: 'video_chat' },
  scopes: ['quick_entry_visit'],
  async willMount(args) {
    const { app, state, selectors, NEXT_ROUTE } = args;
    if (!selectors.getCurrentVisit(state)) return NEXT_ROUTE;
    if (app?.getLeadingLink() !== 'outside' || (await askToJoin(args))) return undefined;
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
