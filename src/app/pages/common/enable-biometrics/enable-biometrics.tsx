import { isAdvocateUser, isProviderUser } from '../../../../store';
import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('EnableBiometricsPage', {
  enrollment: {
    area: 'registration',
    pageType: 'auth',
    // There is nothing to offer yet.
    shouldMount: () => false,
    next({ state, selectors }) {
      const user = selectors.getCurrentUser(state);
      return isProviderUser(user) || isAdvocateUser(user)
        ? { flow: 'onboarding', page: 'PersonalInfoPage', reset: true }
        : { page: 'DependentQuestionPage', reset: true };
    },
  },
});
