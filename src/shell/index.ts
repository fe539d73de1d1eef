export { Application } from './application';
export type * from './application-types';
export * from './config';
export { registerFrameParts } from './frame-parts';
export { AppRoot } from './root';
