export * from './date-parser';
export * from './read-date';
export * from './time-zones';
