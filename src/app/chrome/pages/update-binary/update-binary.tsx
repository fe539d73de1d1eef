import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('UpdateBinaryPage', {
  updateBinary: {
    area: 'equipmentTest',
    headTitle: { term: 'admin' },
    pageType: 'account',
    authorizationRequired: false,
    firstInFlow: true,
  },
});
