import { pageInProgress } from '@/app/chrome';

const route = { title: { term: 'billing' }, next: { page: 'BillingSuccessPage' } };

pageInProgress('BillingSkipChargingPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
  visit: { ...route, area: 'visit' },
});
