import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('NotBelongToPracticePage', {
  auth: { area: 'login', headTitle: { term: 'login' }, authorizationRequired: false },
});
