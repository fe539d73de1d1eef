import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('GenericPracticeAlertPage', {
  practiceAlert: { authorizationRequired: false, firstInFlow: true, headTitle: { term: 'help' } },
});
