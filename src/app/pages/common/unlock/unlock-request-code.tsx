import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('UnlockRequestCodePage', {
  auth: {
    pageType: 'mfa',
    area: 'login',
    authorizationRequired: false,
    next: { page: 'UnlockConfirmCodePage' },
  },
});
