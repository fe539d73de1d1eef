import { pageInProgress } from '@/app/chrome';

pageInProgress('CreateQuickEntryVisitPage', {
  account: { area: 'account', title: { term: 'create_visit' } },
});
