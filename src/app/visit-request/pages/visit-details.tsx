/*
 * Declares the visit details page for four flows that lead on to the allergies question, except
 * that `confirmVisit` goes to `ScheduleVisitPage` when the time can be chosen or is still missing.
 */
import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'visit_information' },
  pageType: 'visit-details',
  next: { page: 'GeneralAllergiesQuestionPage' },
};

pageInProgress('VisitDetailsPage', {
  requestVisit: { ...route },
  scheduleVisit: { ...route },
  confirmVisit: {
    ...route,
    next: ({ state, selectors }) => ({
      page:
        selectors.getCurrentVisitScheduledTimeCanSelect(state) ||
        !selectors.getCurrentVisit(state)?.scheduled_at
          ? 'ScheduleVisitPage'
          : 'GeneralAllergiesQuestionPage',
    }),
  },
  editVisit: { ...route },
});
