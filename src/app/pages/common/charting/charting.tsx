import { pageInProgress } from '../page-in-progress/page-in-progress';

const route = { title: { term: 'charting' } };

pageInProgress('ChartingPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
