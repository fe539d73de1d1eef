import { pageInProgress } from '@/app/chrome';

const title = { term: 'prescriptions' } as const;

pageInProgress('PrescribeSummaryPage', {
  visit: { area: 'visit', title },
  providerHome: { area: 'waitingRoom', title },
  visitHistory: { area: 'visitHistory', title },
});
