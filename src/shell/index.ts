export { Application } from './application';
export type * from './application-types';
export * from './config';
