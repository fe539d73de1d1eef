import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  area: 'registration',
  title: { term: 'account_verification' },
  pageType: 'enrollment',
  hasSideMenu: true,
  step: { caption: { term: 'account_setup' } },
  // Back leads to the page that sends another code.
  shouldMount: ({ direction, state, selectors }) => direction !== 'back' && selectors.isMFARequired(state),
  next: { page: 'EnrollmentSuccessPage', reset: true },
};

pageInProgress('MFAConfirmCodePage', {
  enrollment: { ...route, next: { page: 'EnrollmentSuccessPage' } },
  addDependent: { ...route },
  addDependentMyAccount: { ...route },
  updateDependent: { ...route },
});
