import { pageInProgress } from '@/app/chrome';

const route = {
  pageType: 'patient-home',
  area: 'selectPatient',
  title: { term: 'upcoming_visits' },
} as const;

pageInProgress('UpcomingVisitPage', {
  patientHome: {
    ...route,
    firstInFlow: true,
    next: ({ state, selectors }) =>
      selectors.getCurrentUser(state)?.profile_valid
        ? { flow: 'requestVisit' }
        : { flow: 'enrollment', page: 'VerifyLocationPage', reset: true },
  },
  account: {
    ...route,
    next: { flow: 'requestVisit' },
    sideMenuItem: ({ isPatient, isFlow }) =>
      isPatient && !isFlow(/enrollment|notSupported/i) && { order: 20, icon: 'fal-fa-calendar-alt' },
  },
});
