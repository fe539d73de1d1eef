// Inviting guests to a visit, and their way in.

export { AttendeeRequestAccessModal } from './attendee-request-access-modal/attendee-request-access-modal';
