import { pageInProgress } from '@/app/chrome';

const route = { title: { term: 'charting' } };

pageInProgress('ChartingPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
