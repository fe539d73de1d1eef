import { pageInProgress } from '@/app/chrome';

pageInProgress('VideoLobbyPage', {
  visit: {
    area: 'activeVisit',
    firstInFlow: true,
    hasSideMenu: false,
    headTitle: { term: 'video_chat' },
    scopes: ['quick_entry_visit'],
    next: { page: 'VideoChatPage', reset: true },
  },
});
