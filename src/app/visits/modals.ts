/*
 * Registers the four visit dialogs with the kit under their own names. It exports nothing, so
 * importing it is what makes the registration happen.
 */
import { registerModals } from '@/app/kit';
import { ScheduledVisitAlertModal } from './alerts/scheduled-visit-alert-modal';
import { ScheduledVisitCheckInModal } from './alerts/scheduled-visit-check-in-modal/scheduled-visit-check-in-modal';
import { SubmittedVisitAlertModal } from './alerts/submitted-visit-alert-modal';
import { VisitCancelReasonModal } from './canceling/visit-cancel-reason-modal/visit-cancel-reason-modal';

registerModals({
  ScheduledVisitAlertModal,
  ScheduledVisitCheckInModal,
  SubmittedVisitAlertModal,
  VisitCancelReasonModal,
});
