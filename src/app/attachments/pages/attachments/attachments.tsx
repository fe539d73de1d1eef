import { pageInProgress } from '@/app/chrome';

const title = { term: 'attachments' } as const;

pageInProgress('AttachmentsPage', {
  providerHome: { area: 'waitingRoom', title },
  visitHistory: { area: 'visitHistory', title },
  visit: { area: 'visit', title },
});
