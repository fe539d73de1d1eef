// One visit: its actions, alerts, row, lists and summary pages.

export {
  cancelVisit,
  changeVisitState,
  isCardError,
  reassignVisit,
  type VisitTransition,
} from './actions/change-visit-state';
export { findVisit } from './actions/find-visit';
export { storeVisitChanges } from './actions/store-visit-changes';
export {
  type AttendeeRequest,
  VideoChatActions,
} from './actions/video-chat-actions';
export { needsLocationConfirmation, VisitActions } from './actions/visit-actions';
export { CheckInSuccessModal } from './alerts/check-in-success-modal/check-in-success-modal';
export { GlobalStateHandler } from './alerts/global-state-handler/global-state-handler';
export { ProviderOnHoldModal } from './alerts/provider-on-hold-modal';
export { RescheduleVisitModal } from './alerts/reschedule-visit-modal';
export { ScheduledVisitAlertModal } from './alerts/scheduled-visit-alert-modal';
export { VisitNotificationPreferencesModal } from './alerts/visit-notification-preferences-modal/visit-notification-preferences-modal';
export { WaitingToJoinModal } from './alerts/waiting-to-join-modal';
export { VisitCancelReasonModal } from './canceling/visit-cancel-reason-modal/visit-cancel-reason-modal';
export { VisitAttendeesFragment } from './details/visit-attendees-fragment';
export { describeAnswer, describeReason } from './details/visit-facts';
export { VisitInfoFragment } from './details/visit-info-fragment';
export { Drawers } from './drawers/drawers';
export { VisitFilterBar, type VisitFilterBarProps } from './lists/visit-filter-bar/visit-filter-bar';
export type { VisitFilters } from './lists/visit-filter-bar/visit-filters';
export type { VisitLoadRequest } from './lists/visit-view-panel/visit-list-source';
export {
  type EmptyVisitListOptions,
  type VisitFiltersChange,
  type VisitRowArguments,
  VisitViewPanel,
} from './lists/visit-view-panel/visit-view-panel';
export { visitViewPanelStyles } from './lists/visit-view-panel/visit-view-panel-styles';
export { VisitsPanel } from './lists/visits-panel/visits-panel';
export { ProviderHomeBasePage } from './pages/provider-home-base/provider-home-base';
export {
  HEALTH_RECORD_PARTS,
  SummaryBasePage,
  type SummaryButton,
  type SummaryLink,
} from './pages/summary-base/summary-base';
export { turnToVisitPatient } from './pages/turn-to-visit-patient';
export { unpinSideBar } from './pages/unpin-side-bar';
export { PatientReassignedModal } from './reassigning/patient-reassigned-modal';
export type { Reassignment } from './reassigning/provider-choice';
export { ReassignToProviderModal } from './reassigning/reassign-to-provider-modal/reassign-to-provider-modal';
export { ReassignToProviderModalOld } from './reassigning/reassign-to-provider-modal-old';
export { getRowMargins } from './row/row-look-styles';
export { VisitDetailsColumn } from './row/visit-details-column/visit-details-column';
export { visitDetailsColumnStyles } from './row/visit-details-column/visit-details-column-styles';
export { VisitRow } from './row/visit-row/visit-row';
export type {
  VisitPress,
  VisitRowColumn,
  VisitRowProps,
  VisitSelection,
  VisitTabRequest,
} from './row/visit-row/visit-row-base';
export { SideBarRow, type SideBarSection, type SideBarSelection } from './side-bar-rows/side-bar-row';
export { VisitHistoryRow } from './side-bar-rows/visit-history-row';
export { UserCardModal, type UserCardModalProps } from './user-card-modal/user-card-modal';
export { userCardModalStyles } from './user-card-modal/user-card-modal-styles';
