import { pageInProgress } from '@/app/chrome';

const route = {
  title: { term: 'billing' },
  pageType: 'notice',
  hasSideMenu: false,
  next: { page: 'VisitSummaryPage' },
} as const;

pageInProgress('BillingSuccessPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
