/*
 * Declares the scheduling step for four flows. They share one base route, which each flow spreads
 * before it sets what differs, such as the title or the next page.
 */
import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  area: 'requestForm',
  pageType: 'visit-details',
  title: { term: 'schedule_visit' },
  next: { page: 'GeneralAllergiesQuestionPage' },
};

pageInProgress('ScheduleVisitPage', {
  scheduleVisit: { ...route, firstInFlow: true, next: { page: 'VisitDetailsPage' } },
  requestVisit: { ...route },
  confirmVisit: { ...route, title: { term: 'confirm_visit' } },
  editVisit: { ...route, title: { term: 'update_scheduled_visit' } },
});
