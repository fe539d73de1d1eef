import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('UnlockSuccessPage', {
  auth: {
    pageType: 'mfa',
    area: 'login',
    headTitle: { term: 'login' },
    authorizationRequired: false,
    next: { page: 'LoginPage', reset: true },
  },
});
