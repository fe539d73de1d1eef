import type { RouteDeclaration } from '../../../../navigation';
import { pageInProgress } from '../page-in-progress/page-in-progress';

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
