import { pageInProgress } from '../page-in-progress/page-in-progress';

const route = { pageType: 'summary', title: { term: 'summary' } };

pageInProgress('VisitSummaryPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visit' },
  visit: { ...route, area: 'visit' },
});
