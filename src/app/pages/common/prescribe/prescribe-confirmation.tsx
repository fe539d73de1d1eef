import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('PrescribeConfirmationPage', {
  prescribe: { pageType: 'prescribe', title: { term: 'pharmacy' } },
});
