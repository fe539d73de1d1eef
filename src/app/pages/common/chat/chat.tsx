import { pageInProgress } from '../page-in-progress/page-in-progress';

const route = { title: { term: 'chat' } };

pageInProgress('ChatPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
});
