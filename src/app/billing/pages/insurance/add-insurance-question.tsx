import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  pageType: 'question',
  area: 'insurance',
  title: { term: 'insurance' },
  firstInFlow: true,
  hasSideMenu: true,
  step: { caption: { term: 'insurance' } },
  steps: false,
  next: { page: 'InsurancePage', props: { mode: 'insuranceForm' } },
};

pageInProgress('AddInsuranceQuestionPage', {
  requestVisit: { ...route },
  scheduleVisit: { ...route },
  confirmVisit: { ...route },
});
