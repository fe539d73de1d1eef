import { pageInProgress } from '@/app/chrome';

pageInProgress('ForgotPasswordPage', {
  auth: { area: 'login', headTitle: { term: 'forgot_password' }, authorizationRequired: false },
});
