import { pageInProgress } from '@/app/chrome';

const title = { term: 'prescriptions' };

pageInProgress('PrescribeSummaryPage', {
  visit: { area: 'visit', title },
  providerHome: { area: 'waitingRoom', title },
  visitHistory: { area: 'visitHistory', title },
});
