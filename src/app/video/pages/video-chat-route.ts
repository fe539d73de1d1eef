import type { RouteDeclaration } from '@/navigation';
import { isVisitCanceled } from '@/store';

/** The call page's route. Where people go after the call depends on their role and on how the visit ended. */
export const getVideoChatRoute = (isMobile: boolean): RouteDeclaration => ({
  area: 'activeVisit',
  headTitle: { term: 'video_chat' },
  scopes: ['quick_entry_visit'],
  willMount: ({ state, selectors, NEXT_ROUTE }) =>
    selectors.getCurrentVisit(state) ? undefined : NEXT_ROUTE,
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
