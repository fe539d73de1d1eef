import { pageInProgress } from '../page-in-progress/page-in-progress';

const route = {
  area: 'visitType',
  title: { term: 'visit_type' },
  pageType: 'patient-home',
  next: { page: 'SelectProviderPage' },
};

pageInProgress('VisitTypePage', { requestVisit: { ...route }, editVisit: { ...route } });
