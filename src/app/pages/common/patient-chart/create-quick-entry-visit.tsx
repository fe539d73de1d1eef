import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('CreateQuickEntryVisitPage', {
  account: { area: 'account', title: { term: 'create_visit' } },
});
