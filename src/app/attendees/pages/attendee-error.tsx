import { pageInProgress } from '@/app/chrome';

pageInProgress('AttendeeErrorPage', {
  attendee: {
    title: { term: 'welcome' },
    authorizationRequired: false,
    hasSideMenu: false,
  },
});
