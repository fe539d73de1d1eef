// Availability, calendars of visits, and booking.

export { ProviderActions, type ScheduleRequest } from './provider-actions/provider-actions';
