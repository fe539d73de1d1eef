// Availability, calendars of visits, and booking.

export { AvailabilityCalendar } from './availability/availability-calendar/availability-calendar';
export { AvailabilityPanel } from './availability/availability-panel/availability-panel';
export { InVisitSchedulerSidebarPanel } from './booking/in-visit-scheduler/in-visit-scheduler-sidebar-panel';
export { Scheduler } from './booking/scheduler/scheduler';
export { EventCalendar } from './event-calendar/event-calendar';
export { ScheduleVisitPanel } from './panels/schedule-visit-panel/schedule-visit-panel';
export { ScheduleVisitSidebarPanel } from './panels/schedule-visit-sidebar-panel';
export { ProviderActions, type ScheduleRequest } from './provider-actions/provider-actions';
export { ScheduledVisits } from './scheduled-visits/scheduled-visits';
