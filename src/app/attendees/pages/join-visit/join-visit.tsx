import { pageInProgress } from '@/app/chrome';

pageInProgress('JoinVisitPage', {
  invitations: {
    firstInFlow: true,
    authorizationRequired: false,
    hasSideMenu: false,
    next: { flow: 'attendee', page: 'AttendeeJoinPage' },
  },
});
