import { pageInProgress } from '@/app/chrome';

const route = {
  title: { term: 'billing' },
  hasSideMenu: false,
  next: { page: 'BillingSkipChargingPage' },
} as const;

pageInProgress('BillingPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
