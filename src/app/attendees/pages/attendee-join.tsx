import { pageInProgress } from '@/app/chrome';

pageInProgress('AttendeeJoinPage', {
  attendee: {
    title: { term: 'welcome' },
    authorizationRequired: false,
    firstInFlow: true,
    hasSideMenu: false,
    scopes: ['quick_entry_visit'],
    next: { page: 'VerifyLocationPage', reset: true },
  },
});
