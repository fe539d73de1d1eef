import { pageInProgress } from '@/app/chrome';

pageInProgress('DependentQuestionPage', {
  enrollment: {
    area: 'nli',
    headTitle: { term: 'enrollment' },
    pageType: 'question',
    hasSideMenu: false,
    shouldMount: ({ direction, state, selectors }) =>
      direction === 'back' ||
      Boolean(
        selectors.getScheduledVisitRequiresPatientConfirmation(state) &&
          selectors.getPracticePreferenceValue(state, 'family_accounts', false) &&
          !selectors.getCurrentUser(state)?.profile_valid,
      ),
    next: { page: 'PersonalInfoPage', reset: true },
  },
});
