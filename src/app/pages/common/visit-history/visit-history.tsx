import { pageInProgress } from '../page-in-progress/page-in-progress';
import { sideMenuItem } from '../side-menu-item';

pageInProgress('VisitHistoryPage', {
  visitHistory: {
    pageType: 'visit',
    area: 'visitHistory',
    title: { term: 'visit_history' },
    firstInFlow: true,
    next: ({ state, selectors }) => ({
      page: selectors.isCurrentUserAPatient(state) ? 'VisitInfoPage' : 'VisitSummaryPage',
    }),
    sideMenuItem: sideMenuItem(
      ({ isScheduler, isAdvocate }) => !isScheduler && !isAdvocate && { order: 30, icon: 'fal-fa-history' },
    ),
  },
});
