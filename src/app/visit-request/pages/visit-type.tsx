/*
 * Registers the visit type page as in progress, with equal routes for both flows.
 */
import { pageInProgress } from '@/app/chrome';

const route = {
  area: 'visitType',
  title: { term: 'visit_type' },
  pageType: 'patient-home',
  next: { page: 'SelectProviderPage' },
} as const;

pageInProgress('VisitTypePage', { requestVisit: { ...route }, editVisit: { ...route } });
