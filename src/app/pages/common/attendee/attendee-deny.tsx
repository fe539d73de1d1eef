import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('AttendeeDenyPage', {
  attendee: {
    title: { term: 'welcome' },
    authorizationRequired: false,
    hasSideMenu: false,
  },
});
