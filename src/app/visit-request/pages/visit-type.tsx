import { pageInProgress } from '@/app/chrome';

const route = {
  area: 'visitType',
  title: { term: 'visit_type' },
  pageType: 'patient-home',
  next: { page: 'SelectProviderPage' },
};

pageInProgress('VisitTypePage', { requestVisit: { ...route }, editVisit: { ...route } });
