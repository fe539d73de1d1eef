import { pageInProgress } from '@/app/chrome';

pageInProgress('SetNewPasswordPage', {
  setNewPassword: {
    area: 'login',
    headTitle: { term: 'new_password' },
    authorizationRequired: false,
    firstInFlow: true,
    pageType: 'auth',
  },
});
