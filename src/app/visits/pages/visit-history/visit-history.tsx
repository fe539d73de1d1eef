import { pageInProgress, sideMenuItem } from '@/app/chrome';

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
