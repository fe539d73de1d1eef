import { pageInProgress } from '@/app/chrome';

const route = { title: { term: 'charting' } } as const;

pageInProgress('ChartingPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
