// One visit: its actions, alerts, row, lists and summary pages.

export {
  type AttendeeRequest,
  type CancelConfirmOptions,
  VideoChatActions,
} from './actions/video-chat-actions';
export { needsLocationConfirmation, VisitActions } from './actions/visit-actions';
export { CheckInSuccessModal } from './alerts/check-in-success-modal/check-in-success-modal';
export { GlobalStateHandler } from './alerts/global-state-handler/global-state-handler';
export { ProviderOnHoldModal } from './alerts/provider-on-hold-modal';
export { RescheduleVisitModal } from './alerts/reschedule-visit-modal';
export { VisitNotificationPreferencesModal } from './alerts/visit-notification-preferences-modal/visit-notification-preferences-modal';
export { WaitingToJoinModal } from './alerts/waiting-to-join-modal';
export { VisitCancelReasonModal } from './canceling/visit-cancel-reason-modal/visit-cancel-reason-modal';
export { Drawers } from './drawers/drawers';
export { UserCardModal, type UserCardModalProps } from './user-card-modal/user-card-modal';
export { userCardModalStyles } from './user-card-modal/user-card-modal-styles';
