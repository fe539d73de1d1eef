import { pageInProgress } from '../page-in-progress/page-in-progress';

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
