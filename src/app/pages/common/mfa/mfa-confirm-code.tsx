import type { RouteDeclaration } from '../../../../navigation';
import { pageInProgress } from '../page-in-progress/page-in-progress';

const route: RouteDeclaration = {
  area: 'registration',
  title: { term: 'account_verification' },
  pageType: 'enrollment',
  hasSideMenu: true,
  step: { caption: { term: 'account_setup' } },
  next: { page: 'EnrollmentSuccessPage', reset: true },
};

pageInProgress('MFAConfirmCodePage', {
  enrollment: { ...route, next: { page: 'EnrollmentSuccessPage' } },
  addDependent: { ...route },
  addDependentMyAccount: { ...route },
  updateDependent: { ...route },
});
