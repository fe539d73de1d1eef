import { pageInProgress } from '@/app/chrome';

pageInProgress('VideoAttendeeLobbyPage', {
  attendee: {
    hasSideMenu: false,
    title: { term: 'welcome' },
    scopes: ['quick_entry_visit'],
    next: { flow: 'attendee', page: 'AttendeeWaitingPage' },
  },
});
