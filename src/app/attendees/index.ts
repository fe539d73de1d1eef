// Inviting guests to a visit, and their way in.

export { AddAttendeeForm, type Invitation } from './add-attendee-form/add-attendee-form';
export { AttendeeAutoCompleteField } from './attendee-auto-complete-field/attendee-auto-complete-field';
export { AttendeeRequestAccessModal } from './attendee-request-access-modal/attendee-request-access-modal';
export { hasLobby } from './has-lobby';
export { getHome, isGuest } from './join-attendee';
