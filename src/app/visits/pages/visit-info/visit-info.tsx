import { pageInProgress } from '@/app/chrome';

pageInProgress('VisitInfoPage', {
  providerHome: { pageType: 'summary', area: 'waitingRoom', title: { term: 'waiting_room' } },
  visitHistory: { pageType: 'summary', area: 'visitHistory', title: { term: 'details' } },
  visit: { pageType: 'summary', area: 'visit', title: { term: 'details' } },
});
