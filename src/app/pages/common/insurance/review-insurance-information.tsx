import { pageInProgress } from '../page-in-progress/page-in-progress';

const route = {
  parentPage: 'EnrollmentInsurancePage',
  area: 'visitHistory',
  title: { term: 'insurance' },
};

pageInProgress('ReviewInsuranceInformationPage', { visitHistory: { ...route }, visit: { ...route } });
