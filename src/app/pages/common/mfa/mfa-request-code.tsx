import type { RouteDeclaration } from '../../../../navigation';
import { pageInProgress } from '../page-in-progress/page-in-progress';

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
