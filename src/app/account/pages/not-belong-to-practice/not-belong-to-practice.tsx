import { pageInProgress } from '@/app/chrome';

pageInProgress('NotBelongToPracticePage', {
  auth: { area: 'login', headTitle: { term: 'login' }, authorizationRequired: false },
});
