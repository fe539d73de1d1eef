// One visit: its actions, alerts, row, lists and summary pages.

export { UserCardModal } from './user-card-modal/user-card-modal';
