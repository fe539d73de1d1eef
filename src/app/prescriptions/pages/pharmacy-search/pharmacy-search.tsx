import { pageInProgress, sideMenuItem } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'add_pharmacy' },
  next: { page: 'CreditCardPage' },
};

pageInProgress('PharmacySearchPage', {
  account: {
    area: 'account',
    title: { term: 'pharmacy_search' },
    sideMenuItem: sideMenuItem(
      ({ isPatient, state, selectors }) =>
        isPatient && selectors.isEprescribeRequired(state) && { order: 60, icon: 'fal-fa-house-medical' },
    ),
  },
  prescribe: {
    area: 'visitHistory',
    title: { term: 'edit_pharmacy' },
    pageType: 'provider-home',
    firstInFlow: true,
  },
  requestVisit: { ...route },
  scheduleVisit: { ...route },
  confirmVisit: { ...route },
  editVisit: { ...route, title: { term: 'edit_pharmacy' } },
});
