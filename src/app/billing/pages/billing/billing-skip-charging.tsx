import { pageInProgress } from '@/app/chrome';

const route = { title: { term: 'billing' }, next: { page: 'BillingSuccessPage' } } as const;

pageInProgress('BillingSkipChargingPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
