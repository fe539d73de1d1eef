import { pageInProgress } from '../page-in-progress/page-in-progress';

const title = { term: 'attachments' };

pageInProgress('AttachmentsPage', {
  providerHome: { area: 'waitingRoom', title },
  visitHistory: { area: 'visitHistory', title },
  visit: { area: 'visit', title },
});
