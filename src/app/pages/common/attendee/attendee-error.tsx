import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('AttendeeErrorPage', {
  attendee: {
    title: { term: 'welcome' },
    authorizationRequired: false,
    hasSideMenu: false,
  },
});
