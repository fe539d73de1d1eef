import type { RouteDeclaration } from '../../../../navigation';
import { pageInProgress } from '../page-in-progress/page-in-progress';

const route: RouteDeclaration = {
  area: 'personalInfo',
  title: { term: 'add_dependent' },
  pageType: 'enrollment',
  firstInFlow: true,
  next: { page: 'MFARequestCodePage', reset: true },
};

pageInProgress('AddDependentPage', {
  addDependent: { ...route },
  addDependentMyAccount: { ...route },
  updateDependent: { ...route },
});
