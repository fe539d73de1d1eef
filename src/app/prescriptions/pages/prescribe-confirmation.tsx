import { pageInProgress } from '@/app/chrome';

pageInProgress('PrescribeConfirmationPage', {
  prescribe: { pageType: 'prescribe', title: { term: 'pharmacy' } },
});
