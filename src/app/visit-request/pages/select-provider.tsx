/*
 * Declares the choice of a provider for two flows. In an edit, the next page depends on whether
 * the current visit has been submitted.
 */
import { pageInProgress } from '@/app/chrome';

const route = {
  pageType: 'patient-home',
  area: 'requestForm',
  title: { term: 'select_a_provider' },
} as const;

pageInProgress('SelectProviderPage', {
  requestVisit: { ...route, next: { page: 'VisitDetailsPage' } },
  editVisit: {
    ...route,
    next: ({ state, selectors }) => ({
      page:
        selectors.getCurrentVisit(state)?.state === 'unsubmitted'
          ? 'GeneralAllergiesQuestionPage'
          : 'ScheduleVisitPage',
    }),
  },
});
