export * from './date-parser';
export * from './read-date';
export * from './service-clock';
export * from './time-zones';
