import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';

const route: RouteDeclaration = {
  pageType: 'patient-home',
  area: 'selectPatient',
  title: { term: 'select_a_patient' },
  firstInFlow: true,
};

pageInProgress('ChoosePatientPage', {
  requestVisit: { ...route, next: { page: 'VerifyLocationPage' } },
  editVisit: { ...route, next: { page: 'GeneralAllergiesQuestionPage' } },
});
