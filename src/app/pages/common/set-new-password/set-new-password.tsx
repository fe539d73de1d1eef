import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('SetNewPasswordPage', {
  setNewPassword: {
    area: 'login',
    headTitle: { term: 'new_password' },
    authorizationRequired: false,
    firstInFlow: true,
    pageType: 'auth',
  },
});
