import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('JoinVisitPage', {
  invitations: {
    firstInFlow: true,
    authorizationRequired: false,
    hasSideMenu: false,
    next: { flow: 'attendee', page: 'AttendeeJoinPage' },
  },
});
