import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('LoginPage', {
  auth: {
    area: 'login',
    authorizationRequired: 'auth',
    headTitle: { term: 'login' },
    firstInFlow: true,
  },
});
