// The waiting lists and personal views.

export { ManagedWaitingRoomPager } from './managed-waiting-room-panel/managed-waiting-room-pager';
export { ManagedWaitingRoomPanel } from './managed-waiting-room-panel/managed-waiting-room-panel';
export { ViewFilterModal } from './personal-views/modals/view-filter-modal';
export { CreateViewModal, DeleteViewModal, UpdateViewModal } from './personal-views/modals/view-modals';
export { ViewFilter } from './personal-views/view-filter/view-filter';
export { WAITING_ROOM_AREA } from './personal-views/view-selection';
export { SegmentedWaitingRoomPanel } from './segmented-waiting-room-panel/segmented-waiting-room-panel';
