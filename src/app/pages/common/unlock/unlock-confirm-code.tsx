import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('UnlockConfirmCodePage', {
  auth: {
    pageType: 'mfa',
    area: 'login',
    headTitle: { term: 'login' },
    authorizationRequired: false,
    next: { page: 'UnlockSuccessPage' },
  },
});
