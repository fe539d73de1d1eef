// The waiting lists and personal views.

export { ManagedWaitingRoomPanel } from './managed-waiting-room-panel/managed-waiting-room-panel';
