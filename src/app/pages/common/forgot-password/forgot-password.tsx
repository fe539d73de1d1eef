import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('ForgotPasswordPage', {
  auth: { area: 'login', headTitle: { term: 'forgot_password' }, authorizationRequired: false },
});
