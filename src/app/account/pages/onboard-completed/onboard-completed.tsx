import { pageInProgress } from '@/app/chrome';

pageInProgress('OnboardCompletedPage', {
  onboarding: {
    area: 'onboarding',
    headTitle: { term: 'tell_us_about_you' },
    shouldMount: ({ state, selectors }) => !selectors.getCurrentUser(state)?.profile_valid_at,
    next: { flow: 'providerHome', reset: true },
  },
});
