/*
 * Declares the join step of the visit request flow, with only its area and title.
 */
import { pageInProgress } from '@/app/chrome';

pageInProgress('JoinAppointmentPage', {
  requestVisit: { area: 'requestForm', title: { term: 'join_appointment' } },
});
