import { pageInProgress } from '@/app/chrome';

const route = {
  parentPage: 'EnrollmentInsurancePage',
  area: 'visitHistory',
  title: { term: 'insurance' },
} as const;

pageInProgress('ReviewInsuranceInformationPage', { visitHistory: { ...route }, visit: { ...route } });
