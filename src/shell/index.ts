// Environments, the root component and the application core.

export { Application } from './application';
export type * from './application-types';
export * from './config';
export { registerFrameParts } from './frame-parts';
export { AppRoot } from './root';
