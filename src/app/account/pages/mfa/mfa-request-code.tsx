import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  area: 'registration',
  title: { term: 'account_verification' },
  pageType: 'enrollment',
  hasSideMenu: true,
  step: { caption: { term: 'account_setup' } },
  shouldMount: ({ direction, state, selectors }) => direction === 'back' || selectors.isMFARequired(state),
  next: { page: 'MFAConfirmCodePage' },
};

pageInProgress('MFARequestCodePage', {
  enrollment: { ...route },
  addDependent: { ...route },
  addDependentMyAccount: { ...route },
  updateDependent: { ...route },
});
