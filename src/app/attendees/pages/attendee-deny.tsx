import { pageInProgress } from '@/app/chrome';

pageInProgress('AttendeeDenyPage', {
  attendee: {
    title: { term: 'welcome' },
    authorizationRequired: false,
    hasSideMenu: false,
  },
});
