export * from './api';
export * from './engines';
export type { AnalyticsEvent, APIHost } from './host';
