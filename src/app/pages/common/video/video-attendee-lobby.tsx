import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('VideoAttendeeLobbyPage', {
  attendee: {
    hasSideMenu: false,
    title: { term: 'welcome' },
    scopes: ['quick_entry_visit'],
    next: { flow: 'attendee', page: 'AttendeeWaitingPage' },
  },
});
