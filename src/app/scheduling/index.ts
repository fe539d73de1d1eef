// Availability, calendars of visits, and booking.

export {};
