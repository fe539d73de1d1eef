import { pageInProgress } from '@/app/chrome';
import type { RouteDeclaration } from '@/navigation';
import { isPatientUser } from '@/store';

const route: RouteDeclaration = {
  area: 'enrollment',
  title: { term: 'welcome' },
  step: { caption: { term: 'welcome' } },
};

pageInProgress('EnrollmentSuccessPage', {
  enrollment: {
    ...route,
    shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
    next: ({ state, selectors }) => ({
      flow: isPatientUser(selectors.getMasterUser(state)) ? 'patientHome' : 'providerHome',
      reset: true,
    }),
  },
  addDependent: { ...route, pageType: 'enrollment', next: { flow: 'requestVisit' } },
  addDependentMyAccount: { ...route, pageType: 'enrollment', next: { flow: 'requestVisit' } },
  updateDependent: { ...route, pageType: 'enrollment', next: { flow: 'patientHome' } },
});
