import { pageInProgress } from '../page-in-progress/page-in-progress';

pageInProgress('JoinAppointmentPage', {
  requestVisit: { area: 'requestForm', title: { term: 'join_appointment' } },
});
