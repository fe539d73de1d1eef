/*
 * Registers the visit summary's routes in three flows, which differ only in their area.
 */
import { pageInProgress } from '@/app/chrome';

const route = { pageType: 'summary', title: { term: 'summary' } } as const;

pageInProgress('VisitSummaryPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visit' },
  visit: { ...route, area: 'visit' },
});
