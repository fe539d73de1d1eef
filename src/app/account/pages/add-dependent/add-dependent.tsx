import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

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
