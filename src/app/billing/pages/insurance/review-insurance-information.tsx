import { pageInProgress } from '@/app/chrome';

const route = {
  parentPage: 'EnrollmentInsurancePage',
  area: 'visitHistory',
  title: { term: 'insurance' },
};

pageInProgress('ReviewInsuranceInformationPage', { visitHistory: { ...route }, visit: { ...route } });
