import { pageInProgress } from '@/app/chrome';

const route = { title: { term: 'chat' } } as const;

pageInProgress('ChatPage', {
  providerHome: { ...route, area: 'waitingRoom' },
  visitHistory: { ...route, area: 'visitHistory' },
});
