import { isProviderUser } from '../../../../store';
import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('UserAvatarPage', {
  enrollment: {
    area: 'enrollment',
    hasSideMenu: true,
    step: { caption: { term: 'account_setup' }, visible: true },
    next: ({ state, selectors }) =>
      isProviderUser(selectors.getCurrentUser(state))
        ? { flow: 'providerHome', reset: true }
        : { page: 'MFARequestCodePage' },
  },
  account: {
    area: 'account',
    title: { term: 'about_you' },
    hasSideMenu: true,
    next: ({ state, selectors }) => ({
      flow: isProviderUser(selectors.getCurrentUser(state)) ? 'providerHome' : 'patientHome',
      reset: true,
    }),
  },
});
