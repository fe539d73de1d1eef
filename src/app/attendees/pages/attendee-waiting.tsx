import { pageInProgress } from '@/app/chrome';

pageInProgress('AttendeeWaitingPage', {
  attendee: {
    title: { term: 'welcome' },
    authorizationRequired: true,
    hasSideMenu: false,
    scopes: ['quick_entry_visit'],
    next: { flow: 'visit', page: 'VideoChatPage', reset: true },
  },
});
