import { pageInProgress } from '../page-in-progress/page-in-progress';

const title = { term: 'prescriptions' };

pageInProgress('PrescribeSummaryPage', {
  visit: { area: 'visit', title },
  providerHome: { area: 'waitingRoom', title },
  visitHistory: { area: 'visitHistory', title },
});
