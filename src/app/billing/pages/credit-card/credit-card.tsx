import { pageInProgress, sideMenuItem } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  area: 'requestForm',
  title: { term: 'billing' },
  next: { page: 'VisitConfirmationPage' },
};

pageInProgress('CreditCardPage', {
  account: {
    area: 'account',
    title: { term: 'billing' },
    next() {
      return this.getLastRoute({ flow: 'account', page: 'PersonalInfoPage' });
    },
    sideMenuItem: sideMenuItem(
      ({ isPatient, state, selectors }) =>
        isPatient &&
        selectors.isBillingRequired(state) && {
          order: 70,
          icon: 'fal-fa-credit-card',
          title: { term: 'payment_method' },
        },
    ),
  },
  requestVisit: { ...route },
  scheduleVisit: { ...route },
  confirmVisit: { ...route },
  editVisit: { ...route },
  preAuth: { ...route, firstInFlow: true, next: { flow: 'visit' } },
});
